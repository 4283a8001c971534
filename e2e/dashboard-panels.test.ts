import { beforeAll, expect, it } from 'vitest';
import { invest } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const system = useSystem();
const as = 'demo@zentaro.local';

// On some days the bots hold next to nothing.
beforeAll(async () => {
  const { backend } = system.backEnd;
  const { _id } = backend.records('traders').where({ name: 'Momentum on large coins' })[0]!;
  for (const pair of ['ETH/USDT', 'SOL/USDT']) await invest(backend, _id, pair);
  await backend.records('traders').patch(_id, {}); // which tells of its trades
});

it('sells an open trade from its panel, and moves it to the closed ones', async () => {
  const page = await system.open('/dashboard', { as });
  const trades = (name: string) => page.getByRole('list', { name }).getByRole('listitem');
  await trades('Open trades').first().waitFor();
  await page.getByRole('button', { name: 'Profit/Loss' }).click();
  const ledger = system.backEnd.backend.app.service('trades') as any;
  const before = ledger.where({ exit_reason: 'force_exit' }).length;

  const shown = await trades('Open trades').first().locator('.font-medium').first().textContent();
  const pair = shown!.trim();
  await trades('Open trades').filter({ hasText: pair }).first().click(); // prices may have changed the order
  const panel = page.getByRole('dialog', { name: `Trade in ${pair}` });
  await panel.getByText('Current Rate').waitFor();
  await panel.getByRole('button', { name: 'Force Sell' }).click();
  await page.getByText(`Force sell triggered for ${pair}`).waitFor();
  await panel.waitFor({ state: 'detached' });
  await expect.poll(() => ledger.where({ exit_reason: 'force_exit' }).length).toBe(before + 1); // a moment later

  await page.getByRole('tab', { name: 'Closed trades' }).click();
  await trades('Closed trades').filter({ hasText: 'Force Exit' }).first().waitFor();
});

it('keeps the panel open and says why when a trade can not be sold', async () => {
  const page = await system.open('/dashboard', { as, width: 390 });
  const trade = page.getByRole('list', { name: 'Open trades' }).getByRole('button').first();
  await trade.click();
  const panel = page.getByRole('dialog');
  const ledger = system.backEnd.backend.app.service('trades') as any;
  await ledger.remove(null, { query: { is_open: true } });
  await panel.getByRole('button', { name: 'Force Sell' }).click();
  await page.locator('.snack-error').waitFor();
  await panel.getByRole('button', { name: 'Close', exact: true }).first().click();
  await panel.waitFor({ state: 'detached' });
});

it('shows a phone the market, and each part of the dashboard behind its tab', async () => {
  const page = await system.open('/dashboard', { as, width: 390 });
  await page.getByRole('button', { name: 'Market insights' }).click({ force: true });
  const panel = page.getByRole('dialog', { name: 'Market Insights' });
  await panel.getByText('30 records').nth(1).waitFor();
  await page.keyboard.press('Escape');
  await panel.waitFor({ state: 'detached' });

  const tabs = page.getByRole('navigation', { name: 'Dashboard' });
  for (const [tab, content] of [
    ['Wallet', 'BALANCES'],
    ['Copilot', 'RECOMMENDATIONS'],
    ['Stats', 'PAIR PERFORMANCE'],
    ['Feed', 'TRENDING'],
  ]) {
    await tabs.getByRole('button', { name: tab }).click();
    await page.getByRole('heading', { name: content }).waitFor();
  }
});

it('closes with Escape only what lies on top: a trader, then the traders over the chart', async () => {
  const page = await system.open('/dashboard', { as, width: 1100 });
  await page.getByRole('button', { name: 'Traders and wallet' }).click();
  const traders = page.getByRole('list', { name: 'Traders' });
  await traders.getByRole('button').first().click();
  const panel = page.getByRole('dialog');
  await panel.getByText('Open Bot Details').waitFor();
  await page.keyboard.press('Escape');
  await panel.waitFor({ state: 'detached' });
  expect(await traders.isVisible()).toBe(true);
  await page.keyboard.press('Escape');
  await traders.waitFor({ state: 'hidden' });

  // So too while the keyboard is outside of them, where opening them leaves it.
  await page.getByRole('button', { name: 'Traders and wallet' }).click();
  await traders.waitFor();
  await page.keyboard.press('Escape');
  await traders.waitFor({ state: 'hidden' });
});
