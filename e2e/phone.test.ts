/*
 * Plays the phone application in a desktop browser, with a fake native side in place of the phone.
 * Most tests begin with openPhone, which installs that fake and then loads the application, and go
 * on through choose and waitInside to get signed in. From there, follow changes the page without a
 * reload, so that what the application holds in memory, and answers changed on the fake, live on.
 * The back end runs within reach of the tests, which read its accounts and log and prepare users
 * there directly.
 */
import { AuthenticationBaseStrategy } from '@feathersjs/authentication';
import type { Page } from 'playwright-core';
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { readToken } from '../src/core/session/token.ts';
import { DAY, MINUTE } from '../src/records/time.ts';
import { signIn } from '../tools/browser.mjs';
import { putIntoPhone } from './phone-bridge.ts';
import { giveShortSession } from './short-session.ts';
import { useSystem } from './testing.ts';

const system = useSystem();

/**
 * An onboarding record with all of these completed keeps a new account from being led to the first
 * steps instead of the page that a test asks for.
 */
const STEPS = ['exchanges', 'preferences', 'strategy', 'traders', 'notifications'];

/**
 * The order matters: the fake phone exists only from the load after putIntoPhone, and the route
 * has to be set before "/" is asked for.
 */
async function openPhone(settings: Parameters<typeof putIntoPhone>[1], zone?: string): Promise<Page> {
  const page = await system.open('/sign-in', { width: 390, zone });
  await putIntoPhone(page, settings);
  // A phone has brought its pages along: the server would send it to the web's home page.
  await page.route(`${system.site}/`, (route) => route.continue({ url: `${system.site}/index.csr.html` }));
  await page.goto('/');
  return page;
}

/**
 * Gives a copy of the calls so far, so whoever waits for a call has to ask again, as the polls do.
 */
const calls = (page: Page) => page.evaluate(() => window.phone.calls);

/** Swipes to the last slide of the start screen, where the ways in are. */
async function choose(page: Page, name: string): Promise<void> {
  const button = page.getByRole('button', { name });
  // The window is 390 wide, so a button that begins beyond that is on a slide further to the
  // right.
  const isOutside = async () => (await button.boundingBox())!.x > 390;
  await button.waitFor();
  // Each round measures anew, swipes 280 pixels to the left if the button is still outside, and
  // then tries to click. A click that fails within three seconds leads to another round, and the
  // twentieth failure is thrown.
  for (let tries = 1; ; tries++) {
    if (await isOutside()) {
      await page.mouse.move(340, 600);
      await page.mouse.down();
      await page.mouse.move(60, 600, { steps: 4 });
      await page.mouse.up();
    }
    try {
      return await button.click({ timeout: 3000 });
    } catch (error) {
      if (tries === 20) throw error; // a slow swipe slides back
    }
  }
}

/** Wherever the application begins for this user. */
async function waitInside(page: Page): Promise<void> {
  // Done as soon as the path begins with none of these three, and at once if that is so already.
  // It therefore belongs after a step that starts on one of them.
  await page.waitForURL(({ pathname }) => !/^\/(mobile|sign-in|signed-in-redirect)/.test(pathname));
}

/** Another page without a new start of the application, as a link would open it. */
async function follow(page: Page, path: string): Promise<void> {
  // pushState changes the address without telling anybody; the event makes the application's
  // router look at it. A goto would load everything anew, and with it the fake phone with its
  // first answers.
  await page.evaluate((target) => {
    history.pushState(null, '', target);
    dispatchEvent(new PopStateEvent('popstate'));
  }, path);
}

it('loads nothing of the phone on the web', async () => {
  const page = await system.open('/sign-in');
  // Waits until nothing more is being loaded, since the phone's part could otherwise still arrive
  // after the check.
  await page.waitForLoadState('networkidle');
  expect(await page.evaluate(() => 'Capacitor' in window)).toBe(false);
});

