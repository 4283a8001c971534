/*
 * Drives a running backend from outside, over sockets and plain HTTP, and checks who gets into an
 * account, what ends that access and what callers get to see. The tests share one backend and its
 * log, so most sign up a person under an address of their own. Links and codes are read from the
 * newest log line for an address, which makes the order of mails part of many tests. Where time
 * has to pass only Date is faked, and calls then mostly go through HTTP. The last tests start
 * further backends, since they depend on how one is started.
 */
import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { afterEach, expect, it, vi } from 'vitest';
import { DAY, MINUTE } from '../../src/records/time.ts';
import { sendMessage } from '../messages/messages.ts';
import { ADMIN, connect, DEMO, newFolder, startBackend, useBackend } from '../testing.ts';
import { byAddress } from './addresses.ts';

const { server, visitor, demo } = useBackend();
// Without this a clock that one test has moved or stopped would go on into the next.
afterEach(() => void vi.useRealTimers());

/**
 * The capitals in the address are on purpose: accounts are known by the lowered form, so its mails
 * are found in the log under small letters.
 */
const newcomer = {
  name: 'Nora New',
  email: 'Nora@Example.com',
  password: 'first-Passw0rd',
  agreements: true,
};
/**
 * The paths called here are services whose only step is a create. Unless a client is passed, the
 * call comes from the shared visitor and not from the account it is about.
 */
const run = (path: string, data: object, client = visitor) => client.call('create', path, data, {});

/** A call that no leap in time breaks: a socket would take it for a lost connection. */
const post = (path: string, data: object, headers: object = {}, method = 'POST') =>
  fetch(`${server.url}/${path}`, {
    method,
    headers: { 'content-type': 'application/json', ...headers },
    body: JSON.stringify(data),
  });

/**
 * Gives back the access token, which outlives the connection it was made on. The socket is closed
 * after a refusal too, and the refusal still reaches the caller.
 */
async function signIn(account: typeof DEMO): Promise<string> {
  const client = await connect(server.port);
  return client.signIn(account).finally(() => client.socket.close());
}
/** What the newest mail to an address says after the last blank: its link's token or its code. */
const mailed = (address: string) =>
  server.log.findLast((line) => line.startsWith(`mail to ${address}`))!.match(/[^ =]+$/)![0];

// The number is the age in days at which a record of that path stops being shown.
it.each([
  ['emails', 7],
  ['users/access', 30],
] as const)('forgets what stands in %s after %d days, also when nothing new comes', async (path, days) => {
  // Records are written straight into the collection here. For mails that skips sendMail, which
  // would clear out old ones itself, so only the filter on reading can hide the older record.
  const records = server.backend.records(path);
  const { _id: userId } = byAddress(server.backend.records('users'), DEMO.email)!;
  // A tenth of a day on either side of the limit: for 7 days the records are 6.9 and 7.1 days old,
  // and just the first may come back.
  const ages = [days - 0.1, days + 0.1].map((age) => new Date(Date.now() - age * DAY).toISOString());
  for (const createdAt of ages) await records.create({ userId, createdAt });
  // Asking for exactly these two times keeps other records of the demo account out of the answer.
  const { data } = await demo.call('find', path, { createdAt: { $in: ages } });
  expect(data.map(({ createdAt }: { createdAt: string }) => createdAt)).toEqual([ages[0]]);
});

it('lets a new person in once the address is confirmed, and again after a forgotten password', async () => {
  await run('users', newcomer);
  // An address is taken from the sign-up on, even while nobody has confirmed it.
  await expect(run('users', newcomer)).rejects.toMatchObject({ code: 409, data: { code: 11000 } });
  const first = mailed('nora@example.com');
  const unconfirmed = { code: 401, message: expect.stringMatching('confirm') };
  await expect(signIn(newcomer)).rejects.toMatchObject(unconfirmed);
  // The refused sign-in came right after the sign-up, so no second mail was sent and the first
  // link is still the newest.
  expect(mailed('nora@example.com')).toBe(first);
  // The mail may have got lost.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2 * MINUTE });
  // Two minutes later the same refused sign-in does cause a new mail, with another token.
  await expect(signIn(newcomer)).rejects.toMatchObject(unconfirmed);
  expect(mailed('nora@example.com')).not.toBe(first);
  vi.useRealTimers();

  // Uses the second link, as mailed looks for the newest line.
  await run('users/confirm', { token: mailed('nora@example.com') });
  await signIn(newcomer);

  await run('users/forgot-password', { email: newcomer.email });
  const token = mailed('nora@example.com');
  await run('users/reset-password', { token, password: 'second-Passw0rd' });
  // The token was used up by the reset before, so it can't set yet another password.
  await expect(run('users/reset-password', { token, password: 'third-Passw0rd' })).rejects.toMatchObject({
    code: 400,
  });
  await expect(signIn(newcomer)).rejects.toMatchObject({ code: 401 });
  await signIn({ ...newcomer, password: 'second-Passw0rd' });
});

