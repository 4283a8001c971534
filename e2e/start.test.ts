import errors from '@feathersjs/errors';
import type { Page, WebSocket } from 'playwright-core';
import { expect, it } from 'vitest';
import type { Context } from '../backend/core/backend.ts';
import { DEMO } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const system = useSystem();

/** Holds back the answers of a path until they are let go. */
function hold(path: string): () => void {
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  system.backEnd.backend.app.service(path).hooks({ before: { find: [() => held] } });
  return release;
}

const bell = (page: Page) => page.getByRole('button', { name: /^Notifications/ });

/** Holds back all scripts but those that the page brings along. */
async function holdScripts(page: Page): Promise<() => void> {
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  await page.route('**/*.js', (route) => held.then(() => route.continue()));
  return release;
}

/** Lets the page wait for its connection. */
async function holdSocket(page: Page): Promise<() => void> {
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  await page.routeWebSocket(/socket\.io/, (socket) => held.then(() => void socket.connectToServer()));
  return release;
}

it('stands before any script has come, and takes along which link and button were pressed', async () => {
  const page = await system.open('/home', { as: DEMO.email });
  const documents: string[] = [];
  page.on('request', (request) => request.isNavigationRequest() && documents.push(request.url()));
  const release = await holdScripts(page);
  await page.goto('/dashboard', { waitUntil: 'commit' });
  await page.getByRole('link', { name: 'Strategies' }).click();
  await page.waitForURL('**/strategies', { waitUntil: 'commit' });
  await bell(page).click();
  release();
  await page.getByRole('dialog', { name: 'Messages' }).waitFor();
  await page.getByText('RSI dip buyer').waitFor();
  expect(documents).toEqual([`${system.site}/dashboard`]);
});

it.each(['/dashboard', '/traders'])(
  'uses all that was asked for ahead of the scripts of %s',
  async (path) => {
    const page = await system.open(path, { as: DEMO.email });
    await page.locator('#splash').waitFor({ state: 'detached' });
    await expect.poll(() => page.evaluate('Object.keys(early.answers)')).toEqual([]);
  },
);

it("begins in the user's own colours, with a menu of what is switched on", async () => {
  const { backend } = system.backEnd;
  const user = [...backend.records('users').all()].find(({ email }) => email === DEMO.email)!;
  await backend.records('users').patch(user._id, { appearance: { scheme: 'light', theme: 'theme-teal' } });
  const toggles = backend.records('toggles');
  const copilot = [...toggles.all()].find(({ name }) => name === 'nav-copilot')!;
  await toggles.patch(copilot._id, { enabled: false });
  const page = await system.open('/strategies', { as: DEMO.email });
  await page.getByText('RSI dip buyer').waitFor();

  await holdScripts(page);
  const menu = () => page.getByRole('navigation', { name: 'Main' }).getByRole('listitem').allInnerTexts();
  await page.goto('/strategies', { waitUntil: 'commit' });
  await page.getByRole('link', { name: 'Agents' }).waitFor();
  expect(await menu()).not.toContain('Copilot');
  expect(await page.locator('body').getAttribute('class')).toBe('light theme-teal');

  // Without an answer it stays what the user had last; in a new browser, what everybody has.
  await page.route('**/api/toggles', (route) => route.abort());
  await page.goto('/strategies', { waitUntil: 'commit' });
  await page.getByRole('link', { name: 'Agents' }).waitFor();
  await page.evaluate(() => localStorage.removeItem('featureFlags'));
  await page.goto('/strategies', { waitUntil: 'commit' });
  await expect.poll(menu).toEqual(['Dashboard', 'Exchanges', 'Traders', 'Strategies', 'Optimize', 'Tax']);
  await toggles.patch(copilot._id, { enabled: true });
});

it('waits for neither messages nor flags that are silent, and does not take them for none', async () => {
  const releases = ['messages', 'toggles'].map(hold);
  const page = await system.open('/strategies', { as: DEMO.email });
  await page.getByText('RSI dip buyer').waitFor();
  await bell(page).click();
  await page.getByRole('status', { name: 'Loading messages' }).waitFor();
  for (const release of releases) release();
  await page.getByRole('button', { name: 'Remove' }).first().waitFor();
  await page.getByRole('link', { name: 'Copilot' }).waitFor();

  // From then on the menu begins with what the user had last.
  const release = hold('toggles');
  await page.reload();
  await page.getByText('RSI dip buyer').waitFor();
  await page.locator('app-root').getByRole('link', { name: 'Copilot' }).waitFor();
  release();
});

it.each(['/strategies', '/sign-in'])(
  'says at %s that nobody can be told from anybody, and lets the user sign out',
  async (path) => {
    const page = await system.open('/home', { as: DEMO.email });
    await page.route('**/api/users', (route) => route.fulfill({ status: 500, json: {} }));
    await page.goto(path);
    const notice = page.getByRole('alert').filter({ hasText: "The service can't be reached" });
    await notice.waitFor();
    await notice.getByRole('button', { name: 'Sign out' }).click();
    await notice.waitFor({ state: 'detached' });
    await page.getByLabel('Email address').fill('visitor@site.test');
    expect(await page.evaluate(() => localStorage.getItem('accessToken'))).toBeNull();
  },
);

