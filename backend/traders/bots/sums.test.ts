/*
 * Checks the running sums of closed trades through two figures drawn from them: the deepest fall,
 * against a calculation from the single results, and the profits of the last days.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { deepestFall as fallOf, resultsInTurn } from '../../../src/records/ratios.ts';
import type { LedgerTrade } from './ledger.ts';
import { dailyOf, type Books } from './report.ts';
import { deepestFall, sumsOf } from './sums.ts';

it.each([
  ['falls that get deeper', [50, -20, 60, -30, 10, 40, -90, 200, -95]],
  ['one that is deeper for a small capital only', [-60, 500, -80]],
  ['losses from the start, that all go on', [-10, 5, -20, 5, -30]],
  ['gains alone', [1, 2, 3]],
])('knows the deepest fall for any capital: %s', (_, profits) => {
  // Each third trade ends at the same moment as the one before.
  const closed = profits.map((profit, index) => {
    // Gives 1000, 2000, 2000, 4000, 5000, 5000 and so on. None is 0, which `ended` starts with and
    // which would pass for the same moment.
    const close_timestamp = 1000 * (index + Number(index % 3 !== 2));
    return { pair: 'BTC/USDT', strategyId: 'a', close_timestamp, close_profit_abs: profit } as LedgerTrade;
  });
  const results = resultsInTurn(
    closed,
    (trade) => trade.close_timestamp,
    (trade) => trade.close_profit_abs,
  );
  // In the second case, 500 and -80 count as one step, so the fall is 60: 3 times a capital of 20,
  // but 0.6 of 100.
  for (const capital of [20, 100, 10_000])
    expect(deepestFall(sumsOf(closed).strategies['a']!, capital)).toBeCloseTo(fallOf(capital, results).ratio);
});

it('tells what the last days have brought, also beside trades that a clock has dated a year ahead', () => {
  const now = Date.parse('2026-12-25T12:00Z');
  // `addTo` drops old quarters by `Date.now()` too, so the trade of 2027 moves the limit no
  // further than nine days before this noon.
  vi.useFakeTimers({ toFake: ['Date'], now });
  onTestFinished(() => void vi.useRealTimers());
  const times = ['2026-12-10T09:00Z', '2026-12-24T09:00Z', '2026-12-25T09:00Z', '2027-12-25T09:00Z'];
  const closed = times.map((time, index) => {
    const close_timestamp = Date.parse(time);
    return { pair: 'BTC/USDT', strategyId: 'a', close_timestamp, close_profit_abs: index + 1 } as LedgerTrade;
  });
  const books = { stake: 'USDT', fiat: 'USD', capital: 100, sums: sumsOf(closed) } as Books;
  // The profits make 10. Taking off the 4 from 2027 and today's 3 leaves 103 to start with.
  expect(dailyOf(books, now, { days: 3, zone: 'UTC' })).toMatchObject([
    { date: '2026-12-25', abs_profit: 3, trade_count: 1, starting_balance: 103 },
    { date: '2026-12-24', abs_profit: 2, trade_count: 1, starting_balance: 101 },
    { date: '2026-12-23', abs_profit: 0, trade_count: 0, starting_balance: 101 },
  ]);
});