// Two links are asked for a little over a minute apart. The older one still works although a newer
// exists, and its use ends the newer one as well.
it('lets each link to a new password hold for its hour, until one was used', async () => {
  const account = { ...newcomer, email: 'ron@example.com' };
  await run('users', account);
  vi.useFakeTimers({ toFake: ['Date'] });
  const links: string[] = [];
  for (let minute = 0; minute < 2; minute++) {
    await post('users/forgot-password', account); // which may be a stranger each time
    links.push(mailed(account.email));
    vi.setSystemTime(Date.now() + MINUTE + 1);
  }
  const statuses = [];
  // One after the other, not at once: the older link has to be used first for the expected 201 and
  // then 400.
  for (const token of links)
    statuses.push((await post('users/reset-password', { token, password: account.password })).status);
  expect(statuses).toEqual([201, 400]);
});

// A reset always ends the sessions, but keys and Telegram stay if the password was last used from
// the browser that confirmed the address. The two rows differ in nothing but whether the sign-in
// shows that it is this browser.
it.each([
  { what: 'keeps', who: 'who has opened the mail to confirm it', isSame: true },
  { what: 'ends', who: 'only somebody elsewhere', isSame: false },
])(
  '$what keys and Telegram of an account with a reset, where $who has known the password',
  async ({ what, isSame }) => {
    const account = { ...newcomer, email: `bob-${what}@example.com` };
    await run('users', account);
    // Confirming answers with a value for this browser, which a later sign-in can send along to be
    // recognised.
    const { browser } = await run('users/confirm', { token: mailed(account.email) });
    // The made-up first entry shows that an unknown value in the list doesn't spoil the known one
    // after it.
    const browsers = isSame ? ['x.y', browser] : [];
    const session = await post('authentication', { strategy: 'local', ...account, browsers });
    const headers = { authorization: `Bearer ${(await session.json()).accessToken}` };
    const { _id } = byAddress(server.backend.records('users'), account.email)!;
    await post('keys', { name: 'Script', scopes: ['read'] }, headers);
    // Set directly in the collection, since no call in this test links a Telegram account.
    await server.backend.records('users').patch(_id, { telegramId: '4711' });

    // What still waits for its turn then is of the former password.
    let letOn = () => {};
    // Takes the account's turn and holds it until letOn is called, so a request that needs the
    // turn has to wait. The reset below completes while the turn is held.
    void server.backend.mutex.run(_id, () => new Promise<void>((resolve) => (letOn = resolve)));
    // Not awaited, because it can't be answered before letOn. Its token was good when it was sent
    // and no longer is when its turn comes.
    const late = post('exchanges', { which: 'binance' }, headers);
    await run('users/forgot-password', account);
    await run('users/reset-password', { token: mailed(account.email), password: 'second-Passw0rd' });
    letOn();
    // Refused in both rows: a session of the former password ends even where keys and Telegram are
    // kept.
    expect((await late).status).toBe(401);
    const { telegramId } = server.backend.records('users').one(_id)!;
    const keys = [...server.backend.records('keys').all(_id)];
    // The Telegram id and the one key make 2 if both are kept. A missing id is filtered out, so 0
    // means that both are gone.
    expect([telegramId, ...keys].filter(Boolean)).toHaveLength(isSame ? 2 : 0);
  },
);

// The first has 90 characters, well under the limit of 254, and fails because the blank isn't
// visible ASCII. The second ends in the domain of phones, but what precedes that domain has two
// parts after the at sign where a phone's has a single word.
it.each([
  ['with blanks that nobody sees', `dana@zentaro.local${'\u2800'.repeat(60)}.example.com`],
  ['of a phone that begins like a person’s', 'dana@zentaro.local.anonymous.zentaro.local'],
])('refuses an address %s', async (_, email) => {
  await expect(run('users', { ...newcomer, email })).rejects.toMatchObject({ code: 400 });
});

