// Makes the pictures of the phone's start screen, and the one to wait by: node tools/make-illustrations.mjs
import { mkdirSync } from 'node:fs';
import { launchBrowser } from './browser.mjs';

/**
 * The drawings use these units as coordinates. The page below has a scale of 2, so the files are
 * 720 × 480 px.
 */
const [width, height] = [360, 240];
const [amber, light, deep] = ['#f59e0b', '#fdc05f', '#b45f06'];
const [card, panel, line, quiet] = ['#1f2226', '#2a2d32', '#3a3e45', '#71767e'];
const [profit, loss, info] = ['#45c498', '#f0574e', '#89c3fe'];

/**
 * Drawn around its own centre and then moved to x and y. The ring, the mark and their strokes are
 * fractions of r, so a coin keeps its look at any size: with r = 20 the ring has a radius of 14.4
 * and is 2 wide, and the mark reaches 6 to each side.
 */
const coin = (x, y, r, fill = amber) => `<g transform="translate(${x} ${y})">
  <circle r="${r}" fill="${fill}"/><circle r="${r * 0.72}" fill="none" stroke="#1d1406" stroke-opacity=".3" stroke-width="${r * 0.1}"/>
  <path d="M${-r * 0.3} ${-r * 0.32}h${r * 0.6}L${-r * 0.3} ${r * 0.32}h${r * 0.6}" fill="none" stroke="#1d1406" stroke-width="${r * 0.17}" stroke-linejoin="bevel"/></g>`;
/**
 * The arguments are y coordinates, which grow downwards, so low is the largest number and high the
 * smallest. The body's height is bottom − top, and bottom must not be less than top, since a rect
 * can't have a negative height. candle(94, 172, 164, 140, 132, false) draws a wick from 172 to 132
 * and a body 24 high from x = 88 to 100. The last argument only chooses the colour and isn't
 * checked against the prices.
 */
const candle = (x, low, bottom, top, high, up) =>
  `<path d="M${x} ${low}V${high}" stroke="${up ? profit : loss}" stroke-width="2"/><rect x="${x - 6}" y="${top}" width="12" height="${bottom - top}" rx="2" fill="${up ? profit : loss}"/>`;
/**
 * x and y are the upper left corner. The stroke lies half outside of it, so a box takes 0.75 more
 * on each side than its size says.
 */
const box = (x, y, w, h, fill = card, stroke = line) =>
  `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="10" fill="${fill}" stroke="${stroke}" stroke-width="1.5"/>`;
/**
 * A rounded bar in place of a line of text. As no picture here has real letters, the loop below
 * needn't wait for fonts.
 */
const text = (x, y, w, fill = quiet) =>
  `<rect x="${x}" y="${y}" width="${w}" height="6" rx="3" fill="${fill}"/>`;

/**
 * The keys become the file names. Within a picture the order of the shapes matters, as later ones
 * cover earlier ones: the wallet's flap starts at y = 78 and hides the lower edge of the two outer
 * coins, which reach down to 88 and 92. In the same way the magnified clock of the backtest lies
 * over the corner of its chart. The rocket is drawn upright around 0, 0 and turned by 45 degrees,
 * so its nose points to the upper right. The stars there are one unit in radius, and scale(r)
 * gives them their size: r = 12 makes one 24 wide.
 */
