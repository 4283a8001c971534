import { DAY, HOUR, MINUTE } from '../../../src/records/time.ts';
import type { Random } from '../../core/random.ts';
import type { Guard } from '../../world/engine/protections.ts';
import { nextStake, type Purse } from '../../world/engine/stakes.ts';
import { choosePair, endBetween, happens, type Followed } from './decisions.ts';
import { endOf } from './locks.ts';
import { closeTrade, costOf, openTrade, positionOf, type LedgerTrade, type TradeOrigin } from './ledger.ts';

/** What a bot trades with, and by which rules. */
export interface Desk extends Purse {
  origin: Omit<TradeOrigin, 'trade_id'>;
  strategy: Followed;
  /** Whether new trades may begin at all. */
  buys: boolean;
  /** Knows what is locked after all that the bot has traded. */
  guard: Guard;
  /** On the whitelist. */
  pairs: readonly string[];
  /** Infinity for no limit. */
  mostOpen: number;
}

export type Draft = Omit<LedgerTrade, '_id'> & { _id?: string };

/** What is not tied up in trades, in the stake currency. */
export function freeBalance(capital: number, trades: Iterable<Draft>): number {
  let free = capital;
  for (const trade of trades) free += trade.is_open ? -costOf(trade) : trade.close_profit_abs!;
  return free;
}

/** How often a bot finds something to buy; the further back, the less is told. */
export function entriesPerHour(age: number): number {
  return (0.7 + 8 / (0.1 + age / DAY)) / 24;
}

const SHORTEST_STEP = 10 * MINUTE;
const MOST_STEPS = 5000;

/**
 * Trades through a time that has passed, and gives what is new or has changed since. `trades` holds the bot's
 * former ones.
 */
export function tradeThrough(
  desk: Desk,
  trades: readonly LedgerTrade[],
  { from, to, random }: { from: number; to: number; random: Random },
): Draft[] {
  const changed = new Set<Draft>();
  const step = Math.max(SHORTEST_STEP, (to - from) / MOST_STEPS);
  const hours = step / HOUR;
  let free = freeBalance(desk.capital, trades);
  let number = trades.reduce((highest, { trade_id }) => Math.max(highest, trade_id), 0);
  let open = trades
    .filter((trade) => trade.is_open)
    .map((trade) => ({ trade: { ...trade } as Draft, position: positionOf(trade, from) }));

  let looked = from;
  for (let start = from; start + step <= to; start += step) {
    const time = Math.round(start + step * random.next());
    const held = open;
    const ended = open.flatMap((one) => {
      const end = endBetween(one.trade.pair, one.position, desk.strategy, { from: looked, to: time });
      return end ? [{ ...one, end }] : [];
    });
    looked = time;
    for (const { trade, end } of ended.sort((a, b) => a.end.time - b.end.time)) {
      Object.assign(trade, closeTrade(trade, end.time, end.reason));
      desk.guard.afterClosing(endOf(trade));
      free += costOf(trade) + trade.close_profit_abs!;
      changed.add(trade);
    }
    if (ended.length) open = open.filter(({ trade }) => trade.is_open);

    if (!desk.buys || open.length >= desk.mostOpen || !happens(entriesPerHour(to - time), hours, random))
      continue;
    const stake = nextStake(desk, free);
    const taken = new Set(held.map(({ trade }) => trade.pair));
    const pair = choosePair(
      desk.pairs.filter((one) => !taken.has(one) && !desk.guard.isLocked(one, time)),
      desk.strategy,
      { time, random },
    );
    if (!stake || !pair) continue;
    const trade = openTrade({ ...desk.origin, trade_id: ++number }, { pair, stake, fee: desk.fee, time });
    free -= costOf(trade);
    changed.add(trade);
    open.push({ trade, position: positionOf(trade, time) });
  }
  for (const { trade, position } of open) {
    if (trade.max_rate === position.highest) continue;
    trade.max_rate = position.highest;
    changed.add(trade);
  }
  return [...changed];
}
