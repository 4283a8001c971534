/*
 * Exercises the real-time client through a signed-in test application. Sleep, silence and a
 * server's goodbye are brought about by reaching into the socket's internals, after which calls
 * must still succeed or listeners be told. The remaining tests check what the hooks make of
 * answers: a repeated removal and lists handed out in parts.
 */
import { TestBed } from '@angular/core/testing';
import type { HookContext, NextFunction } from '@feathersjs/feathers';
import { startClock } from '../../kit/clock/current-time';
import { leave, provideApp, signIn } from '../../testing/app';
import { BackendService, type Page } from './backend.service';

beforeEach(() => provideApp());
afterEach(leave);

it('sends nothing ahead of the session on the connection of a computer that has slept', async () => {
  await signIn();
  const { app } = TestBed.inject(BackendService);
  // The socket still counts as connected, but this deadline is long past, so the call waits for a
  // new connection instead of going out on the old one.
  Object.assign(app.io.io.engine, { _pingTimeoutTime: 1 }); // the server was last heard long ago
  await expect(app.service('toggles').find()).resolves.toBeTruthy();
});

it('finds out by itself, after a sleep, that the connection is lost', async () => {
  await signIn();
  const { io } = TestBed.inject(BackendService).app;
  let isBack = false;
  io.on('reconnect', () => (isBack = true));
  Object.assign(io.io.engine, { _pingTimeoutTime: 1 });
  // No call is made here: the ticking clock reruns the effect that checks for an expired ping.
  const stopClock = startClock();
  await expect.poll(() => isBack).toBe(true);
  stopClock();
});

it('gives up its place in the browser when nobody answers an attempt to connect', () => {
  // The timers must be faked before the service is created, since its socket starts the connection
  // timeout then. The 10 seconds below equal that timeout.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { transport } = TestBed.inject(BackendService).app.io.io.engine;
  vi.advanceTimersByTime(10_000);
  expect(transport).toMatchObject({ readyState: 'closed' });
  vi.useRealTimers();
});

it('counts as removed what another window has removed before', async () => {
  await signIn();
  const jobs = TestBed.inject(BackendService).app.service('advisor');
  const { _id } = await jobs.create<{ _id: string }>({ query: 'Is ETH cheap?' });
  await jobs.remove(_id);
  // The second removal fails with 404, and the error hook puts a result made from the call's id in
  // its place.
  expect(await jobs.remove(_id)).toEqual({ _id });
});

it('tells of a reconnection also when the server has said goodbye and is back at once', async () => {
  await signIn();
  const { app } = TestBed.inject(BackendService);
  const told: string[] = [];
  // These listen on the socket, to which the service passes on what the manager reports.
  for (const event of ['reconnect_attempt', 'reconnect'] as const) app.io.on(event, () => told.push(event));
  (app.io as unknown as { ondisconnect(): void }).ondisconnect(); // as the server's packet does
  await expect.poll(() => told).toEqual(['reconnect_attempt', 'reconnect']);
  await expect(app.service('toggles').find()).resolves.toBeTruthy();
});

it('reads lists as far as they were asked for, however few records the service gives at once', async () => {
  await signIn();
  const { app } = TestBed.inject(BackendService);
  const jobs = app.service('advisor');
  for (const query of ['1', '2', '3', '4', '5']) await jobs.create({ query });
  // Caps each find at two records: no limit becomes 2, a limit of 3 becomes 2, and 1 stays 1.
  const giveTwo = async (context: HookContext, next: NextFunction) => {
    const { query } = context.params;
    context.params = { ...context.params, query: { ...query, $limit: Math.min(query?.$limit ?? 2, 2) } };
    await next();
  };
  app.hooks({ around: { find: [giveTwo] } });
  const read = async (query: object) =>
    (await jobs.find<Page<{ query: string }>>({ query: { $sort: { _id: 1 }, ...query } })).data
      .map((job) => job.query)
      .join('');
  // Read as 1 and 2, then from $skip 2 as 3 and 4, then from $skip 4 as 5.
  expect(await read({})).toBe('12345');
  // The first answer holds 2 and 3; the follow-up asks with $limit 1 and $skip 3, which brings 4.
  expect(await read({ $limit: 3, $skip: 1 })).toBe('234');
});
