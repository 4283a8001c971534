/*
 * Feeds closed trades to a guard and reads back what is locked at a given moment. The first test
 * pins down when locks end; the second checks that the trades kept by `stillCounting` lead to the
 * same locks as the whole history.
 */
import { expect, it } from 'vitest';
import type { Protection } from '../../../src/records/strategy.ts';
import { HOUR } from '../../../src/records/time.ts';
import type { LedgerTrade } from './ledger.ts';
import { guardOf, locksAt, stillCounting } from './locks.ts';

/**
 * March, as months count from 0. Midnight starts an hourly candle, so the expected ends are whole
 * hours.
 */
const START = Date.UTC(2026, 2, 1);
const cooldown: Protection = { enabled: true, type: 'coolDownPeriod', stop_duration_candles: 2 };
const stoplossGuard: Protection = {
  enabled: true,
  type: 'stoplossGuard',
  only_per_pair: false,
  trade_limit: 1,
  lookback_period_candles: 24,
  stop_duration_candles: 6,
};

// Ends are rounded up to a full candle. ETH closes at 3.3: two candles of rest give 5.3, so 6, and
// the six of the stop-loss guard give 9.3, so 10. The cooldown of BTC, from 0.5 to 3, is over when
// the test looks at 3.5.
it.each<[string, Protection[], [pair: string, hour: number][]]>([
  ['until the next candle', [], [['ETH/USDT', 4]]],
  ['for a time that ends with a candle', [cooldown], [['ETH/USDT', 6]]],
  ['in all pairs after several stop-losses', [stoplossGuard], [['All pairs', 10], ['ETH/USDT', 4]]],
  ['not at all by what is switched off', [{ ...cooldown, enabled: false }], [['ETH/USDT', 4]]],
])('lets a bot rest %s, as in a backtest', (_, protections, expected) => {
  const trades = [['BTC/USDT', 0.5], ['ETH/USDT', 3.3]].map(([pair, hour]) => ({
    pair, is_open: false, close_timestamp: START + Number(hour) * HOUR,
    exit_reason: 'stop_loss', close_profit: -0.1, close_profit_abs: -10,
  })) as LedgerTrade[];
  const locks = locksAt(guardOf({ protections, interval: '1h' }, trades), START + 3.5 * HOUR);
  expect(locks.map(({ pair, lock_end_timestamp }) => [pair, (lock_end_timestamp - START) / HOUR])).toEqual(expected);
}); // prettier-ignore

it('needs no trades for its locks whose time has passed', () => {
  const protections: Protection[] = [
    { ...stoplossGuard, trade_limit: 19 },
    { ...stoplossGuard, trade_limit: 4, only_per_pair: true, stop_duration_candles: 9 },
    { ...cooldown, type: 'lowProfitPairs', trade_limit: 2, lookback_period_candles: 48, required_profit: -9 },
    { ...cooldown, type: 'maxDrawdown', trade_limit: 3, lookback_period_candles: 12, max_allowed_drawdown: 0.4 },
  ];
  const strategy = { protections, interval: '1h' };
  // In order of closing, as `stillCounting` needs them, 0.7 hours apart. The sine scatters gains
  // and losses the same way in every run.
  const trades = Array.from({ length: 400 }, (_, index) => {
    const close_profit = Math.sin(index * index) / 10;
    return {
      pair: `${'ABCDE'[(index * 7) % 5]}/USDT`, is_open: false, close_timestamp: START + index * 0.7 * HOUR,
      exit_reason: close_profit < 0 ? 'stop_loss' : 'roi', close_profit, close_profit_abs: close_profit,
    };
  }) as LedgerTrade[];
  const reasons = new Set<string>();
  for (let last = 150; last <= 400; last += 10) {
    const closed = trades.slice(0, last);
    const time = closed.at(-1)!.close_timestamp! + 1;
    const few = stillCounting(strategy, closed, time);
    // Fewer than the shortest history, so something has been left out in each round.
    expect(few.length).toBeLessThan(150);
    // Ids are positions in the guard's own list of locks, which differ once old trades are
    // missing.
    const [all, same] = [closed, few].map((ones) =>
      locksAt(guardOf(strategy, ones), time).map(({ id, ...lock }) => lock),
    );
    expect(same).toEqual(all);
    // Without their first number, reasons of one kind fall together. Four kinds must turn up, or
    // the comparison might have seen too little.
    for (const { reason } of all!) reasons.add(reason!.replace(/-?\d[\d.]*/, ''));
  }
  expect(reasons.size).toBe(4);
}); // prettier-ignore
