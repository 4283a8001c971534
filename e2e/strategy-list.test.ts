/*
 * Goes through the life of a strategy in the list and its settings: made from a template, edited,
 * searched for, deleted, edited in two windows, scrolled to and shown on a phone. The helpers find
 * elements by role and label, and the tests also read the back end's log to count what really
 * reached it. One system serves the whole file, so changes stay: a strategy that one test renames
 * has its new name in the later ones.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const system = useSystem();

const nameField = (page: Page) => page.getByLabel('Custom name');
const stopLoss = (page: Page) => page.getByRole('textbox', { name: 'Stoploss' });
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * Part of a link's name is enough here, unlike in `button`, so a row is found whatever else its
 * link says.
 */
const row = (page: Page, name: string) => page.getByRole('link', { name });

/**
 * Counts over the whole log, so a test compares the number before a step with the one after it.
 */
const restarts = () => system.backEnd.log.filter((line) => line.includes(' traders patch')).length;

/** Saves the settings, and waits until the overview is back, maybe behind a question. */
async function save(page: Page): Promise<void> {
  await button(page, 'Save').click();
  // An open question hides the rest of the page from lookups by role. Without `includeHidden`, the
  // Edit button behind it would not be found.
  await page.getByRole('button', { name: 'Edit', exact: true, includeHidden: true }).waitFor();
}

it('makes a strategy from a template, and keeps what is changed in it', async () => {
  const page = await system.open('/strategies', { as: DEMO.email });
  await row(page, 'RSI dip buyer').waitFor();
  await page.keyboard.press('Control+/');
  await page.getByText('Ichimoku cloud').first().click();
  await button(page, 'Continue').dblclick();

  await nameField(page).waitFor();
  // The double click above must make one strategy, not two. The log is counted from its beginning,
  // so a test that patches strategies can't be put before this one.
  expect(system.backEnd.log.filter((line) => line.includes(' strategies patch'))).toHaveLength(1);
  await expect.poll(() => stopLoss(page).inputValue()).toBe('-0.15'); // the template's
  const name = 'Test <b>"ADX > 22"</b> & friends (1)';
  await nameField(page).fill(name);
  // Two decimal points make no number, so Save is disabled until the next value is filled in.
  await stopLoss(page).fill('-0.2.5');
  await expect.poll(() => button(page, 'Save').isDisabled()).toBe(true);
  await stopLoss(page).fill('-0.2');
  const profits = page.getByLabel('When profit is');
  const lines = await profits.count();
  await button(page, 'Insert a new line').click();
  // `nth` counts from zero, so with two lines before, `nth(2)` is the new third one. The keys
  // below go to whatever has the focus, hence the wait for it.
  await profits.nth(lines).and(page.locator(':focus')).waitFor();
  // Types 7 as the profit, moves on, types 99 as the minutes and saves with Enter. The overview
  // then says "7% after 99 min".
  for (const key of ['7', 'Tab', '9', '9', 'Enter']) await page.keyboard.press(key);
  await button(page, 'Edit').waitFor();

  await page.reload();
  await page.getByRole('heading', { name }).waitFor();
  await page.getByText('7% after 99 min').waitFor();
  // The search has to take quotes, tags and an open bracket as plain text, and to ignore case: the
  // name has a small "friends".
  await page.getByRole('searchbox').fill('22"</b> & Friends (1');
  await row(page, 'RSI dip buyer').waitFor({ state: 'detached' });
  await row(page, name).waitFor();
  await button(page, 'Edit').click();
  await expect.poll(() => stopLoss(page).inputValue()).toBe('-0.2');

  await button(page, 'Delete').click();
  await page.waitForURL('**/strategies');
  // The search text still stands and matched only the deleted strategy, so the list is now empty.
  await page.getByText('Nothing found').waitFor();
});

it('loses nothing that was typed: not to another strategy, a refusal, or a second window', async () => {
  const page = await system.open('/strategies', { as: DEMO.email });
  await row(page, 'Weekend scalper').click();
  await button(page, 'Edit').click();
  await nameField(page).fill('Typed here');

  await row(page, 'Donchian 20/10').click();
  await page.getByRole('heading', { name: 'Donchian 20/10' }).waitFor();
  expect(await button(page, 'Save').count()).toBe(0);
  await row(page, 'Weekend scalper').click();
  await button(page, 'Save').waitFor();
  await button(page, 'Edit').click();

  // Opens the same strategy in a browser context of its own, while the first window still holds
  // the typed name.
  const other = await system.open(new URL(page.url()).pathname, { as: DEMO.email });
  await button(other, 'Edit').click();
  await stopLoss(other).fill('-0.33');
  await button(other, 'Save').dblclick(); // saves once, and asks once
  // Read while the question is still open: the traders are patched only after the yes, twice in
  // all.
  const before = restarts();
  await button(other, 'Yes, please').click();
  await expect.poll(restarts).toBe(before + 2);

  await stopLoss(page).fill('5');
  await button(page, 'Save').click();
  await page.getByRole('alertdialog').getByText('The stop-loss is a ratio').waitFor();
  await button(page, 'Ok').click();
  // The refused save must leave the form as it was, with the name typed before the other window
  // saved.
  await expect.poll(() => nameField(page).inputValue()).toBe('Typed here');

  await page.getByLabel('Max Open Trades').fill('4');
  await stopLoss(page).fill('-0.07'); // as it was
  await save(page);
  await button(page, 'No, thanks').click(); // a trader runs with it
  await page.getByRole('heading', { name: 'Typed here' }).waitFor();
  await button(page, 'Edit').click();
  await expect.poll(() => page.getByLabel('Max Open Trades').inputValue()).toBe('4');
});

// In a low window, the head scrolls away with the list.
it.each([900, 300])('scrolls to the last of many strategies in %i px, and stays there', async (height) => {
  const page = await system.open('/strategies', { as: 'admin@zentaro.local' });
  await page.setViewportSize({ width: 1440, height });
  const list = page.getByRole('list', { name: 'Your strategies' });
  // Goes by the place in the list, not by the strategy, so it can point to another one later.
  const last = list.locator('li[aria-posinset="45"]');
  await list.waitFor();
  await expect
    .poll(async () => {
      // Repeated by the poll: each round scrolls to the last element there is at that moment,
      // until the 45th has been drawn.
      await list.evaluate((element) => element.lastElementChild?.scrollIntoView());
      return last.isVisible();
    })
    .toBe(true);

  // The oldest becomes the newest, and another one stands at the end.
  const oldest = (await last.textContent())!;
  const id = (await last.getByRole('link').getAttribute('href'))!.split('/').at(-1)!;
  await system.backEnd.backend.app.service('strategies').patch(id, { name: `Changed in ${height} px` });
  await expect.poll(() => last.textContent()).not.toBe(oldest);
  expect(await last.isVisible()).toBe(true);
});

it('covers the list on a phone, and gives it back on every way out', async () => {
  const page = await system.open('/strategies', { as: DEMO.email, width: 390 });
  const first = row(page, 'RSI dip buyer');
  for (const leave of [() => page.getByRole('link', { name: 'Back' }).click(), () => page.goBack()]) {
    await first.click();
    await button(page, 'Edit').waitFor();
    await leave();
    await button(page, 'Edit').waitFor({ state: 'detached' });
    // A trial click checks that the row could be clicked, but doesn't click. It fails while
    // something still covers the list.
    await first.click({ trial: true });
  }
});
