/*
 * Drives the store against the app set up by the testing helpers, signed in either as the demo
 * user, who has running traders, or as a user who begins with none. Since lists and results arrive
 * later, they are polled for. Logged errors are collected, because several reads report a failure
 * only there.
 */
import { TestBed } from '@angular/core/testing';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { firstValueFrom } from 'rxjs';
import { leave, provideApp, signIn } from '../../testing/app';
import { LOG_LEVEL } from '../../kit/logger/logger.service';
import type { Trader } from '../../records/trader';
import { QueryService } from '../backend/query.service';
import { TradersService } from './traders.service';

const DEMO = { email: 'demo@zentaro.local', password: 'demo-Passw0rd' };

let errors: unknown[][];
beforeEach(() => {
  errors = [];
  // The first two arguments, a level and a colour, are dropped; the rest is what the caller
  // logged.
  vi.spyOn(console, 'error').mockImplementation((_level, _colour, ...parts) => void errors.push(parts));
  provideApp({ provide: LOG_LEVEL, useValue: 'error' });
});
afterEach(() => {
  leave();
  vi.restoreAllMocks();
});

const traders = () => TestBed.inject(TradersService);
const service = (path: string) => TestBed.inject(QueryService).service(path);

it('sends commands to pods that run, and reads their newest results', async () => {
  await signIn(DEMO);
  await expect.poll(() => traders().tradersList().length).toBeGreaterThan(0);
  const { _id } = traders()
    .tradersList()
    .find((trader) => trader['traders/pods']?.pod?.State?.Running)!;
  const send = vi.spyOn(service('traders/pods/api'), 'create');

  // No trader has been loaded into trader$ yet, so its pod doesn't count as running and no command
  // goes out. An empty id stops the next call as well.
  expect(await traders().refreshBlacklist(_id)).toBeUndefined();
  expect(await traders().refreshOpenTrades('')).toBeUndefined();
  expect(send).not.toHaveBeenCalled();
  // From here on the pod's state is known, and the same call sends its command.
  await traders().getTraderById(_id);
  expect(await traders().refreshBlacklist(_id)).toMatchObject({ traderId: _id, action: 'blacklist' });
  await traders().refreshBalances(_id);
  await traders().refreshDaily(_id);

  // The commands above are answered some time later, so each round of polling reads the newest
  // results again before it looks at the streams.
  const newest = async () => {
    await Promise.all([traders().findBlacklist(_id), traders().findBalance(_id), traders().findDaily(_id)]);
    const { blacklist$, balance$, daily$ } = traders();
    return Promise.all([firstValueFrom(blacklist$), firstValueFrom(balance$), firstValueFrom(daily$)]);
  };
  await expect
    .poll(newest)
    .toMatchObject([
      { [_id]: { data: expect.any(Array), length: expect.any(Number) } },
      { traderId: _id, action: 'balance', result: expect.anything() },
      { [_id]: { traderId: _id, data: expect.any(Array), stake_currency: expect.any(String) } },
    ]);
  expect((await traders().findTimeseriesBalance(_id)).length).toBeGreaterThan(1);
});

it('opens, changes and removes a trader, and has no results of one that never ran', async () => {
  await signIn();
  const { _id } = await firstValueFrom(traders().createTrader());
  await expect.poll(() => traders().tradersList()).toMatchObject([{ _id }]);
  const updated = await firstValueFrom(traders().updateTrader(_id, { name: 'Night shift' }));
  expect(updated).toMatchObject({ _id, name: 'Night shift', createdAt: expect.any(String) });
  expect(await firstValueFrom(traders().trader$)).toEqual({ [_id]: updated });
  // The service refuses to start this trader and names it in the message; the refusal reaches the
  // caller as an error.
  await expect(firstValueFrom(traders().updateTrader(_id, { running: true }))).rejects.toMatchObject({
    status: 400,
    error: { message: expect.stringContaining('Night shift') },
  });

  await Promise.all([traders().findBalance(_id), traders().findDaily(_id)]);
  // Without any result the balance is simply null, whereas the reader of daily results throws,
  // which is logged and leaves daily$ without a value.
  expect(errors).toEqual([['traders/pods/api', 'daily', expect.any(Error)]]);
  expect(await firstValueFrom(traders().daily$)).toBeNull();
  vi.spyOn(service('series/performance'), 'find').mockRejectedValue(new Error('broken'));
  // A failed series comes back as an empty list, not as a rejection.
  expect(await traders().findTimeseriesPerformance(_id)).toEqual([]);

  await firstValueFrom(traders().deleteTrader(_id));
  await expect.poll(() => traders().tradersList()).toEqual([]);
  expect(await firstValueFrom(traders().deleteTrader(_id))).toEqual({ _id }); // another window was quicker
});

it('orders the list as asked, and without an order asks for none', async () => {
  await signIn();
  const find = vi.spyOn(service('traders'), 'find');
  await expect.poll(() => traders().traders()).toBeTruthy();
  await traders().getTraders({ updatedAt: -1 });
  await expect.poll(() => find.mock.lastCall).toEqual([{ query: { $sort: { updatedAt: -1 } } }]);
  // The first load happened before any order was asked for, so its query has no $sort at all.
  expect(find.mock.calls[0]).toEqual([{ query: {} }]);
});

it('has a change on the screen before whoever waits for it goes on', async () => {
  await signIn();
  const { _id } = await firstValueFrom(traders().createTrader());
  const options = TestBed.inject(QueryService).get<Trader>('traders', () => _id);
  // Stands for a screen that has the trader open: injectQuery needs an injection context, and the
  // tick lets its effects run.
  const open = TestBed.runInInjectionContext(() => injectQuery(options));
  TestBed.tick();
  await expect.poll(() => open.data()?._id).toBe(_id);
  await traders().changeTrader(_id, () => ({ name: 'Day shift' }));
  // Checked without polling: the new name must be there as soon as changeTrader resolves.
  expect(open.data()?.name).toBe('Day shift');
});
