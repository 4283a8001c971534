/*
 * Runs a backend and talks to it as two signed-in accounts, demo and admin, mostly over the socket
 * and partly over plain HTTP, to pin down what callers get, what they are refused and which events
 * reach them. The clients and the notes are shared by the tests, and records of one test are still
 * there in the next. Tests that count or list therefore filter by a `kind` or title of their own,
 * and compare events from a remembered position or by path.
 */
import { get } from 'node:http';
import { io } from 'socket.io-client';
import { beforeAll, describe, expect, it } from 'vitest';
import type { Stored } from './collection.ts';
import { ADMIN, useBackend, type Client } from '../testing.ts';

/**
 * Merges two more paths into the `Records` type, for the compiler alone. At run time a path exists
 * only once it is given to `backend.collection`: `notes` just below, `tests/letters` inside the
 * test that uses it.
 */
declare module './records.ts' {
  interface Records {
    notes: Stored & { text?: string };
    'tests/letters': Stored & { text: string; draft: boolean };
  }
}

/**
 * With `readers: 'owner'`, demo and admin each have notes that the other can't reach, which the
 * tests on separate accounts rest on.
 */
const { server, demo, admin } = useBackend({}, ({ backend }) => {
  backend.collection('notes', {
    readers: 'owner',
    writes: { create: 'accounts', patch: 'accounts', remove: 'accounts' },
  });
});

/**
 * The outermost value stays a plain record, so that depth is what gets refused and not an array in
 * place of data: `nested(2)` gives `{ value: [[{}]] }`.
 */
function nested(depth: number): object {
  let value = {};
  for (let level = 0; level < depth; level++) value = [value];
  return { value };
}

describe('what is refused', () => {
  // A row holds its title, then method, path and arguments as they go over the socket, then the
  // name and code of the error.
  it.each<[string, unknown[], string, number]>([
    ['an unknown path', ['find', 'no/such/path', {}], 'NotFound', 404],
    ['a path below a known one', ['find', 'notes/more', {}], 'NotFound', 404],
    ['a path that JavaScript knows', ['find', '__proto__', {}], 'NotFound', 404],
    ['an unknown method', ['explode', 'notes', {}], 'MethodNotAllowed', 405],
    ['a method that is not offered', ['create', 'emails', {}, {}], 'MethodNotAllowed', 405],
    ['a staff method', ['create', 'toggles', { name: 'x' }, {}], 'Forbidden', 403],
    ['a broken pattern', ['find', 'notes', { title: { $regex: 'BTC (' } }], 'BadRequest', 400],
    ['an order that names no direction', ['find', 'notes', { $sort: 'title' }], 'BadRequest', 400],
    ['code inside a query', ['find', 'notes', { $where: 'while(true);' }], 'BadRequest', 400],
    ['a path that is no text', ['find', { toString: 1 }, {}], 'NotFound', 404],
    ['a path of slashes', ['find', `a${'/'.repeat(900_000)}a`, {}], 'NotFound', 404],
    ['a method that is no text', [0, 'notes', {}], 'MethodNotAllowed', 405],
    ['a query that is no record', ['find', 'notes', 'x'.repeat(900_000)], 'BadRequest', 400],
    ['a query of binary data', ['find', 'notes', Buffer.alloc(900_000)], 'BadRequest', 400],
    ['binary data inside a query', ['find', 'notes', { a: Buffer.alloc(900_000) }], 'BadRequest', 400],
    ['a create without data', ['create', 'notes'], 'BadRequest', 400],
    ['data that nests deeply', ['create', 'notes', nested(1000), {}], 'BadRequest', 400],
    [
      'a pattern that unfolds to thousands of steps',
      ['find', 'notes', { title: { $regex: '.{0,999}'.repeat(20) } }],
      'BadRequest',
      400,
    ],
    ['an id that is no text', ['get', 'notes', { $ne: null }, {}], 'BadRequest', 400],
    ['a message of 1 MB', ['create', 'notes', { text: 'x'.repeat(1_000_000) }, {}], 'BadRequest', 400],
    [
      'a query of 900 kB',
      ['find', 'notes', { a: { $in: Array(90_000).fill('12345678') } }],
      'BadRequest',
      400,
    ],
  ])('%s', async (_, [method, path, ...args], name, code) => {
    // The casts only quiet the compiler: some rows send a number as the method or an object as the
    // path, and these must arrive as they are.
    await expect(demo.call(method as string, path, ...args)).rejects.toMatchObject({
      name,
      code,
      message: expect.any(String),
      className: expect.any(String),
    });
    // A refusal must not cost the caller the connection or the server its life, so the same client
    // asks for something harmless after each row.
    expect(await demo.call('find', 'version', {})).toHaveProperty('revision');
  });

  // Forty letters and a final `!` can be split among the nested groups of `^(a+)+$` in about 2^39
  // ways, and an engine that backtracks tries them before it gives up. Here the answer has to be
  // an ordinary empty page.
  it('answers a pattern that makes other engines backtrack, and stops one that reads for ever', async () => {
    await demo.call('create', 'notes', { title: 'a'.repeat(40) + '!' }, {});
    const search = (pattern: string) => demo.call('find', 'notes', { title: { $regex: pattern } });
    expect((await search('^(a+)+$')).total).toBe(0);
    await demo.call('create', 'notes', { title: 'a'.repeat(400_000) }, {});
    // None of the notes has a `#` after so many wildcards, so this search would have to read the
    // long title to its end again and again. It must end as a refusal, not as an empty result.
    await expect(search('.*'.repeat(90) + '#')).rejects.toMatchObject({ code: 400 });
    // What search boxes send takes no time, whatever it has to read.
    await demo.call('create', 'notes', { title: `${'a'.repeat(400_000)} C+\\ (x)` }, {});
    // Without the escapes of JavaScript the pattern is `C\+\\ \(`, which fits `C+\ (` behind the
    // 400,000 letters. Long text alone must not get a search refused.
    expect((await search('C\\+\\\\ \\(')).total).toBe(1);
    expect((await search('pasted '.repeat(100))).total).toBe(0);
  });
});

