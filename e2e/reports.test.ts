import { readFile } from 'node:fs/promises';
import { expect, it } from 'vitest';
import { stopTraders } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const system = useSystem();
const as = 'demo@zentaro.local';

async function open(path: string) {
  const page = await system.open(path, { as });
  const services = system.backEnd.backend.app.services as any;
  const [{ _id: userId }] = services.users.where({ email: as });
  return { page, services, userId };
}

it('exports exactly the trades that are filtered, and tells simulated ones from real ones', async () => {
  const { page, services, userId } = await open('/reports');
  // Their bots would add trades meanwhile.
  const [{ _id: exchangeId }] = services.exchanges.where({ which: 'binance' }, userId);
  await stopTraders(system.backEnd.backend, exchangeId);
  await page.waitForURL('**/reports/ledger/all-trades');
  await expect.poll(() => page.getByRole('radio', { name: 'All', exact: true }).isChecked()).toBe(true);
  await page.getByRole('radio', { name: 'All Time' }).check();
  await page.getByRole('checkbox', { name: 'binance' }).check();
  await page.getByRole('radio', { name: 'Dry run' }).check();
  const trades = services.trades.where({ exchange: 'binance', dry_run: true }, userId);
  await page.getByText(`of ${trades.length}`).waitFor();
  await page.getByRole('gridcell', { name: 'Dry run' }).first().waitFor();

  const [file] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Export' }).click(),
  ]);
  expect(file.suggestedFilename()).toBe('trades.csv');
  const [head, ...lines] = (await readFile(await file.path(), 'utf8')).split('\n');
  await page.getByText(`${trades.length} of the ${trades.length} trades in the file are simulated`).waitFor();
  expect(head.split(',')).toHaveLength(14);
  expect(lines.map((line) => JSON.parse(line.split(',')[0])).sort()).toEqual(
    trades.map(({ open_date }: any) => open_date).sort(),
  );
});

it('shows gains in the currency of the user, also when its rate comes after the trades', async () => {
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  const { services, userId, page: first } = await open('/reports');
  await first.close();
  services.currencies.hooks({ before: { find: [() => held] } });
  await services.users.patch(userId, { displayCurrency: 'JPY' });

  const { page } = await open('/reports/ledger/all-trades');
  const gains = page.locator('[role=gridcell][col-id=capitalGain]');
  const inDollars = gains.filter({ hasText: '$' });
  const row = await inDollars.first().locator('xpath=ancestor::*[@row-id][1]').getAttribute('row-id');
  const gain = page.locator(`[row-id="${row}"] [col-id=capitalGain]`);
  const amount = async () => Number((await gain.textContent())!.replace(/[^\d.]/g, ''));
  const dollars = await amount();
  release();
  await gain.filter({ hasText: '¥' }).waitFor();
  await expect.poll(() => inDollars.count()).toBe(0);
  expect(await amount()).toBeGreaterThan(50 * dollars);
  await services.users.patch(userId, { displayCurrency: 'USD' }); // as another window does
  await inDollars.first().waitFor();
});

it('deletes a backtest from its report once the user has agreed, and opens others', async () => {
  const { page, services, userId } = await open('/reports/backtests/last-executions?from=mail');
  const runs = () => services['strategies/backtest'].where({}, userId).length;
  await expect.poll(runs).toBeGreaterThan(0); // computed at the first sign-in
  const before = runs();
  await page.getByText(`of ${before}`).waitFor();
  await expect
    .poll(() => page.getByRole('tab', { selected: true }).textContent())
    .toContain('Backtest Executions');

  page.once('dialog', (dialog) => dialog.dismiss());
  await page.getByRole('button', { name: 'Delete' }).first().click();
  expect(runs()).toBe(before);
  page.once('dialog', (dialog) => dialog.accept());
  await page.getByRole('button', { name: 'Delete' }).first().click();
  await page.getByText(`of ${before - 1}`).waitFor();
  expect(runs()).toBe(before - 1);

  await page.getByRole('button', { name: 'View Details' }).first().click();
  await page.waitForURL('**/optimization/backtest/*');
  await page.goBack();
  await page.getByRole('link', { name: 'Reports' }).click();
  await page.waitForURL('**/reports/ledger/all-trades');
  await expect.poll(() => page.getByRole('tab', { selected: true }).textContent()).toContain('Trades');
});

it("adds up last year's real trades for the tax return, and passes on a request for advice", async () => {
  const { page, services, userId } = await open('/reports');
  const year = new Date().getUTCFullYear() - 1;
  const real = services.trades
    .where({ dry_run: false, is_open: false, $sort: { close_date: 1 } }, userId)
    .slice(0, 5);
  for (const { _id } of real) {
    const [open_date, close_date] = ['05-04', '05-06'].map((day) => `${year}-${day}T12:00:00.000Z`);
    await services.trades.patch(_id, { open_date, close_date });
  }
  // Until summer the bots' own trades of last year count, too.
  const begun = { $gte: `${year}-01-01T00:00:00.000Z`, $lt: `${year + 1}-01-01T00:00:00.000Z` };
  const taxed = services.trades.where({ dry_run: false, open_date: begun }, userId);
  const sum = taxed.reduce((total: number, { capitalGain = 0 }: any) => total + capitalGain, 0);
  await page.goto('/tax');
  const income = page.locator('dl > div', { hasText: 'Taxable Income' });
  const money = new Intl.NumberFormat('en-US', { style: 'currency', currency: 'USD' });
  await expect.poll(() => income.locator('dd').textContent()).toContain(money.format(sum));
  await page.getByText(`of ${taxed.length}`).waitFor();

  await page.getByRole('tab', { name: 'Optimization' }).click();
  const send = page.getByRole('button', { name: 'Request Consultation' });
  await page.getByLabel('Country of Residence').fill('  ');
  await page.getByLabel('Citizenships').fill('Italian');
  expect(await send.isDisabled()).toBe(true);
  await page.getByLabel('Country of Residence').fill('Portugal');
  await send.click();
  await page.getByText("We've received your request").waitFor();
  expect(services.support.where({ email: as })).toMatchObject([
    { message: expect.stringContaining('Portugal') },
  ]);
});
