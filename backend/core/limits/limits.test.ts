import { EventEmitter } from 'node:events';
import { connect, type Socket } from 'node:net';
import { expect, it, vi } from 'vitest';
import {
  ADMIN,
  connect as connectTo,
  DEMO,
  newFolder,
  startBackend,
  useBackend,
  type Client,
} from '../../testing.ts';
import { Channels } from '../channels.ts';
import { ConcurrencyLimit } from './concurrency-limit.ts';
import type { Stored } from '../collection.ts';
import { Interrupted } from '../interrupted.ts';
import { hashPassword } from '../passwords.ts';
import { searchInTurn } from '../query.ts';
import { Quotas } from './quotas.ts';
import { Store } from '../store.ts';

declare module '../records.ts' {
  interface Records {
    'tests/drawers': Stored & { filled?: string };
  }
}

const { server, visitor, demo, admin } = useBackend({}, ({ backend }) => {
  backend.collection('tests/drawers', {
    readers: 'owner',
    writes: { create: 'accounts', patch: 'accounts' },
    grown: ['filled'],
  });
});

const half = 'x'.repeat(300_000);
const codeOf = ({ code }: { code: number }) => code;

it('lets nobody build up a record by many calls, whatever the server itself keeps in it', async () => {
  const { _id } = await demo.call('create', 'tests/drawers', { a: half }, {});
  const add = (data: object, id: string | null = _id) => demo.call('patch', 'tests/drawers', id, data, {});
  await expect(add({ b: half })).rejects.toMatchObject({ code: 400, message: /more than can be kept/ });
  await expect(add({ b: half }, null)).rejects.toMatchObject({ code: 400 });
  await server.backend.records('tests/drawers').patch(_id, { filled: half + half });
  expect(await add({ b: 'short' })).toMatchObject({ b: 'short' });
  await expect(add({ list: Array(1001).fill(1) })).rejects.toMatchObject({ message: /1000 entries/ });
});

it('takes no long data along with what counts for nobody, such as commands to bots', async () => {
  const command = { traderId: '1', action: 'whitelist', options: { a: 'x'.repeat(10_000) } };
  await expect(demo.call('create', 'traders/pods/api', command, {})).rejects.toMatchObject({
    message: 'The data is too long',
  });
});

it('counts what a search has to read, in plain words too', async () => {
  for (let drawer = 0; drawer < 20; drawer++) await demo.call('create', 'tests/drawers', { a: half }, {});
  const search = (words: number) => {
    const $or = Array.from({ length: words }, (_, index) => ({
      a: { $regex: `word ${index}`, $options: 'i' },
    }));
    return demo.call('find', 'tests/drawers', { $or });
  };
  expect((await search(2)).total).toBe(0);
  await expect(search(48)).rejects.toMatchObject({ code: 400, message: /takes too long/ });
});

it('counts what a search compares and sorts by, which plain ids hardly cost', async () => {
  const userId = server.backend.records('users').where({ email: DEMO.email })[0]!._id;
  const drawers = server.backend.records('tests/drawers');
  await drawers.remove(null, { scope: userId });
  const authors = Array.from({ length: 10_000 }, () => ({ userId, author: { type: 'user', userId } }));
  drawers.fill(() => authors, userId);
  const find = (query: object) => demo.call('find', 'tests/drawers', { $limit: 1, ...query });
  const many = <T>(make: (index: number) => T) => Array.from({ length: 1000 }, (_, index) => make(index));
  expect((await find({ _id: { $nin: many((index) => `id ${index}`) } })).total).toBe(10_000);
  await expect(find({ author: { $nin: many(() => ({ a: 1 })) } })).rejects.toMatchObject({
    message: /takes too long/,
  });
  const $sort = Object.fromEntries(many((index) => [`field${index}`, 1]));
  await expect(find({ $sort })).rejects.toMatchObject({ code: 400, message: /5 fields/ });
  await drawers.remove(null, { scope: userId });
});