describe('finds', () => {
  // The order of creation matters: rows without `$sort` expect it, and the one about equals needs
  // Gamma to be newer than Alpha.
  beforeAll(async () => {
    for (const [title, stars, tag] of [
      ['Alpha', 3, 'x'],
      ['beta', 1, null],
      ['Gamma', 2, 'x'],
    ]) {
      await demo.call('create', 'notes', { kind: 'query', title, stars, tag }, {});
    }
  });

  // Sorted by `tag` and then `stars`, beta comes first with its null, then Gamma with 2 before
  // Alpha with 3. The dictionary row would fail if titles were compared by character codes, where
  // the small `b` of beta comes after the capital `G`.
  it.each<[string, object, string[]]>([
    ['equality', { stars: 3 }, ['Alpha']],
    ['$in', { stars: { $in: [1, 3] } }, ['Alpha', 'beta']],
    ['$ne null as "has a value"', { tag: { $ne: null } }, ['Alpha', 'Gamma']],
    ['a range without its end', { stars: { $gte: 1, $lt: 3 } }, ['beta', 'Gamma']],
    ['a pattern in any case', { title: { $regex: 'A$', $options: 'i' } }, ['Alpha', 'beta', 'Gamma']],
    ['sort, skip and limit', { $sort: { stars: -1 }, $skip: 1, $limit: 1 }, ['Gamma']],
    ['titles as in a dictionary', { $sort: { title: -1 } }, ['Gamma', 'beta', 'Alpha']],
    ['two sort fields in their order', { $sort: { tag: 1, stars: 1 } }, ['beta', 'Gamma', 'Alpha']],
    ['the newest first among equals, too', { $sort: { tag: -1 } }, ['Gamma', 'Alpha', 'beta']],
  ])('by %s', async (_, query, titles) => {
    const page = await demo.call('find', 'notes', { kind: 'query', ...query });
    expect(page.data.map((note: { title: string }) => note.title)).toEqual(titles);
  });

  it('tells the total beside a page, and always selects the id', async () => {
    // The total counts what matches before the limit cuts it, hence 3 beside a single record.
    const page = await demo.call('find', 'notes', { kind: 'query', $limit: 1, $select: ['title'] });
    expect(page).toMatchObject({ total: 3, limit: 1, skip: 0 });
    expect(Object.keys(page.data[0]).sort()).toEqual(['_id', 'title']);
  });
});

