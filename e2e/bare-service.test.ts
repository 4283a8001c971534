/*
 * Runs the client against a service stripped by addNothing, which removes added fields, caps lists
 * at ten records and delays what pods answer. Pages go through that layer, while the tests read
 * and write the records behind it directly. So each test can compare what the page was able to
 * know with what is really stored.
 */
import type { BrowserContext, Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { DEMO, invest } from '../backend/testing.ts';
import { addNothing } from './bare-service.ts';
import { putIntoPhone } from './phone-bridge.ts';
import { useSystem } from './testing.ts';

/** What the client says and does beside a service that does what the protocol says, and nothing more. */
const system = useSystem({ pastDays: 30 });
const as = DEMO.email;

/**
 * The options come last and can add a user or a width. Without "as", no user is named to
 * system.open.
 */
const open = (path: string, options: { as?: string; width?: number } = {}) =>
  system.open(path, { between: addNothing, ...options });
const records = () => system.backEnd.backend.app.services as any;
/**
 * Throws if nobody has this address, so a sign-up must have been stored before.
 */
const userIdOf = (email: string) => records().users.where({ email })[0]._id;

async function signIn(page: Page, email: string, password: string): Promise<void> {
  await page.getByLabel('Email address').fill(email);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
}

it('takes a newcomer in, goes on with a new password, and signs out', async () => {
  const email = 'nora@example.com';
  const page = await open('/sign-up');
  await page.getByLabel('Full name').fill('Nora New');
  await page.getByLabel('Email address').fill(email);
  await page.getByLabel('Password', { exact: true }).fill('nora-Passw0rd');
  await page.getByLabel('I agree to the').check();
  await page.getByRole('button', { name: 'Create your account' }).click();
  await page.getByRole('heading', { name: 'Confirmation required' }).waitFor();
  await records().users.patch(userIdOf(email), { isVerified: true });
  await page.goto('/sign-in');
  await signIn(page, email, 'nora-Passw0rd');
  await page.waitForURL('**/onboarding/exchanges*');

  // The answer to a change of password loses its accessToken on the way, so the client has to stay
  // signed in without being given a new one. The reload below shows whether it did.
  await page.goto('/settings/security');
  await page.getByLabel('Current password').fill('nora-Passw0rd');
  await page.getByLabel('New password').fill('newer-Passw0rd');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Your password is now updated').waitFor();
  await page.reload();
  await page.getByLabel('Current password').waitFor();

  await page.goto('/sign-out');
  await page.getByText('You have signed out!').waitFor();
  await page.waitForURL('**/sign-in');
  // Signing in with the new password proves that the change was stored.
  await signIn(page, email, 'newer-Passw0rd');
  await page.waitForURL('**/onboarding/exchanges*');
});

it('takes no other trader for the new one when the connection breaks', async () => {
  const page = await open('/traders', { as });
  const traders = () => records().traders.where({}, userIdOf(as)).length;
  const before = traders();
  // The request reaches the service and is carried out, then the page is told that the connection
  // broke. Being the route added last, it goes before the one of addNothing, and after a single
  // use it steps aside.
  const loseAnswer = async (context: BrowserContext) =>
    context.route('**/api/traders/', (route) => route.fetch().then(() => route.abort()), { times: 1 });
  await loseAnswer(page.context());
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await page.getByText('Your trader may have been created').first().waitFor();
  await expect.poll(() => page.getByRole('button', { name: 'Add', exact: true }).isEnabled()).toBe(true);
  // Exactly one more: the client must not have repeated the request by itself.
  expect(traders()).toBe(before + 1);
  // The page can't tell which trader is its own new one, so it stays at the list instead of
  // leading to one of them.
  expect(new URL(page.url()).pathname).toBe('/traders');
  await expect
    .poll(() => page.getByRole('list', { name: 'Your traders' }).getByRole('listitem').count())
    .toBe(before + 1);
});

it('shows what pods answer after a while', async () => {
  const [{ _id }] = records().traders.where({ dry_run: true, running: true }, userIdOf(as));
  // Invested before the page opens. The first answer to a pod command then carries a null result,
  // and the trade comes with the "patched" event that follows.
  await invest(system.backEnd.backend, _id, 'LTC/USDT');
  const page = await open('/crypto', { as });
  const { name } = records().traders.one(_id);
  await page.locator('live-trader', { hasText: name }).getByText('LTC/USDT').first().waitFor();
});

it('says that dry runs may be among the trades where nobody tells them apart', async () => {
  const { backend } = system.backEnd;
  const [{ _id }] = records().traders.where({ dry_run: true }, userIdOf(as));
  const trade = await invest(backend, _id, 'BTC/USDT');
  // Moves the trade into the calendar year before, on whatever day the test runs: in 2026 it is
  // dated 2025-05-04.
  const open_date = `${new Date().getUTCFullYear() - 1}-05-04T12:00:00.000Z`;
  await backend.records('trades').patch(trade._id, { open_date });

  const page = await open('/tax', { as });
  await page.getByText('Dry runs may be included').waitFor();
  await page.goto('/reports/ledger/all-trades');
  // The trade is from last year, so the period has to be wide enough to hold it.
  await page.getByRole('radio', { name: 'All Time' }).check();
  await page.getByRole('gridcell').first().waitFor();
  await page.getByText('Dry runs may be included').waitFor();
  // Trades arrive without dry_run, and a request that names it has it removed, so a choice of real
  // money could not keep its word.
  expect(await page.getByRole('radio', { name: 'Real money' }).count()).toBe(0);
  await page.getByRole('button', { name: 'Export' }).click();
  await page.getByText('Some of the trades in the file may be simulated').waitFor();
});

it('shows whole pages of a table, though the service gives fewer records at once', async () => {
  const page = await open('/reports/ledger/all-trades', { as });
  await page.getByRole('radio', { name: 'All Time' }).check();
  await page.getByText('1 – 25 of').waitFor();
  // A single answer holds ten records, which make 11 rows with the header. More than 20 rows take
  // at least two answers put together.
  await expect.poll(() => page.getByRole('row').count()).toBeGreaterThan(20); // the header and what is in sight
});

it("writes no values into a strategy that can't be told where they belong", async () => {
  const [strategy] = records().strategies.where({ name: 'RSI dip buyer' }, userIdOf(as));
  const [{ exchangeId, _id: traderId }] = records().traders.where({}, userIdOf(as));
  const time = new Date().toISOString();
  const page = await open('/strategies', { as, width: 390 });
  const searches = records()['strategies/hyperopt'];
  // Waits for the search made at sign-in, so that the one below is stored after it.
  await expect.poll(() => searches.where({}, strategy.userId).length).toBeGreaterThan(0); // computed at the first sign-in
  // The part named "found" is stored, but addNothing removes it on the way. The page learns that
  // rsi_buy is 28 and not where such values belong, so it must not offer to write them.
  await searches.create({
    ...{ userId: strategy.userId, strategyId: strategy._id, exchangeId, traderId },
    ...{ status: 'SUCCEEDED', epochs: 100, start: time, end: time, overrides: {}, options: {} },
    results: {
      results_metrics: { profit_total: 0.1 },
      params_details: { buy: { rsi_buy: 28 } },
      found: { stoploss: -0.1 },
    },
  });
  await page.goto(`/strategies/${strategy._id}`);
  await page.getByRole('button', { name: /^Hyperopt/ }).click();
  await page.getByRole('button', { name: 'Results' }).click();
  await page.getByRole('button', { name: 'Best parameters' }).first().click();
  const update = page.getByRole('button', { name: 'Update Strategy with Values' });
  // Waiting for the explanation comes first, because isDisabled looks once and a view still
  // loading may be disabled for other reasons.
  await page.getByText('These values have to be entered by hand').waitFor();
  expect(await update.isDisabled()).toBe(true);
});

it('has a phone give up its address for push messages when its user signs out', async () => {
  const page = await open('/sign-in', { as, width: 390 });
  const answers = { 'PushNotifications.requestPermissions': { receive: 'granted' } };
  // The phone has to be in place before the next page loads, as that is when the client registers.
  await putIntoPhone(page, { platform: 'ios', answers });
  await page.goto('/strategies');
  const calls = () => page.evaluate(() => window.phone.calls);
  await expect.poll(calls).toContain('PushNotifications.register');
  // Registering alone yields no address. The phone reports it afterwards, and the client then
  // stores it with the user.
  await page.evaluate(() => window.phone.report('PushNotifications.registration', { value: 'this phone' }));
  await expect.poll(() => records().users.one(userIdOf(as)).push).toMatchObject({ ios: 'this phone' });
  // Signs out without loading a document, because a new one would start with a new window and lose
  // the calls noted so far. pushState fires no popstate, so the event is sent by hand to make the
  // router look.
  await page.evaluate(() => {
    history.pushState(null, '', '/sign-out');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await page.getByText('You have signed out!').waitFor();
  await expect.poll(calls).toContain('PushNotifications.unregister');
});
