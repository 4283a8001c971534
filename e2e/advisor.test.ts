/*
 * Drives the research page the way a user does: questions go in through the "New research" field,
 * and what comes of them is read from links, the report and the list of sessions. Both tests share
 * one system and sign in as the same user, and the first needs that user to have no research yet
 * when it starts.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { say, useSystem } from './testing.ts';

const system = useSystem({ speed: 20 });

const ask = (page: Page, question: string, key?: string) => say(page, 'New research', question, key);
const card = (page: Page, question: string) => page.getByRole('link', { name: question });

it('answers a question with a report, to which the page leads, and keeps each one apart', async () => {
  const page = await system.open('/advisor', { as: DEMO.email });
  await page.getByText('No research sessions yet!').waitFor();
  await ask(page, 'is solana a buy?');
  // This one is sent with Control+Enter, while the question before leaves the key to say.
  await ask(page, 'compare bitcoin and ethereum', 'Control+Enter');
  await card(page, 'Is Solana A Buy?').click();
  // A locator is looked up anew at each use, so main still fits after another session has been
  // chosen.
  const main = page.getByRole('main').last();
  await main.getByText('Research Completed').waitFor();
  await expect
    .poll(() => main.locator('#research-report').getByText('No AI model took part').count())
    .toBe(1);
  // Pixels from the top of the scrolling area down to the report. With the report at 480 and the
  // area at 64 it is 416, which is too far; once scrolled to 140 it is 76 and passes.
  const distance = () =>
    main.evaluate(
      (area) =>
        area.querySelector('#research-report')!.getBoundingClientRect().top -
        area.getBoundingClientRect().top,
    );
  await expect.poll(distance, { timeout: 30_000 }).toBeLessThan(100);

  const list = page.getByRole('complementary', { name: 'Research sessions' });
  await list.getByRole('link', { name: 'Compare Bitcoin And Ethereum' }).click();
  await main.locator('#research-report').getByRole('cell', { name: 'Ethereum' }).waitFor();
  // Polled, since the report shown before may stand there a moment longer.
  await expect.poll(() => main.getByRole('cell', { name: 'Solana' }).count()).toBe(0);
  await list.getByRole('button', { name: 'Executions' }).click();
  await expect.poll(() => list.getByRole('link', { name: 'Solana' }).count()).toBe(0);

  await page.getByRole('button', { name: 'Delete research session' }).click();
  await card(page, 'Is Solana A Buy?').waitFor();
  await expect.poll(() => card(page, 'Compare Bitcoin And Ethereum').count()).toBe(0);
});

it('gives back a question that was refused', async () => {
  const page = await system.open('/advisor', { as: DEMO.email });
  const question = 'x'.repeat(5001);
  await ask(page, question);
  await page.getByText('This text is too long').waitFor();
  // The whole text is compared, so a shortened question would fail too.
  await expect.poll(() => page.getByRole('textbox', { name: 'New research' }).inputValue()).toBe(question);
});
