/*
 * Checks how keys are made, kept, refused and used, both through signed-in clients and through
 * plain HTTP requests that bear a key. Where an answer doesn't tell enough, the tests read the
 * record in the backend behind the server. Each test makes the keys it needs itself.
 */
import { createHash } from 'node:crypto';
import { expect, it } from 'vitest';
import { useBackend } from '../testing.ts';

const { server, demo: client, admin } = useBackend();

const create = (data: object, by = client) => by.call('create', 'keys', data, {});

it('tells a key once, to who has made it, and keeps its hash alone', async () => {
  // The spaces and the foreign userId are there to be dropped: the name comes back trimmed, and
  // the list below is asked for with the userId that the key really got.
  const { raw, ...key } = await create({ name: ' Script ', scopes: ['write', 'read'], userId: 'somebody' });
  expect(key).toMatchObject({ name: 'Script', scopes: ['write', 'read'], active: true });
  expect(key).not.toHaveProperty('hash');

  // The patch tries to slip in a scope as well. Only the switch may take effect, so the scopes
  // below are still those of the start.
  await client.call('patch', 'keys', key._id, { active: false, scopes: ['admin'] }, {});
  const { data } = await client.call('find', 'keys', { userId: key.userId });
  expect(data.at(-1)).toMatchObject({ _id: key._id, active: false, scopes: ['write', 'read'] });

  const kept = server.backend.records('keys').one(key._id)!;
  expect(kept.hash).toBe(createHash('sha256').update(raw).digest('hex'));
  // One text of all the places where the key could have leaked: the record, the list, the client's
  // events and the server's log.
  const everywhere = JSON.stringify([kept, data, client.events, server.log]);
  expect(everywhere).not.toContain(raw);
});

// Malformed input gives 400, a scope beyond the caller's role 403. The last two rows differ
// inside: one date has passed, the other can't be read as a date at all.
it.each([
  ['without a name', { name: ' ', scopes: ['read'] }, 400],
  ['without a scope', { name: 'a', scopes: [] }, 400],
  ['with an unknown scope', { name: 'a', scopes: ['root'] }, 400],
  ['for administrators', { name: 'a', scopes: ['admin'] }, 403],
  ['that has ended', { name: 'a', scopes: ['read'], expiresAt: '2020-01-01T00:00:00.000Z' }, 400],
  ['that ends at no time', { name: 'a', scopes: ['read'], expiresAt: 'soon' }, 400],
])('refuses a key %s', async (_, data, code) => {
  await expect(create(data)).rejects.toMatchObject({ code });
});

it("leaves alone what isn't the caller's own", async () => {
  const key = await create({ name: 'Mine', scopes: ['read'] });
  expect(await create({ name: 'All', scopes: ['admin'] }, admin)).toMatchObject({ scopes: ['admin'] });
  // Even an administrator gets 404 rather than 403, so the answer doesn't tell that somebody else
  // has such a key.
  await expect(admin.call('remove', 'keys', key._id, {})).rejects.toMatchObject({ code: 404 });
});

it('lets a program do for its account what its key allows, for as long as it is active', async () => {
  const keyFor = (scopes: string[], by = client) => create({ name: scopes.join(), scopes }, by);
  const ask = async (key: { raw: string }, path: string, method = 'GET', body?: object) => {
    const headers = { authorization: `Bearer ${key.raw}`, 'content-type': 'application/json' };
    const answer = await fetch(`${server.url}/${path}`, {
      method,
      headers,
      ...(body && { body: JSON.stringify(body) }),
    });
    return answer.status;
  };
  const [reader, writer] = [await keyFor(['read']), await keyFor(['write'])];
  // Both keys belong to the administrator. The plain one shows that the role alone isn't enough:
  // without the scope admin its program works as a user.
  const [plain, whole] = [await keyFor(['write'], admin), await keyFor(['write', 'admin'], admin)];
  const wish = { name: 'x', scopes: ['read'] };
  const request = { name: 'x', email: 'x@example.com', subject: 'x', message: 'x' };
  // The requests run one after another, in the order written, and are compared together, so a
  // failure shows every case by its label.
  expect({
    read: await ask(reader, 'strategies'),
    'write with a key to read': await ask(reader, 'strategies', 'POST', wish),
    // Visitors may do so, too, but the request would be that of the account.
    'ask for help with a key to read': await ask(reader, 'support', 'POST', request),
    write: await ask(writer, 'strategies', 'POST', wish),
    'read with a key to write': await ask(writer, 'strategies'),
    'make a key': await ask(writer, 'keys', 'POST', wish),
    'link a messenger': await ask(writer, 'telegram/link', 'POST', {}),
    'add a device': await ask(writer, `users/${writer.userId}`, 'PATCH', { push: { ios: 'x' } }),
    'change the profile': await ask(writer, `users/${writer.userId}`, 'PATCH', { title: 'x' }),
    'work as staff': await ask(whole, 'toggles', 'POST', wish),
    'work as staff with a plain key': await ask(plain, 'toggles', 'POST', wish),
  }).toEqual({
    read: 200,
    'write with a key to read': 403,
    'ask for help with a key to read': 403,
    write: 201,
    'read with a key to write': 403,
    'make a key': 403,
    'link a messenger': 403,
    'add a device': 403,
    'change the profile': 200,
    'work as staff': 201,
    'work as staff with a plain key': 403,
  });
  // Nothing here sets this field; it comes from the reader's requests above.
  expect(server.backend.records('keys').one(reader._id)?.lastUsedAt).toBeTruthy();

  const [{ _id }] = (await client.call('find', 'strategies', {})).data;
  const send = (key: { raw: string }, method: string, path: string) =>
    fetch(`${server.url}/${path}`, {
      method,
      headers: { authorization: `Bearer ${key.raw}`, 'content-type': 'application/json' },
      body: '{}',
    }).then((answer) => answer.json());
  // Writing mustn't become a way to read. A key with write alone gets back the id it has named
  // itself, and nothing where a filter or a prepared result would tell more. With read besides,
  // the same patch answers with the record.
  expect(await send(writer, 'PATCH', `strategies/${_id}`)).toEqual({ _id });
  expect(await send(writer, 'PATCH', 'messages?title[$ne]=x')).toEqual({});
  expect(await send(writer, 'POST', 'agents/prepare')).toEqual({});
  expect(await send(await keyFor(['read', 'write']), 'PATCH', `strategies/${_id}`)).toHaveProperty('name');

  // The key worked above, so the 401 comes from switching it off, with no delay.
  await client.call('patch', 'keys', reader._id, { active: false }, {});
  expect(await ask(reader, 'strategies')).toBe(401);
  // A key that is still active can't be traded for a session, which would outlive it: it counts as
  // a header of a request, not as a way to sign in.
  const session = { strategy: 'key', raw: writer.raw };
  await expect(client.call('create', 'authentication', session, {})).rejects.toMatchObject({ code: 401 });
});