const PICTURES = {
  wallet: `${coin(138, 66, 22, light)}${coin(188, 52, 26)}${coin(234, 74, 18, light)}
    <path d="M92 92q0-14 14-14h136q12 0 12 12v14H92z" fill="${deep}"/>
    <rect x="92" y="88" width="176" height="108" rx="14" fill="${panel}" stroke="${line}" stroke-width="1.5"/>
    <path d="M92 112h176" stroke="${line}" stroke-width="1.5" stroke-dasharray="4 5"/>
    <rect x="218" y="126" width="62" height="34" rx="10" fill="${amber}"/><circle cx="236" cy="143" r="6" fill="#1d1406"/>
    ${text(112, 130, 56, '#aeb3ba')}${text(112, 146, 36)}${text(112, 170, 74)}`,
  backtest: `${box(70, 48, 220, 144)}
    <path d="M70 84H290M70 120H290M70 156H290" stroke="${line}" stroke-dasharray="2 5"/>
    ${candle(94, 172, 164, 140, 132, false)}${candle(118, 168, 158, 128, 120, true)}${candle(142, 150, 142, 112, 100, true)}
    ${candle(166, 146, 138, 116, 108, false)}${candle(190, 136, 128, 96, 86, true)}${candle(214, 120, 110, 88, 78, true)}
    <path d="M84 158 118 146 142 124 166 128 190 108 236 76" fill="none" stroke="${amber}" stroke-width="2.5" stroke-linejoin="round" stroke-linecap="round"/>
    <circle cx="268" cy="66" r="32" fill="${panel}" stroke="#16181b" stroke-width="6"/>
    <path d="M254 58a16 16 0 1 1-1 14" fill="none" stroke="${amber}" stroke-width="4" stroke-linecap="round"/>
    <path d="M249 48v13h13" fill="none" stroke="${amber}" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"/>
    <path d="M268 58v10l7 4" fill="none" stroke="#edeef1" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/>`,
  strategies: `<path d="M180 84v18M180 102H98v18M180 102h82v18M98 164v10q0 10 10 10h48M262 164v10q0 10-10 10h-48" fill="none" stroke="${quiet}" stroke-width="2"/>
    ${box(128, 44, 104, 40, panel)}<circle cx="148" cy="64" r="8" fill="${info}"/>${text(164, 61, 50, '#aeb3ba')}
    ${box(50, 120, 96, 44)}<path d="M62 146l10-10 8 6 12-14" fill="none" stroke="${profit}" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/>${text(102, 134, 32)}${text(102, 146, 22)}
    ${box(214, 120, 96, 44)}<path d="M226 134l10 10 8-6 12 12" fill="none" stroke="${loss}" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/>${text(266, 134, 32)}${text(266, 146, 22)}
    <circle cx="180" cy="184" r="24" fill="${amber}"/><path d="M169 185l8 8 15-17" fill="none" stroke="#1d1406" stroke-width="5" stroke-linecap="round" stroke-linejoin="round"/>`,
  rocket: `<path d="M64 196q40-6 62-34" fill="none" stroke="${line}" stroke-width="3" stroke-linecap="round" stroke-dasharray="1 9"/>
    <g transform="translate(186 116) rotate(45)">
      <path d="M-11 52Q0 96 11 52z" fill="${amber}"/><path d="M-5 52Q0 76 5 52z" fill="${light}"/>
      <path d="M-22 12-42 38v18l24-12zM22 12 42 38v18L18 44z" fill="${deep}"/>
      <path d="M0-76Q30-40 24 24L16 52h-32L-24 24Q-30-40 0-76z" fill="#edeef1"/>
      <path d="M0-76Q16-58 21-34h-42Q-16-58 0-76z" fill="${amber}"/>
      <circle cy="-8" r="12" fill="${panel}" stroke="${quiet}" stroke-width="4"/><path d="M-16 52h32l4-14h-40z" fill="#aeb3ba"/>
    </g>
    ${[
      [92, 74, 12, light],
      [122, 44, 7, quiet],
      [284, 150, 10, info],
      [262, 186, 6, quiet],
    ]
      .map(
        ([x, y, r, fill]) =>
          `<path transform="translate(${x} ${y}) scale(${r})" d="M0-1Q.15-.15 1 0 .15.15 0 1-.15.15-1 0-.15-.15 0-1z" fill="${fill}"/>`,
      )
      .join('')}`,
  exchanges: `<circle cx="180" cy="120" r="62" fill="${card}" stroke="${quiet}" stroke-width="2"/>
    <path d="M118 120h124M180 58v124M127 88q53 22 106 0M127 152q53-22 106 0M180 58q-52 62 0 124M180 58q52 62 0 124" fill="none" stroke="${line}" stroke-width="2"/>
    <ellipse cx="180" cy="120" rx="112" ry="40" transform="rotate(-18 180 120)" fill="none" stroke="${amber}" stroke-width="2" stroke-dasharray="3 6" stroke-linecap="round"/>
    ${coin(74, 154, 20)}${coin(286, 86, 20)}
    ${[
      [150, 92, profit],
      [206, 104, info],
      [168, 146, loss],
      [214, 142, profit],
    ]
      .map(
        ([x, y, fill]) =>
          `<circle cx="${x}" cy="${y}" r="10" fill="${fill}" fill-opacity=".2"/><circle cx="${x}" cy="${y}" r="4" fill="${fill}"/>`,
      )
      .join('')}`,
};

const folder = 'src/assets/images/onboarding';
mkdirSync(folder, { recursive: true });
const browser = await launchBrowser();
/**
 * One page for all pictures, since they share size and scale. Each setContent replaces the picture
 * before it, so the screenshot must be finished first.
 */
const page = await browser.newPage({ viewport: { width, height }, deviceScaleFactor: 2 });
// All of them stand on light and dark pages alike.
for (const [name, shapes] of Object.entries(PICTURES)) {
  // Without the margin of 0 the body's default margin would push the drawing out of the viewport,
  // which is exactly as large as the svg. As a block, the svg also leaves no gap for a line of
  // text below it.
  await page.setContent(
    `<body style="margin:0"><svg width="${width}" height="${height}" style="display:block">${shapes}</svg>`,
  );
  // Leaves out the page's white ground, so the areas without shapes are transparent in the PNG.
  await page.screenshot({ path: `${folder}/${name}.png`, omitBackground: true });
}

// The picture to wait by goes into another folder and is therefore drawn outside the loop, but on
// the same page and with the same colours and candles.
mkdirSync('src/assets/images/errors', { recursive: true });
// The faded candles come first, and the hourglass stands between the two pairs. Its glass is
// symmetrical about x = 180, the middle of the picture, from 154 to 206. The sand is drawn after
// the glass, so it isn't tinted by the glass's translucent fill.
await page.setContent(`<body style="margin:0"><svg width="${width}" height="${height}" style="display:block">
  <path d="M60 196H300" stroke="${quiet}" stroke-opacity=".5" stroke-width="2" stroke-linecap="round"/>
  <g opacity=".45">${candle(84, 184, 172, 140, 124, false)}${candle(112, 176, 164, 130, 116, true)}${candle(248, 150, 138, 104, 90, true)}${candle(276, 128, 116, 84, 68, true)}</g>
  <path d="M146 60h68M146 188h68" stroke="${deep}" stroke-width="8" stroke-linecap="round"/>
  <path d="M154 64h52v18q0 20-18 34v16q18 14 18 34v18h-52v-18q0-20 18-34v-16q-18-14-18-34z" fill="${quiet}" fill-opacity=".15" stroke="${quiet}" stroke-width="3"/>
  <path d="M162 90h36q-3 12-15 20l-3 3-3-3q-12-8-15-20zM160 180q0-14 20-22 20 8 20 22z" fill="${amber}"/>
  <path d="M180 112v44" stroke="${amber}" stroke-width="3" stroke-dasharray="3 5"/>
</svg>`);
await page.screenshot({ path: 'src/assets/images/errors/waiting.png', omitBackground: true });
// Comes last, since both the loop and the picture to wait by use the page of this browser.
await browser.close();
