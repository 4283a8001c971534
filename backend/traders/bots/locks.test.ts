import { expect, it } from 'vitest';
import type { Protection } from '../../../src/records/strategy.ts';
import { HOUR } from '../../../src/records/time.ts';
import type { LedgerTrade } from './ledger.ts';
import { guardOf, locksAt } from './locks.ts';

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
