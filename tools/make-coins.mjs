// Makes the pictures of all coins that are traded, 64 px wide: node tools/make-coins.mjs
import { copyFileSync, existsSync, mkdirSync } from 'node:fs';
import { COINS } from '../backend/world/market.ts';
import { launchBrowser } from './browser.mjs';

const CURRENCIES = [
  'USDT',
  'USDC',
  'BUSD',
  'DAI',
  'TUSD',
  'FDUSD',
  'USD',
  'EUR',
  'GBP',
  'AUD',
  'JPY',
  'TRY',
  'BRL',
];
const folder = 'src/assets/icons/coinmarketcap-icons/icons';

/** For coins that the collection doesn't know: their first letters, in a colour of their own. */
const disc = (letters, hue) => `<svg viewBox="0 0 32 32" width="64" height="64" style="display:block">
  <circle cx="16" cy="16" r="16" fill="oklch(0.52 0.12 ${hue})"/>
  <text x="16" y="20" text-anchor="middle" font-family="IBM Plex Sans, sans-serif" font-weight="600"
    font-size="${letters.length > 2 ? 11 : 14}" fill="#fff">${letters}</text></svg>`;

mkdirSync(folder, { recursive: true });
const browser = await launchBrowser();
const page = await browser.newPage({ viewport: { width: 64, height: 64 } });
/**
 * One page serves for all drawings, so each call must be awaited before the next one replaces its
 * content.
 */
const draw = async (svg, path) => {
  await page.setContent(`<body style="margin:0">${svg}`);
  await page.screenshot({ path, omitBackground: true });
};
// A code that is in both lists is only written twice to the same file.
for (const code of [...Object.keys(COINS), ...CURRENCIES]) {
  const known = `node_modules/cryptocurrency-icons/32@2x/color/${code.toLowerCase()}@2x.png`;
  const path = `${folder}/${code}.png`;
  if (existsSync(known)) copyFileSync(known, path);
  else
    await draw(
      disc(code.slice(0, 3), [...code].reduce((sum, letter) => sum * 31 + letter.charCodeAt(0), 7) % 360),
      path,
    );
}
// This one lies a folder above the coins, so it can't collide with a code.
await draw(
  `<svg viewBox="0 0 32 32" width="64" height="64" style="display:block">
    <circle cx="16" cy="16" r="14" fill="none" stroke="#7f838b" stroke-width="2" stroke-dasharray="4 3"/></svg>`,
  'src/assets/icons/empty-coin.png',
);
await browser.close();