it('answers others between costly questions, and those that cost little at once', async () => {
  const order: string[] = [];
  let isOver = false;
  const others = () => {
    order.push('others');
    if (!isOver) setImmediate(others);
  };
  const ask = (name: string, length: number) => {
    const read = () => {
      order.push(name);
      return [{ text: 'a'.repeat(length) }];
    };
    return searchInTurn(read, { text: { $regex: 'a.b' } });
  };
  const asked = [ask('first', 500_000), ask('second', 500_000), ask('cheap', 10)];
  setImmediate(others);
  await Promise.all(asked);
  isOver = true;
  expect(order.slice(0, 3)).toEqual(['first', 'second', 'cheap']); // tried, and two of them put off
  expect(order.slice(3).join(' ')).toMatch(/^others (others )*first (others )+second/);
});

it('orders texts by how they begin, however many marks are on their letters', async () => {
  const marks = '\u0301'.repeat(70_000) + '\u0323'.repeat(70_000);
  const { _id } = await demo.call('create', 'tests/drawers', { a: `A${marks}`, b: 1 }, {});
  await demo.call('create', 'tests/drawers', { a: `a${marks}`, b: 1 }, {});
  const { data } = await demo.call('find', 'tests/drawers', { b: 1, $sort: { a: 1 } });
  expect(data.map((one: { _id: string }) => one._id === _id)).toEqual([false, true]);
});

it('has room for a share of each account over all paths, where only new things are refused', async () => {
  const userId = server.backend.records('users').where({ email: DEMO.email })[0]!._id;
  const { _id } = await demo.call('create', 'tests/drawers', {}, {});
  const make = () => demo.call('create', 'objectives', { description: 'Keep more' }, {});
  const objective = await make();
  // What the service adds counts as well, but isn't refused itself.
  const fill = (weight: number) => server.backend.quotas.count(userId, 'tests/drawers', weight);
  fill(28_000_000);
  const drawers = server.backend.records('tests/drawers');
  for (let drawer = 0; drawer < 5; drawer++) await drawers.create({ userId, a: half.repeat(5) } as object);
  await expect(make()).rejects.toMatchObject({ code: 400, message: /no more room/ });
  await expect(demo.call('create', 'tests/drawers', {}, {})).rejects.toMatchObject({ code: 400 });
  const help = { name: 'D', email: DEMO.email, subject: 'Help', message: 'I have no room' };
  for (const [client, path, data] of [
    [admin, 'objectives', { description: 'Keep less' }],
    [demo, 'support', help],
  ] as const)
    expect(await client.call('create', path, data, {})).toHaveProperty('_id');

  const patch = (data: object) => demo.call('patch', 'tests/drawers', _id, data, {});
  expect(await patch({ a: half })).toMatchObject({ a: half });
  // Whoever has many small records can't fill all of them.
  fill(60_000_000);
  await expect(patch({ b: 'x'.repeat(100_000) })).rejects.toMatchObject({ message: /no more room/ });
  expect(await patch({ running: false })).toMatchObject({ running: false });

  await demo.call('remove', 'objectives', objective._id, {});
  fill(-60_000_000);
  await expect(make()).rejects.toMatchObject({ code: 400 });
  await drawers.remove(null, { scope: userId });
  expect(await make()).toHaveProperty('_id');
  fill(-28_000_000);
});