// Compares the whole answers, so a difference in any field would give away that one address is
// known.
it('does not tell who has an account', async () => {
  const answers = [DEMO.email, 'nobody@example.com'].map((email) => run('users/forgot-password', { email }));
  const [known, unknown] = await Promise.all(answers);
  expect(known).toEqual(unknown);
});

it('changes an address only with the password and the code from the new mailbox', async () => {
  const client = await connect(server.port);
  await client.signIn(DEMO);
  // Whoever has stolen the password could say that this is a phone's account.
  const [{ _id }] = (await client.call('find', 'users', {})).data;
  // Calling itself a phone's account must not spare it the password, which the next call checks
  // with a wrong one.
  await client.call('patch', 'users', _id, { anon: true }, {});
  const wish = { ...DEMO, newEmail: 'dana@new.test' };
  await expect(run('users/change-email', { ...wish, password: 'x' }, client)).rejects.toMatchObject({
    code: 400,
  });
  await run('users/change-email', wish, client);
  const code = mailed('dana@new.test');
  // The code is right, but the visitor isn't signed in to the account that asked for it.
  await expect(run('users/confirm', { token: code })).rejects.toMatchObject({ code: 400 });
  // A code with its first character missing is refused with a request to type it again, and that
  // one mistake doesn't use up the real code.
  const mistyped = code.slice(1);
  await expect(run('users/confirm', { token: mistyped }, client)).rejects.toThrow(/type it again/);
  await run('users/confirm', { token: code }, client);
  expect((await client.call('find', 'users', {})).data[0].email).toBe('dana@new.test');
  // The former address is told too, so an owner learns of a change that somebody else has made.
  expect(server.log.join()).toContain(`mail to ${DEMO.email}: Your email address was changed`);
  client.socket.close();
});

// A sign-up that nobody confirmed reserves nothing against a person who proves to read the
// mailbox.
it('gives an address to the account of who reads its mails, though a stranger has signed up with it', async () => {
  const wanted = { ...newcomer, email: 'pia@example.com' };
  const own = { ...newcomer, email: 'pia@test.anonymous.zentaro.local' };
  for (const account of [wanted, own]) await run('users', account);
  // Has to be read before the change is asked for: the code goes to the same address and would
  // then be the newest mail.
  const link = mailed(wanted.email);
  const client = await connect(server.port);
  await client.signIn(own);
  await run('users/change-email', { ...own, newEmail: wanted.email }, client);
  await run('users/confirm', { token: mailed(wanted.email) }, client);
  expect((await client.call('find', 'users', {})).data[0].email).toBe(wanted.email);
  // One account is left with the address, so the stranger's unconfirmed one no longer has it, and
  // its link below is dead.
  expect(server.backend.records('users').where({ email: wanted.email })).toHaveLength(1);
  await expect(run('users/confirm', { token: link })).rejects.toMatchObject({ code: 400 });
  client.socket.close();
});

// The app may stop after the address was confirmed but before an own password was set. The phone
// then knows just its first address and password, and has to be able to begin again from there.
it('lets a phone find its account again, and finish a sign-up that ended before the password', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const phone = { ...newcomer, email: 'ula@test.anonymous.zentaro.local' };
  const email = 'ula@example.com';
  await run('users', phone);
  const { _id } = byAddress(server.backend.records('users'), phone.email)!;
  const stored = () => server.backend.records('users').one(_id);
  // What a phone does on a new start: its sign-up is refused as a duplicate, and it signs in with
  // its first address instead. This works after the address has changed, because byAddress also
  // compares phoneEmail.
  const joinAgain = async () => {
    await expect(run('users', phone)).rejects.toMatchObject({ data: { code: 11000 } });
    return { authorization: `Bearer ${await signIn(phone)}` };
  };
  // The second round repeats the change when the account already has the new address. It must
  // succeed like the first, or a phone that was interrupted there could not go on.
  for (const present of [phone.email, email]) {
    const headers = await joinAgain();
    const wish = { email: present, password: phone.password, newEmail: email };
    expect((await post('users/change-email', wish, headers)).status).toBe(201);
    expect((await post('users/confirm', { token: mailed(email) }, headers)).status).toBe(201);
    expect(stored()).toMatchObject({ email, anon: true });
    // A mailbox gets one code a minute, so the second round would be refused without this step.
    vi.setSystemTime(Date.now() + MINUTE + 1);
  }
  const change = { email, password: phone.password, newPassword: 'own-Passw0rd' };
  expect((await post('users/change-password', change, await joinAgain())).status).toBe(201);
  // It is the own password, not the new address, that makes this a person's account; up to here
  // anon stayed true.
  expect(stored()).toMatchObject({ email, anon: false });
  await signIn({ email, password: 'own-Passw0rd' });
  await run('users', phone); // from now on the phone begins anew
  // The sign-up was accepted this time, and the address of the phone now belongs to a separate
  // account.
  expect(server.backend.records('users').where({ email: phone.email })).toHaveLength(1);
});

