// The public site's pictures of the product, taken from a running system in its demo account:
//   PORT=4200 node tools/make-site-pictures.mjs [name ...]
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { launchBrowser, signIn } from './browser.mjs';

const folder = join(import.meta.dirname, '../src/assets/images/home');
const DESKTOP = { width: 1440, height: 900 };
const TABLET = { width: 1024, height: 640 };
const PHONE = { width: 390, height: 800 };

const open = (list, name) => async (page) => {
  await page.goto(`/${list}`);
  await page.getByText(name, { exact: true }).first().click();
  await page.waitForURL(new RegExp(`/${list}/.`));
};
const strategy = open('strategies', 'RSI dip buyer');
const trader = open('traders', 'Binance dip buyer');
const press =
  (first, ...buttons) =>
  async (page) => {
    await first(page);
    for (const name of buttons) {
      await page.waitForTimeout(1500);
      await page.getByRole('button', { name }).first().click();
    }
  };
/** Turns the wheel over what lies in the middle of the window. */
const scrolled = (show, distance) => async (page) => {
  await show(page);
  await page.waitForTimeout(1500);
  await page.mouse.move(600, 400);
  await page.mouse.wheel(0, distance);
};
const tab = (name) => async (page) => {
  await strategy(page);
  await page.getByRole('tab', { name }).click();
};

const pictures = {
  screenshot2: {
    size: DESKTOP,
    show: async (page) => {
      await page.goto('/dashboard');
      await page.locator('canvas').first().waitFor(); // the chart comes last
    },
  },
  'ios-mock': { size: PHONE, show: trader },
  'backtest-md': { size: TABLET, show: tab('Backtests') },
  backtest: { size: PHONE, show: press(strategy, 'Backtest') },
  'hyperopt-result': {
    size: TABLET,
    show: scrolled(press(strategy, 'Hyperopt', 'Results', 'Best parameters'), 460),
  },
  dashboard: { size: PHONE, show: (page) => page.goto('/dashboard') },
  ai: {
    size: TABLET,
    show: scrolled(
      press((page) => page.goto('/strategies'), 'Add'),
      320,
    ),
  },
  strategies: { size: PHONE, show: (page) => page.goto('/strategies') },
  strategy: { size: TABLET, show: tab('Buy when') },
};

mkdirSync(folder, { recursive: true });
const asked = process.argv.slice(2);
const browser = await launchBrowser();
for (const scheme of ['dark', 'light']) {
  for (const [name, { size, show }] of Object.entries(pictures)) {
    if (asked.length && !asked.includes(name)) continue;
    const context = await browser.newContext({
      baseURL: `http://localhost:${process.env.PORT ?? 4200}`,
      viewport: size,
      deviceScaleFactor: size === DESKTOP ? 1 : 1.5,
    });
    await signIn(context, 'demo@zentaro.local');
    const page = await context.newPage();
    page.setDefaultTimeout(10_000);
    await show(page);
    await page.waitForTimeout(2500);
    await page.evaluate((name) => {
      document.body.classList.remove('dark', 'light');
      document.body.classList.add(name);
      // What the demo account holds to try odd names with.
      for (const row of document.querySelectorAll('a, li')) {
        if (row.textContent.includes('<b>')) row.remove();
      }
    }, scheme);
    await page.waitForTimeout(500);
    const png = (await page.screenshot()).toString('base64');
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
    console.log(file, `${Math.round(webp.length * 0.00075)} kB`);
    await context.close();
  }
}
await browser.close();
