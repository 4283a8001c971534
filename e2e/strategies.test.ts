/*
 * Drives the strategies page in a browser through three stories: a rule that is saved, rules that
 * stay unsaved, and a backtest from its form to its result. The tests share one system, so what
 * one of them saves is there for the next. The last one also listens to the back end's own
 * records, to learn which run the page has started.
 */
import { expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { DAY } from '../src/records/time.ts';
import { useSystem } from './testing.ts';

const system = useSystem({ speed: 50 });

it('keeps a rule that was added', async () => {
  const page = await system.open('/strategies', { as: DEMO.email });
  await page.getByText('EMA cross, calm exits').click();
  await page.getByRole('tab', { name: 'Buy when' }).click();
  await page.locator('app-rule-leaf').first().waitFor();
  // `count()` doesn't wait for anything, so the line above first makes sure that the rules are
  // drawn. All later counts are compared with this one.
  const rules = await page.locator('app-rule-leaf').count();
  await page.getByRole('button', { name: 'Add condition' }).last().click();
  await expect.poll(() => page.locator('app-rule-leaf').count()).toBe(rules + 1);
  // The new condition has no content yet, and Save stays disabled until it is filled in.
  await expect.poll(() => page.getByRole('button', { name: 'Save', exact: true }).isDisabled()).toBe(true);
  const rule = page.locator('app-rule-leaf').last();
  for (const [field, choice] of [
    ['Indicator', 'Close'],
    ['Condition', 'Greater than (>)'],
    ['Type', 'Number'],
  ]) {
    await rule.getByLabel(field, { exact: true }).click();
    await page.getByRole('option', { name: choice, exact: true }).click();
  }
  await rule.getByLabel('Value').fill('5');
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  // The button goes away once the rules are saved. A reload before that could cut the request off,
  // and the checks below would then miss the new rule.
  await page.getByRole('button', { name: 'Save', exact: true }).waitFor({ state: 'detached' });

  await page.reload();
  await page.getByRole('tab', { name: 'Buy when' }).click();
  await expect.poll(() => page.locator('app-rule-leaf').count()).toBe(rules + 1);
  await expect.poll(() => page.locator('app-rule-leaf').last().getByLabel('Value').inputValue()).toBe('5');
});

it('keeps unsaved rules for whoever follows its own link and comes back, until they sign out', async () => {
  const page = await system.open('/strategies', { as: DEMO.email });
  const openRules = async () => {
    await page.getByRole('link', { name: 'Donchian 20/10' }).click(); // no trader uses it
    await page.getByRole('tab', { name: 'Buy when' }).click();
    await page.getByRole('button', { name: 'Add group' }).first().waitFor();
  };
  // Matches only a group inside another group, so the outermost one isn't counted: none at first,
  // one after "Add group".
  const groups = page.locator('app-rule-group app-rule-group');
  await openRules();
  await page.getByRole('button', { name: 'Add group' }).click();
  await page.getByRole('button', { name: /^Backtest/ }).click();
  await page.getByRole('link', { name: 'traders', exact: true }).click();
  await page.getByText('What are Traders?').waitFor();
  await page.goBack();
  // Save is shown while something is unsaved, so its return means that the added group has
  // outlived the way to the traders and back.
  await page.getByRole('button', { name: 'Save', exact: true }).waitFor();
  await openRules();
  expect(await groups.count()).toBe(1);

  await page.getByRole('button', { name: 'Account', exact: true }).click();
  await page.getByRole('menuitem', { name: 'Sign out' }).click();
  await page.getByRole('link', { name: 'sign in' }).click();
  await page.getByLabel('Email address').fill(DEMO.email);
  await page.getByLabel('Password', { exact: true }).fill(DEMO.password);
  await page.keyboard.press('Enter');
  await page.getByRole('link', { name: 'Strategies' }).first().click();
  await openRules();
  // The same person signs in again, yet the group is gone: unsaved rules end with the session, not
  // with the change of account.
  expect(await groups.count()).toBe(0);
});

it('tests a strategy, and tells the same of the result wherever it is shown', async () => {
  const page = await system.open('/strategies', { as: DEMO.email });
  await page.getByText('RSI dip buyer').click();
  await page.getByRole('button', { name: /^Backtest/ }).click();
  const start = page.getByLabel('Start date');
  await expect.poll(() => start.inputValue()).not.toBe(''); // the stored candles' first day comes by itself
  // Filled in only after the stored day has arrived, which could otherwise replace it. The field
  // takes a plain date, so the ISO time is cut to its first ten characters, as in 2024-03-09.
  await start.fill(new Date(Date.now() - 34 * DAY).toISOString().slice(0, 10));
  const runs = system.backEnd.backend.records('strategies/backtest');
  // Listens before the click, as the event could otherwise pass unheard. The run's id then tells
  // this run's card from those of other runs.
  const started = new Promise<{ _id: string }>((resolve) => runs.on('created', resolve));
  await page.getByRole('button', { name: 'Start backtesting' }).click();
  const id = (await started)._id.slice(-6);
  await page.getByText('Unfinished Executions').waitFor();
  await page.locator('unfinished-run', { hasText: id }).waitFor({ state: 'detached' });

  await page.getByRole('button', { name: 'Results' }).click();
  const card = page.locator('run-card', { hasText: `#${id}` });
  // The text is kept as it is shown, not as a number. The headlines and the list must repeat it
  // character for character, so a different rounding in one place fails the test.
  const profit = (await card.getByRole('definition').first().innerText()).trim();
  await page.mouse.click(5, 5); // beside the panel
  await page.getByRole('tab', { name: 'Backtests' }).click();
  await page.locator('backtest-headlines').getByText(profit, { exact: true }).waitFor();
  await page.locator('li', { hasText: 'RSI dip buyer' }).getByText(`BT ${profit}`).waitFor();
});
