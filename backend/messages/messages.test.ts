/*
 * Checks the inbox of messages and what goes out beside it: mails, push, telegram and lines of the
 * log. Clients read and mark messages over the network, while sendMessage is called directly on
 * the back end, as other parts of the server would do. The tests share their users and settings,
 * so each sets the notifications it depends on or uses titles of its own.
 */
import { expect, it } from 'vitest';
import { DEMO, useBackend, type Client } from '../testing.ts';
import { sendMessage } from './messages.ts';

// Bots that go on trading would write messages, too.
const { server, demo, admin } = useBackend({}, ({ backend }) => backend.clock.stop());

/**
 * The query comes last, so a test can replace the order or the limit.
 */
const page = (client: Client, query = {}) =>
  client.call('find', 'messages', { $sort: { time: -1 }, $limit: 20, ...query });

it('lets a reader mark messages and throw them away, and write none', async () => {
  const { total, data } = await page(demo);
  const [newest] = data;
  expect([total, newest.read]).toEqual([48, false]);

  // Sends the whole record back with a changed title: the mark is taken, the title is not.
  const response = await fetch(`${server.url}/messages/${newest._id}`, {
    method: 'PATCH',
    headers: { authorization: `Bearer ${demo.token}`, 'content-type': 'application/json' },
    body: JSON.stringify({ ...newest, read: true, title: 'Forged' }),
  });
  expect(await response.json()).toMatchObject({ title: newest.title, read: true });
  await expect(demo.call('create', 'messages', { title: 'Forged' }, {})).rejects.toMatchObject({ code: 405 });
  // Another user's message looks as if it didn't exist, even to an admin.
  await expect(admin.call('remove', 'messages', newest._id, {})).rejects.toMatchObject({ code: 404 });

  // Without an id the change goes to all of the user's own messages; the admin's unread ones show
  // that it stops there.
  await demo.call('patch', 'messages', null, { read: true }, {});
  expect(await page(demo, { read: false })).toMatchObject({ total: 0 });
  expect((await page(admin, { read: false })).total).toBeGreaterThan(0);
});

it('tells users of what they want to hear, on the channels that they have chosen', async () => {
  const [{ _id }] = (await demo.call('find', 'users', {})).data;
  // Gives how many messages and mails bear the title, so each call needs a title not used before.
  const tell = async (title: string, notifications: object | null) => {
    await demo.call('patch', 'users', _id, { notifications }, {});
    await sendMessage(server.backend, _id, ['backtest', 'system'], { title });
    const inbox = await page(demo, { title });
    const mails = await demo.call('find', 'emails', { subject: title });
    return [inbox.total, mails.total];
  };
  const away = () => server.log.filter((line) => /^(push|telegram) to /.test(line));
  expect(await tell('usual', {})).toEqual([1, 1]);
  expect(await tell('never chosen', null)).toEqual([1, 1]);
  expect(await tell('other event off', { inApp: { hyperopt: false } })).toEqual([1, 1]);
  // Of several events, one that is still wanted is enough: "system" was not turned off.
  expect(await tell('one of two off', { inApp: { backtest: false } })).toEqual([1, 1]);
  // The choice holds for the inbox alone, so the mail still goes out.
  expect(await tell('both off', { inApp: { backtest: false, system: false } })).toEqual([0, 1]);

  // Push and telegram have stayed silent, as the user has neither a device nor a telegram id yet.
  expect(away()).toEqual([]);
  await server.backend.records('users').patch(_id, { push: { ios: 'token' }, telegramId: '4711' });
  await tell('on the way', { telegram: { enabled: true, system: true } });
  expect(away()).toEqual([`push to ios of ${_id}: on the way`, `telegram to ${_id}: on the way`]);
  const push = { enabled: false };
  expect(await tell('channels off', { push, inApp: { enabled: false }, email: { enabled: false } })).toEqual([
    0, 0,
  ]);
  // Still the two lines from before: push is off, and telegram, which these settings don't
  // mention, adds none.
  expect(away()).toHaveLength(2);
});

it('writes names as markup in the inbox alone, and as one line of the log', async () => {
  const [{ _id }] = (await demo.call('find', 'users', {})).data;
  await demo.call('patch', 'users', _id, { notifications: null }, {});
  // The second line of the title imitates an entry of the log.
  const message = { title: 'R&D <i>\nmail to x: y', description: 'Q&A <b>' };
  await sendMessage(server.backend, _id, 'system', message);
  expect((await page(demo, { $limit: 1 })).data).toMatchObject([
    { title: 'R&#38;D &#60;i&#62;\nmail to x: y', description: 'Q&#38;A &#60;b&#62;' },
  ]);
  expect((await demo.call('find', 'emails', { subject: message.title })).total).toBe(1);
  // The break is followed by an indent and a bar, so the rest can't pass for an entry of its own.
  expect(server.log).toContain(`mail to ${DEMO.email}: R&D <i>\n  | mail to x: y: Q&A <b>`);
});

it('keeps the newest messages and mails, however often bots tell of something', async () => {
  const [{ _id }] = (await admin.call('find', 'users', {})).data;
  // One more than is kept, and one after the other, so that it is certain which is the newest.
  for (let number = 1; number <= 1001; number++)
    await sendMessage(server.backend, _id, 'backtest', { title: `news ${number}` });
  expect(await page(admin)).toMatchObject({ total: 1000 });
  expect((await page(admin, { title: 'news 1001' })).total).toBe(1);
  // The limit lies above what is kept, so the last one in the list is really the latest mail.
  const mails = await admin.call('find', 'emails', { $limit: 5000 });
  expect([mails.total, mails.data.at(-1).subject]).toEqual([1000, 'news 1001']);
});
