/*
 * Drives a browser through the life of a session: signing in, coming back with a kept token,
 * losing and regaining the back end, and changing a password. One system serves the whole file, so
 * the order of the tests matters. The reconnect test expects in the log the refused sign-in that
 * the first test caused, and it renames a strategy that later tests no longer look for. The
 * administrator's password changes at the very end, after its last use.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, it } from 'vitest';
import { ADMIN, DEMO } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const folder = mkdtempSync(join(tmpdir(), 'zentaro-'));
const system = useSystem({ folder });
afterAll(() => rmSync(folder, { recursive: true }));

/**
 * Throws when no user has the address, since there is no first entry then. It reads the back end
 * at the time of the call, so it also works after a restart.
 */
async function idOf(email: string): Promise<string> {
  const users = system.backEnd.backend.app.service('users');
  return (await users.find({ query: { email } })).data[0]._id;
}

/**
 * A run counts as unfinished with whatever status other than SUCCEEDED. The scope limits the
 * search to the demo user, whose badge the caller compares with this number.
 */
async function unfinishedRuns() {
  const service = system.backEnd.backend.app.service('strategies/backtest');
  const query = { status: { $ne: 'SUCCEEDED' } };
  return (await service.find({ query, scope: await idOf(DEMO.email) })).data;
}

/**
 * Ends with the press of the button, so callers wait for the outcome themselves. Without exact, a
 * label would match by a part of its text, in upper or lower case.
 */
async function fillIn(page: Awaited<ReturnType<typeof system.open>>, email: string, password: string) {
  await page.getByLabel('Email address').fill(email);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Sign in' }).click();
}

it('asks for a sign-in, refuses a wrong password, and leads back to the page asked for', async () => {
  const page = await system.open('/strategies?x=1');
  // The address asked for travels as one encoded value: its own question mark and equals sign
  // become %3F and %3D, and can't be taken for parts of the sign-in address.
  await page.waitForURL('**/sign-in?redirectURL=%2Fstrategies%3Fx%3D1');
  await fillIn(page, DEMO.email, 'wrong');
  await page.getByRole('alert').getByText('Wrong email address or password').waitFor();

  await fillIn(page, DEMO.email, DEMO.password);
  await page.waitForURL('**/strategies?x=1');
  await page.getByText('RSI dip buyer').waitFor();
  await page.reload();
  await page.getByText('RSI dip buyer').waitFor();
  await page.goto('/reset-password?token=mailed');
  await page.getByText('You are signed in. To use this link, please sign out').waitFor();
});

it('signs in whoever is faster than the scripts', async () => {
  const page = await system.open('/terms');
  // A promise runs its function at once, so this holds the real release before a script is asked
  // for.
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  await page.route('**/*.js', (route) => held.then(() => route.continue()));
  // Waiting for the load event would block here, because that event waits for the scripts, which
  // are held until the form has been sent.
  await page.goto('/sign-in', { waitUntil: 'commit' });
  await fillIn(page, DEMO.email, DEMO.password);
  release();
  await page.waitForURL('**/dashboard');
});

// Browsers read a backslash in a web address as a slash, so the second wish would lead to another
// host just as two slashes do.
it.each([
  ['another site', 'https://evil.test/'],
  ['another site behind a backslash', '/\\evil.test'],
  ['a script', 'javascript:document.title="run"'],
])('never follows an address to %s after signing in', async (_, wish) => {
  const page = await system.open(`/sign-in?redirectURL=${encodeURIComponent(wish)}`);
  await fillIn(page, DEMO.email, DEMO.password);
  await page.waitForURL(`${system.site}/dashboard`);
});

it('sends nothing for an address that is none', async () => {
  const page = await system.open('/sign-in');
  await fillIn(page, 'not an address', 'x');
  await page.getByText('Please enter a valid email address').waitFor();
  // Earlier sign-ins have left lines about authentication. Had this address been sent, a refused
  // one would now be the newest.
  expect(system.backEnd.log.findLast((line) => line.includes('authentication'))).not.toContain('refused');
});

// The first token has a readable middle part whose exp lies one second after the start of 1970.
// The second has three parts but no JSON in them, and the third has no parts at all.
it.each([
  ['expired', `x.${Buffer.from('{"exp":1}').toString('base64url')}.x`],
  ['unreadable', 'a.b.c'],
  ['meaningless', 'nonsense'],
])('starts without a session when the kept token is %s', async (_, token) => {
  const page = await system.open('/sign-in');
  // Storage belongs to a site, so a page of it has to be open before the token can be placed. The
  // next load finds it.
  await page.evaluate((value) => localStorage.setItem('accessToken', value), token);
  await page.goto('/strategies');
  await page.waitForURL('**/sign-in?redirectURL=%2Fstrategies');
  expect(await page.evaluate(() => localStorage.getItem('accessToken'))).toBeNull();
});