// Fields that a caller may not set are left out without an error, while bad values in fields that
// may be set are refused with 400.
it('keeps roles, passwords and tokens from callers, whatever they send', async () => {
  const admin = await connect(server.port);
  await admin.signIn(ADMIN);
  const [self] = (await admin.call('find', 'users', {})).data;
  const all = await admin.call('find', 'users', { $sort: { createdAt: -1 }, $limit: 500 });
  const other = all.data.find((user: { role: string }) => user.role === 'user');
  // A sign-up with an absurdly long zone still succeeds, but the zone isn't stored, as the check
  // for the missing property shows.
  const timezone = 'x'.repeat(100_000);
  await run('users', { ...newcomer, email: 'eve@example.com', role: 'admin', isVerified: true, timezone });
  await run('users/confirm', { token: mailed('eve@example.com') });
  const eve = await connect(server.port);
  await eve.signIn({ ...newcomer, email: 'eve@example.com' });
  const [own] = (await eve.call('find', 'users', { $sort: { createdAt: -1 }, $limit: 500 })).data;
  const patched = await eve.call(
    'patch',
    'users',
    own._id,
    { role: 'admin', email: 'x@y.z', push: { web: 'a' } },
    {},
  );
  expect(patched).toMatchObject({ role: 'user', email: 'eve@example.com' });
  expect(patched).not.toHaveProperty('timezone');
  // Each entry is sent in a patch of its own, so one refusal can't hide that another value was let
  // through.
  for (const bad of [
    { name: ' ' },
    { timezone: 5 },
    { displayCurrency: 'XXX' },
    { profile: 'wild' },
    { about: {} },
    { appearance: 5 },
    { appearance: { theme: 'a b' } },
    { appearance: { colour: 'red' } },
    { notifications: 5 },
    { push: 7 },
    { anon: 'no' },
    { supervised: null },
  ])
    await expect(eve.call('patch', 'users', own._id, bad, {})).rejects.toMatchObject({ code: 400 });
  // What an account holds from other times doesn't keep its user from choosing something else.
  await server.backend.records('users').patch(own._id, { appearance: { layout: 'old', scheme: 'light' } });
  // The layout is the one already stored, so it passes, and the changed scheme and theme are
  // accepted along with it.
  const appearance = { layout: 'old', scheme: 'dark', theme: 'theme-rose' };
  expect(await eve.call('patch', 'users', own._id, { appearance }, {})).toMatchObject({ appearance });
  // Push entries are merged by platform: adding ios leaves web in place.
  const merged = await eve.call('patch', 'users', own._id, { push: { ios: 'b' } }, {});
  expect(merged.push).toEqual({ web: 'a', ios: 'b' });
  // Somebody else uses that browser now.
  await admin.call('patch', 'users', self._id, { push: { web: 'a' } }, {});
  expect((await eve.call('get', 'users', own._id, {})).push).toEqual({ ios: 'b' });
  // Answers 404 as if there were no such account, though this one belongs to the administrator.
  await expect(eve.call('patch', 'users', self._id, { name: 'x' }, {})).rejects.toMatchObject({ code: 404 });

  await admin.call('patch', 'users', other._id, { blocked: true }, {});
  // Collected after the last patch by staff, so that answers as well as events sent to both
  // clients are searched for field names of secrets.
  const told = JSON.stringify([all, eve.events, admin.events, own, patched]);
  expect(told).not.toMatch(/password|hash/i);
  expect(server.log.join()).not.toContain(newcomer.password);
  eve.socket.close();
  admin.socket.close();
});

// The three calls start before any has been answered, so a check for a free address that isn't
// tied to the writing would let several through.
it('lets one person have an address, however many ask for it at once', async () => {
  const wish = { ...newcomer, email: 'twin@example.com' };
  const answers = await Promise.allSettled([1, 2, 3].map(() => run('users', wish)));
  expect(answers.filter(({ status }) => status === 'fulfilled')).toHaveLength(1);
});

