/*
 * Walks through onboarding in a real browser against a running system, and checks both what the
 * page shows and what the back end has stored. Tests get their newcomer from openFirstSteps, which
 * signs a user up over HTTP, opens the wanted page as that user and returns a reader for the
 * onboarding record. Hooks on the back end's services hold a save back or refuse it at a chosen
 * moment, so that a test can look at the page in between. The steps build on each other: what is
 * chosen in one decides what the next one offers.
 */
import { BadRequest } from '@feathersjs/errors';
import { expect, it } from 'vitest';
import { useSystem } from './testing.ts';

const system = useSystem();
/**
 * Makes each address differ: the first newcomer gets 0, the next 1. The lookup by email below
 * relies on finding one user only.
 */
let count = 0;

/** A newcomer on the first steps; the dialogs of the browser are answered with yes. */
async function openFirstSteps(path = '/onboarding') {
  const email = `newcomer${count++}@test.anonymous.zentaro.local`;
  const users = system.backEnd.backend.app.service('users');
  const answer = await fetch(`${system.site}/api/users`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ name: 'Nina New', email, password: 'demo-Passw0rd', agreements: true }),
  });
  expect(answer.ok).toBe(true);
  const [{ _id: userId }] = (await users.find({ query: { email } })).data;
  const page = await system.open(path, { as: email });
  // Playwright dismisses dialogs that nobody listens to, which would answer a question with no, so
  // this must be in place before a test clicks.
  page.on('dialog', (dialog) => void dialog.accept());
  const records = system.backEnd.backend.app.service('users/onboarding');
  // The record is read anew with each call, and is undefined while the user has none.
  return { page, userId, records, record: async () => (await records.find({ query: { userId } })).data[0] };
}

it('leads newcomers to the first steps, and lets them skip these for good', async () => {
  const { page, record } = await openFirstSteps('/strategies');
  await page.waitForURL('**/onboarding/exchanges?returnUrl=%2Fstrategies');
  await page.getByText('Complete onboarding to access: /strategies').waitFor();
  // A link's own words would pass for those of the service.
  await page.goto('/onboarding/exchanges?returnUrl=your+funds:+call+555');
  await page.getByRole('heading', { name: /Trading Robot/ }).waitFor();
  // count() doesn't wait, so the heading has to be there first: a page still loading would also
  // count 0.
  expect(await page.getByText('Complete onboarding').count()).toBe(0);
  await page.getByRole('button', { name: 'Skip', exact: true }).click();
  await page.waitForURL('**/dashboard');
  expect((await record()).step.completed).toHaveLength(5);
  await page.goto('/strategies');
  await page.getByRole('heading', { name: 'Strategies', exact: true }).waitFor();
});

it('begins the first steps anew without what was done before', async () => {
  const { page, userId, records, record } = await openFirstSteps();
  const step = { current: 'strategy', completed: ['exchanges', 'preferences'] };
  // Stored behind the page's back, as if two steps had been done earlier. Starting over must
  // remove this record, not merely change it.
  await records.create({ userId, step, status: {}, data: {} });
  await page.getByRole('button', { name: 'Start Over' }).click();
  await expect.poll(record).toBeUndefined();
  await page.waitForURL('**/onboarding/exchanges');

  await page.getByRole('button', { name: 'Next slide' }).click();
  // Only the first slide has its way back disabled, so false after one step forward and true after
  // starting over shows that the slides went back as well.
  const isAtStart = () => page.getByRole('button', { name: 'Previous slide' }).isDisabled();
  await expect.poll(isAtStart).toBe(false);
  await page.getByRole('button', { name: 'Start Over' }).click();
  await expect.poll(isAtStart).toBe(true);
});

