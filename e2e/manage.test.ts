/*
 * Goes through the pages for staff as an administrator, after checking that an ordinary user is
 * led away from them. The browser does one half of the work, and the other half comes from outside
 * it: a second connection joins as a partner, or a record is patched or made to fail in the back
 * end. The tests then wait for the open page to follow without a reload, and check that nothing
 * typed or saved is lost on the way.
 */
import { expect, it } from 'vitest';
import { ADMIN, connect, DEMO } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const system = useSystem({ speed: 20 });

it('leads everybody but staff away', async () => {
  const page = await system.open('/manage/tokens', { as: DEMO.email });
  await page.waitForURL('**/dashboard');
  // The menu has to be drawn before the next line counts in it, as an empty menu would have no
  // such link either.
  await page.getByRole('link', { name: 'Traders' }).first().waitFor();
  expect(await page.getByRole('link', { name: 'Manage' }).count()).toBe(0);
});

it('keeps refused terms, puts a contract to work, and shows who joins under it', async () => {
  const page = await system.open('/manage/affiliates', { as: ADMIN.email });
  await page.getByRole('radio', { name: 'Contracts' }).click();
  await page.getByRole('button', { name: 'Create Contract' }).click();
  await page.getByLabel('Contract Name').fill('Spring');
  // An empty rate is what gets the terms refused, while the name stays filled in.
  await page.getByLabel('Default Rate').fill('');
  await page.getByRole('button', { name: 'Create Contract' }).click();
  await page.getByRole('alert').getByText('"Default Rate" must be a number').waitFor();
  // Leaves the form and comes back to it. The refused terms must still be there, although the tab
  // was changed in between.
  for (const tab of ['Overview', 'Contracts']) await page.getByRole('radio', { name: tab }).click();
  expect(await page.getByLabel('Contract Name').inputValue()).toBe('Spring');

  await page.getByLabel('Default Rate').fill('12.5');
  await page.getByRole('button', { name: 'Create Contract' }).click();
  const contract = page.getByRole('region', { name: 'Spring' });
  await contract.getByText('12.5%').waitFor();
  await contract.getByRole('button', { name: 'Activate' }).click();
  await contract.getByRole('button', { name: 'Archive' }).waitFor();

  // The overview stays open while the partner joins, so the row at the end has to arrive by
  // itself.
  await page.getByRole('radio', { name: 'Overview' }).click();
  const partner = await connect(system.backEnd.port);
  const account = { email: 'partner@test.anonymous.zentaro.local', password: 'Long-Enough-1' };
  // The account can be created before anybody is signed in on this connection, but joining below
  // is done in the name of the new user. The order of the three calls therefore matters.
  await partner.call('create', 'users', { name: 'Pat', agreements: true, ...account }, {});
  await partner.signIn(account);
  // The request names no contract. That the new row carries 'Spring' shows that the activated one
  // was applied.
  await partner.call('create', 'affiliates', {}, {});
  partner.socket.close();
  await page.getByRole('row').filter({ hasText: 'Spring v2' }).waitFor();
});

it('finds templates by their text as it is typed, and saves what is changed', async () => {
  const page = await system.open('/manage/templates', { as: ADMIN.email });
  const rows = page.locator('manage-browser li button');
  await rows.first().click();
  await page.getByRole('button', { name: 'Edit' }).click();
  // Full of characters with a meaning in regular expressions, and with brackets that are not
  // closed. Read as a pattern, the name would not even be valid.
  await page.getByLabel('Name', { exact: true }).fill('Calm (a.b+) [slow');
  // Somebody else of staff saves the same template meanwhile.
  const templates = system.backEnd.backend.records('strategies/templates');
  // The newest change first, to get the record that the first row of the list has opened.
  const { _id } = templates.where({ $sort: { updatedAt: -1 } })[0]!;
  await templates.patch(_id, { description: 'For patient people' });
  // Shows that the open form has taken in the foreign change, with the new name still unsaved
  // beside it.
  await page.getByText('For patient people').waitFor();
  await page.getByRole('button', { name: 'Save Changes' }).click();
  await page.getByRole('heading', { name: 'Calm (a.b+) [slow' }).waitFor();
  // Both changes must be stored: saving may not put the old description back.
  expect(templates.one(_id)).toMatchObject({
    name: 'Calm (a.b+) [slow',
    description: 'For patient people',
  });

  const search = page.getByLabel('Search templates…');
  // Finds 'a.b+) [' in the name, as the case of letters does not count.
  await search.fill('A.B+) [');
  await expect.poll(() => rows.count()).toBe(1);
  // As a pattern this would match every template, as plain text it matches none.
  await search.fill('.*');
  await page.getByText('No templates found').waitFor();
});

it('shows what a bot trades by, and where it runs', async () => {
  const page = await system.open('/manage/traders', { as: ADMIN.email });
  await page.getByRole('button', { name: /Binance dip buyer/ }).click();
  await page.getByRole('region', { name: 'Strategy' }).getByText('Yes').waitFor();
  await page.getByRole('region', { name: 'Pod' }).getByText('Running').waitFor();
});

it('says when the logins of a user could not be read, and reads them when asked again', async () => {
  let isFailing = true;
  const fail = () => {
    if (isFailing) throw new Error('The logins are out of reach');
  };
  // The hook stays in place for good, so the flag and not its removal lets the later request
  // through.
  system.backEnd.backend.records('users/access').hooks({ before: { find: [fail] } });
  const page = await system.open('/manage/users', { as: ADMIN.email });
  await page.getByRole('button', { name: /Dana Demo/ }).click();
  const alert = page.getByRole('alert').filter({ hasText: 'Not everything could be loaded' });
  await alert.waitFor();
  isFailing = false;
  await alert.getByRole('button', { name: 'Try again' }).click();
  await alert.waitFor({ state: 'detached' });
  await page.getByRole('region', { name: 'Login History' }).getByText('local').first().waitFor();
});