it('keeps out whoever knew the old password, and lets the session go on that has changed it', async () => {
  const email = 'ida@example.com';
  const [owner, thief] = await Promise.all([connect(server.port), connect(server.port)]);
  await run('users', { ...newcomer, email }, owner);
  await run('users/confirm', { token: mailed(email) }, owner);
  const account = { ...newcomer, email };
  const readWith = async (token: string) =>
    (await fetch(`${server.url}/users`, { headers: { authorization: `Bearer ${token}` } })).status;
  // Two sessions of the same password, one for each side. Both have to end with the change, also
  // the owner's own earlier token.
  const [old, stolen] = [await owner.signIn(account), await thief.signIn(account)];
  expect(await readWith(stolen)).toBe(200);
  const [{ _id }] = (await thief.call('find', 'users', {})).data;
  // The thief prepares four ways to stay: a device for push messages, a change of address, a reset
  // link and the open socket. Each is checked below.
  await thief.call('patch', 'users', _id, { push: { android: 'stolen' } }, {});
  const { password } = account;
  await run('users/change-email', { email, password, newEmail: 'thief@example.com' }, thief);
  await run('users/forgot-password', { email }, thief);
  const link = mailed(email);

  const change = { email, password, newPassword: 'other-Passw0rd' };
  // The answer brings a new token, the only one of the three that still reads afterwards.
  const { accessToken } = await run('users/change-password', change, owner);
  expect(server.log.join()).toContain(`mail to ${email}: Your password was changed`);
  expect(await Promise.all([old, stolen, accessToken].map(readWith))).toEqual([401, 401, 200]);
  expect((await owner.call('find', 'users', {})).data[0].email).toBe(email);
  // The server closes the socket in its own time, so this waits for it instead of looking once.
  await expect.poll(() => thief.socket.connected).toBe(false);
  await sendMessage(server.backend, _id, 'backtest', { title: 'for Ida' });
  expect(server.log.join()).not.toContain(`push to android of ${_id}`);

  const late = await connect(server.port);
  await expect(
    late.call('create', 'authentication', { strategy: 'jwt', accessToken: stolen }, {}),
  ).rejects.toMatchObject({ code: 401 });
  const reset = { token: link, password: 'third-Passw0rd' };
  await expect(run('users/reset-password', reset, late)).rejects.toMatchObject({ code: 400 });
  // The pending change of address has lapsed with the old password, even when the code comes from
  // the owner's session.
  await expect(run('users/confirm', { token: mailed('thief@example.com') }, owner)).rejects.toMatchObject({
    code: 400,
  });
  for (const client of [owner, late]) client.socket.close();
});

it('tells no log, staff or program what opens the account of a phone or gets its push messages, and mails nothing to it', async () => {
  const device = '7C4F9A10-55AB-4C1E-9D11-0A1B2C3D4E5F';
  // The password is the first 14 characters of the device id, which also begins the address.
  // Whoever reads the address can therefore sign in, and that is why it has to stay hidden.
  const account = { email: `${device}@ios.anonymous.zentaro.local`, password: device.slice(0, 14) };
  const staff = await connect(server.port);
  await staff.signIn(ADMIN);
  const phone = await connect(server.port);
  await run('users', { ...newcomer, ...account }, phone);
  await phone.signIn(account);
  const [{ _id }] = (await phone.call('find', 'users', {})).data;
  await run('users/change-password', { ...account, newPassword: 'other-Passw0rd' }, phone);
  // Neither a new password nor the claim to be no phone makes the address less of a secret; the
  // checks below run after both.
  await phone.call('patch', 'users', _id, { anon: false, push: { ios: device } }, {});
  await server.backend.records('users').patch(_id, { telegramId: '4711' });
  await sendMessage(server.backend, _id, 'backtest', { title: 'for the phone' });
  await run('users/forgot-password', account);
  expect(server.log.filter((line) => line.includes('for the phone'))).toHaveLength(1);
  const [own] = (await phone.call('find', 'users', {})).data;
  expect(own).toMatchObject({ email: account.email.toLowerCase(), push: { ios: device } });
  const everybody = { $sort: { createdAt: -1 }, $limit: 500 };
  const { data } = await staff.call('find', 'users', everybody);
  expect(data.find((one: { _id: string }) => one._id === _id).email).toBe('…@ios.anonymous.zentaro.local');
  // Makes sure that staff did hear of changes, as a search through an empty list of events would
  // prove nothing.
  expect(staff.events.map(([name]) => name)).toContain('users patched');
  const { raw } = await run('keys', { name: 'Sheet', scopes: ['read'] }, phone);
  const answer = await fetch(`${server.url}/users`, { headers: { authorization: `Bearer ${raw}` } });
  const read = await answer.json();
  expect(read).toMatchObject({ data: [{ _id }] });
  // The first eight characters are enough to look for, and both sides are lowered because
  // addresses are stored in small letters.
  for (const told of [server.log, data, staff.events, read])
    expect(JSON.stringify(told).toLowerCase()).not.toContain(device.slice(0, 8).toLowerCase());
  // Who may ask for it can guess it, letter by letter.
  for (const field of ['email', 'push.ios']) {
    // Comparing with $gt would narrow down the hidden value step by step, even if the answers
    // showed it masked.
    const guess = staff.call('find', 'users', { ...everybody, [field]: { $gt: device } });
    await expect(guess).rejects.toMatchObject({ code: 400 });
  }
  // sendMail returns before it stores anything for such an address, so neither the reset nor the
  // new password left a record.
  expect(await phone.call('find', 'emails', {})).toMatchObject({ total: 0 });
  for (const client of [staff, phone]) client.socket.close();
});

