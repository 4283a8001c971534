import { expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const system = useSystem();

it('connects an account, shows what it holds, downloads its candles and deletes it', async () => {
  const page = await system.open('/exchanges', { as: DEMO.email });
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const sent: unknown[] = [];
  page.on('request', (request) => request.method() === 'PATCH' && sent.push(request.postDataJSON()));

  // All of a list that is made wider can be reached.
  await page.getByRole('link', { name: /Binance/ }).click();
  const edge = page.getByRole('separator', { name: 'Width of the list' });
  for (let press = 0; press < 10; press++) await edge.press('ArrowRight');
  await button('Add').click();
  await page.getByText(/There are \d\d exchanges in total/).waitFor();
  await page.getByRole('button', { name: 'KuCoin', exact: false }).first().click();
  await page.getByLabel('Custom name').fill('Savings');
  await page.getByLabel('API Key').fill('my-key');
  await page.getByRole('textbox', { name: 'API Secret' }).fill('my-secret');
  expect(await button('Save').isDisabled()).toBe(true);
  await page.getByRole('textbox', { name: 'Password' }).fill('my-password');
  await button('Save').click();
  await page.getByText('Would you like to download data').waitFor();
  await button('No, thanks').click();
  await page.getByRole('heading', { name: 'Savings' }).waitFor();
  await page.getByRole('link', { name: /Savings.*Connected/i }).waitFor();

  // Nothing of the secrets comes back, and they stay when the fields are left blank.
  await button('Edit').click();
  expect(await page.getByRole('textbox', { name: 'API Secret' }).inputValue()).toBe('');
  await page.getByLabel('Custom name').fill('My Savings');
  await button('Save').click();
  await button('No, thanks').click();
  expect(sent.at(-1)).toEqual({ name: 'My Savings', was: expect.objectContaining({ name: 'Savings' }) });
  expect(await page.content()).not.toMatch(/my-(key|secret|password)/);

  // What the account holds is there as soon as it is connected.
  const balance = page.getByRole('definition').first();
  await expect.poll(() => balance.textContent()).not.toContain('$0.00');
  await button('Refresh balances').click();
  await page.getByText('Last update was').waitFor();

  const whitelist = page.getByRole('combobox', { name: 'Search whitelist' });
  await whitelist.fill('btc/usdt');
  await page.getByRole('option', { name: 'BTC/USDT' }).click();
  await button('Add to the whitelist').click();
  await button('Remove BTC/USDT').waitFor();
  await whitelist.fill('BTC/USDT');
  await whitelist.press('Enter');
  await page.getByText('The pair is formed incorrectly or it already exists.').waitFor();
  await button('Ok').click();

  await page.getByRole('tab', { name: 'Historical Data' }).click();
  await page.getByText('No historic data is available').waitFor();
  await button('Download Data').click();
  await page.getByRole('listitem').filter({ hasText: 'BTC/USDT' }).getByText('12h').waitFor();

  await button('Edit').click();
  await button('Delete').click();
  await page.getByRole('heading', { name: 'What are Exchanges?' }).waitFor();
  await expect.poll(() => page.getByRole('link', { name: /Savings/ }).count()).toBe(0);
});

it('adds one account for a double press, and one more for each press of the keys', async () => {
  const page = await system.open('/exchanges', { as: DEMO.email });
  const accounts = system.backEnd.backend.records('exchanges');
  const before = [...accounts.all()].length;
  const added = () => [...accounts.all()].length - before;
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  // The second press comes when the first one has already opened the new account, and in the page itself: from here it
  // could be too late for a double one.
  await page.waitForFunction(() => {
    const shown = (selector: string, text: string) =>
      [...document.querySelectorAll<HTMLElement>(selector)].find((one) => one.innerText.trim() === text);
    return shown('h1, h2, h3', 'Pick an exchange') && (shown('button', 'Add')!.click(), true);
  });
  await page.waitForTimeout(500);
  expect(added()).toBe(1);
  for (const count of [2, 3]) {
    await page.keyboard.press('Control+/');
    await expect.poll(added).toBe(count);
  }
});

it('follows an import of trades and shows what it has brought', async () => {
  const accounts = system.backEnd.backend.records('exchanges');
  const { _id, ...known } = accounts.where({ name: 'Bybit' })[0]!;
  await accounts.create({ ...known, name: 'Second account' });
  const page = await system.open('/exchanges', { as: DEMO.email });
  await page.getByRole('link', { name: /Second account/ }).click();
  await page.getByRole('tab', { name: 'Transactions' }).click();
  await page.getByText('No transactions imported yet').waitFor();
  await page.getByRole('button', { name: 'Sync Transactions' }).click();
  await page.getByText(/Completed — \d+ trades/).waitFor();
  await page.getByRole('row').nth(10).waitFor();
});

it('keeps both of two changes to a list of pairs, however quickly they follow each other', async () => {
  const page = await system.open('/exchanges', { as: DEMO.email, late: 500 });
  await page.getByRole('link', { name: /Binance/ }).click();
  await page.getByRole('button', { name: 'Blacklist' }).click();
  const search = page.getByRole('combobox', { name: 'Search blacklist' });
  const blacklist = page.getByRole('list', { name: 'Pairs of the blacklist' });
  const pairs = async () =>
    (await blacklist.getByRole('listitem').allTextContents()).map((text) => text.trim());
  await blacklist.getByRole('listitem').first().waitFor();
  const before = await pairs();

  for (const pair of ['DOGE/USDT', 'TRX/USDT']) {
    await search.fill(pair);
    await search.press('Enter');
    await search.press('Enter'); // once more by mistake
  }
  await search.fill('PE');
  await expect.poll(pairs).toEqual([...before, 'DOGE/USDT', 'TRX/USDT']);
  expect(await search.inputValue()).toBe('PE');

  for (const pair of ['DOGE/USDT', 'TRX/USDT']) {
    await blacklist.getByRole('button', { name: `Remove ${pair}` }).click();
  }
  await expect.poll(pairs).toEqual(before);
});
