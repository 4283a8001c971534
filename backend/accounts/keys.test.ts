import { createHash } from 'node:crypto';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { ADMIN, connect, DEMO, startBackend, type Client } from '../testing.ts';

let server: Awaited<ReturnType<typeof startBackend>>;
let client: Client;

beforeAll(async () => {
  server = await startBackend();
  client = await connect(server.port);
  await client.signIn(DEMO);
});
afterAll(async () => {
  client.socket.close();
  await server.stop();
});

const create = (data: object, by = client) => by.call('create', 'keys', data, {});

it('tells a key once, to who has made it, and keeps its hash alone', async () => {
  const { raw, ...key } = await create({ name: ' Script ', scopes: ['write', 'read'], userId: 'somebody' });
  expect(key).toMatchObject({ name: 'Script', scopes: ['write', 'read'], active: true });
  expect(key).not.toHaveProperty('hash');

  await client.call('patch', 'keys', key._id, { active: false, scopes: ['admin'] }, {});
  const { data } = await client.call('find', 'keys', { userId: key.userId });
  expect(data.at(-1)).toMatchObject({ _id: key._id, active: false, scopes: ['write', 'read'] });

  const kept = server.backend.records('keys').one(key._id)!;
  expect(kept.hash).toBe(createHash('sha256').update(raw).digest('hex'));
  const everywhere = JSON.stringify([kept, data, client.events, server.log]);
  expect(everywhere).not.toContain(raw);
});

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
  const admin = await connect(server.port);
  await admin.signIn(ADMIN);
  expect(await create({ name: 'All', scopes: ['admin'] }, admin)).toMatchObject({ scopes: ['admin'] });
  await expect(admin.call('remove', 'keys', key._id, {})).rejects.toMatchObject({ code: 404 });
  admin.socket.close();
});