// With the 12 characters of the domain part the first has 252 and counts as an ordinary failed
// sign-in. The second has 255, over the limit of 254, and is refused before its password matters.
it('remembers no address that is longer than any can be', async () => {
  const tryIn = (email: string) => run('authentication', { strategy: 'local', email, password: 'x' });
  await expect(tryIn(`${'x'.repeat(240)}@example.com`)).rejects.toMatchObject({ code: 401 });
  await expect(tryIn(`${'x'.repeat(243)}@example.com`)).rejects.toMatchObject({ code: 400 });
});

it('makes whoever guesses passwords wait, and lets the owner in after that', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const client = await connect(server.port);
  const guess = (password: string) =>
    client.signIn({ ...ADMIN, password }).then(
      () => 'in',
      ({ code }) => code,
    );
  // All 30 fall into one stopped moment: ten are judged and found wrong, the other twenty are
  // turned away unjudged.
  const answers = await Promise.all(Array.from({ length: 30 }, (_, index) => guess(`wrong ${index}`)));
  expect(answers.filter((code) => code === 401)).toHaveLength(10);
  expect(answers.filter((code) => code === 429)).toHaveLength(20);
  // The right password has to wait as well, otherwise a different answer would tell the guesser
  // that it was right.
  expect(await guess(ADMIN.password)).toBe(429);
  vi.setSystemTime(Date.now() + 1000);
  expect(await guess(ADMIN.password)).toBe('in');
  client.socket.close();
});

it('lets the owner in who has a new password by mail, while others go on guessing', async () => {
  vi.useFakeTimers({ toFake: ['Date'] }); // a second that stands still: so long others have to wait
  const account = { ...newcomer, email: 'oda@example.com' };
  await run('users', account);
  const tryIn = (more: object) =>
    run('authentication', { strategy: 'local', email: account.email, ...more }).then(
      () => 'in',
      ({ code }) => code,
    );
  // Twelve at once are more than the ten that are judged, so afterwards the account makes others
  // wait.
  const guess = () => Promise.all(Array.from({ length: 12 }, () => tryIn({ password: 'wrong' })));
  await guess();
  expect(await tryIn({ password: account.password })).toBe(429);

  await run('users/forgot-password', account);
  const password = 'second-Passw0rd';
  const { browser } = await run('users/reset-password', { token: mailed(account.email), password });
  expect(await guess()).toContain(401); // the new password has a count of its own
  expect(await tryIn({ password })).toBe(429);
  // The browser that made the reset isn't held up by the guesses of others, and the unknown value
  // before it does no harm.
  expect(await tryIn({ password, browsers: ['x.y', browser] })).toBe('in');
  // The value neither opens another account nor replaces the password of its own: both wrong
  // passwords get the ordinary 401.
  expect(await tryIn({ email: ADMIN.email, password: 'wrong', browsers: [browser] })).toBe(401);
  expect(await tryIn({ password: 'wrong', browsers: [browser] })).toBe(401);
});

