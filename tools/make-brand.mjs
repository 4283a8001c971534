// Makes the pictures that carry the brand's name: node tools/make-brand.mjs
import { mkdirSync, readFileSync } from 'node:fs';
import { launchBrowser } from './browser.mjs';

/**
 * The font goes into the markup as a data URL, because a page filled by setContent has no folder
 * from which it could load a file. The path is relative, so the script must start in the project's
 * root.
 */
const font = readFileSync(
  'node_modules/@fontsource-variable/ibm-plex-sans/files/ibm-plex-sans-latin-wght-normal.woff2',
).toString('base64');
const mark =
  '<path d="M7 8h18L7 24h18" fill="none" stroke="#f59e0b" stroke-width="4" stroke-linejoin="bevel"/>';
const style = `<style>
  @font-face { font-family: Plex; font-weight: 100 700; src: url(data:font/woff2;base64,${font}) }
  * { margin: 0; box-sizing: border-box } body { font-family: Plex } svg { flex: none }
</style>`;
const name = (
  ink,
) => `${style}<div style="display:flex;align-items:center;gap:5px;width:128px;height:32px;color:${ink}">
  <svg width="32" height="32" viewBox="0 0 32 32">${mark}</svg><b style="font-size:22px;font-weight:600">zentaro</b></div>`;
/**
 * The viewBox cuts 4 units from each side of the mark, which therefore fills more of its 112 px
 * than it would with the full 32 units.
 */
const cover = `${style}<div style="width:1200px;height:630px;padding:96px;background:#101114;color:#edeef1">
  <svg width="112" height="112" viewBox="4 4 24 24">${mark}</svg>
  <p style="margin-top:48px;font-size:72px;font-weight:600;line-height:1.1;letter-spacing:-.02em">Trading bots that<br>follow your rules.</p>
  <p style="margin-top:32px;font-size:32px;color:#aeb3ba">Zentaro — build, test and run crypto strategies</p></div>`;

mkdirSync('src/assets/images/logo', { recursive: true });
const browser = await launchBrowser();

/**
 * Width and height are CSS pixels, and scale multiplies them: 128 × 32 at scale 2 gives a file of
 * 256 × 64. The scale is fixed when a page opens, so each picture gets its own page.
 */
async function draw(markup, width, height, path, scale, options) {
  const page = await browser.newPage({ viewport: { width, height }, deviceScaleFactor: scale });
  await page.setContent(markup);
  // Without this wait the screenshot could show a fallback font.
  await page.evaluate(() => document.fonts.ready);
  await page.screenshot({ path: `src/assets/images/${path}`, ...options });
  await page.close();
}
// Named by the ink: the dark name is for light pages.
await draw(name('#14161b'), 128, 32, 'logo/horizontal-dark.png', 2, { omitBackground: true });
await draw(name('#edeef1'), 128, 32, 'logo/horizontal.png', 2, { omitBackground: true });
await draw(cover, 1200, 630, 'og-cover.jpg', 1, { quality: 80 });
await browser.close();