it('learns what was changed between its first answers and the connection', async () => {
  const { backend } = system.backEnd;
  backend.clock.stop(); // no bot reports, which would have the list loaded anew
  const page = await system.open('/home', { as: DEMO.email });
  const connect = await holdSocket(page);
  await page.goto('/traders');
  await page.getByText('Night shift').waitFor();
  await page.getByRole('button', { name: /^Notifications, \d+ unread/ }).waitFor();

  const [traders, messages] = [backend.records('traders'), backend.records('messages')];
  const trader = [...traders.all()].find(({ name }) => name === 'Night shift')!;
  await traders.patch(trader._id, { name: 'Changed elsewhere' });
  for (const { _id } of messages.where({ read: false })) await messages.patch(_id, { read: true });
  connect();
  await page.getByText('Changed elsewhere').waitFor();
  await page.getByRole('button', { name: 'Notifications', exact: true }).waitFor();
});

it('reads by itself what it had to give up before a connection that took long', async () => {
  system.backEnd.backend.clock.stop(); // nothing that is announced has it read anew
  const page = await system.open('/home', { as: DEMO.email });
  await page.clock.install();
  const connect = await holdSocket(page);
  await page.goto('/strategies');
  await page.getByLabel('Loading strategies').waitFor();
  await page.clock.fastForward(11_000);
  await page.getByText('Your strategies could not be loaded').waitFor();
  connect();
  await page.getByText('RSI dip buyer').waitFor();
});

it('tells a list that is empty from one that is on its way, and from one that can not be had', async () => {
  system.backEnd.backend.clock.stop(); // bots that report would have the list loaded anew
  let answer = (): unknown => undefined;
  const release = hold('traders');
  system.backEnd.backend.app.service('traders').hooks({
    before: { find: [(context: Context) => void (context.params.provider && (context.result = answer()))] },
  });
  answer = () => {
    throw new errors.GeneralError('The traders are on holiday');
  };
  const page = await system.open('/traders', { as: DEMO.email });
  await page.getByLabel('Loading traders').waitFor();
  release();
  await page.getByText('Your traders could not be loaded').waitFor();
  answer = () => ({ total: 0, limit: 20, skip: 0, data: [] });
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByText('Nothing here yet').waitFor();
});

it('gives up a sign-in that finds no service, and does not make up for it later', async () => {
  const page = await system.open('/sign-in');
  const signIn = async (email: string) => {
    await page.getByLabel('Email address').fill(email);
    await page.getByLabel('Password', { exact: true }).fill(DEMO.password);
    await page.getByRole('button', { name: 'Sign in' }).click();
  };
  const isAnswered = (socket: WebSocket) =>
    socket.waitForEvent('framereceived').then(
      () => true,
      () => false,
    );
  const connected = page.waitForEvent('websocket', isAnswered);
  await system.stopBackEnd();
  await signIn(DEMO.email);
  await page.getByRole('alert').getByText('The service can not be reached at the moment').waitFor();
  await system.startBackEnd();
  await connected;
  // What the page sends keeps its order: the given-up one would have come before this one.
  await signIn('nobody@site.test');
  await page.getByRole('alert').getByText('Wrong email address or password').waitFor();
  expect(system.backEnd.log.filter((line) => line.includes('authentication'))).toHaveLength(1);
});

it.each([
  { from: '/strategies', press: /^v\d/, leadsTo: '/changelog' },
  // What the course says is a script of its own, which is asked for on the way there.
  { from: '/academy', press: 'Continue: Technical Indicators', leadsTo: '/academy/' },
])('opens $leadsTo from the server when its scripts are gone, as after a release', async (way) => {
  const page = await system.open(way.from, { as: DEMO.email });
  const target = page
    .getByRole('button', { name: way.press })
    .or(page.getByRole('link', { name: way.press }));
  await target.waitFor();
  const documents: string[] = [];
  page.on('request', (request) => request.isNavigationRequest() && documents.push(request.url()));
  await page.route('**/*.js', (route) => (documents.length ? route.continue() : route.abort()));
  await target.click();
  await expect.poll(() => documents).toEqual([expect.stringContaining(way.leadsTo)]);
  await expect.poll(() => page.locator('h1').count()).toBeGreaterThan(0);
});

it('tells when a part of a page can not be loaded, and loads it with the next try', async () => {
  const page = await system.open('/home', { as: DEMO.email });
  await page.route('**/*.js', async (route) => {
    const answer = await route.fetch();
    if ((await answer.text()).includes('ag-root-wrapper')) await route.abort();
    else await route.fulfill({ response: answer });
  });
  await page.goto('/tax');
  await page.getByText('A part of this page could not be loaded').waitFor();
  await page.unroute('**/*.js');
  await page.getByRole('button', { name: 'Reload' }).click();
  await page.locator('.ag-root-wrapper').waitFor();
});