it('starts on the phone, makes it an account of its own, and finds that again', async () => {
  const page = await openPhone({ platform: 'ios' });
  await page.waitForURL('**/mobile');
  await page.getByRole('heading', { name: 'Simulated Money' }).waitFor();
  // The calls come one by one while the application starts, and neither their order nor further
  // calls matter here.
  await expect
    .poll(() => calls(page))
    .toEqual(
      expect.arrayContaining([
        'SplashScreen.hide',
        'CapacitorUpdater.notifyAppReady',
        'SocialLogin.initialize',
        'AppTrackingTransparency.requestPermission',
      ]),
    );

  const users = system.backEnd.backend.app.service('users');
  const accounts = async () => (await users.find({ query: { anon: true } })).data;
  const steps = await page.evaluate(() => history.length);
  await choose(page, 'Join as Anonymous');
  await waitInside(page);
  expect(await accounts()).toHaveLength(1);
  // A token counts in seconds and DAY in milliseconds, hence the division: the session must last
  // longer than 604800 seconds.
  const { exp = 0, iat = 0 } = readToken(await page.evaluate(() => localStorage.getItem('accessToken')!))!;
  expect(exp - iat).toBeGreaterThan((7 * DAY) / 1000); // nobody could sign in again each morning
  // Back would only lead to the start screen, and at once forward again.
  expect(await page.evaluate(() => history.length)).toBe(steps);

  await follow(page, '/sign-out');
  await page.getByText('You have signed out!').waitFor();
  await follow(page, '/mobile');
  // The phone reports the same identifier as before, so this must open the first account and not
  // add a second one.
  await choose(page, 'Join as Anonymous');
  await waitInside(page);
  expect(await accounts()).toHaveLength(1);

  // The address of such an account may not turn up in the log, nor the start of the phone's
  // identifier in the stored password.
  const { email, password } = (await accounts())[0];
  expect(system.backEnd.log.join()).not.toContain(email);
  expect(password).not.toContain('A1B2C3D4');
});

it('finds its account again, and finishes a sign-up that ended before the password', async () => {
  const page = await openPhone({ platform: 'android' });
  await choose(page, 'Join as Anonymous');
  await waitInside(page);
  const users = system.backEnd.backend.records('users');
  // The account just made is the last one. Its id is compared at the end, to show that this very
  // account was completed and no other one created.
  const { _id } = [...users.all()].at(-1)!;
  const email = 'ann@example.com';
  const confirmAddress = async () => {
    await page.goto('/settings/update');
    await page.getByText('only this phone opens your account').waitFor();
    await page.getByLabel('Email').fill(email);
    await page.getByRole('button', { name: 'Proceed' }).click();
    const code = page.getByLabel('Confirm code from email');
    await code.waitFor();
    // The last mail counts, because the second round sends another code to the same address.
    const mail = system.backEnd.log.findLast((line) => line.startsWith(`mail to ${email}`))!;
    await code.fill(mail.match(/\d{6}/)![0]);
    await page.getByRole('button', { name: 'Confirm code' }).click();
    await page.getByLabel('Password', { exact: true }).waitFor();
  };
  // The first round stops where the password is asked for. Signing out there leaves a confirmed
  // address without a password, which the second round has to cope with.
  await confirmAddress();

  await page.getByRole('button', { name: 'Sign-out' }).click();
  await page.getByRole('link', { name: 'Join as Anonymous' }).click();
  await page.waitForURL('**/mobile?*');
  await choose(page, 'Join as Anonymous');
  await waitInside(page);
  // Registered before the clock is changed, so that the real one returns even if the test fails.
  // Only Date is replaced: timers go on as usual, or the waits below would hang.
  onTestFinished(() => void vi.useRealTimers());
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + MINUTE }); // until then there is no second code
  await confirmAddress();
  await page.getByLabel('Password', { exact: true }).fill('ann-Passw0rd');
  await page.getByRole('button', { name: 'Update password' }).click();
  await page.getByText(`From now on, sign in with ${email} and your password`).waitFor();
  expect(users.where({ email })).toMatchObject([{ _id, anon: false }]);

  await page.goto('/settings/update');
  await page.getByText('Your sign-up is complete').waitFor();
});

