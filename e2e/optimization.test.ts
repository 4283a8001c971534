/*
 * Follows backtests and hyperopts through the optimization page, from the form to the list of runs
 * and a run's own page. The first test compares what is typed and shown with the records of the
 * back end, and then starts a hyperopt from the finished backtest. The second deletes a run and
 * looks for what is left in the list. Both sign in as the demo user and rely on the strategies and
 * runs that come with it.
 */
import { expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const system = useSystem({ speed: 50 });

it('prepares a backtest, downloads what it lacks, starts it, and tells of its end on its page', async () => {
  const accounts = system.backEnd.backend.records('exchanges');
  const [{ _id: exchangeId }] = accounts.where({ name: 'Bybit' });
  // Forgets what was downloaded for this exchange, before the page opens, so that the backtest is
  // first found not ready and there is something to fix.
  await accounts.patch(exchangeId, { downloaded: {} });
  const page = await system.open('/optimization', { as: DEMO.email });
  await page.getByRole('button', { name: 'Backtesting' }).click();
  await page.getByRole('radio', { name: 'Weekend scalper' }).check({ force: true });
  await page.getByRole('heading', { name: 'Not Ready' }).waitFor();
  await page.getByRole('button', { name: 'Fix issues automatically' }).click();
  await page.getByRole('heading', { name: 'Ready to Run' }).waitFor();
  await page.getByRole('radio', { name: 'Last 7 days' }).check({ force: true });
  const balance = page.getByRole('spinbutton', { name: 'Starting Balance' });
  await balance.fill('');
  // Typed key by key with a comma, this has to arrive as 2000.5, which the run's page shows as
  // 2,000.500000.
  await balance.pressSequentially('2000,5');
  await balance.hover();
  await page.mouse.wheel(0, 100); // whoever scrolls on changes no amount
  await page.getByRole('button', { name: 'Start Backtest' }).click();

  await page.waitForURL('**/optimization');
  await page.getByRole('list', { name: 'All Executions' }).getByRole('link').first().click();
  await page.getByRole('heading', { name: 'Weekend scalper' }).waitFor();
  const runHyperopt = page.getByRole('button', { name: 'Run Hyperopt' });
  // Enabled only once the backtest has ended, so the result is read after this wait.
  await expect.poll(() => runHyperopt.isEnabled()).toBe(true);
  const shown = await page.getByRole('definition').first().innerText();
  await page.getByText('Start: 2,000.500000').waitFor();

  const id = page.url().split('/').at(-1);
  const services = system.backEnd.backend.app.services as any;
  const run = services['strategies/backtest'].one(id);
  expect(run.overrides).toMatchObject({ dry_run_wallet: 2000.5, fee: 0.1, stake_currency: 'USDT' });
  // The page rounds to two places: a stored 1.234 is shown as 1.23%.
  expect(shown).toBe(`${run.results.profit_total_pct.toFixed(2)}%`);
  expect(services.strategies.one(run.strategyId).last.backtest.totalProfit).toBe(
    run.results.profit_total_pct,
  );

  await runHyperopt.click();
  await page.getByRole('button', { name: 'Start Hyperopt' }).click();
  await page.waitForURL('**/optimization');
  // The exchange and the 300 epochs pick out the search just started; its strategy and period must
  // be those of the backtest.
  const [search] = services['strategies/hyperopt'].where({ exchangeId: run.exchangeId, epochs: 300 });
  expect(search).toMatchObject({ strategyId: run.strategyId, start: run.start, end: run.end });
});

it('goes from run to run in the list, and takes a deleted one out of it', async () => {
  const page = await system.open('/optimization', { as: DEMO.email, width: 390 });
  // At this width the list is behind a button, and has to be opened again after each change of
  // page.
  const openList = () => page.getByRole('button', { name: 'All executions' }).click();
  const rows = page.getByRole('list', { name: 'All Executions' }).getByRole('link');
  await openList();
  await page.getByRole('searchbox').fill('ichimoku');
  await rows.filter({ hasText: 'hyperopt' }).click();
  await page.getByRole('tab', { name: 'Parameters' }).click();
  await page.getByRole('heading', { name: 'Optimized Parameters' }).waitFor();

  page.on('dialog', (dialog) => void dialog.accept());
  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Delete Execution' }).click();
  await page.waitForURL('**/optimization');
  await openList();
  await page.getByRole('searchbox').fill('ichimoku');
  // Of the two runs that the search found, the backtest alone may remain.
  await expect.poll(() => rows.allInnerTexts()).toEqual([expect.stringMatching(/backtest/i)]);
});
