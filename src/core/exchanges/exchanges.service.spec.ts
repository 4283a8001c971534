/*
 * Runs ExchangesService the way a screen uses it: sign in, call a method, then look at its answer
 * and at the signals and streams that should follow. Console output is collected in `logged`,
 * which starts empty for each test, so the tests can check what was logged as well as what was
 * returned. The list of accounts catches up some time after a write and is therefore polled, while
 * the answer of a write is compared directly.
 */
import { TestBed } from '@angular/core/testing';
import { combineLatest, firstValueFrom } from 'rxjs';
import type { ExchangeAccount } from '../../records/exchange';
import { leave, provideApp, signIn } from '../../testing/app';
import { LOG_LEVEL } from '../../kit/logger/logger.service';
import { ExchangesService } from './exchanges.service';

let logged: unknown[][];
beforeEach(() => {
  logged = [];
  for (const level of ['debug', 'info', 'log', 'error'] as const) {
    // The first two arguments are dropped, so an entry starts with the message, just as the
    // service handed it to its logger.
    vi.spyOn(console, level).mockImplementation((_level, _colour, ...parts) => void logged.push(parts));
  }
  // `updateExchange` logs with `trace`, so a higher threshold would keep 'Updating' out of
  // `logged`.
  provideApp({ provide: LOG_LEVEL, useValue: 'trace' });
});
afterEach(() => {
  leave();
  vi.restoreAllMocks();
});

/**
 * A function, because `inject` may only run after `provideApp` has set up the test's injector.
 */
const exchanges = () => TestBed.inject(ExchangesService);

it('opens an account, keeps its secrets out of the log, and removes it', async () => {
  await signIn();
  const created = await firstValueFrom(exchanges().createExchange());
  await expect.poll(() => exchanges().exchangesList()).toMatchObject([{ _id: created._id }]);

  const changes = { which: 'binance', apiKey: 'my-key', secret: 'my-secret' };
  const updated = await firstValueFrom(exchanges().updateExchange(created._id, changes));
  expect(updated).toMatchObject({ which: 'binance', connected: true });
  expect(await firstValueFrom(exchanges().exchange$)).toEqual(updated);
  expect(logged).toContainEqual(['Updating', created._id, Object.keys(changes)]);
  // The whole log is turned into text, so that a secret nested in a logged object is found too.
  expect(JSON.stringify(logged)).not.toMatch(/my-key|my-secret/);
  await expect.poll(() => exchanges().exchangesList()).toMatchObject([{ connected: true }]);

  await firstValueFrom(exchanges().deleteExchange(created._id));
  await expect.poll(() => exchanges().exchangesList()).toEqual([]);
  expect(await exchanges().getExchangeByIdDirect(created._id)).toBeNull();
});

it('builds each change of an account on the one before, also when its answer was lost', async () => {
  await signIn();
  const { _id } = await firstValueFrom(exchanges().createExchange());
  await firstValueFrom(exchanges().updateExchange(_id, { which: 'binance' }));
  // Each call appends to the blacklist it is given, so a change built on an outdated account shows
  // up as a missing entry: the second would give TRX alone.
  const ban = (left: string) =>
    exchanges().changeExchange(_id, ({ blacklist = [] }) => ({
      blacklist: [...blacklist, { left, right: 'USDT' }],
    }));
  const banned = (account: ExchangeAccount) => account.blacklist?.map(({ left }) => left);

  // The first change is written, but the connection breaks before the answer is there.
  const { fetch } = globalThis;
  // Only the first request is treated like this. DOGE is stored by then, so simply appending once
  // more would list it twice.
  vi.spyOn(globalThis, 'fetch').mockImplementationOnce(async (...request) => {
    await fetch(...request);
    throw new TypeError('Failed to fetch');
  });
  // All four start without waiting for each other. The empty change has to resolve with the
  // account as its predecessors left it.
  const changes = [ban('DOGE'), ban('TRX'), exchanges().changeExchange(_id, () => ({})), ban('SHIB')];
  expect((await Promise.all(changes)).map(banned)).toEqual([
    ['DOGE'],
    ['DOGE', 'TRX'],
    ['DOGE', 'TRX'],
    ['DOGE', 'TRX', 'SHIB'],
  ]);
});

it('gives what an exchange trades in alphabetical order, and nothing for one that nobody knows', async () => {
  await signIn();
  const { bases$, quotes$, pairs$ } = exchanges();
  const parts = () => firstValueFrom(combineLatest([bases$, quotes$, pairs$]));
  // Null means that no exchange has been asked for yet; undefined, further down, means that the
  // one asked for is unknown.
  expect(await parts()).toEqual([null, null, null]);
  await exchanges().getMarketsBasesAndQuotes('binance');
  const [, quotes, pairs] = await parts();
  expect(quotes).toEqual(['BNB', 'BRL', 'BTC', 'ETH', 'EUR', 'FDUSD', 'TRY', 'USDC', 'USDT']);
  expect(pairs).toHaveProperty('BTC/USDT');
  await exchanges().getMarketsBasesAndQuotes('nowhere');
  expect(await parts()).toEqual([undefined, undefined, undefined]);
});

it('takes a failed search for an empty one, and says so in the log', async () => {
  await signIn();
  expect(await firstValueFrom(exchanges().searchExchangesWithQuery({ $where: 'x' }))).toEqual([]);
  expect(logged.at(-1)).toEqual(['Error while searching exchanges', expect.objectContaining({ code: 400 })]);
});