it('counts on what was chosen when it is being saved', async () => {
  const { page, records } = await openFirstSteps('/onboarding/exchanges');
  let answer = () => {};
  const answered = new Promise<void>((resolve) => (answer = resolve));
  // Each patch waits for this promise, so the save stays under way until answer() is called. Later
  // patches pass at once, since the promise stays resolved.
  records.hooks({ before: { patch: [() => answered] } });
  const button = (name: string) => page.getByRole('button', { name });
  for (let slide = 1; slide < 4; slide++) await button('Next slide').click();
  await button('Get Started').click();
  await button('Exchange Bybit').click();
  // Measured beforehand for a bare mouse click: the click of a locator would wait for a button
  // that can be pressed, and so never try one that is locked during the save.
  const { x, y } = (await button('Exchange Bybit').boundingBox())!;
  const proceed = button('Proceed with Exchanges (1)');
  await proceed.click();
  await expect.poll(() => proceed.isDisabled()).toBe(true);
  await page.mouse.click(x + 10, y + 10);
  // A frame's callback runs before that frame is painted, so the second one comes after the page
  // could show what the click did.
  await page.evaluate(
    () => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))),
  );
  // Had the click taken Bybit out again, the label would no longer say (1).
  expect(await proceed.count()).toBe(1);
  answer();
  await page.waitForURL('**/onboarding/preferences');
});

it('leads newcomers to simulated traders that run, whatever goes wrong on the way', async () => {
  const { page, userId, record } = await openFirstSteps('/traders');
  const click = (name: string) => page.getByRole('button', { name }).click();
  const notice = (text: string) => page.locator('mat-snack-bar-container').getByText(text).waitFor();
  const { app } = system.backEnd.backend;
  // The hooks read this at every call, so refusing can be turned on and off without registering
  // them again.
  let refusing = false;
  for (const path of ['exchanges', 'traders']) {
    const refuse = async () => {
      if (refusing) throw new BadRequest('Not now');
    };
    app.service(path).hooks({ before: { create: [refuse] } });
  }

  await page.getByText('Complete onboarding to access: /traders').waitFor();
  for (let slide = 1; slide < 4; slide++) await click('Next slide');
  await click('Get Started');
  await click('Bitget');
  await page.getByRole('button', { name: 'Exchange OKX', exact: true }).click();
  await click('Exchange Bybit');
  // The second click takes Bybit out again, which leaves Bitget and OKX: hence the 2 on the
  // button.
  await click('Exchange Bybit');
  refusing = true;
  await click('Proceed with Exchanges (2)');
  await notice('Your choice could not be saved. Not now');
  refusing = false;
  await click('Proceed with Exchanges (2)');

  await page.waitForURL('**/onboarding/preferences');
  expect(await page.getByRole('button', { name: 'Continue' }).isDisabled()).toBe(true);
  await expect.poll(() => page.getByRole('radio').count()).toBe(32);
  await page.getByText('Czechia').click();
  await click('Continue');

  await page.waitForURL('**/onboarding/strategies');
  await page.getByText('MACD trend rider').click();
  // Loads the application anew before the strategy was saved, so the choice is gone and has to be
  // made once more.
  await page.goto('/onboarding/notifications'); // not yet
  await page.waitForURL('**/onboarding/strategies');
  await page.getByText('MACD trend rider').click();
  await click('Continue with Strategy');

  await page.waitForURL('**/onboarding/traders');
  await page.getByText('Pending confirmation').nth(1).waitFor();
  refusing = true;
  await click('Start Trading (2)');
  await notice('Error: Not now');
  refusing = false;
  // Takes OKX out, so that one of two traders remains to be created.
  await page.getByText('OKX').click();
  await click('Start Trading (1)');
  await page.getByText('Created', { exact: true }).waitFor();

  await page.waitForURL('**/onboarding/notifications');
  await click('Back'); // the traders are there already
  await page.waitForURL(/notifications\?returnUrl=%2Fdashboard$/);
  // The wait begins before the click that sets the confetti off, and is awaited only later; begun
  // after the change of page, it could miss it.
  const confetti = page.locator('app-confetti').waitFor({ state: 'attached' }); // it falls for a few seconds only
  await click('Complete & Go to Dashboard');
  await page.waitForURL('**/dashboard');
  await confetti;
  await page.getByText('That may take hours or days').waitFor();
  expect((await record()).step.completed).toHaveLength(5);

  // An array must match in length too, so the refused attempt may not have left a trader behind.
  const traders = app.services['traders'].where({ userId });
  expect(traders).toMatchObject([{ name: 'Bitget', running: true, dry_run: true }]);
  await page.goto('/traders');
  await page.getByRole('link', { name: /Bitget.*dry run/i }).click();
  await page.getByText('CZK').first().waitFor();
  await page.getByRole('tab', { name: 'Activity' }).click();
  await page.getByText('That may take hours or days').waitFor();
});
