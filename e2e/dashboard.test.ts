import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const folder = mkdtempSync(join(tmpdir(), 'zentaro-'));
const system = useSystem({ folder });
afterAll(() => rmSync(folder, { recursive: true }));

const amountOf = (money: string) => Number(money.replace(/[$,]/g, ''));
const figure = (page: Page, name: string) =>
  page.locator('#walk-profit-strip div', { hasText: name }).locator('dd').innerText();

it('opens after signing in, with what all traders have made and hold', async () => {
  const page = await system.open('/sign-in');
  await page.getByLabel('Email address').fill(DEMO.email);
  await page.getByLabel('Password', { exact: true }).fill(DEMO.password);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await page.waitForURL('**/dashboard');

  const services = system.backEnd.backend.app.services as any;
  const [{ _id: userId }] = services.users.where({ email: DEMO.email });
  const traders = () => [...services.traders.all(userId)];
  const sum = (field: string) =>
    traders().reduce((total, { performance }) => total + (performance?.[field] ?? 0), 0);
  const list = page.getByRole('list', { name: 'Traders' });
  await expect.poll(() => list.getByRole('listitem').count()).toBe(traders().length);
  expect(await list.getByRole('listitem').filter({ hasText: 'Weekend scalper' }).textContent()).toContain(
    'DRY-RUN',
  );
  expect(
    await list.getByRole('listitem').filter({ hasText: 'Binance dip buyer' }).textContent(),
  ).not.toContain('DRY-RUN');

  // Prices move on meanwhile, and with them what is worth how much.
  const shows = (name: string, amount: () => number) =>
    expect.poll(async () => Math.abs(amountOf(await figure(page, name)) - amount())).toBeLessThan(20);
  await shows('Closed Profit', () => sum('profit_closed_fiat'));
  await page.getByRole('switch', { name: 'Show the profit of open trades' }).click();
  await shows('Open P&L', () => sum('profit_all_fiat') - sum('profit_closed_fiat'));

  // All coins have their price in the currency of most traders, whatever each of them stakes.
  const shares = await page
    .locator('dashboard-sidebar table')
    .first()
    .locator('td:last-child')
    .allTextContents();
  expect(shares.reduce((total, share) => total + parseFloat(share), 0)).toBeCloseTo(100, 0);

  const [trader] = traders().filter(({ name }) => name === 'Night shift');
  await services.traders.patch(trader._id, { name: 'Day shift' });
  await list.getByText('Day shift').click();
  await page.getByRole('dialog', { name: 'Day shift' }).waitFor();
});

it('has room for all of its figures in the windows of laptops', async () => {
  const { backend } = system.backEnd;
  const market = { volumeChange: -10.44, marketCapChange: -1.25, btcDominanceChange: -0.12 };
  const mood = { now: { value: 76, valueClassification: 'Extreme Greed' } };
  for (const { _id } of backend.records('insights/global').where({}))
    await backend.records('insights/global').patch(_id, market);
  for (const { _id } of backend.records('insights/fear-and-greed').where({}))
    await backend.records('insights/fear-and-greed').patch(_id, mood);

  const page = await system.open('/dashboard', { as: DEMO.email, width: 1280 });
  await page.getByText('-10.44%').waitFor();
  await page.getByRole('list', { name: 'Open trades' }).getByRole('button').first().waitFor();
  const cutOff = () =>
    page
      .locator('desktop-layout *')
      .evaluateAll((elements) =>
        elements
          .filter(
            (element) =>
              element.matches('.mat-mdc-tab-header-pagination-controls-enabled') ||
              (/auto|scroll/.test(getComputedStyle(element).overflowX) &&
                element.scrollWidth > element.clientWidth),
          )
          .map(({ outerHTML }) => outerHTML.slice(0, 200)),
      );
  for (const [width, height] of [
    [1280, 650],
    [1366, 768],
    [1440, 900],
    [1536, 730],
  ]) {
    await page.setViewportSize({ width, height });
    await expect.poll(cutOff, { message: `${width} × ${height}` }).toEqual([]);
  }
});

