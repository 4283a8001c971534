import type { Strategy } from '../../../src/records/strategy.ts';
import type { PairLock } from '../../../src/records/trader.ts';
import { Guard, memoryOf } from '../../world/engine/protections.ts';
import { TIMEFRAMES } from '../../world/market.ts';
import type { LedgerTrade } from './ledger.ts';

type Trade = Omit<LedgerTrade, '_id'>;

/** How many trades are looked at, for all protections together: others wait meanwhile. */
const MOST_LOOKS = 50_000;

/** Those of a bot's closed trades that have a say in what is locked from that time on. */
export function stillCounting(
  { protections, interval }: Pick<Strategy, 'protections' | 'interval'>,
  closed: readonly LedgerTrade[],
  time: number,
): LedgerTrade[] {
  const since = time - memoryOf(protections ?? [], TIMEFRAMES[interval]);
  const first = closed.findLastIndex((trade) => trade.close_timestamp! < since) + 1;
  const most = Math.ceil(MOST_LOOKS / (protections?.length || 1));
  return closed.slice(Math.max(first, closed.length - most));
}

/** Watches a bot's trades as a backtest watches its own, by the protections of its strategy. */
export function guardOf(
  { protections, interval }: Pick<Strategy, 'protections' | 'interval'>,
  trades: readonly Trade[],
): Guard {
  const guard = new Guard(protections ?? [], TIMEFRAMES[interval]);
  const closed = trades.filter(({ is_open }) => !is_open);
  for (const trade of closed.sort((a, b) => a.close_timestamp! - b.close_timestamp!))
    guard.afterClosing(endOf(trade));
  return guard;
}

export function endOf({ pair, close_timestamp, exit_reason, close_profit, close_profit_abs }: Trade) {
  return {
    pair,
    closeTime: close_timestamp!,
    reason: exit_reason!,
    profit: close_profit_abs,
    profitRatio: close_profit!,
  };
}

/** What is locked at that time: for each pair the lock that lasts longest. */
export function locksAt({ locks }: Guard, time: number): PairLock[] {
  const active = locks.flatMap(({ pair, from, until, reason }, index): PairLock[] => {
    if (until <= time) return [];
    const [lock_time, lock_end_time] = [from, until].map((end) => new Date(end).toISOString());
    return [{ id: index + 1, pair, lock_time, lock_end_time, lock_end_timestamp: until, reason }];
  });
  return [...new Map(active.map((lock) => [lock.pair, lock])).values()];
}
