/*
 * Checks who can see, change, install and find an extension, as seen by its maker, by another
 * account with the admin's rights and by a visitor. The same record reads differently for each of
 * them: author, editable and the install fields depend on who asks. Most extensions are made
 * through the maker's client; those of further accounts are written straight into the backend's
 * records.
 */
import { expect, it, vi } from 'vitest';
import { PATIENCE, useBackend } from '../testing.ts';

const { server, visitor, demo: maker, admin: other } = useBackend();

/**
 * The empty id and the author are sent as a client might, and the answers show that neither is
 * taken over. Fields in data win over these defaults.
 */
const make = (data: object) =>
  maker.call(
    'create',
    'extensions',
    { _id: '', name: 'Mine', author: 'Somebody', type: 'custom', ...data },
    {},
  );

it('keeps a private extension to its maker', async () => {
  const made = await make({ public: false });
  // The maker has an extension installed from the start and therefore can't install it once more.
  expect(made).toMatchObject({
    author: 'Current User',
    editable: true,
    isInstalled: true,
    canInstall: false,
  });
  for (const client of [other, visitor]) {
    // Not found rather than forbidden, so the answer doesn't give away that the id exists.
    await expect(client.call('get', 'extensions', made._id, {})).rejects.toMatchObject({ code: 404 });
    const { data } = await client.call('find', 'extensions', { $limit: 100 });
    expect(data.map(({ _id }: { _id: string }) => _id)).not.toContain(made._id);
  }
  await expect(other.call('patch', 'extensions', made._id, { name: 'x' }, {})).rejects.toMatchObject({
    code: 404,
  });
});

it('installs a shared extension for the caller alone, who may change nothing else', async () => {
  const { _id } = await make({ public: true });
  expect(await other.call('get', 'extensions', _id, {})).toMatchObject({
    author: 'Community',
    editable: false,
    isInstalled: false,
    canInstall: true,
    installedBy: [],
  });
  // Whoever calls is 'current-user-id' to the client, so the patch names no real id.
  const install = { isInstalled: true, installedBy: ['current-user-id'] };
  const installed = await other.call('patch', 'extensions', _id, install, {});
  expect(installed).toMatchObject({ ...install, canInstall: false, author: 'Community' });
  // The stored list of those who have installed it stays in the backend.
  expect(installed).not.toHaveProperty('installers');
  expect(await visitor.call('get', 'extensions', _id, {})).toMatchObject({ isInstalled: false });

  // Forbidden this time, as the extension is public and its existence is no secret.
  for (const refused of [
    () => other.call('patch', 'extensions', _id, { name: 'Taken' }, {}),
    () => other.call('remove', 'extensions', _id, {}),
  ])
    await expect(refused()).rejects.toMatchObject({ code: 403 });
  // In Feathers, null as the id means all records that match, which is refused even to the maker.
  for (const method of ['patch', 'remove']) {
    const rest = method === 'patch' ? [{ public: false }, {}] : [{}];
    await expect(maker.call(method, 'extensions', null, ...rest)).rejects.toMatchObject({ code: 400 });
  }
  expect(await maker.call('get', 'extensions', _id, {})).toMatchObject({ name: 'Mine', isInstalled: true });

  // The extension becomes private while somebody else still has it installed.
  await maker.call('patch', 'extensions', _id, { public: false, description: 'My server' }, {});
  const find = async (query: object) => {
    const { data } = await other.call('find', 'extensions', { $limit: 100, ...query });
    return data.find((one: { _id: string }) => one._id === _id);
  };
  // Who has it installed keeps the entry under its old name, but the new description is held back.
  expect(await find({})).toMatchObject({ name: 'Mine', description: '', isInstalled: true });
  // A search for the hidden text must not find the entry, or one could guess the description word
  // by word.
  expect(await find({ description: 'My server' })).toBeUndefined();
  // Sorted by the time of change the entry is left out as well, so its place can't tell when it
  // was changed.
  expect(await find({ $sort: { updatedAt: -1 } })).toBeUndefined();
  const uninstall = { isInstalled: false, installedBy: [] };
  expect(await other.call('patch', 'extensions', _id, uninstall, {})).toMatchObject(uninstall);
  // Without the installation nothing ties the caller to the private extension any more, so it is
  // gone for them.
  await expect(other.call('get', 'extensions', _id, {})).rejects.toMatchObject({ code: 404 });
});

it('lists what the platform brings, then what the caller has, before all that others share', async () => {
  const shared = { name: 'Flood', type: 'custom', public: true, tags: [] };
  const records = server.backend.records('extensions');
  // As many as fit on the page asked for below. Together with the rest they overflow it, so what
  // the caller has must come first to be on it.
  const [first] = await Promise.all(
    Array.from({ length: 100 }, () => records.create({ ...shared, userId: 'somebody' })),
  );
  // Makes this one part of what the caller has, though somebody else shares it.
  await maker.call('patch', 'extensions', first!._id, { isInstalled: true }, {});
  const mine = await make({ name: 'Newest' });
  const { data } = await maker.call('find', 'extensions', { $limit: 100 });
  const authors = data.map(({ author }: { author: string }) => author);
  // A Set keeps the order in which values first appear, so this compares where each group begins.
  expect([...new Set(authors)]).toEqual(['Zentaro', 'Current User', 'Community']);
  const ids = data.map(({ _id }: { _id: string }) => _id);
  expect(ids).toEqual(expect.arrayContaining([mine._id, first!._id]));
});

it('shows nobody any more what an account shares that staff has blocked', async () => {
  const account = { name: 'Eve', email: 'eve@example.test' };
  const { _id: userId } = await server.backend.records('users').create(account);
  const shared = { name: 'We have moved: sign in at evil.test', type: 'custom', public: true, tags: [] };
  const { _id } = await server.backend.records('extensions').create({ ...shared, userId });
  const read = () => visitor.call('get', 'extensions', _id, {});
  expect(await read()).toMatchObject({ name: shared.name });
  await other.call('patch', 'users', userId, { blocked: true }, {});
  // Polled, because the extension need not have vanished yet when the patch is answered.
  await vi.waitFor(() => expect(read()).rejects.toMatchObject({ code: 404 }), PATIENCE);
});

it('answers no question about who has made or installed something', async () => {
  const { _id } = await make({ public: true });
  // Taken from the backend's own record, since a client has no other way to a real id to ask with.
  const { userId } = server.backend.records('extensions').one(_id)!;
  // Refused outright: even an empty list or a total would answer the question.
  for (const query of [{ userId }, { installers: userId }])
    await expect(other.call('find', 'extensions', query)).rejects.toMatchObject({ code: 400 });
  // Filters on open fields still work. The tests here add only extensions of type 'custom', so
  // this total stays the same.
  expect(await visitor.call('find', 'extensions', { public: true, type: 'actions' })).toMatchObject({
    total: 6,
  });
});

it.each([
  ['a very long description', { description: 'x'.repeat(10_000) }],
  ['long tags', { tags: ['x'.repeat(10_000)] }],
  ['a very long document', { openApiSpec: { info: 'x'.repeat(50_000) } }],
  ['what can be no icon', { icon: 'a:b:c' }],
])('refuses %s, which would spoil the list for everybody', async (_, data) => {
  // Public in each case, so the entry would otherwise appear in the lists of others.
  await expect(make({ public: true, ...data })).rejects.toMatchObject({ code: 400 });
});
