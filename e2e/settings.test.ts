/*
 * Changes settings through the pages, as a user would, and compares the outcome with the records
 * of the back end. The helpers at the top find headings, press Save and read an account afresh.
 * The tests share one system: the first leaves the demo user with a new password, and the third
 * adds a hook to the users service that stays in place after its one refusal. The inbox test
 * therefore works with the administrator and clears that user's messages before it counts.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import type { Context } from '../backend/core/backend.ts';
import { ADMIN, DEMO } from '../backend/testing.ts';
import { putIntoPhone } from './phone-bridge.ts';
import { useSystem } from './testing.ts';

const system = useSystem();

/**
 * Without exact, a heading that merely contains the name would do as well.
 */
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });
const save = (page: Page) => page.getByRole('button', { name: 'Save' }).click();
/**
 * Searches the current records with each call, so a poll around it sees later changes. It gives
 * undefined when nobody has the address.
 */
const account = (email: string) =>
  [...(system.backEnd.backend.app.service('users') as any).all()].find((user) => user.email === email);

/** Opens one of the settings by its entry in the user menu. */
async function openByMenu(page: Page, entry: string): Promise<void> {
  await page.getByRole('button', { name: 'Account', exact: true }).click();
  await page.getByRole('menuitem', { name: entry }).click();
  await heading(page, entry).waitFor();
}

it('keeps what a user sets: profile, currency, look, notifications and password', async () => {
  const page = await system.open('/strategies', { as: DEMO.email });
  await openByMenu(page, 'Account');
  await page.getByRole('combobox', { name: 'Timezone' }).fill('GMT+2');
  await page.getByText("pages follow this device's clock").waitFor();
  await page.getByRole('combobox', { name: 'Timezone' }).fill('Buenos');
  await page.getByRole('option', { name: 'America/Argentina/Buenos_Aires' }).click();
  const country = page.getByRole('combobox', { name: 'Country' });
  // The letters "ger" also stand inside Algeria, which comes earlier in the alphabet, so only a
  // search from the start of the names finds Germany. In "new z" the space has to count as a
  // letter of the search. The second round replaces the first, hence nz below.
  for (const [text, name] of [
    ['ger', 'Germany'], // and not Algeria
    ['new z', 'New Zealand'],
  ] as const) {
    await country.click();
    await page.keyboard.type(text);
    await page.keyboard.press('Enter');
    await country.getByText(name).waitFor();
  }
  await save(page);
  await page.getByText('Your account is now updated').waitFor();
  // The focus has to come back to the button after saving, or those who use the keyboard would
  // lose their place.
  await expect.poll(() => page.evaluate(() => document.activeElement?.textContent)).toContain('Save');
  expect(account(DEMO.email)).toMatchObject({ timezone: 'America/Argentina/Buenos_Aires', country: 'nz' });

  await page.getByRole('link', { name: /^Preferences/ }).click();
  await page.getByRole('combobox', { name: 'Currency' }).click();
  await page.getByRole('option', { name: /Euro/ }).click();
  // Another window has changed what this one only shows.
  const users = system.backEnd.backend.records('users');
  await users.patch(account(DEMO.email)._id, { profile: 'aggressive' });
  // Saves the currency while the form still holds the old profile. Were the whole form written
  // back, the aggressive profile set a moment ago would be lost.
  await save(page);
  await page.getByText('Your preferences have been updated').waitFor();
  expect(account(DEMO.email)).toMatchObject({ displayCurrency: 'EUR', profile: 'aggressive' });

  await openByMenu(page, 'Appearance');
  await page.getByText('Teal', { exact: true }).click();
  await page.getByText('Light', { exact: true }).click();
  await page.getByText('Modern', { exact: true }).click();
  const appearance = { theme: 'theme-teal', scheme: 'light', layout: 'modern' };
  // No Save is pressed for these choices, so the record is polled until they have arrived.
  await expect.poll(() => account(DEMO.email).appearance).toEqual(appearance);
  await page.reload();
  await page.locator('body.light.theme-teal modern-layout').waitFor();

  await page.getByRole('link', { name: /^Notifications Control/ }).click();
  await page.getByRole('switch', { name: 'Email' }).click();
  // Another choice, which is saved at once, leaves the switch as it was turned.
  await page.getByRole('button', { name: 'Toggle Theme' }).click();
  // The switch turned above is still unsaved at this moment. An update of the user that filled the
  // form anew would turn it back before Save is pressed.
  await expect.poll(() => account(DEMO.email).appearance).toMatchObject({ scheme: 'dark' });
  await save(page);
  await page.getByText('Notification preferences saved').waitFor();
  await page.reload();
  await page.getByRole('switch', { name: 'Email', checked: false }).waitFor();
  // Turning the channel off must leave the choices within it alone, so that they are there when it
  // is turned on again.
  expect(account(DEMO.email).notifications.email).toMatchObject({ enabled: false, dailyReport: true });

  await openByMenu(page, 'Security');
  await page.getByLabel('Current password').fill(DEMO.password);
  await page.getByLabel('New password').fill('newer-Passw0rd');
  // The second press comes before the first is answered. Sent as a request of its own, it could
  // arrive with a password that has just been replaced, and be refused.
  await page.getByRole('button', { name: 'Save' }).dblclick();
  await page.getByText('Your password is now updated').waitFor();
  await expect.poll(() => page.getByLabel('New password').inputValue()).toBe('');
});