it('keeps what can be read or pressed away from the status bar and the notch', async () => {
  const page = await openPhone({ platform: 'ios' });
  await signIn(page.context(), DEMO.email);
  const browser = await page.context().newCDPSession(page);
  // Sets the size and the insets together, as turning a phone changes both. The casts are there
  // because the types don't know this command of Chromium.
  const turn = async (width: number, height: number, insets: object) => {
    await page.setViewportSize({ width, height });
    await browser.send('Emulation.setSafeAreaInsetsOverride' as never, { insets } as never);
  };
  await turn(390, 844, { top: 47, bottom: 34 });
  await page.goto('/dashboard');
  await page.getByText('Binance dip buyer').first().click();
  const panel = page.locator('detail-panel');
  const close = panel.getByRole('button', { name: 'Close' });
  // The notch takes the upper 47 pixels, so the button has to begin below them.
  expect((await close.first().boundingBox())!.y).toBeGreaterThan(47);
  await close.first().click();

  await turn(844, 390, { left: 47, right: 47 });
  await page.goto('/traders');
  // Gives the distances to the left and right edge: a button 40 wide at x = 60 has [60, 744] in a
  // window of 844. The smaller one must be more than the 47 of the notch, whichever side the
  // button is on.
  const edges = async (name: string) => {
    const button = page.locator('app-root').getByRole('button', { name, exact: true });
    await button.waitFor();
    const { x, width } = (await button.boundingBox())!;
    return [x, 844 - x - width];
  };
  for (const name of ['Menu', 'Account']) expect(Math.min(...(await edges(name)))).toBeGreaterThan(47);
});