it.each([
  { whose: 'all accounts', isOfPhone: false, most: 1_400_000_000 },
  { whose: 'those of phones', isOfPhone: true, most: 600_000_000 },
])('has room for the first megabytes of each of $whose, until it is full', ({ isOfPhone, most }) => {
  const quotas = new Quotas();
  let kept = 0;
  /** By changes too, which find room for longer. */
  const fill = (owner: string) => {
    quotas.assign(owner, owner, isOfPhone);
    let own = 0;
    for (; quotas.hasRoom(owner, 10_000); own += 10_000) quotas.count(owner, 'agents', 10_000);
    kept += own;
    return own;
  };
  const first = fill('first');
  for (let index = 0; index < 30; index++) fill(`account ${index}`);
  const newest = fill('newest');
  expect(newest).toBeGreaterThanOrEqual(1_000_000);
  expect(newest).toBeLessThan(first / 3);
  for (let index = 30; index < 1000; index++) fill(`account ${index}`);
  expect(kept).toBeLessThan(most + 100_000);

  quotas.assign('next', 'next', isOfPhone);
  expect(() => quotas.refuseNew('next', 10_000)).toThrow(/service is full/);
  quotas.assign('person', 'person', false);
  if (isOfPhone) expect(() => quotas.refuseNew('person', 10_000)).not.toThrow();
  quotas.count('first', 'agents', -first);
  expect(() => quotas.refuseNew('next', 10_000)).not.toThrow();
});

it('takes no room from anybody for who has signed up with their address without confirming it', async () => {
  const email = DEMO.email.replace('@', '+stranger@');
  const stranger = { name: 'S', email, password: 'a-Passw0rd', agreements: true };
  const { _id } = await visitor.call('create', 'users', stranger, {});
  server.backend.quotas.count(_id, 'users', 50_000_000);
  const objective = await demo.call('create', 'objectives', { description: 'Keep more' }, {});
  await demo.call('remove', 'objectives', objective._id, {});
  server.backend.quotas.count(_id, 'users', -50_000_000);
});

it('counts what the accounts of one mailbox keep as that of one person', () => {
  const quotas = new Quotas();
  for (const owner of ['one', 'other']) quotas.assign(owner, `${owner}@example.com`, false);
  quotas.count('one', 'agents', 50_000_000);
  expect(() => quotas.refuseNew('other')).not.toThrow();
  quotas.assign('other', 'one@example.com', false);
  expect(() => quotas.refuseNew('other')).toThrow(/by your other accounts/);
  quotas.assign('one', 'new@example.com', false);
  expect(() => quotas.refuseNew('other')).not.toThrow();
});

it('names what takes most of the room, and lets its owner ask for help in any case', () => {
  const quotas = new Quotas();
  quotas.count('somebody', 'agents', 30_000_000);
  quotas.count('somebody', 'strategies/backtest', 100_000_000, 25_000_000);
  quotas.count('somebody', 'strategies/history', 10_000_000);
  expect(() => quotas.refuseNew('somebody')).toThrow(/by your agents: please delete/);
  quotas.count('somebody', 'strategies/backtest', 10_000_000);
  expect(() => quotas.refuseNew('somebody')).toThrow(/by your backtests: please delete/);
  expect(() => quotas.refuseNew('somebody', 0, 'support')).not.toThrow();
});

it('refuses an account only more sockets than anybody needs', async () => {
  const accessToken = admin.token;
  const open = async () => {
    const client = await connectTo(server.port);
    const code = await client
      .call('create', 'authentication', { strategy: 'jwt', accessToken }, {})
      .then(() => 201, codeOf);
    return { client, code };
  };
  const opened = await Promise.all(Array.from({ length: 100 }, open)); // besides the one that there is
  expect(opened.filter(({ code }) => code === 429)).toHaveLength(1);
  for (const { client } of opened) client.socket.close();
  await expect.poll(async () => (await open()).code).toBe(201);
});

it('admits people while somebody holds thousands of sockets open', () => {
  const app = Object.assign(new EventEmitter(), { channels: [] });
  const channels = new Channels(app as never);
  const from = (address: string) => ({ 'x-forwarded-for': address });
  const greedy = Array.from({ length: 3000 }, () => ({ headers: from('192.0.2.7') }));
  for (const connection of greedy) app.emit('connection', connection);
  const admitted = () => ['192.0.2.7', '192.0.2.8'].map((address) => channels.admits(from(address)));
  expect(admitted()).toEqual([false, true]);
  app.emit('disconnect', greedy[0]);
  expect(admitted()).toEqual([true, true]);
});

