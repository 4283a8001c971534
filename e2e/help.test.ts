/*
 * Walks through the help center as a reader would: from the account menu to a guide and back, then
 * on to the support form, whose requests are read from the back end. The other tests change the
 * starting point, with an address from an anonymous phone account, a link to a guide that is gone,
 * or a phone as the platform. They share one system, and each opens a page of its own in it.
 */
import { expect, it } from 'vitest';
import { ADMIN, DEMO } from '../backend/testing.ts';
import { putIntoPhone } from './phone-bridge.ts';
import { useSystem } from './testing.ts';

const system = useSystem();

it('leads from the menu to a guide, and to people when reading did not help', async () => {
  const page = await system.open('/exchanges', { as: DEMO.email, width: 390 });
  await page.getByRole('button', { name: 'Account', exact: true }).click();
  await page.getByRole('menuitem', { name: 'Help Center' }).click();
  await page.getByRole('link', { name: 'Check guides' }).click();
  await page.getByRole('link', { name: 'View All: Strategies' }).click();
  await page.getByRole('link', { name: 'Going live with a strategy' }).click();
  await page.getByRole('heading', { name: 'From dry run to live' }).waitFor();
  // The order is that of the way back, as each link stands on the page to which the one before it
  // leads.
  for (const place of ['Strategies', 'Guides & Resources', 'Help Center']) {
    await page.getByRole('link', { name: `Back to ${place}` }).click();
  }

  await page.getByRole('link', { name: 'Contact us' }).click();
  const submit = page.getByRole('button', { name: 'Submit' });
  const message = page.getByLabel('Message');
  // Filled in from the account, which may come after the form is drawn, hence the poll.
  await expect.poll(() => page.getByLabel('Email').inputValue()).toBe(DEMO.email);
  await page.getByLabel('Subject').fill('Trader');
  // Ten characters 1100 times make 11,000, which is refused. The text must survive that, or the
  // writer would have to start again.
  await message.fill('Too long. '.repeat(1100));
  await submit.click();
  await page.getByText('Something went wrong. Please try again later.').waitFor();
  expect(await message.inputValue()).toContain('Too long.');

  await message.fill('It does not start.\nWhat now?');
  await submit.click();
  await page.getByText('Your request has been delivered!').waitFor();
  await expect.poll(() => message.inputValue()).toBe('');
  // Emptying the form after success must not make its required fields complain.
  await expect.poll(() => page.getByText('Required').count()).toBe(0);
  // The first stored request has to be the second one sent, so the refused one must have left
  // nothing before it.
  const [request] = [...(system.backEnd.backend.app.service('support') as any).all()];
  expect(request).toMatchObject({
    email: DEMO.email,
    subject: 'Trader',
    message: 'It does not start.\nWhat now?',
  });
});

it('asks whoever uses the account of a phone where to answer', async () => {
  const users = system.backEnd.backend.records('users');
  const email = '1a2b3c4d5e6f7a8b@android.anonymous.zentaro.local'; // who reads it could sign in there
  await users.patch(users.where({ email: ADMIN.email })[0]!._id, { email });
  const page = await system.open('/help-center/support', { as: email, width: 390 });
  // Waiting for the name first shows that the account has been filled in. Only then does an empty
  // address mean that it was left out on purpose.
  await expect.poll(() => page.getByLabel('Name').inputValue()).toBe('Adrian Admin');
  expect(await page.getByLabel('Email').inputValue()).toBe('');
});

it('opens the start of the help center for an old link to a guide', async () => {
  const page = await system.open('/help-center/guides/strategies/gone', { as: DEMO.email });
  await page.getByRole('heading', { name: 'Need Help?' }).waitFor();
  expect(new URL(page.url()).pathname).toBe('/help-center');
});

it('offers questions and people on a phone, where guides are left out', async () => {
  const page = await system.open('/help-center', { as: DEMO.email, width: 390 });
  // Seen in the browser first, so that its absence on the phone below comes from the platform and
  // not from the width.
  await page.getByRole('link', { name: 'Check guides' }).waitFor();
  await putIntoPhone(page, { platform: 'ios' });
  await page.reload();
  await page.getByRole('link', { name: 'Contact us' }).waitFor();
  await expect.poll(() => page.locator('help-center li h2').allTextContents()).toEqual(['FAQs', 'Support']);
});