it('keeps an account apart from every other: finds, gets, patches, removes and events', async () => {
  // The `userId` sent along must have no effect: demo can still patch the note below, which would
  // fail if it belonged to somebody else.
  const note = await demo.call('create', 'notes', { title: 'mine', userId: 'somebody else' }, {});
  const seen = admin.events.length;
  // The code is 404 and not 403, since a refusal that admits the note exists would already tell
  // something about it.
  await expect(admin.call('get', 'notes', note._id, {})).rejects.toMatchObject({ code: 404 });
  await expect(admin.call('patch', 'notes', note._id, { title: 'stolen' }, {})).rejects.toMatchObject({
    code: 404,
  });
  await expect(admin.call('remove', 'notes', note._id, {})).rejects.toMatchObject({ code: 404 });
  // A null id means all notes that the caller can reach, so this may touch admin's own but not
  // demo's.
  await admin.call('patch', 'notes', null, { title: 'all stolen' }, {});
  // Whether this create succeeds is left open. What counts is that demo's note keeps its title,
  // which the event below shows.
  await admin.call('create', 'notes', { _id: note._id, title: 'overwritten' }, {});
  expect((await admin.call('find', 'notes', { title: 'mine' })).total).toBe(0);

  await demo.call('patch', 'notes', note._id, { read: true }, {});
  // Events come apart from the answer to the call, so the last one is polled for. It carries the
  // whole record, so it also proves that `title` is still `mine`.
  const told = () => demo.events.filter(([name]) => name === 'notes patched').at(-1);
  await expect.poll(told).toMatchObject(['notes patched', { title: 'mine', read: true }]);
  expect(admin.events.slice(seen).filter(([, record]) => record._id === note._id)).toEqual([]);
});

it.each(['traders', 'agents', 'agents/sessions'])(
  'lets staff read the %s of others, and no more',
  async (path) => {
    // Needs demo to have at least one record under each of these paths; with an empty page the
    // destructuring throws.
    const [{ _id }] = (await demo.call('find', path, {})).data;
    expect(await admin.call('get', path, _id, {})).toMatchObject({ _id });
    await expect(admin.call('patch', path, _id, { name: 'Renamed' }, {})).rejects.toMatchObject({
      code: 404,
    });
    await expect(admin.call('remove', path, _id, {})).rejects.toMatchObject({ code: 404 });
  },
);

it('refuses a change that would take back what somebody else has saved since', async () => {
  const { _id } = await demo.call('create', 'notes', { tags: ['a'], title: 'First' }, {});
  const patch = (data: object) => demo.call('patch', 'notes', _id, data, {});
  const overRest = (data: object) =>
    fetch(`${server.url}/notes/${_id}`, {
      method: 'PATCH',
      headers: { authorization: `Bearer ${demo.token}`, 'content-type': 'application/json' },
      body: JSON.stringify(data),
    });
  // `was` names the values that the caller started from. `other` was never set, and null there
  // agrees with a missing field.
  await patch({ tags: ['a', 'b'], was: { tags: ['a'], other: null } });
  // This change started from `['a']`, but `['a', 'b']` has been saved since. Taking it would
  // silently drop the `b`.
  const late = { tags: ['a', 'c'], was: { tags: ['a'] } };
  await expect(patch(late)).rejects.toMatchObject({ code: 409, data: { outdated: true } });
  expect((await overRest(late)).status).toBe(409);
  // Clients may leave out what is null.
  await patch({ range: { from: 1, to: null } });
  // The stored range is `{ from: 1, to: null }`, and `{ from: 1 }` must count as the same.
  await patch({ range: { from: 2 }, was: { range: { from: 1 } } });
  // What else has changed is no reason.
  expect((await overRest({ title: 'Second', was: { title: 'First' } })).status).toBe(200);
  const note = await patch({ tags: ['c'] }); // who names nothing is taken at their word
  expect(note).toMatchObject({ tags: ['c'], title: 'Second' });
  expect(note).not.toHaveProperty('was');
});

it('tells nothing of hidden fields and records to whoever guesses what they were', async () => {
  const { data } = await demo.call('find', 'users', {});
  // The true stored value gets a conflict while null passes, as if the user had no such field. If
  // the right guess passed instead, `was` could be used to test guesses at hidden values.
  const guess = (password: unknown) =>
    demo.call('patch', 'users', data[0]._id, { title: 'Trader', was: { password } }, {});
  await expect(guess(server.backend.records('users').one(data[0]._id)!.password)).rejects.toMatchObject({
    code: 409,
  });
  await expect(guess(null)).resolves.toMatchObject({ title: 'Trader' });
});

it('finds a new record by the nonce that its maker has chosen', async () => {
  const made = await demo.call('create', 'objectives', { description: 'Lose nothing', nonce: 'n-1' }, {});
  // Comparing with `[made]` also shows that exactly one record has this nonce. Admin finds none,
  // as a nonce doesn't reach beyond its owner's records.
  expect((await demo.call('find', 'objectives', { nonce: 'n-1' })).data).toEqual([made]);
  expect((await admin.call('find', 'objectives', { nonce: 'n-1' })).total).toBe(0);
});

