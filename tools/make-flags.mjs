// Makes the pictures that hold all flags below each other: node tools/make-flags.mjs
import { mkdirSync, readFileSync } from 'node:fs';
import { CountriesList } from '../src/shell/countries/countries.ts';
import { launchBrowser } from './browser.mjs';

/**
 * Codes whose file in flag-icons has another name.
 */
const FILES = { ac: 'sh-ac' };
const [WIDTH, HEIGHT] = [24, 17];

/** The country that stands in each band. */
const bands = [];
for (const { iso, flagImagePos } of CountriesList) {
  // The position ends in the offset of the flag below its band's 1 px padding: -1px is band 0, and
  // -18px is (18 − 1) / 17 = 1.
  const band = (Number(/-(\d+)px$/.exec(flagImagePos)[1]) - 1) / HEIGHT;
  // Where countries share a band, the first one stays, except that France always takes it.
  if (!bands[band] || iso === 'fr') bands[band] = iso;
}
/**
 * Bands must have no gaps: an empty one adds no picture, and the flags below would move up 17 px.
 */
const flags = bands.map((iso) => {
  const svg = readFileSync(`node_modules/flag-icons/flags/4x3/${FILES[iso] ?? iso}.svg`).toString('base64');
  return `<img src="data:image/svg+xml;base64,${svg}">`;
});

mkdirSync('src/assets/images/flags', { recursive: true });
const browser = await launchBrowser();
const page = await browser.newPage({ viewport: { width: WIDTH, height: 3898 } });
await page.setContent(`<style>
  body { margin: 0; width: ${WIDTH}px; height: 3898px }
  img { display: block; box-sizing: border-box; width: ${WIDTH}px; height: ${HEIGHT}px; padding: 1px 1px 0 1px }
</style>${flags.join('')}`);
// Both files are cut from the same page; the shorter ends after 228 bands.
for (const [name, height] of Object.entries({ flags: 3876, 'flags-with-eu': 3898 })) {
  const path = `src/assets/images/flags/${name}.png`;
  await page.screenshot({ path, omitBackground: true, clip: { x: 0, y: 0, width: WIDTH, height } });
}
await browser.close();
