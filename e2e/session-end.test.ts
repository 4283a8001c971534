import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { ADMIN, DEMO } from '../backend/testing.ts';
import { giveShortSession } from './short-session.ts';
import { useSystem } from './testing.ts';

const system = useSystem();

const ENDED = 'Your session has ended. Please sign in again.';

async function signIn(page: Page, { email, password }: typeof DEMO): Promise<void> {
  await page.getByLabel('Email address').fill(email);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Sign in' }).click();
}

/** Answers the question that stands over a page whose session has run out. */
async function signInThere(page: Page): Promise<void> {
  const question = page.getByRole('dialog', { name: 'Your session has ended' });
  await question.getByLabel(/^Password/).fill(DEMO.password);
  await question.getByRole('button', { name: 'Sign in', exact: true }).click();
  await question.waitFor({ state: 'hidden' });
}

async function tokenOf(page: Page, account: typeof DEMO): Promise<string> {
  const answer = await page.request.post('/api/authentication', { data: { strategy: 'local', ...account } });
  return (await answer.json()).accessToken;
}

/** What a sign-in in another tab of the same browser comes to. */
async function changeUser(page: Page, next: typeof DEMO): Promise<void> {
  const tab = await page.context().newPage();
  await tab.goto('/home');
  await tab.evaluate((token) => localStorage.setItem('accessToken', token), await tokenOf(page, next));
}

it('leaves nothing of one user to the next, in no tab', async () => {
  const users = system.backEnd.backend.app.service('users');
  const adminRecord = async () => (await users.find({ query: { email: ADMIN.email } })).data[0];
  const { name, timezone } = await adminRecord();

  const page = await system.open('/settings/account', { as: DEMO.email });
  const field = page.getByLabel('Name');
  await expect.poll(() => field.inputValue()).toBe('Dana Demo');
  // Not even somebody's question about unsaved edits may keep them there.
  await page.evaluate(() => addEventListener('beforeunload', (event) => event.preventDefault()));
  await field.click();
  await field.fill('Dana, half typed');
  await changeUser(page, ADMIN);

  await expect.poll(() => field.inputValue()).toBe(name);
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Your account is now updated').waitFor();
  expect(await adminRecord()).toMatchObject({ name, timezone });
});

it('says that a session has ended, and comes back to the same page', async () => {
  const page = await system.open('/strategies?x=1', { as: DEMO.email });
  await page.getByText('RSI dip buyer').waitFor();
  await page.route('**/api/strategies/', (route) => route.fulfill({ status: 401, json: {} }), { times: 1 });
  await page.keyboard.press('Control+/');
  await page.getByText(ENDED).waitFor();
  await signIn(page, DEMO);
  await page.waitForURL('**/strategies?x=1');
  await page.getByText('RSI dip buyer').waitFor();
});

it('sends every tab of a user to sign in when one has signed out, and brings them all back', async () => {
  const page = await system.open('/strategies', { as: DEMO.email });
  const third = await page.context().newPage();
  await third.goto('/settings/account');
  await third.getByLabel('Name').waitFor();
  await page.getByText('RSI dip buyer').waitFor();
  const other = await page.context().newPage();
  await other.goto('/sign-out');
  await page.getByText(ENDED).waitFor();
  await third.getByText(ENDED).waitFor();
  expect(new URL(page.url()).searchParams.get('redirectURL')).toBe('/strategies');

  await other.waitForURL('**/sign-in'); // to which it leads by itself
  await signIn(other, { ...DEMO, password: 'wrong' });
  const refusal = other.getByText('Wrong email address or password');
  await refusal.waitFor();
  await signIn(page, DEMO);
  await page.getByText('RSI dip buyer').waitFor();
  await third.getByLabel('Name').waitFor();
  expect(await refusal.isVisible()).toBe(true); // somebody is at work there
});