it('shows records as the caller sees them, also by a part of their fields and in events', async () => {
  const letters = server.backend.collection('tests/letters', {
    readers: 'accounts',
    // Decided for each caller and each state of the record: a draft is there for admin only, until
    // the patch below publishes it.
    sees: ({ draft }, account) => !draft || account?.role === 'admin',
    hidden: ['text'],
    // Computed from the hidden `text`, so callers learn its length, 7 for both texts used here,
    // but never the text itself.
    present: ({ text }) => ({ length: text.length }),
  });
  const { _id } = await letters.create({ text: 'Not yet', draft: true });
  expect(await admin.call('get', 'tests/letters', _id, {})).toMatchObject({ length: 7 });
  await expect(demo.call('get', 'tests/letters', _id, {})).rejects.toMatchObject({ code: 404 });
  // A refusal, too, would tell that there is one which fits what stands before it.
  for (const query of [{}, { _id: { $regex: `^${_id[0]}` }, draft: 'maybe' }])
    expect((await demo.call('find', 'tests/letters', query)).total).toBe(0);

  await letters.patch(_id, { text: 'Read me', draft: false });
  // Asking for a hidden field by name doesn't bring it out: `text` is simply left out of the
  // answer.
  const { data } = await demo.call('find', 'tests/letters', { $select: ['length', 'text'] });
  expect(data).toEqual([{ _id, length: 7 }]);
  const heardBy = ({ events }: Client) =>
    events.filter(([name]) => name.startsWith('tests/letters')).map(([name]) => name.split(' ')[1]);
  // Demo gets no event for the creation, since the letter was a draft then, and hears of it first
  // by the patch.
  await expect.poll(() => heardBy(demo)).toEqual(['patched']);
  await expect.poll(() => heardBy(admin)).toEqual(['created', 'patched']);
});

it('serves the pages of its own site and programs, and no other page in the same browser', async () => {
  const host = `localhost:${server.port}`;
  // Connects to the same port whatever `Host` says, so only the header differs between the two
  // calls. `resume` discards the body, which would otherwise hold up the connection.
  const ask = (headers: object) =>
    new Promise((resolve) =>
      get({ port: server.port, path: '/version', headers: { host, ...headers } }, (answer) =>
        resolve(answer.resume().statusCode),
      ),
    );
  expect(await ask({})).toBe(200);
  expect(await ask({ host: 'evil.example' })).toBe(403);

  const open = (origin: string) =>
    new Promise<string>((resolve) => {
      // `forceNew` gives each origin a connection of its own; a shared one would keep the header
      // it was opened with.
      const socket = io(`http://${host}`, {
        transports: ['websocket'],
        extraHeaders: { origin },
        forceNew: true,
      });
      const end = (result: string) => () => (socket.close(), resolve(result));
      socket.once('connect', end('open')).once('connect_error', end('refused'));
    });
  const origins = [`http://${host}`, 'http://site.test', 'capacitor://localhost'];
  expect(await Promise.all(origins.map(open))).toEqual(['open', 'open', 'open']);
  // The same host on another port is a stranger, too. Browsers send the text `null` as origin for
  // pages without one of their own, such as sandboxed frames.
  const strangers = ['https://evil.example', 'http://localhost:1', 'null'];
  expect(await Promise.all(strangers.map(open))).toEqual(['refused', 'refused', 'refused']);
});

it('answers REST with the same records and errors', async () => {
  const ask = (path: string, init?: RequestInit) => fetch(server.url + path, init);
  const refused = await ask('/users');
  expect([refused.status, await refused.json()]).toMatchObject([
    401,
    { name: 'NotAuthenticated', code: 401 },
  ]);

  const accessToken = await admin.signIn(ADMIN);
  const mine = await ask('/users', { headers: { authorization: `Bearer ${accessToken}` } });
  // `toMatchObject` wants arrays of equal length, so admin gets just their own account here,
  // although demo has one as well.
  expect((await mine.json()).data).toMatchObject([{ email: ADMIN.email, role: 'admin' }]);
  expect(mine.headers.get('cache-control')).toBe('no-store');
  // Sent without a token, yet answered with 400: the body is found broken before anybody asks who
  // is calling.
  const broken = await ask('/users', {
    method: 'POST',
    body: '{',
    headers: { 'content-type': 'application/json' },
  });
  expect(broken.status).toBe(400);
});