it('works again by itself after the back end was away, with the session first on the line', async () => {
  const page = await system.open('/strategies', { as: DEMO.email, width: 390 });
  await page.getByText('RSI dip buyer').waitFor();
  // The wrong password above, and no call that came before its session.
  expect(system.backEnd.log.filter((line) => line.includes('refused'))).toEqual([
    expect.stringContaining('Wrong email address or password'),
  ]);

  await system.stopBackEnd();
  await page
    .getByRole('contentinfo')
    .getByText(/Reconnecting...|Connection error/)
    .waitFor();
  await page.getByRole('button', { name: 'Menu' }).click(); // the notice stands in the same line
  await page.keyboard.press('Escape');
  await system.startBackEnd();
  await page.getByText('Connected').waitFor();
  await page
    .getByRole('contentinfo')
    .getByText(/Reconnecting...|Connection error/)
    .waitFor({ state: 'detached' });
  const strategies = system.backEnd.backend.app.service('strategies');
  const [{ _id }] = (
    await strategies.find({ query: { name: 'RSI dip buyer' }, scope: await idOf(DEMO.email) })
  ).data;
  // Changed at the back end without a reload of the page, so the new name can appear only if the
  // page hears of changes again.
  await strategies.patch(_id, { name: 'Changed meanwhile' });
  await page.getByText('Changed meanwhile').waitFor();

  // The log begins anew with the restart, which is why the refusal counted above is gone. A call
  // sent ahead of the authentication would be refused and show up here.
  const calls = system.backEnd.log.filter((line) => line.startsWith('socket'));
  expect(calls[0]).toContain('authentication');
  expect(system.backEnd.log.filter((line) => line.includes('refused'))).toEqual([]);
});

it('goes back to a page with nothing of who was signed in before', async () => {
  const page = await system.open('/traders', { as: DEMO.email });
  await page.getByText('Night shift').waitFor();
  // A plain file of the same site: no application runs there, yet its storage can be reached to
  // exchange the user.
  await page.goto('/assets/i18n/en.json');
  const data = { strategy: 'local', ...ADMIN };
  const { accessToken } = await (await page.request.post('/api/authentication', { data })).json();
  await page.evaluate((token) => localStorage.setItem('accessToken', token), accessToken);
  await page.goBack();
  await page.getByText('House portfolio').waitFor();
  await page.getByRole('button', { name: 'Account', exact: true }).click();
  await page.getByText(ADMIN.email).waitFor();
});

it('shows what has happened while the connection was lost', async () => {
  const page = await system.open('/strategies', { as: DEMO.email });
  await page.getByRole('link', { name: 'Donchian 20/10' }).click();
  const runs = page.getByRole('button', { name: /^Backtest/ });
  const inbox = page.getByRole('button', { name: /^Notifications/ });
  await runs.getByText(/^\d+$/).waitFor(); // the demo's past is computed for the first who asks
  // With three unfinished runs, others holds two: the badge shows 2 + 1 = 3 now, and 2 + 2 = 4
  // once a copy has been added below.
  const [run, ...others] = await unfinishedRuns();
  await runs.getByText(`${others.length + 1}`, { exact: true }).waitFor();

  await system.stopBackEnd();
  await system.startBackEnd();
  const { app } = system.backEnd.backend;
  // Without its id the copy becomes a run of its own instead of clashing with the one it was taken
  // from.
  await app.service('strategies/backtest').create({ ...run, _id: undefined });
  const userId = await idOf(DEMO.email);
  // What bots do meanwhile would be counted, too.
  await app.service('users').patch(userId, { notifications: { inApp: { enabled: false } } });
  // Marks the user's older messages as read, so that the next one makes exactly one unread.
  await app.service('messages').patch(null, { read: true }, { scope: userId });
  await app
    .service('messages')
    .create({ userId, title: 'Unheard', time: new Date().toISOString(), read: false });
  await runs.getByText(`${others.length + 2}`, { exact: true }).waitFor();
  await expect.poll(() => inbox.getAttribute('aria-label')).toBe('Notifications, 1 unread');
});

it('tells a page that is opened while the back end is away, and shows it later', async () => {
  const page = await system.open('/strategies', { as: DEMO.email });
  await system.stopBackEnd();
  await page.reload();
  await page.getByText('Reconnecting...').first().waitFor();
  await system.startBackEnd();
  await page.getByText('Bollinger mean reversion').waitFor();
  // A back end that can't be reached says nothing against the token, so it has to be kept.
  expect(await page.evaluate(() => localStorage.getItem('accessToken'))).toBeTruthy();
});

it('signs out every other browser with a new password, and no tab of this one', async () => {
  const page = await system.open('/settings/security', { as: ADMIN.email });
  const other = await system.open('/settings/security', { as: ADMIN.email });
  const tab = await page.context().newPage();
  await tab.goto('/settings/security');
  // Both have to be in with the old password before it changes, or their later state would prove
  // nothing.
  for (const one of [other, tab]) await one.getByLabel('Current password').waitFor();

  await page.getByLabel('Current password').fill(ADMIN.password);
  await page.getByLabel('New password').fill('newer-Passw0rd');
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Your password is now updated').waitFor();
  await other.waitForURL('**/sign-in*');
  for (const own of [page, tab]) {
    await own.reload();
    await own.getByLabel('Current password').waitFor();
  }
});