it('begins with calls of others between those that one account sends together', async () => {
  const begun: string[] = [];
  server.backend.operation('tests/begin', 'accounts', async (_data, { email }) => {
    begun.push(email);
    return {};
  });
  const begin = (client: Client) => client.call('create', 'tests/begin', {}, {});
  await Promise.all([...Array.from({ length: 190 }, () => begin(demo)), begin(admin)]);
  expect(begun.indexOf(ADMIN.email)).toBeLessThan(100);
});

it('refuses calls of an account that has too many under way, and only these', async () => {
  let release = (): void => undefined;
  const released = new Promise<void>((resolve) => (release = resolve));
  server.backend.operation('tests/wait', 'accounts', () => released.then(() => ({})));
  const wait = () => demo.call('create', 'tests/wait', {}, {}).then(() => 201, codeOf);
  const waiting = Array.from({ length: 200 }, wait);
  expect(await wait()).toBe(429);
  expect(await visitor.call('find', 'version', {})).toHaveProperty('revision');
  release();
  expect(new Set(await Promise.all(waiting))).toEqual(new Set([201]));
  expect(await wait()).toBe(201);
});

it('lets passwords wait in line to be hashed, until the line is full', async () => {
  const hashes = await Promise.allSettled(Array.from({ length: 104 }, () => hashPassword('a-Passw0rd')));
  const refused = hashes.flatMap((one) => (one.status === 'rejected' ? [codeOf(one.reason)] : []));
  expect(refused).toEqual([429, 429]);
});

it('checks the first password of everybody before the second one of anybody', async () => {
  const order: string[] = [];
  const limit = new ConcurrencyLimit();
  const check = (address: string) =>
    limit.run({ headers: { 'x-forwarded-for': address } }, async () => {
      await hashPassword('a-Passw0rd');
      order.push(address);
    });
  const greedy = Array.from({ length: 40 }, () => check('greedy'));
  for (let turn = 0; turn < 45; turn++) await new Promise(setImmediate); // until all are in line
  await Promise.all([...greedy, check('other')]);
  expect(order.indexOf('other')).toBeLessThan(30);
});

it('keeps nobody from signing in whose own password is right a hundred times', async () => {
  const unlock = () => demo.call('create', 'users/unlock', DEMO, {}).then(() => 201, codeOf);
  const unlocked = Promise.all(Array.from({ length: 150 }, unlock));
  expect(await visitor.signIn(ADMIN)).toBeTruthy();
  expect(new Set(await unlocked)).toEqual(new Set([201, 429]));
  await visitor.call('remove', 'authentication', null, {});
});

it('reads long requests only of who is signed in', async () => {
  const send = (headers: object) =>
    fetch(`${server.url}/tests/drawers`, {
      method: 'POST',
      headers: { 'content-type': 'application/json', ...headers },
      body: JSON.stringify({ a: half }),
    });
  const refused = await send({ authorization: 'Bearer nobody' });
  expect([refused.status, await refused.text()]).toEqual([400, expect.stringContaining('too large')]);
  expect((await send({ authorization: `Bearer ${admin.token}` })).status).toBe(201);
});

const LENGTH = 40_000;
const message = Buffer.alloc(14); // the head of one whose length comes in eight bytes
message.writeUInt16BE(0x81ff);
message.writeBigUInt64BE(BigInt(LENGTH), 2);