it('takes an empty id in an address for a mistake, and a null over the socket for all', async () => {
  const kept = () => demo.call('find', 'notes', { kind: 'kept' }).then(({ total }) => total);
  for (const stars of [1, 2, 3]) await demo.call('create', 'notes', { kind: 'kept', stars }, {});
  const ask = async (method: string, address: string) => {
    const headers = { authorization: `Bearer ${demo.token}`, 'content-type': 'application/json' };
    const body = method === 'PATCH' ? '{"kind":"changed"}' : null;
    return (await fetch(`${server.url}/notes${address}`, { method, headers, body })).status;
  };
  // None of these really narrows down what is meant: no id, only a limit or an order, or an empty
  // list. Taken as "all", a forgotten id would delete every note of the account.
  for (const address of ['', '/', '?$limit=1', '/?$sort[kind]=1', '?_id[$in]=']) {
    expect([address, await ask('DELETE', address), await ask('PATCH', address)]).toEqual([address, 400, 400]);
  }
  // An empty value is a condition that no note here meets, so the call succeeds and all three
  // stay. The `$or` then removes those with 1 and 2 stars and leaves one.
  expect([await ask('DELETE', '?kind=kept&stars='), await kept()]).toEqual([200, 3]);
  expect([await ask('DELETE', '?$or[0][stars]=1&$or[1][stars]=2'), await kept()]).toEqual([200, 1]);
  // Removes all notes of demo, not only this kind. The tests below are unaffected, because their
  // `beforeAll` runs after this.
  await demo.call('remove', 'notes', null, {});
  expect(await kept()).toBe(0);
});

describe('an address, which holds nothing but texts,', () => {
  beforeAll(async () => {
    for (const [title, draft, stars, day] of [
      ['Alpha', true, 3, '2026-03-01T00:00:00.000Z'],
      ['Beta', false, 20, '2026-03-02T12:00:00.000Z'],
      ['12', false, 12, null],
    ]) {
      await demo.call('create', 'notes', { kind: 'address', title, draft, stars, day }, {});
    }
  });
  const ask = (query: string) =>
    fetch(`${server.url}/notes?kind=address&$sort[stars]=1&${query}`, {
      headers: { authorization: `Bearer ${demo.token}` },
    });

  // Each row pairs an address with the typed query it must equal. `12` becomes a number for
  // `stars` but stays text for `title`. 13:00 at `+02:00` is 11:00 UTC, so Beta at 12:00 is not
  // before it; comparing the texts as written would let it in. `%2B` stands for the plus, which
  // would be read as a space.
  it.each<[string, object]>([
    ['draft=false', { draft: false }],
    ['draft[$ne]=true', { draft: { $ne: true } }],
    ['draft[$in][]=true&stars[$nin][]=12', { draft: { $in: [true] }, stars: { $nin: [12] } }],
    ['stars=12', { stars: 12 }],
    ['title=12', { title: '12' }],
    ['stars[$gt]=3&stars[$lte]=20', { stars: { $gt: 3, $lte: 20 } }],
    ['day[$ne]=null', { day: { $ne: null } }],
    ['day[$gte]=2026-03-01T00:00:00Z', { day: { $gte: '2026-03-01T00:00:00.000Z' } }],
    ['day[$lt]=2026-03-02T13:00:00%2B02:00', { day: { $lt: '2026-03-02T11:00:00.000Z' } }],
    ['$or[0][stars]=3&$or[1][draft]=false', { $or: [{ stars: 3 }, { draft: false }] }],
  ])('finds by %s what the socket finds', async (address, query) => {
    const sorted = { kind: 'address', $sort: { stars: 1 }, ...query };
    const { data } = await demo.call('find', 'notes', sorted);
    // Without this, two empty lists would pass as equal.
    expect(data.length).toBeGreaterThan(0);
    expect((await (await ask(address)).json()).data).toEqual(data);
  });

  it('selects a single field, too', async () => {
    // A field named once arrives as a text and not as a list, and must work like a list of one.
    const { data } = await (await ask('$select=title&stars=3')).json();
    expect(data).toEqual([{ _id: expect.any(String), title: 'Alpha' }]);
  });

  it.each(['draft[$ne]=yes', 'draft=1', 'stars[$gt]=many', 'day[$gte]=yesterday'])(
    'is refused where %s can not be read as what the records hold',
    async (address) => {
      expect((await ask(address)).status).toBe(400);
    },
  );
});
