import type { Strategy } from '../../../src/records/strategy.ts';
import { exitWithin, type Exit, type Prices } from '../../world/engine/exits.ts';
import { warmUpOf } from '../../world/engine/history.ts';
import type { Stretch } from '../../world/engine/job.ts';
import { followed, type OpenTrade, type Outcome } from '../../world/engine/replay.ts';
import type { Purse } from '../../world/engine/stakes.ts';
import { pricesWithin, TIMEFRAMES } from '../../world/market.ts';
import { endOf } from './locks.ts';
import { closeTrade, costOf, openTrade, positionOf, type LedgerTrade, type TradeOrigin } from './ledger.ts';
import { sumsOf, type Sums } from './sums.ts';

/** What a bot trades with, and by which rules. */
export interface Setup extends Purse {
  origin: Omit<TradeOrigin, 'trade_id'>;
  strategy: Strategy;
  /** Whether new trades may begin at all. */
  buys: boolean;
  /** On the whitelist. */
  pairs: readonly string[];
  byPerformance: boolean;
  /** -1 for no limit. */
  maxOpenTrades: number;
}

/** From when on what has happened counts, and until when. */
interface Span {
  since: number;
  now: number;
}

export type Draft = Omit<LedgerTrade, '_id'> & { _id?: string };

/** When the last candle of a strategy has closed by that time. */
export function lastClose({ interval }: Pick<Strategy, 'interval'>, time: number): number {
  const step = TIMEFRAMES[interval];
  return Math.floor(time / step) * step;
}

/**
 * All that the engine needs to trade on for a bot, from the moment until which it has traded. Of a long past, `sums` stand for
 * those of its trades that have no say any more.
 */
export function stretchOf(
  setup: Setup,
  trades: readonly LedgerTrade[],
  { from, to }: { from: number; to: number },
  sums?: Sums,
): Stretch {
  const { strategy, capital, tradable, stake, shared, fee, buys, pairs, byPerformance, maxOpenTrades } =
    setup;
  const { interval: timeframe } = strategy;
  const open = trades.filter((trade) => trade.is_open);
  const closed = trades
    .filter((trade) => !trade.is_open)
    .sort((a, b) => a.close_timestamp! - b.close_timestamp!);
  const { profit, pairs: earned } = sums ?? sumsOf(closed);
  const held = [...new Set(open.map(({ pair }) => pair))];
  const begun = lastClose(strategy, from);
  const next = begun + TIMEFRAMES[timeframe];
  const restOf = (pair: string): [string, Prices] => [pair, pricesWithin(pair, timeframe, from, next)];
  return {
    strategy: followed(strategy),
    wallet: capital,
    tradable,
    stake,
    shared,
    fee,
    maxOpenTrades,
    byPerformance,
    stacking: false,
    protections: true,
    pairs: buys ? [...new Set([...pairs, ...held])] : held,
    timeframe,
    warmUp: warmUpOf(strategy),
    from: next,
    to,
    standing: {
      free: open.reduce((free, trade) => free - costOf(trade), capital + profit),
      earned: Object.fromEntries(Object.entries(earned).map(([pair, { profit }]) => [pair, profit])),
      open: open.map((trade) => {
        const { pair, amount, _id: id } = trade;
        return { ...positionOf(trade), pair, amount, id };
      }),
      closed: closed.map(endOf),
      buys: buys ? pairs : [],
      rest: Object.fromEntries(from === begun ? [] : held.map(restOf)),
    },
  };
}

/**
 * What is new in the ledger, or has changed there, after a bot has traded on. `trades` holds at least those that were open,
 * and `number` is the highest of all former ones.
 */
export function writtenOf(
  { trades: closed, open }: Outcome,
  { origin, fee }: Setup,
  trades: readonly LedgerTrade[],
  number = 0,
): Draft[] {
  let last = trades.reduce((highest, { trade_id }) => Math.max(highest, trade_id), number);
  const known = new Map(trades.map((trade) => [trade._id, trade]));
  const begun = new Map<object, Draft>();
  const isNew = ({ id }: Pick<OpenTrade, 'id'>) => id === undefined;
  for (const one of [...closed, ...open].filter(isNew).sort((a, b) => a.openTime - b.openTime)) {
    const { pair, amount, openRate: rate, openTime: time } = one;
    const stake = Number((amount * rate).toPrecision(12));
    begun.set(one, openTrade({ ...origin, trade_id: ++last }, { pair, stake, fee, time, rate }));
  }
  const tradeOf = (one: Pick<OpenTrade, 'id'>): Draft => known.get(one.id ?? '') ?? begun.get(one)!;
  return [
    ...closed.map((one): Draft => {
      const trade = tradeOf(one);
      return {
        ...trade,
        ...closeTrade(trade, { time: one.closeTime, rate: one.closeRate, reason: one.reason }),
      };
    }),
    ...open.flatMap((one): Draft[] => {
      const trade = tradeOf(one);
      return isNew(one) || trade.max_rate !== one.highest ? [{ ...trade, max_rate: one.highest }] : [];
    }),
  ];
}

/** The highest price of an open trade so far, also within a candle that is still forming. */
export function highestNow(trade: LedgerTrade, { interval }: Strategy, { since, now }: Span): number {
  const { high } = pricesWithin(trade.pair, interval, Math.max(since, lastClose({ interval }, now)), now);
  return Math.max(positionOf(trade).highest, high);
}

/**
 * How an open trade ends by what its candle has shown since then, while that is still forming. Whether the buy rules
 * hold, which may let a trade run beyond its target, is only looked at when the candle has closed.
 */
export function exitNow(trade: LedgerTrade, strategy: Strategy, { since, now }: Span): Exit | undefined {
  const time = lastClose(strategy, now);
  const prices = pricesWithin(trade.pair, strategy.interval, Math.max(since, time), now);
  return exitWithin(positionOf(trade), prices, strategy, { time, buys: () => true });
}