it('shows a new key for programs once', async () => {
  const page = await system.open('/settings/security', { as: ADMIN.email });
  await page.getByRole('button', { name: /^API Keys/ }).click();
  await page.getByRole('button', { name: 'New API Key' }).click();
  await page.getByLabel('Key name').fill('Night watch');
  await page.getByRole('button', { name: 'admin', exact: true }).click();
  await page.getByRole('button', { name: 'Create Key' }).click();
  const key = page.getByText(/^ztr_/);
  await key.waitFor();
  await page.getByRole('button', { name: 'Done' }).click();
  await page.getByRole('button', { name: 'Deactivate Night watch' }).click();
  // Names match by a part and in upper or lower case, so without exact this would find "Deactivate
  // Night watch" and stop waiting before anything had happened.
  await page.getByRole('button', { name: 'Activate Night watch', exact: true }).waitFor();
  await expect.poll(() => key.count()).toBe(0);
  await page.getByRole('button', { name: 'Delete Night watch' }).click();
  await page.getByText('API key deleted').waitFor();
  await page.getByText('Night watch').waitFor({ state: 'detached' });
});

it("makes a full account of a phone's own, also when the last step has to be repeated", async () => {
  const page = await system.open('/sign-in', { width: 390 });
  const identifier = 'A1B2C3D4-E5F6-7890-ABCD-EF1234567890'; // of the phone below
  // The account that a phone makes for itself: the address comes from the identifier, and the
  // password is its first 14 characters, up to and including the second hyphen.
  const phone = {
    email: `${identifier}@ios.anonymous.zentaro.local`,
    password: identifier.slice(0, 14),
  };
  await page.request.post('/api/users', { data: { ...phone, name: 'Anonymous', agreements: true } });
  const answer = await page.request.post('/api/authentication', { data: { strategy: 'local', ...phone } });
  const { accessToken } = await answer.json();
  await page.evaluate((token) => localStorage.setItem('accessToken', token), accessToken);
  // The token and the phone are both in place before the next load, with which the application
  // starts anew.
  await putIntoPhone(page, { platform: 'ios' });

  await page.goto('/settings/account');
  await heading(page, 'Preferences').waitFor();
  await page.getByRole('button', { name: 'All settings' }).click();
  const panels = page.getByRole('navigation', { name: 'Settings' }).getByRole('link');
  await expect.poll(() => panels.count()).toBe(4);
  await panels.last().click();

  await page.getByLabel('Name').fill('Ann Other');
  await page.getByLabel('Email').fill('Ann@example.com');
  await page.getByRole('button', { name: 'Proceed' }).click();
  await page.getByLabel('Confirm code from email').fill('wrong');
  await page.getByRole('button', { name: 'Confirm code' }).click();
  await page.getByRole('alert').getByText('type it again').waitFor();
  // The address was typed with a capital and appears here in small letters, as it does in the
  // account at the end. The newest mail counts, and its code is the first run of six digits.
  const mail = system.backEnd.log.findLast((line) => line.startsWith('mail to ann@example.com'))!;
  await page.getByLabel('Confirm code from email').fill(mail.match(/\d{6}/)![0]);
  await page.getByRole('button', { name: 'Confirm code' }).click();
  const password = page.getByLabel('Password', { exact: true });
  await password.waitFor();
  expect(await password.getAttribute('aria-invalid')).not.toBe('true'); // nothing has been typed yet
  await password.fill('ann-Passw0rd');

  const users = system.backEnd.backend.app.service('users');
  // Allows for one failure. The first outside call finds 1 and throws, the next finds 0 and
  // passes. Calls from within the server have no provider and leave the number as it is.
  let refusals = 1;
  users.hooks({
    before: {
      get: [
        ({ params }: Context) => {
          if (params.provider && refusals-- > 0) throw new Error('Out of order');
        },
      ],
    },
  });
  const finish = page.getByRole('button', { name: 'Update password' });
  await finish.click();
  await page.getByRole('alert').getByText('Something went wrong on the server').waitFor();
  // Repeats the step without typing anything again. What the failed attempt has already done must
  // not stand in its way.
  await finish.click();
  await page.waitForURL(({ pathname }) => !pathname.startsWith('/settings'));
  expect(account('ann@example.com')).toMatchObject({ name: 'Ann Other', anon: false });
});