it('sends one code a minute to new addresses, and ten a day', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const account = { ...newcomer, email: 'una@test.anonymous.zentaro.local' };
  await run('users', account);
  const headers = { authorization: `Bearer ${await signIn(account)}` };
  const wish = { ...account, newEmail: 'stranger@example.com' };
  const ask = async () => (await post('users/change-email', wish, headers)).status;
  const mails = () => server.log.filter((line) => line.startsWith('mail to stranger@')).length;
  // Sorted because it is open which of the three simultaneous calls comes first.
  expect((await Promise.all([ask(), ask(), ask()])).sort()).toEqual([201, 429, 429]);
  expect(mails()).toBe(1);
  // With the mail from before, eleven more minutes would make twelve. The count stops at ten, so
  // the last two rounds send nothing.
  for (let minute = 0; minute < 11; minute++) {
    vi.setSystemTime(Date.now() + 61_000);
    await ask();
  }
  expect(mails()).toBe(10);
  expect(await ask()).toBe(429);
});

// The limit goes by mailbox and by where the request comes from. An addition after a plus is the
// same mailbox and is refused, while a request from elsewhere is still served.
it('sends a stranger one code a minute, however many accounts ask for it from one address', async () => {
  const ask = async (name: string, newEmail: string, from: string) => {
    const account = { ...newcomer, email: `${name}@test.anonymous.zentaro.local` };
    await run('users', account);
    const headers = { authorization: `Bearer ${await signIn(account)}`, 'x-forwarded-for': from };
    return (await post('users/change-email', { ...account, newEmail }, headers)).status;
  };
  expect(await ask('one', 'bea@example.com', '192.0.2.1')).toBe(201);
  expect(await ask('two', 'bea+x@example.com', '192.0.2.1')).toBe(429);
  expect(await ask('bea', 'bea@example.com', '192.0.2.2')).toBe(201);
});

it('ends a token with its sign-out, and no other of the account', async () => {
  const [first, second] = await Promise.all([signIn(ADMIN), signIn(ADMIN)]);
  const ask = async (token: string, path = 'users', method = 'GET') =>
    (await fetch(`${server.url}/${path}`, { method, headers: { authorization: `Bearer ${token}` } })).status;
  // A socket that signs in with a given token depends on it, so the test can see which of the two
  // connections falls with the first token.
  const open = async (accessToken: string) => {
    const client = await connect(server.port);
    await client.call('create', 'authentication', { strategy: 'jwt', accessToken }, {});
    return client;
  };
  const [listener, other] = [await open(first), await open(second)];
  expect(await ask(first, 'authentication', 'DELETE')).toBe(200);
  expect(await Promise.all([ask(first), ask(second)])).toEqual([401, 200]);
  await expect.poll(() => listener.socket.connected).toBe(false);
  expect((await other.call('find', 'users', {})).total).toBe(1);
  other.socket.close();
});

// The three forms are a plain condition, one nested in $or on a part of the field, and a sort
// order. Each would tell something about the password without showing it, and staff are refused
// too.
it.each([
  { password: { $regex: '^6' } },
  { $or: [{ name: 'x' }, { 'password.length': 1 }] },
  { $sort: { password: 1 } },
])('answers no question about a hidden field: %j', async (query) => {
  const client = await connect(server.port);
  await client.signIn(ADMIN);
  await expect(client.call('find', 'users', query)).rejects.toMatchObject({ code: 400 });
  client.socket.close();
});

it('stops telling former staff about everybody, and closes what a blocked account has open', async () => {
  const users = server.backend.app.service('users');
  const [account, other] = ['fay@example.com', 'gil@example.com'].map((email) => ({ ...newcomer, email }));
  const client = await connect(server.port);
  for (const one of [account, other]) {
    await run('users', one, client);
    await run('users/confirm', { token: mailed(one.email) }, client);
  }
  const [{ _id }, { _id: otherId }] = [account, other].map(({ email }) => byAddress(users, email)!);
  // The socket is signed in before the role changes, so what it hears has to follow the present
  // role and not the one at sign-in.
  await client.signIn(account);
  const heard = () => client.events.filter(([, { name }]) => /told/.test(name)).map(([, { name }]) => name);

  await users.patch(_id, { role: 'admin' });
  await users.patch(otherId, { name: 'told to staff' });
  await users.patch(_id, { role: 'user' });
  await users.patch(otherId, { name: 'told to nobody' });
  await users.patch(_id, { name: 'told to herself' });
  // The last change is one she may hear. Once it has arrived, the missing name before it was
  // withheld and is not merely late.
  await expect.poll(heard).toEqual(['told to staff', 'told to herself']);

  await users.patch(_id, { blocked: true });
  await expect.poll(() => client.socket.connected).toBe(false);
});