it('lets the pages that a phone has brought along call the service', async () => {
  const page = await system.open('/sign-in');
  await page.context().grantPermissions(['local-network-access']); // where the service is in a test
  // An empty page is enough, since only its origin matters: calls from there to the service go to
  // another origin, and the browser has to be told that they are allowed.
  await page.route('https://localhost/', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
  await page.goto('https://localhost/');
  await page.unrouteAll(); // else browsers are never asked whether such calls are allowed
  // Returns the user's address after a sign-in, or else the message of the refusal, so the page
  // must be able to read answers of both kinds.
  const call = (api: string, password: string) =>
    page.evaluate(
      async ([api, email, password]) => {
        const body = JSON.stringify({ strategy: 'local', email, password });
        const headers = { 'content-type': 'application/json' };
        const answer = await fetch(`${api}/authentication`, { method: 'POST', headers, body });
        const { accessToken, message } = await answer.json();
        if (!accessToken) return message;
        const users = await fetch(`${api}/users`, { headers: { authorization: `Bearer ${accessToken}` } });
        return (await users.json()).data[0].email;
      },
      [api, DEMO.email, password],
    );
  // Once by way of the site, once directly to the back end: either has to admit the foreign
  // origin.
  for (const api of [`${system.site}/api`, system.backEnd.url]) {
    expect(await call(api, DEMO.password)).toBe(DEMO.email);
    expect(await call(api, 'wrong')).toBe('Wrong email address or password');
  }
});

describe('once the session of its own account has run out', () => {
  let page: Page;
  let runOut: () => Promise<void>;
  let email: string;

  // Leaves each test with a newcomer who is signed in and has its settings open, and with runOut
  // to call when it suits the test. The newest anonymous account is taken, as earlier ones may be
  // there too. Loading "/" comes after the short session was given, so that the application starts
  // with it.
  beforeEach(async () => {
    page = await openPhone({ platform: 'android' }, 'UTC');
    await choose(page, 'Join as Anonymous');
    await waitInside(page);
    const { app } = system.backEnd.backend;
    const query = { anon: true, $sort: { createdAt: -1 } };
    const [account] = (await app.service('users').find({ query })).data;
    await app.service('users/onboarding').create({ userId: account._id, step: { completed: STEPS } });
    ({ email } = account);
    runOut = await giveShortSession(system, page, email);
    await page.goto('/');
    await waitInside(page);
    await follow(page, '/settings/update');
    await page.getByText('only this phone opens your account').waitFor();
  });

  it('goes on without a question', async () => {
    await runOut();
    await follow(page, '/strategies');
    await page.getByText('Nothing here yet').waitFor();
    // Counted only after the page has its content, when a question would have been asked already.
    expect(await page.getByRole('dialog').count()).toBe(0);
  });

  it('goes on by itself where the application was closed meanwhile', async () => {
    // Leaves the application before the session ends, so it can't renew anything in time and has
    // to find out at its next start.
    await page.goto('about:blank');
    await runOut();
    await page.goto('/strategies');
    await page.getByText('Nothing here yet').waitFor();
  });

  it('asks for no password where it knows none that opens the account', async () => {
    const identifier = 'another-phone';
    // Both are needed: this changes the answer in the page that is open now, while putIntoPhone
    // covers the loads that follow.
    await page.evaluate((id) => (window.phone.answers['Device.getId'] = { identifier: id }), identifier);
    await putIntoPhone(page, { platform: 'android', answers: { 'Device.getId': { identifier } } });
    await runOut();
    const question = page.getByRole('dialog', { name: 'Your session has ended' });
    await question.getByRole('button', { name: 'Sign in', exact: true }).click();
    await question.getByText('This phone could not open your account').waitFor();
    expect(await question.getByRole('textbox').count()).toBe(0);
    expect(await question.innerText()).not.toContain(email);
    await question.getByRole('link', { name: 'Sign in another way' }).click();
    await page.waitForURL('**/mobile');
    await choose(page, 'Join as Anonymous');
    await waitInside(page);
  });
});

it('shows nothing of the first person to the second on the same phone', async () => {
  // The provider's answer is the address of whoever signs in.
  class Provider extends AuthenticationBaseStrategy {
    async authenticate({ code }: { code: string }) {
      const { data } = await this.app!.service('users').find({ query: { email: code } });
      return { authentication: { strategy: 'google' }, user: data[0] };
    }
  }
  const { app } = system.backEnd.backend;
  app.service('authentication').register('google', new Provider());
  // Feathers accepts only the strategies named in this list, so registering one isn't enough.
  app.get('authentication').authStrategies.push('google');
  const second = { email: 'second@ios.anonymous.zentaro.local', password: 'second-Passw0rd' };
  const account = await app.service('users').create({ name: 'Sam Second', ...second, agreements: true });
  // The second person has no strategies, so the list has to say that nothing is there, while the
  // first one's shows the RSI dip buyer.
  await app.service('users/onboarding').create({ userId: account._id, step: { completed: STEPS } });

  const page = await openPhone({
    platform: 'android',
    answers: { 'SocialLogin.login': { result: { responseType: 'offline', serverAuthCode: DEMO.email } } },
  });
  await choose(page, 'Login with Google');
  await waitInside(page);
  await follow(page, '/strategies');
  await page.getByText('RSI dip buyer').waitFor();

  await follow(page, '/sign-out');
  await page.getByRole('button', { name: 'Sign in with Google' }).waitFor(); // where it leads by itself
  // Changed in the running page: after a reload the fake phone would answer with the first
  // person's address again.
  await page.evaluate((serverAuthCode) => {
    window.phone.answers['SocialLogin.login'] = { result: { responseType: 'offline', serverAuthCode } };
  }, second.email);
  const texts: string[] = [];
  await page.exposeFunction('see', (text: string) => texts.push(text));
  await page.evaluate(() => {
    const { see } = window as unknown as { see(text: string): void };
    // Notes the whole visible text at every change, so that even a strategy of the first person
    // shown for a moment is caught. The observer lives as long as the page isn't loaded anew,
    // which is why follow is used below.
    new MutationObserver(() => see(document.body.innerText)).observe(document.body, {
      subtree: true,
      childList: true,
      characterData: true,
    });
  });
  await page.getByRole('button', { name: 'Sign in with Google' }).click();
  await waitInside(page);
  await follow(page, '/strategies');
  await page.getByText('Nothing here yet').waitFor();
  // Proves that the observer was at work up to the end; without any texts, the next check would
  // pass for nothing.
  expect(texts.join()).toContain('Nothing here yet');
  expect(texts.filter((text) => /RSI dip buyer|Dana/.test(text))).toEqual([]);
});

it('offers a newer version of its pages, and takes it when the user agrees', async () => {
  const page = await openPhone({ platform: 'android', answers: { 'Dialog.confirm': { value: false } } });
  // The fake phone passes an event only to those already listening and keeps none for later, so
  // the application has to be up before the first offer.
  await expect.poll(() => calls(page)).toContain('CapacitorUpdater.notifyAppReady');
  const offer = () =>
    page.evaluate(() => {
      const data = { bundle: { id: 'next', version: '0.0.183' } };
      window.phone.report('CapacitorUpdater.updaterEvent', { type: 'updateAvailable', data });
    });
  await offer();
  await expect.poll(() => calls(page)).toContain('Dialog.confirm');
  // The user's answer was no, so the new version may not be set. The same offer is made again
  // below with yes as the answer.
  expect(await calls(page)).not.toContain('CapacitorUpdater.set');
  await page.evaluate(() => (window.phone.answers['Dialog.confirm'] = { value: true }));
  await offer();
  await expect.poll(() => calls(page)).toContain('CapacitorUpdater.set');
});
