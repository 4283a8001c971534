/*
 * Checks, against a running back end, the notes that are kept about users' changes and the models'
 * use of tokens. A demo user acts, and a member of staff reads what was noted. The tests share one
 * back end and its records, so they compare with an earlier total or look at the newest records
 * first.
 */
import { expect, it, vi } from 'vitest';
import { PATIENCE, useBackend, type Client } from '../testing.ts';
import { usageOfMessage } from './usage.ts';

const NEWEST = { $sort: { createdAt: -1 } };

const { demo: user, admin: staff } = useBackend();

it('tells staff, and nobody else, what users change and what the models use', async () => {
  const agents = await user.call('find', 'agents', {});
  const { _id: agentId, userId } = agents.data[0];
  // The list may hold calls already, so only growth proves anything.
  const before = (await staff.call('find', 'tokens', { ...NEWEST, $limit: 500 })).total;
  const { sessionId, _id } = await user.call('create', 'agents/sessions', { agentId }, {});
  await user.call('create', 'agents/sessions/conversations', { sessionId, agentId, text: 'Hello' }, {});
  await user.call('patch', 'agents/sessions', _id, { name: 'Chat' }, {});

  const { data } = await staff.call('find', 'events', { userId, ...NEWEST, $limit: 20 });
  // One for each write above; the finds leave no event.
  expect(data).toHaveLength(3);
  expect(data[0]).toMatchObject({ userId, event: 'patched', service: 'agents/sessions', resourceId: _id });
  // Use of tokens is noted without the write waiting for it, so the test asks again until the
  // total has grown.
  await vi.waitFor(async () => {
    const calls = await staff.call('find', 'tokens', { ...NEWEST, $limit: 500 });
    expect(calls.total).toBeGreaterThan(before);
    expect(calls.data[0]).toMatchObject({ userId, source: 'agents', model: expect.stringContaining('gpt') });
  }, PATIENCE);

  for (const path of ['events', 'tokens']) {
    await expect(user.call('find', path, { userId })).rejects.toMatchObject({ code: 403 });
    await expect(user.call('get', path, data[0]._id, {})).rejects.toMatchObject({ code: 403 });
    expect(staff.events.some(([name]) => name === `${path} created`)).toBe(true);
  }
  // Live events about these records must not reach users either.
  expect(user.events.filter(([name]) => /^(events|tokens) /.test(name))).toEqual([]);
});

it('counts the chats with agents of any name', () => {
  // Every plain object inherits this name, so looking it up without asking for own keys would find
  // something that is no model. It has to count as "agents".
  const agentId = '__proto__';
  const message = {
    _id: '1',
    sessionId: '1',
    agentId,
    role: 'assistant',
    text: 'Hello',
    createdAt: '',
  } as const;
  expect(usageOfMessage(message)).toMatchObject({ source: 'agents', model: expect.any(String) });
});

it("answers staff with any user's sign-ins, and users with their own alone", async () => {
  const [{ _id: userId }] = (await user.call('find', 'users', {})).data;
  const [{ _id: staffId }] = (await staff.call('find', 'users', {})).data;
  const ask = async (client: Client, id: string) =>
    (await client.call('find', 'users/access', { userId: id, ...NEWEST, $limit: 10 })).data;
  expect((await ask(staff, userId))[0]).toMatchObject({ userId, strategy: 'local' });
  // Asking for somebody else's sign-ins gives an empty list, not an error.
  expect(await ask(user, staffId)).toEqual([]);
});

it('lets no write fail for what is noted about it, and forgets the oldest notes', async () => {
  const [{ _id: userId }] = (await user.call('find', 'users', {})).data;
  // Sent all at once and more than the 100 events kept for each user, so that several writes drop
  // old notes at the same time.
  const writes = Array.from({ length: 150 }, (_, place) =>
    user.call('create', 'strategies', { name: `Number ${place}` }, {}),
  );
  await Promise.all(writes);
  const { total } = await staff.call('find', 'events', { userId, ...NEWEST, $limit: 20 });
  expect(total).toBe(100);
});