it('gives the demo accounts the password that a start names anew, and leaves them the one that they have set since', async () => {
  const folder = newFolder();
  // Starts a backend on the shared folder, tries the password, sets a new one if given, and stops
  // it again. What one start has stored is what the next one finds.
  const opens = async (demoPassword: string | undefined, password: string, newPassword?: string) => {
    const { port, stop } = await startBackend({ folder, demoPassword });
    const client = await connect(port);
    const isRight = await client.signIn({ ...ADMIN, password }).then(
      () => true,
      () => false,
    );
    if (newPassword)
      await run('users/change-password', { email: ADMIN.email, password, newPassword }, client);
    client.socket.close();
    await stop();
    return isRight;
  };
  expect(await opens(undefined, ADMIN.password)).toBe(true);
  // A newly named password replaces the former one, and the next start keeps it although it names
  // none.
  expect(await opens('Second-1', ADMIN.password)).toBe(false);
  expect(await opens(undefined, 'Second-1')).toBe(true);
  expect(await opens('Second-1', 'Second-1', 'My-own-1')).toBe(true);
  // Names the same password as before, which is nothing new, so the one set by the account itself
  // stays. Only the different name in the last start replaces it.
  expect(await opens('Second-1', 'My-own-1')).toBe(true);
  expect(await opens(undefined, 'My-own-1')).toBe(true);
  expect(await opens('Third-1', 'Third-1')).toBe(true);
});

it('is not started for others while everybody knows the password of its administrator', async () => {
  const folder = newFolder();
  /** What keeps it from starting. */
  const refusal = async (env: NodeJS.ProcessEnv) => {
    // Runs as a process of its own, because what counts is whether the start as a whole gives up
    // and what it writes to stderr.
    const child = spawn(process.execPath, [join(import.meta.dirname, '../main.ts')], {
      env: { ...process.env, BACKEND_PORT: '0', DATA_DIR: folder, SITE: 'https://zentaro.example', ...env },
    });
    // A start that succeeds would run on and stderr would never end, so it is stopped at its first
    // output.
    child.stdout.once('data', () => child.kill()); // it listens
    return (await child.stderr.setEncoding('utf8').toArray()).join('');
  };
  expect(await refusal({})).toContain('DEMO_PASSWORD=');
  expect(await refusal({ SITE: 'http://localhost:4200' })).toBe('');
  expect(await refusal({ DEMO_PASSWORD: 'Secret-1' })).toBe('');
  // The same settings as in the first call now pass: the folder still holds the password that the
  // start before has set.
  expect(await refusal({})).toBe('');
});

it('signs in through the page that stands in for Google by the same password, unless everybody knows it', async () => {
  const choose = async ({ backend, url }: Pick<typeof server, 'backend' | 'url'>, password?: string) => {
    const { _id: account } = byAddress(backend.records('users'), ADMIN.email)!;
    const body = new URLSearchParams({ account, ...(password && { password }) });
    // The redirect is not followed, since its status and target are what is checked.
    const answer = await fetch(`${url}/oauth/google?state=7`, { method: 'POST', body, redirect: 'manual' });
    // The token differs each time and is cut down to a fixed word. Without a redirect there is no
    // location, which gives undefined.
    return [answer.status, answer.headers.get('location')?.replace(/access_token=[^&]+/, 'token')];
  };
  const led = [302, 'http://site.test/google-oauth-callback?token&state=7'];
  expect(await choose(server)).toEqual(led);

  const own = await startBackend({ demoPassword: 'Secret-1' });
  expect(await choose(own)).toEqual([401, undefined]);
  // Once a start has named a password, the usual one opens nothing here either.
  expect(await choose(own, ADMIN.password)).toEqual([401, undefined]);
  expect(await choose(own, 'Secret-1')).toEqual(led);
  // Guessing through this page meets a limit too, so it is no way around the wait at the sign-in.
  const guesses = await Promise.all(Array.from({ length: 12 }, () => choose(own, 'wrong')));
  expect(guesses.map(([status]) => status)).toContain(429);
  await own.stop();
});
