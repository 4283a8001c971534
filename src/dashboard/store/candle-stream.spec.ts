/*
 * Checks how CandleStream recovers from failing reads, against a scripted back end and a fake
 * clock. Each test hands over its answers in order, follows one market, then moves the clock and
 * fires events by hand. It compares the number of reads, the candles held and whether the stream
 * is still opening.
 */
import { TestBed } from '@angular/core/testing';
import { fromEventPattern } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import type { Candle } from '../dashboard.record';
import { CandleStream } from './candle-stream';

const candle = (time: number, close = time) => ({ time, close }) as Candle;
const key = { exchange: 'binance', pair: 'BTC/USDT', timeframe: '4h' };

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

/** Follows a market whose reads end as told, one after the other. */
function follow(...answers: (Candle[] | { code: number })[]) {
  const listeners = new Map<string, (candle?: Candle) => void>();
  const find = vi.fn(async () => {
    // Each read uses up one answer; a read past the last gets undefined and so fails too, without
    // a code.
    const answer = answers.shift()!;
    if (!Array.isArray(answer)) throw Object.assign(new Error('Not now'), answer);
    return answer;
  });
  const service = {
    find,
    create: async () => key,
    on: (event: string, listener: () => void) => listeners.set(event, listener),
  };
  const watchReconnection = () => fromEventPattern((tell) => listeners.set('reconnect', tell));
  const queries = { isBrowser: true, service: () => service, watchReconnection };
  TestBed.configureTestingModule({ providers: [{ provide: QueryService, useValue: queries }] });
  const stream = TestBed.inject(CandleStream);
  void stream.follow(key);
  const times = () => stream.candles().map(({ time }) => time);
  return { stream, find, times, tell: (event: string, of?: Candle) => listeners.get(event)!(of) };
}

it('reads candles again until there are some, and never shows a single live one for all of them', async () => {
  const { stream, find, times, tell } = follow({ code: 500 }, { code: 500 }, [candle(1), candle(2)]);
  // Reads fall at 0 and 3000 ms, then the pause doubles to 6000 and the third is due at 9000: two
  // by now, three after the next step.
  await vi.advanceTimersByTimeAsync(5000);
  tell('candle', candle(2));
  expect([find.mock.calls.length, times(), stream.isOpening()]).toEqual([2, [], true]);
  await vi.advanceTimersByTimeAsync(5000);
  expect([find.mock.calls.length, times(), stream.isOpening()]).toEqual([3, [1, 2], false]);
  await vi.advanceTimersByTimeAsync(600_000);
  expect(find).toHaveBeenCalledTimes(3);
});

it('keeps its candles while they can not be read anew, and live ones that are newer than the answer', async () => {
  const { times, tell } = follow([candle(1), candle(2)], { code: 500 }, [candle(2), candle(3)]);
  await vi.advanceTimersByTimeAsync(0);
  tell('reconnect');
  await vi.advanceTimersByTimeAsync(0);
  tell('candle', candle(4));
  expect(times()).toEqual([1, 2, 4]);
  // The retry's answer ends at 3, so of the held 1, 2 and 4 only 4 is newer and is kept behind it.
  await vi.advanceTimersByTimeAsync(3000);
  expect(times()).toEqual([2, 3, 4]);
});

it('takes it for an answer that a pair is not traded there', async () => {
  const { stream, find } = follow({ code: 400 });
  // Far longer than the longest pause, so a retry would show in the count.
  await vi.advanceTimersByTimeAsync(600_000);
  expect([find.mock.calls.length, stream.candles(), stream.isOpening()]).toEqual([1, [], false]);
});