it('finds a pair as fast as its name is typed', async () => {
  const page = await system.open('/dashboard', { as: DEMO.email });
  await page.getByRole('list', { name: 'Open trades' }).getByRole('button').first().waitFor();
  const pair = page.getByRole('button', { name: 'BTC/USDT', exact: true });
  await pair.press('Enter');
  await expect
    .poll(() =>
      page.getByRole('menuitem', { name: 'BTC/USDT' }).evaluate((entry) => entry === document.activeElement),
    )
    .toBe(true);
  await page.keyboard.type('eth/usdt');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'ETH/USDT', exact: true }).waitFor();
  await page.getByRole('img', { name: 'Price of ETH/USDT' }).waitFor();
});

it('follows the market that was chosen last', async () => {
  const page = await system.open('/dashboard', { as: DEMO.email });
  await page.getByRole('img', { name: 'Price of BTC/USDT' }).waitFor();
  const choose = async (label: string, pair: string) => {
    await page.getByRole('button', { name: label, exact: true }).click();
    await page.getByRole('menuitem', { name: pair, exact: true }).click();
  };
  await choose('BTC/USDT', 'SOL/USDT');
  await choose('SOL/USDT', 'ETH/USDT');
  await page.getByRole('img', { name: 'Price of ETH/USDT' }).waitFor();
  const candles = system.backEnd.backend.app.service('exchanges/ohlcv') as any;
  const price = async () => {
    const query = { exchange: 'binance', pair: 'ETH/USDT', timeframe: '1h', limit: 1 };
    const [{ close }] = await candles.find({ query });
    const shown = await page.locator('desktop-layout p.text-2xl').textContent();
    return Math.abs(Number(shown!.replace(/[^\d.]/g, '')) / close - 1);
  };
  await expect.poll(price).toBeLessThan(0.01);
});

it('goes on by itself after the back end was away', async () => {
  const page = await system.open('/dashboard', { as: DEMO.email });
  const price = () => page.locator('desktop-layout p.text-2xl').textContent();
  await page.getByRole('img', { name: 'Price of BTC/USDT' }).waitFor();
  await system.stopBackEnd();
  await page.getByText('Reconnecting...').first().waitFor();
  await system.startBackEnd();
  // Candles come again, more than the one that the page reads by itself.
  for (let change = 0; change < 3; change++) {
    const before = await price();
    await expect.poll(price).not.toBe(before);
  }
});

it('greets whoever has just finished the first steps once, and shows them around', async () => {
  const page = await system.open('/strategies', { as: DEMO.email });
  await page.evaluate(() => localStorage.setItem('onboarding:justCompleted', 'true'));
  await page.goto('/dashboard', { waitUntil: 'commit' }); // it falls for a few seconds only
  await page.locator('app-confetti').waitFor({ state: 'attached' });
  const title = page.locator('.driver-popover-title');
  await page.getByRole('button', { name: 'Next' }).click();
  await title.getByText('Active Traders').waitFor();
  // Their drawer closes in a narrower window: the tour goes on without what is in it.
  await page.setViewportSize({ width: 1100, height: 900 });
  await title.getByText('Performance Summary').waitFor();
  const titles: string[] = [];
  const shown = async () => (await title.allInnerTexts())[0];
  for (let next = await shown(); next; next = await shown()) {
    titles.push(next);
    await page.getByRole('button', { name: 'Next' }).click();
    await expect.poll(shown).not.toBe(next);
  }
  expect(titles).toHaveLength(9);
  expect(titles).not.toContain('Last 7 Days');
  await page.reload();
  await page.getByRole('img', { name: 'Price of BTC/USDT' }).waitFor();
  expect(await page.locator('app-confetti').count()).toBe(0);
});

it('shows newcomers around only while they are there, and only what they can see', async () => {
  const page = await system.open('/strategies', { as: DEMO.email });
  const tour = page.locator('.driver-popover');
  const greet = () => page.evaluate(() => localStorage.setItem('onboarding:justCompleted', 'true'));
  await greet();
  await page.locator('a[href="/dashboard"]').first().click();
  await tour.waitFor();
  await page.goBack();
  await page.waitForURL('**/strategies');
  await tour.waitFor({ state: 'detached' });

  // On phones nothing of what it explains is in sight.
  await page.setViewportSize({ width: 390, height: 800 });
  await greet();
  await page.goto('/dashboard', { waitUntil: 'commit' });
  const confetti = page.locator('app-confetti');
  await confetti.waitFor({ state: 'attached' });
  await confetti.waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Wallet' }).click();
  await page.getByRole('table', { name: 'Balances' }).waitFor();
  expect(await tour.count()).toBe(0);
});
