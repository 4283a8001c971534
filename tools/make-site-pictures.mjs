// The public site's pictures of the product, taken from a running system in its demo account:
//   PORT=4200 node tools/make-site-pictures.mjs [name ...]
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { launchBrowser, signIn } from './browser.mjs';

const folder = join(import.meta.dirname, '../src/assets/images/home');
/**
 * Width and height are CSS pixels, and the scale multiplies them in the picture: PHONE, 390 by 800
 * at 1.5, comes out as 585 by 1200.
 */
const DESKTOP = { width: 1440, height: 900, scale: 1 };
const LAPTOP = { width: 1280, height: 800, scale: 1 };
const TABLET = { width: 1024, height: 640, scale: 1.5 };
/** A part of a screen, in letters that can still be read on phones. */
const DETAIL = { width: 560, height: 350, scale: 2 };
const PHONE = { width: 390, height: 800, scale: 1.5 };

/**
 * Gives a step that goes to a list, clicks the first entry with exactly this text and waits for
 * the entry's own address. The dot at the end of the pattern asks for at least one character after
 * the slash, so that the list's address itself doesn't count as arrival.
 */
const open = (list, name) => async (page) => {
  await page.goto(`/${list}`);
  await page.getByText(name, { exact: true }).first().click();
  await page.waitForURL(new RegExp(`/${list}/.`));
};
const strategy = open('strategies', 'RSI dip buyer');
const trader = open('traders', 'Binance dip buyer');
/**
 * Runs the first step and then clicks the named buttons in their order, each after a pause in
 * which the previous click can take effect. So `press(strategy, 'Hyperopt', 'Results')` opens the
 * strategy, then Hyperopt, then Results.
 */
const press =
  (first, ...buttons) =>
  async (page) => {
    await first(page);
    for (const name of buttons) {
      await page.waitForTimeout(1500);
      await page.getByRole('button', { name }).first().click();
    }
  };
const tab = (name) => async (page) => {
  await strategy(page);
  await page.getByRole('tab', { name }).click();
};

/**
 * Each key is the file of the dark picture in its usual format, and its part before the dot names
 * the WebP files and is what the command line takes: `screenshot2.jpg` also gives
 * `screenshot2.webp` and `screenshot2-light.webp`.
 */
const pictures = {
  'screenshot2.jpg': {
    size: DESKTOP,
    show: async (page) => {
      await page.goto('/dashboard');
      await page.locator('canvas').first().waitFor(); // the chart comes last
    },
  },
  'ios-mock.jpeg': { size: PHONE, show: trader },
  'backtest-md.png': { size: TABLET, show: tab('Backtests') },
  'backtest.png': { size: PHONE, show: press(strategy, 'Backtest') },
  'hyperopt-result.png': { size: DETAIL, show: press(strategy, 'Hyperopt', 'Results') },
  'dashboard.jpeg': { size: PHONE, show: (page) => page.goto('/dashboard') },
  'ai.png': {
    size: LAPTOP,
    show: async (page) => {
      await page.goto('/optimize');
      await page.getByRole('button', { name: 'Sessions' }).click();
      await page.getByRole('menuitem', { name: 'New Session' }).click();
      const wish = page.getByPlaceholder('Describe the strategies you want');
      await wish.fill('Buy dips with Bollinger Bands on 4h candles');
      await wish.press('Enter');
      // Five minutes instead of the ten seconds that hold for the other steps, as the report has
      // to be written first.
      await page.getByText('The research report is ready').waitFor({ timeout: 300_000 });
      await page.getByText('Buy dips with Bollinger').scrollIntoViewIfNeeded();
      // Takes the focus from the last used element, so that no cursor or focus ring gets into the
      // picture.
      await page.evaluate(() => document.activeElement.blur());
    },
  },
  'strategies.png': { size: PHONE, show: (page) => page.goto('/strategies') },
  'strategy.png': { size: TABLET, show: tab('Buy when') },
};

mkdirSync(folder, { recursive: true });
const asked = process.argv.slice(2);
const browser = await launchBrowser();
for (const [usual, { size: viewport, show }] of Object.entries(pictures)) {
  const name = usual.split('.')[0];
  // Without names on the command line every picture is taken.
  if (asked.length && !asked.includes(name)) continue;
  // Size and scale belong to the context, so each picture gets one of its own, and with it a
  // sign-in of its own.
  const context = await browser.newContext({
    baseURL: `http://localhost:${process.env.PORT ?? 4200}`,
    viewport,
    deviceScaleFactor: viewport.scale,
  });
  await signIn(context, 'demo@zentaro.local');
  const page = await context.newPage();
  page.setDefaultTimeout(10_000);
  await show(page);
  await page.mouse.move(0, 0); // no hints of buttons
  await page.waitForTimeout(2500);
  for (const scheme of ['dark', 'light']) {
    // The function runs inside the page and can't see this script's variables, which is why the
    // scheme is handed over as an argument.
    await page.evaluate((name) => {
      document.body.classList.remove('dark', 'light');
      document.body.classList.add(name);
      // What the demo account holds to try odd names with.
      for (const row of document.querySelectorAll('a, li')) {
        if (row.textContent.includes('<b>')) row.remove();
      }
    }, scheme);
    await page.waitForTimeout(1000);
    // Browsers take the smaller WebP; the dark picture is also there in the usual format, for whoever can't read that.
    if (scheme === 'dark') {
      // Only JPEG takes a quality; Playwright refuses one for PNG.
      const type = usual.endsWith('.png') ? { type: 'png' } : { type: 'jpeg', quality: 80 };
      await page.screenshot({ path: join(folder, usual), ...type });
    }
    const png = (await page.screenshot()).toString('base64');
    // The page itself turns the lossless PNG into WebP, using the browser's own encoder. What goes
    // in and out of `evaluate` has to be serializable, so the bytes travel as base64 both ways.
    const webp = await page.evaluate(async (data) => {
      const bitmap = await createImageBitmap(await (await fetch(`data:image/png;base64,${data}`)).blob());
      const canvas = new OffscreenCanvas(bitmap.width, bitmap.height);
      canvas.getContext('2d').drawImage(bitmap, 0, 0);
      const blob = await canvas.convertToBlob({ type: 'image/webp', quality: 0.72 });
      return btoa(
        Array.from(new Uint8Array(await blob.arrayBuffer()), (byte) => String.fromCharCode(byte)).join(''),
      );
    }, png);
    const file = `${name}${scheme === 'light' ? '-light' : ''}.webp`;
    writeFileSync(join(folder, file), Buffer.from(webp, 'base64'));
    // Four characters of base64 stand for three bytes, hence 0.75 thousandths: 40,000 characters
    // are about 30 kB.
    console.log(file, `${Math.round(webp.length * 0.00075)} kB`);
  }
  await context.close();
}
await browser.close();