it.each<[string, string, Buffer | string]>([
  ['requests', `POST /support HTTP/1.1\r\nContent-Type: application/json\r\nContent-Length: ${LENGTH}`, ''],
  [
    'messages',
    'GET /socket.io/?EIO=4&transport=websocket HTTP/1.1\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n' +
      'Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: MTIzNDU2Nzg5MDEyMzQ1Ng==',
    message,
  ],
])('ends the oldest of too many %s that somebody leaves unfinished', async (_, head, start) => {
  const ended: number[] = [];
  const sockets: Socket[] = [];
  for (let index = 0; index < 23; index++) {
    const socket = connect(server.port, '127.0.0.1');
    sockets.push(socket.once('close', () => ended.push(index)).on('error', () => undefined));
    socket.write(`${head}\r\nHost: localhost\r\n\r\n`);
    if (start) await new Promise((resolve) => socket.once('data', resolve));
    socket.write(Buffer.concat([Buffer.from(start), Buffer.alloc(LENGTH - 1, 'x')]));
    await new Promise((resolve) => setTimeout(resolve, 10)); // so that they begin in their order
  }
  await expect.poll(() => ended).toEqual([0, 1, 2]);
  for (const socket of sockets) socket.destroy();
});

it('reads no authorization that is longer than any of its own', async () => {
  const ask = (length: number) =>
    fetch(`${server.url}/version`, { headers: { authorization: 'x'.repeat(length) } });
  expect((await ask(1000)).status).toBe(200);
  expect((await ask(15_000)).status).toBe(403);
});

it('gives up work that has been under way at the last ends of the server, and tells its owner', async () => {
  const folder = newFolder();
  const work = {
    'strategies/backtest': { status: 'RUNNING' },
    'strategies/research': { status: 'generating', strategies: [], options: {}, answers: [] },
    'exchanges/ledger/sync': { status: 'running', done: 0 },
    advisor: { status: 'running', query: 'Which trader does best?' },
    tasks: { state: 'created', title: 'Compare the traders', author: { type: 'agent' } },
  };
  const store = new Store(folder);
  for (const [path, record] of Object.entries(work)) {
    store.save(path, path, { _id: path, userId: 'somebody', createdAt: new Date().toISOString(), ...record });
  }
  store.close();
  // An end that was asked for puts no blame on anything.
  for (const isAsked of [true, false, false, false]) {
    const kept = new Store(folder);
    const interrupted = new Interrupted(kept);
    const giveUp = vi.fn();
    for (const path of Object.keys(work)) interrupted.takeUp(path, { goOn: () => undefined, giveUp });
    expect(giveUp).not.toHaveBeenCalled();
    if (isAsked) interrupted.forget();
    kept.close();
  }

  const again = await startBackend({ folder });
  for (const path of Object.keys(work)) {
    const record = () => JSON.stringify(again.backend.records(path as 'tasks').one(path));
    await expect
      .poll(record)
      .toMatch(/"(FAILED|failed)".*interrupted several times|interrupted several times.*"(FAILED|failed)"/);
  }
  await again.stop();
});

it('takes only so many requests for help from visitors within an hour, and those of accounts in any case', async () => {
  const one = Array.from({ length: 25 }, (_, number) =>
    number % 2 ? `2001:db8:0:2::${number}` : `2001:db8:0:2:3:4:5:${number}`,
  );
  const others = Array.from({ length: 190 }, (_, number) => `198.51.100.${number}`);
  const ask = async (headers: Record<string, string>) => {
    const body = JSON.stringify({ name: 'V', email: 'v@example.com', subject: 'Help', message: 'Help' });
    const options = { method: 'POST', body, headers: { 'content-type': 'application/json', ...headers } };
    return (await fetch(`${server.url}/support`, options)).status;
  };
  const askFrom = async (addresses: string[]) => {
    const answers = await Promise.all(addresses.map((address) => ask({ 'x-forwarded-for': address })));
    return [201, 429].map((code) => answers.filter((status) => status === code).length);
  };
  // Nobody can keep out all others from one address, nor from one line.
  expect(await askFrom(one)).toEqual([20, 5]);
  expect(await askFrom(others)).toEqual([180, 10]);
  expect(await ask({ authorization: `Bearer ${demo.token}` })).toBe(201);
});