it('lets no link replace a session without a question', async () => {
  const page = await system.open('/strategies', { as: DEMO.email });
  const accessToken = await tokenOf(page, ADMIN);
  const kept = () => page.evaluate(() => localStorage.getItem('accessToken'));
  const own = await kept();

  const question = page.getByRole('alertdialog').getByText(`Continue as ${ADMIN.email}?`);
  await page.goto(`/home#access_token=${accessToken}`);
  await question.waitFor();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await page.waitForURL((url) => url.pathname === '/home' && !url.hash);
  expect(await kept()).toBe(own);

  await page.goto(`/home#access_token=${accessToken}`);
  await question.waitFor();
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.waitForURL('**/dashboard');
  expect(await kept()).toBe(accessToken);
});

it('keeps what was typed when a session runs out, and lets its user sign in there', async () => {
  const page = await system.open('/home', { zone: 'UTC' });
  const runOut = await giveShortSession(system, page, DEMO.email);
  await page.goto('/settings/account');
  const field = page.getByLabel('Name');
  await expect.poll(() => field.inputValue()).toBe('Dana Demo');
  await field.fill('Dana Day');

  await runOut();
  await signInThere(page);
  expect(await field.inputValue()).toBe('Dana Day');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Your account is now updated').waitFor();
});

it('shows the whole page again in every tab once somebody has signed in anew', async () => {
  const { app } = system.backEnd.backend;
  await system.open('/home', { as: DEMO.email }); // which has the demo's runs computed
  const [{ strategyId, userId }] = (await app.service('strategies/backtest').find({ query: {} })).data;
  const page = await system.open('/home', { zone: 'UTC' });
  const runOut = await giveShortSession(system, page, DEMO.email);
  const other = await page.context().newPage();
  const tabs = [page, other];
  const figures = (tab: Page) => tab.locator('backtests-tab').innerText();
  for (const tab of tabs) {
    await tab.goto(`/strategies/${strategyId}`);
    await tab.getByRole('tab', { name: 'Backtests' }).click();
    await tab.getByText('Final Balance').waitFor();
  }
  const before = await figures(page);

  await runOut();
  await other.getByRole('button', { name: 'Not now' }).click();
  await app.service('messages').patch(null, { read: true }, { scope: userId });
  const time = new Date().toISOString();
  await app.service('messages').create({ userId, title: 'Heard by nobody', time, read: false });
  await signInThere(page);
  for (const tab of tabs) {
    await tab.getByRole('button', { name: 'Notifications, 1 unread' }).waitFor();
    await expect.poll(() => figures(tab)).toBe(before);
  }
});

it('asks whoever wants to sign in later only when they save or leave the page', async () => {
  const { app } = system.backEnd.backend;
  const traders = await app.service('traders').find({ query: { running: true } });
  const page = await system.open('/home', { zone: 'UTC' });
  const runOut = await giveShortSession(system, page, DEMO.email);
  await page.goto(`/traders/${traders.data[0]._id}`);
  await page.getByRole('button', { name: 'Edit' }).click();
  const field = page.getByLabel('Name');
  await field.fill('Night');

  await runOut();
  await page.getByRole('button', { name: 'Not now' }).click();
  await field.press('End');
  const commands = () => system.backEnd.log.filter((line) => line.includes('traders/pods/api create'));
  const sent = commands().length;
  await page.clock.runFor('02:00'); // in which the page asks the running bot for its figures
  await field.pressSequentially(' owl');
  await expect.poll(() => commands().length).toBeGreaterThan(sent);
  await page.getByRole('link', { name: 'Strategies' }).click();
  await page.getByRole('button', { name: 'Not now' }).click();
  expect(await field.inputValue()).toBe('Night owl');
  const warning = page.getByText('No new figures until you sign in');
  await warning.waitFor();
  await page.getByRole('button', { name: 'Save' }).click(); // which waits for the answer
  await signInThere(page);
  await page.getByRole('heading', { name: 'Night owl' }).waitFor();
  await warning.waitFor({ state: 'hidden' });
});