it('shows the whole inbox by the page, and what is new in the client', async () => {
  const { backend } = system.backEnd;
  const inbox = backend.records('messages');
  const userId = account(ADMIN.email)._id;
  // Keeps messages from elsewhere out of the inbox, so that the fifty made below are the ones that
  // are counted.
  await backend.records('users').patch(userId, { notifications: { inApp: { enabled: false } } });
  await inbox.remove(null, { scope: userId });
  const total = 50;
  for (let number = 1; number <= total; number++)
    await inbox.create({ userId, title: `News ${number}`, time: new Date().toISOString(), read: false });
  const page = await system.open('/settings', { as: ADMIN.email });
  await page.getByRole('button', { name: /^Notifications, / }).click();
  await page.getByRole('button', { name: 'View all notifications' }).click();
  const rows = page.getByRole('main').getByRole('listitem');
  await expect.poll(() => rows.count()).toBe(20);

  await rows.first().hover();
  await rows.first().getByRole('button', { name: 'Remove' }).click();
  await expect.poll(() => rows.count()).toBe(19);
  // A press that comes too soon after rows have moved does nothing.
  await page.waitForTimeout(2000);
  await rows.first().getByRole('button', { name: 'Mark as read' }).click();
  await rows.first().getByRole('button', { name: 'Mark as unread' }).waitFor();
  // One page follows the other without a gap, also after one message has gone.
  for (const count of [39, total - 1]) {
    await rows.last().scrollIntoViewIfNeeded();
    await expect.poll(() => rows.count()).toBe(count);
  }
  await page.getByText(`All ${total - 1} notifications loaded`).waitFor();
  await page.getByRole('button', { name: 'Mark all as read' }).first().click();
  await expect.poll(() => page.getByRole('button', { name: 'Mark as read' }).count()).toBe(0);
  const kept = [...inbox.all(userId)];
  expect(kept.filter(({ read }) => !read)).toEqual([]);
  expect(kept).toHaveLength(total - 1);

  // The main area scrolls, not the window, so the position is read from there.
  const scrolled = () => page.getByRole('main').evaluate((area) => area.scrollTop);
  await rows.last().scrollIntoViewIfNeeded();
  const left = await scrolled();
  await page.getByRole('button', { name: /^v\d/ }).click();
  await heading(page, 'Releases').waitFor();
  await heading(page, '1.9.1').waitFor();

  // Each new page begins at its top. Back leads to where the inbox was left, which has to be loaded that far first.
  expect(await scrolled()).toBe(0);
  await page.goBack();
  await expect.poll(scrolled).toBe(left);
});
