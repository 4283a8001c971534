import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { say, useSystem } from './testing.ts';

const folder = mkdtempSync(join(tmpdir(), 'research-'));
const system = useSystem({ speed: 20, folder });
afterAll(() => rmSync(folder, { recursive: true }));

const ask = (page: Page, text: string) => say(page, 'Message to the research agent', text);
const newSession = async (page: Page) => {
  await page.getByRole('button', { name: 'Sessions' }).click();
  await page.getByRole('menuitem', { name: 'New Session' }).click();
};
const talk = (page: Page) => page.getByRole('log', { name: 'Conversation' });
const state = (page: Page) => page.locator('research-strategies header [role=status]');
const cards = (page: Page) => page.locator('research-strategies mat-expansion-panel');

it('leads from a request to a strategy that a trader uses, also over a reload', async () => {
  const page = await system.open('/optimize', { as: DEMO.email });
  await newSession(page);
  await page.getByText('Strategy optimization, fully autonomous.').waitFor();
  await ask(page, 'Create 2 EMA crossover strategies for the 1h chart');
  await state(page).getByText('Running backtests').waitFor();
  await page.reload();
  await state(page).getByText('Complete').waitFor();
  await talk(page).getByText('Create 2 EMA crossover strategies').waitFor();
  await talk(page).getByText('No AI model took part').waitFor();
  await expect.poll(() => cards(page).count()).toBe(2);

  // The best one is open; its figures are the same wherever they stand.
  const name = (await page.locator('research-report h1').innerText()).trim();
  const card = cards(page).filter({ hasText: name }).first();
  const percent = (text: string | null) => Number(/-?[\d.]+(?=%)/.exec(text ?? '')?.[0]);
  const shown = percent(await card.locator('.badge').first().textContent());
  const hint = page.getByRole('img', { name: 'Total profit percentage' });
  const profit = page.locator('research-overview [statTile]', { has: hint });
  expect(percent(await profit.locator('dd').textContent())).toBe(shown);
  const { backend } = system.backEnd;
  const strategy = () => [...backend.records('strategies').all()].find((one) => one.name === name)!;
  expect(strategy().last?.backtest?.totalProfit).toBe(shown);

  await ask(page, 'Give it a stop-loss of 3.3%');
  await talk(page).getByText('I have set the stop-loss to 3.3%').waitFor();
  await page.locator('research-overview').getByText('-3.3%').waitFor();

  await page.getByRole('button', { name: 'Deploy to' }).click();
  const choice = page.getByRole('menuitem').first();
  await choice.click();
  await expect
    .poll(() => backend.records('traders').where({ strategyId: strategy()._id }).length)
    .toBeGreaterThan(0);

  // A running trader needs it now, and its tests stay.
  const strategyId = strategy()._id;
  const runs = () => backend.records('strategies/backtest').where({ strategyId }).length;
  const before = runs();
  await page.getByRole('button', { name: 'Archive strategy' }).click();
  await page.getByText(/could not be archived.* is in use/).waitFor();
  expect([runs(), await cards(page).count()]).toEqual([before, 2]);

  // It is searched on its own candles, whatever the page's settings are.
  await page.getByRole('button', { name: 'Run Hyperopt' }).click();
  await page.getByRole('button', { name: 'Start Hyperopt' }).click();
  const searches = () => backend.records('strategies/hyperopt').where({ strategyId });
  await expect.poll(() => searches().map(({ overrides }) => overrides.interval)).toEqual(['1h']);

  // Its tab follows a search from the beginning to the result.
  const tab = page.locator('research-hyperopt');
  await page.getByRole('button', { name: 'Hyperopt', exact: true }).click();
  await tab.getByRole('spinbutton', { name: 'Epochs' }).fill('20');
  await tab.getByRole('button', { name: 'Start Optimization' }).click();
  const newest = tab.locator('mat-expansion-panel', { hasText: '20 epochs' }).locator('.badge');
  await expect.poll(() => newest.textContent()).toMatch(/^\s*\+?-?[\d.]+%\s*$/);

  // It opens like any other strategy, and keeps its rules when it is saved.
  const { buywhen } = strategy();
  const saved = () => backend.records('strategies').one(strategyId)!;
  await page.goto(`/strategies/${strategyId}`);
  await page.getByRole('button', { name: 'Edit', exact: true }).click(); // a tip may speak of edits, too
  await page.getByLabel('Custom name').fill('Researched');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => saved().name).toBe('Researched');
  expect(saved().buywhen).toEqual(buywhen);
});

it('keeps two sessions apart, and goes on when the back end comes back', async () => {
  const page = await system.open('/optimize', { as: DEMO.email });
  const begin = async (text: string) => {
    await newSession(page);
    await ask(page, text);
    await state(page).getByText('Running backtests').waitFor();
  };
  await begin('Two breakout strategies');
  await begin('Two RSI strategies');
  await system.stopBackEnd();
  await system.startBackEnd();
  await state(page).getByText('Complete').waitFor();
  await talk(page).getByText('No AI model took part').waitFor();
  await page.getByRole('button', { name: 'Sessions' }).click();
  await page.getByRole('menuitem', { name: 'Two breakout strategies' }).first().click();
  await talk(page).getByText('Two breakout strategies').waitFor();
  await state(page).getByText('Complete').waitFor();
  await expect.poll(() => talk(page).getByText('RSI').count()).toBe(0);
});

it('shows the end of a talk that is opened, and after each question, wherever its reader was', async () => {
  const page = await system.open('/optimize', { as: DEMO.email });
  const log = talk(page);
  const fromEnd = () => log.evaluate((area) => area.scrollHeight - area.scrollTop - area.clientHeight);
  const readAgain = async () => {
    await log.evaluate((area) => (area.scrollTop = 0));
    await expect.poll(fromEnd).toBeGreaterThan(10); // how much there is to read depends on the results
  };
  await log.getByText('No AI model took part').waitFor();
  await expect.poll(fromEnd).toBeLessThan(2);
  await readAgain();
  await ask(page, 'Test them over 90 days');
  await log.getByText('This session keeps its').waitFor();
  await expect.poll(fromEnd).toBeLessThan(2);

  await readAgain();
  for (const session of ['New Session', 'Complete Create 2 EMA']) {
    await page.getByRole('button', { name: 'Sessions' }).click();
    await page.getByRole('menuitem', { name: session }).click();
  }
  await log.getByText('Create 2 EMA crossover strategies').waitFor();
  await expect.poll(fromEnd).toBeLessThan(2);
});
