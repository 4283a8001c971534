/*
 * Tries the telegram/link service as two accounts and a visitor. Sign-ins that were altered, are
 * too old or have fields run together must be refused and leave no telegramId behind; a good one
 * is stored, refused to a second account while the link stands, and taken off by remove. The steps
 * build on each other, so their order counts.
 */
import { createHash, createHmac } from 'node:crypto';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { useBackend } from '../testing.ts';

const TOKEN = '123456:test-token';
beforeAll(() => void vi.stubEnv('TELEGRAM_BOT_TOKEN', TOKEN));
afterAll(() => void vi.unstubAllEnvs());
const { visitor, demo: client, admin: other } = useBackend();

/** What the messenger's button hands over, signed as the messenger does it. */
function login(age = 0) {
  const date = Math.floor(Date.now() / 1000) - age;
  const text = `auth_date=${date}\nfirst_name=Dana\nid=4711\nusername=dana_d`;
  const key = createHash('sha256').update(TOKEN).digest();
  const hash = createHmac('sha256', key).update(text).digest('hex');
  return { id: 4711, first_name: 'Dana', username: 'dana_d', auth_date: date, hash };
}

const me = async () => (await client.call('find', 'users', {})).data[0];

it('links whom the messenger vouches for, and nobody else', async () => {
  const link = (record: object) => client.call('create', 'telegram/link', record, {});
  await expect(link({ ...login(), id: 4712 })).rejects.toMatchObject({ code: 400 });
  await expect(link({ ...login(), hash: '' })).rejects.toMatchObject({ code: 400 });
  // 100,000 seconds are more than the 86,400 of a day: the signature is right here, and the age
  // alone is wrong.
  const { first_name, auth_date, ...old } = login(100_000);
  await expect(link({ ...old, first_name, auth_date })).rejects.toMatchObject({ code: 400 });
  // auth_date swallows first_name, so the sorted text is the very one that was signed: three
  // fields, but four lines. checkLogin must notice that the counts differ.
  const joined = { ...old, auth_date: `${auth_date}\nfirst_name=${first_name}` };
  await expect(link(joined)).rejects.toMatchObject({ code: 400 });
  expect(await me()).not.toHaveProperty('telegramId');

  expect(await link(login())).toEqual({ telegramUsername: 'dana_d' });
  expect(await me()).toMatchObject({ telegramId: '4711', telegramUsername: 'dana_d' });

  await expect(other.call('create', 'telegram/link', login(), {})).rejects.toMatchObject({ code: 409 });
  await client.call('remove', 'telegram/link', null, {});
  expect(await me()).not.toHaveProperty('telegramId');

  await expect(visitor.call('create', 'telegram/link', login(), {})).rejects.toMatchObject({ code: 401 });
});
