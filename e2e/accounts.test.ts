/*
 * Plays the account pages through in a browser against a running back end: signing up, confirming,
 * resetting a password, signing in and out, unlocking. What the service would mail is read from
 * its log, so that `mailedLink` can hand the link to the page. `signIn` merely sends the form;
 * whoever calls it waits for the outcome, which is either a message or an address that `isInside`
 * accepts. Where a page waits by itself, the tests move its clock instead of sitting through the
 * delay.
 */
import { expect, it } from 'vitest';
import type { Locator, Page } from 'playwright-core';
import { DEMO } from '../backend/testing.ts';
import { MINUTE } from '../src/records/time.ts';
import { useSystem } from './testing.ts';

const system = useSystem();

/** The newest link in the mails to an address, as its reader would follow it. */
async function mailedLink(address: string): Promise<string> {
  // Mail may arrive after the page has answered, so the log is read up to 50 times, 100 ms apart:
  // about five seconds. An earlier mail to the same address is taken at once, so ask when the
  // expected one is the first or has surely been written.
  for (let tries = 0; tries < 50; tries++) {
    const mail = system.backEnd.log.findLast((line) => line.startsWith(`mail to ${address}:`));
    if (mail) return mail.match(/https?:\/\/\S+/)![0];
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  throw new Error(`No mail has reached ${address}`);
}

/**
 * Returns right after the click, without knowing whether the service agreed. This way it serves
 * for refused attempts as well.
 */
async function signIn(page: Page, email: string, password: string): Promise<void> {
  await page.getByLabel('Email address').fill(email);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Sign in' }).click();
}

/** Wherever the application begins for this user. */
const isInside = ({ pathname }: URL) => !/^\/(sign-in|signed-in-redirect|google|mobile|api|$)/.test(pathname);

const heading = (page: Page, name: string) => page.getByRole('heading', { name });

it('takes a newcomer from signing up through the mailed link into the application', async () => {
  // The address brings two things along: the email, which this test never types, and the referral
  // code, which waits in a cookie until the account is made.
  const page = await system.open('/sign-up?email=nora@example.com&ref=friend7');
  const cookie = () => page.evaluate(() => document.cookie);
  await expect.poll(cookie).toContain('friend7'); // once the service has counted the click
  const submit = page.getByRole('button', { name: 'Create your account' });
  await submit.click();
  await page.getByText('Full name is required').waitFor();
  await page.getByText('Password is required').waitFor();
  await page.getByLabel('Full name').fill('Nora New');
  await page.getByLabel('Password', { exact: true }).fill('nora-Passw0rd');
  await submit.click(); // without the agreement nothing is sent
  await page.getByLabel('I agree to the').check();
  await submit.click();
  await heading(page, 'Confirmation required').waitFor();
  // Three clicks, one request: the empty form and the one without the agreement must have been
  // stopped in the page. Counting makes sense only after the heading above has shown that the last
  // click got through.
  expect(system.backEnd.log.filter((line) => line.includes('users create'))).toHaveLength(1);
  const users = system.backEnd.backend.app.service('users');
  const [account] = (await users.find({ query: { email: 'nora@example.com' } })).data;
  expect(account).toMatchObject({ name: 'Nora New', referralCodeUsed: 'friend7', isVerified: false });
  // The code is used up by the sign-up, so it can't count for a second account from this browser.
  expect(await cookie()).not.toContain('friend7');

  await page.getByRole('main').getByRole('link', { name: 'sign in' }).click();
  await signIn(page, 'nora@example.com', 'nora-Passw0rd');
  await page.getByRole('alert').getByText('Please confirm your email address first').waitFor();

  const link = await mailedLink('nora@example.com');
  // Installed before the page loads, so that the timer of its redirect already belongs to this
  // clock and `runFor` can bring it forward.
  await page.clock.install();
  await page.goto(link);
  await page.getByRole('status').getByText('Thank you. Your account is now confirmed').waitFor();
  await page.clock.runFor(4000);
  await page.waitForURL('**/sign-in');
  await signIn(page, 'nora@example.com', 'nora-Passw0rd');
  await page.waitForURL(isInside);
  // Who reads the mails knows the password, too: nothing has to end with the next one.
  expect(await users.get(account._id)).not.toHaveProperty('confirmedIn');

  // The link is good for one use: the account stays confirmed, but opening it again is refused.
  const other = await system.open(link);
  await other.getByRole('alert').getByText('This token is not valid any more').waitFor();
});

it('leads nobody into the account that a stranger has opened with their address', async () => {
  const stranger = { email: 'bob@example.com', password: 'eves-Passw0rd' };
  const page = await system.open('/home');
  // Goes to the service directly, past the forms, so the page's local storage learns nothing of
  // the account. A refusal doesn't throw here; its body is returned like any other.
  const post = async (path: string, data: object) =>
    (await page.request.post(`/api/${path}`, { data })).json();
  await post('users', { name: 'Bob', agreements: true, ...stranger });
  // Five marks are there beforehand, so that the one which the confirmation adds has to push
  // another out.
  await page.evaluate(() => localStorage.setItem('browserMarks', 'a.1 b.1 c.1 d.1 e.1'));
  await page.goto(await mailedLink(stranger.email));
  await page.getByRole('status').getByText('Thank you. Your account is now confirmed').waitFor();
  // Those who sign in here keep theirs, however many such mails come.
  const marks: string[] = await page.evaluate(() => localStorage['browserMarks'].split(' '));
  // The list stays at five: the new mark stands last, in the place of `e.1`, and the four before
  // it keep their order.
  expect(marks).toEqual(['a.1', 'b.1', 'c.1', 'd.1', expect.stringMatching(/^\w{24}\./)]);

  // This sign-in has the right password but names no marks, so the service can't connect it with
  // the browser that followed the link. Its token is therefore turned away below and not stored.
  const { accessToken } = await post('authentication', { strategy: 'local', ...stranger });
  await page.goto(`/google-oauth-callback?access_token=${accessToken}`);
  await page.waitForURL('**/sign-in');
  expect(await page.evaluate(() => localStorage.getItem('accessToken'))).toBeNull();

  // Once the owner knows the password, its links are as good as any.
  await post('authentication', { strategy: 'local', ...stranger, browsers: marks });
  // The very same token as before. What has changed is that a sign-in with the password has named
  // this browser's marks; even now the page asks before it continues.
  await page.goto(`/google-oauth-callback?access_token=${accessToken}`);
  await page.getByText(`Continue as ${stranger.email}?`).waitFor();
});

it('lets somebody back in who has forgotten the password', async () => {
  const page = await system.open('/sign-in');
  await page.getByRole('link', { name: 'Forgot password?' }).click();
  await page.getByRole('heading', { name: 'Forgot password?' }).waitFor(); // both pages ask for an address
  await page.getByLabel('Email address').fill(DEMO.email);
  await page.keyboard.press('Enter');
  await page.getByText('Password reset sent!').waitFor();
  // The focus has to move to the message, so that it is read out and not missed. It moves after
  // the message appears, hence the polling.
  await expect.poll(() => page.evaluate(() => document.activeElement?.tagName)).toBe('KIT-ALERT');
  // `count` doesn't wait, so it comes after the focus has settled. The emptied form must not
  // complain about its own empty field.
  expect(await page.getByText('Email address is required').count()).toBe(0);

  await page.goto(await mailedLink(DEMO.email));
  // Without `exact` the label would match "Password (Confirm)" too, and a locator that finds two
  // fields fails.
  const password = page.getByLabel('Password', { exact: true });
  const confirmation = page.getByLabel('Password (Confirm)');
  await password.fill('newer-Passw0rd');
  await confirmation.fill('other');
  // The complaint is expected once the field is left; the correction below must remove it while
  // the field still has the focus.
  await confirmation.blur();
  await page.getByText('Passwords must match').waitFor();
  await confirmation.fill('newer-Passw0rd');
  await page.getByText('Passwords must match').waitFor({ state: 'detached' });
  await page.keyboard.press('Enter');
  await page.getByText('Your password has been reset.').waitFor();
  await expect.poll(() => password.inputValue()).toBe('');
  await expect.poll(() => page.evaluate(() => document.activeElement?.tagName)).toBe('KIT-ALERT');
  expect(await page.getByText(/ is required/).count()).toBe(0);

  await page.getByRole('link', { name: 'sign in' }).click();
  // The old password is tried first: a reset that merely added the new one would pass otherwise.
  await signIn(page, DEMO.email, DEMO.password);
  await page.getByText('Wrong email address or password').waitFor();
  await signIn(page, DEMO.email, 'newer-Passw0rd');
  await page.waitForURL(isInside);
});

it('keeps what was refused readable, and the next try at hand', async () => {
  const page = await system.open('/sign-up');
  await page.getByLabel('Full name').fill('Second Dana');
  await page.getByLabel('Email address').fill(DEMO.email);
  await page.getByLabel('Password', { exact: true }).fill('dana-Passw0rd');
  await page.getByLabel('I agree to the').check();
  await page.getByRole('button', { name: 'Create your account' }).click();
  await page.getByText('Conflict An account with this email address exists already').waitFor();
  // After a refusal the focus is back in the form, at the field called `name`.
  await expect.poll(() => page.evaluate(() => document.activeElement?.getAttribute('name'))).toBe('name');

  // The form opens with a made-up token too; it is the sending that gets refused.
  await page.goto('/reset-password?token=guessed');
  await page.getByLabel('Password', { exact: true }).fill('guess-Passw0rd');
  await page.getByLabel('Password (Confirm)').fill('guess-Passw0rd');
  await page.getByRole('button', { name: 'Reset your password' }).click();
  await page.getByRole('alert').getByText('This token is not valid any more').waitFor();
});

it('signs in through the page that stands in for Google, and not again by going back', async () => {
  const page = await system.open('/sign-in');
  await page.getByRole('link', { name: 'Sign in with Google' }).click();
  await page.getByRole('button', { name: /admin@zentaro.local/ }).click();
  await page.waitForURL(isInside);

  // A page can't read the addresses in its own history, so the browser is asked through its
  // debugging protocol, which Chromium offers. No entry may keep the token, or going back would
  // sign in again.
  const browser = await page.context().newCDPSession(page);
  const { entries } = await browser.send('Page.getNavigationHistory');
  expect(entries.map(({ url }) => url).filter((url) => url.includes('access_token'))).toEqual([]);

  await page.goto('/sign-out');
  await page.waitForURL('**/sign-in'); // to which it leads by itself
  // Goes back behind the sign-out in one go. Without a session the page found there leads to the
  // sign-in, which remembers in `redirectURL` where to return.
  await page.evaluate(() => history.go(-2));
  await page.waitForURL('**/sign-in?redirectURL=*');
});

it('finds the way back from Google in the desktop window, where addresses live behind "#"', async () => {
  const desktop = await system.open('/#/sign-in', { userAgent: 'Mozilla/5.0 ZentaroDesktop/1.0' });
  await desktop.getByRole('link', { name: 'Sign in with Google' }).click();
  await desktop.getByRole('button', { name: /admin@zentaro.local/ }).click();
  // The "#" is the point: a plain `/dashboard` would not match.
  await desktop.waitForURL('**/#/dashboard');
});

it('counts down after a sign-out, and leaves alone who has gone on by then', async () => {
  const page = await system.open('/sign-up');
  // The page's time stands still, so that no second is missed on a busy machine.
  await page.clock.install();
  // The clock can be stopped only at a moment still ahead of it. From here on the page's timers
  // run when `runFor` moves them.
  await page.clock.pauseAt(Date.now() + MINUTE);
  // Looks at the page after every 50 ms of its time, so a text that stands for one second gets
  // about 20 looks. It has no limit of its own.
  const passUntil = async (condition: () => Promise<boolean>) => {
    while (!(await condition())) await page.clock.runFor(50);
  };
  const reach = (place: Locator) => passUntil(() => place.isVisible());
  const admin = { strategy: 'local', email: 'admin@zentaro.local', password: DEMO.password };
  const signOut = async () => {
    const { accessToken } = await (await page.request.post('/api/authentication', { data: admin })).json();
    await page.evaluate((token) => localStorage.setItem('accessToken', token), accessToken);
    await page.goto('/sign-out');
    await reach(page.getByText('Redirecting in 5 seconds'));
    // The countdown may show before the session is gone; going on earlier could leave the token in
    // place.
    await passUntil(() => page.evaluate(() => !localStorage.getItem('accessToken')));
  };
  await signOut();
  // `exact` tells "1 second" from "1 seconds".
  await reach(page.getByText('Redirecting in 1 second', { exact: true }));
  await reach(page.getByText('You are now being redirected!'));
  await reach(page.getByLabel('Email address'));
  expect(new URL(page.url()).pathname).toBe('/sign-in');

  // This time the page is left during the countdown, by its own link.
  await signOut();
  await page.getByRole('link', { name: 'sign in' }).click();
  const join = page.getByRole('link', { name: 'Join now' });
  await reach(join);
  await join.click();
  await reach(heading(page, 'Join Now'));
  // Seven seconds are more than the five of the countdown: a timer that was still running would
  // have pulled the visitor away from the sign-up by now.
  await page.clock.runFor(7000);
  expect(new URL(page.url()).pathname).toBe('/sign-up');
});

it('unlocks a session with the password of its owner alone', async () => {
  // The target has a query of its own, which must survive the way through `redirectURL`.
  const page = await system.open('/unlock-session?redirectURL=/strategies?x=1', {
    as: 'admin@zentaro.local',
  });
  const password = page.getByLabel('Password', { exact: true });
  await password.fill('wrong');
  await page.getByRole('button', { name: 'Unlock your session' }).click();
  await page.getByRole('alert').getByText('Invalid password').waitFor();
  // Nobody types the name here: the page has to fill it in, and the refused password must not have
  // cleared it for good.
  await expect.poll(() => page.getByLabel('Full name').inputValue()).not.toBe('');
  await password.fill(DEMO.password);
  await page.getByRole('button', { name: 'Unlock your session' }).click();
  await page.waitForURL('**/strategies?x=1');
});
