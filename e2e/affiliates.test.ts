/*
 * Follows the partner programme from both sides: a partner's page stays open while a stranger
 * signs up through the link or the coupon, and the figures have to change there without a reload.
 * The tests share one system and one folder, and the last one stops and starts the back end in
 * between. Newcomers are confirmed by patching their records.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, it } from 'vitest';
import { ADMIN, DEMO } from '../backend/testing.ts';
import { FIRST_CONTRACT } from '../backend/affiliates/seed.ts';
import { useSystem } from './testing.ts';

/**
 * A folder of its own for each run, made before the system that is given it and deleted with all
 * its content at the end.
 */
const folder = mkdtempSync(join(tmpdir(), 'zentaro-'));
const system = useSystem({ speed: 20, folder });
afterAll(() => rmSync(folder, { recursive: true }));

/**
 * Leaves an account that is not confirmed yet: whoever calls this sets isVerified afterwards. The
 * address has to be new each time, because the tests look the user up by it.
 */
async function signUp(path: string, email: string): Promise<void> {
  const page = await system.open(path);
  // Whose link it was is known once the service has counted the click.
  if (path.includes('ref='))
    await expect.poll(() => page.evaluate(() => document.cookie)).toContain('zt_ref=');
  await page.getByLabel('Full name').fill('Fred Friend');
  await page.getByLabel('Email').fill(email);
  await page.getByLabel('Password', { exact: true }).fill('fred-Passw0rd');
  await page.getByLabel('I agree to the').check();
  await page.getByRole('button', { name: 'Create your account' }).click();
  await page.getByRole('heading', { name: 'Confirmation required' }).waitFor();
}

it('lets a user join, and shows what comes of the link without a reload', async () => {
  const page = await system.open('/affiliate', { as: ADMIN.email });
  const join = page.getByRole('button', { name: 'Become an Affiliate' });
  expect(await join.isDisabled()).toBe(true);
  await page.getByLabel('I have reviewed and agree').check();
  // Who has agreed to one contract hasn't agreed to the next.
  await system.backEnd.backend.records('affiliates/contracts').create({ ...FIRST_CONTRACT, name: 'Renewed' });
  // The label names the new contract, so finding it proves that the open page has heard of the
  // change. Reading the checkbox earlier could still meet the old one.
  const agreed = page.getByLabel('terms of the Renewed');
  await agreed.waitFor();
  expect(await agreed.isChecked()).toBe(false);
  await agreed.check();
  await join.click();
  // The text has to be a whole address, or URL throws. Path and query are all that signUp needs of
  // it.
  const link = new URL((await page.getByText('/sign-up?ref=').textContent())!);
  await page.getByText('No earnings data yet').waitFor();

  await signUp(link.pathname + link.search, 'fred@example.com');
  // Finds the entry by its label and waits for the value. The exact match keeps "1" from being
  // satisfied by "10".
  const figure = (name: string, value: string) =>
    page.locator('dl > div', { hasText: name }).getByText(value, { exact: true }).waitFor();
  await figure('Total Clicks', '1');
  await figure('Signups', '1');
  const users = system.backEnd.backend.records('users');
  // Stands for the user's confirmation, after which the earnings are expected.
  await users.patch(users.where({ email: 'fred@example.com' })[0]!._id, { isVerified: true });
  await figure('Total Earnings', '$9.80'); // 20 % of $49.00
});

it('counts a coupon whose link was followed, on a phone too', async () => {
  const page = await system.open('/affiliate/dashboard', { as: DEMO.email, width: 390 });
  await page.getByText('Your Referral Link').waitFor();
  // The second of these tabs is cut off by the window's edge.
  for (const tab of ['Coupons', 'Commissions', 'Coupons']) {
    // Clicking has to bring the tab into reach and select it. The round ends at Coupons, where the
    // next steps go on.
    await page.getByRole('tab', { name: tab }).click();
    await page.getByRole('tab', { name: tab, selected: true }).waitFor();
  }
  await page.getByRole('button', { name: 'New Coupon' }).click();
  await page.getByLabel('Coupon Code').fill('half & half');
  // 21 is refused and 20 is accepted below, so the two values lie on either side of the maximum.
  await page.getByLabel('Discount (%)').fill('21');
  const create = page.getByRole('button', { name: 'Create Coupon', exact: true });
  await page.getByText('Discount value exceeds the maximum').waitFor();
  await expect.poll(() => create.isDisabled()).toBe(true);
  await page.getByLabel('Discount (%)').fill('20');
  await create.click();
  const coupon = page.getByRole('listitem').filter({ hasText: 'HALF & HALF' });
  // The count of uses, which goes from 0 to 1 once the newcomer is confirmed.
  await coupon.getByText('0', { exact: true }).waitFor();

  // The code is encoded, because a bare & would end the parameter after "HALF ".
  await signUp('/sign-up?coupon=HALF%20%26%20HALF', 'frida@example.com');
  const users = system.backEnd.backend.records('users');
  await users.patch(users.where({ email: 'frida@example.com' })[0]!._id, { isVerified: true });
  await coupon.getByText('1', { exact: true }).waitFor();
});

it('asks no partner to join while the service is away, and shows the figures afterwards', async () => {
  const page = await system.open('/affiliate/coupons', { as: DEMO.email });
  await page.getByText('DANA20').waitFor();
  // The page is loaded by now, so changing the tab needs nothing but data from the service.
  await system.stopBackEnd();
  await page.getByRole('tab', { name: 'Dashboard' }).click();
  const failure = page.getByText('Your partner account could not be loaded');
  await failure.waitFor();
  // Asked after the failure is shown: count doesn't wait, and a page still loading would have no
  // such button either.
  expect(await page.getByRole('button', { name: 'Become an Affiliate' }).count()).toBe(0);
  await system.startBackEnd();
  await page.getByText('Your Referral Link').waitFor();
  // The page has to recover by itself, as nothing here reloads it.
  await failure.waitFor({ state: 'detached' });
});
