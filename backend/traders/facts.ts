import { dayOf, startOf } from '../../src/records/calendar.ts';
import type { Strategy } from '../../src/records/strategy.ts';
import { closedTradesOf, openTradesOf } from '../../src/records/trader.ts';
import { counted } from '../core/words.ts';
import type { Period } from '../world/hearing.ts';
import { assess, broughtBy, type Assessment } from './assessment.ts';
import type { StoredTrader } from './bots.ts';

/** What there is to tell of a user's traders: answers.ts puts it into words. */

/** With the strategy that its bot trades by. */
export interface KnownTrader extends StoredTrader {
  follows?: Strategy;
}

/** One trade, as answers tell of it. */
export interface Deal {
  traderId: string;
  pair: string;
  bought: number;
  /** Missing while it is open. */
  sold?: number | undefined;
  /** Why it was sold, as the engine calls it. */
  reason?: string | undefined;
  /** What it had brought at a time, in US dollars. */
  broughtAt: (time: number) => number;
}

export interface Facts {
  now: Assessment;
  /** By whose clock its user counts days. */
  zone: string;
  /** Since when all trades of a trader are known, where that isn't since it began. */
  knownSince: ReadonlyMap<string, number>;
  /** By their ids. */
  traders: ReadonlyMap<string, KnownTrader>;
  deals: readonly Deal[];
}

export function factsOf(traders: readonly KnownTrader[], zone = 'UTC'): Facts {
  const knownSince = traders.flatMap((trader): [string, number][] => {
    const closed = closedTradesOf(trader).map(({ close_timestamp = 0 }) => close_timestamp);
    const isWhole = closed.length >= (trader.performance?.closed_trade_count ?? 0);
    return isWhole ? [] : [[trader._id, Math.min(...closed)]];
  });
  return {
    now: assess(traders),
    zone,
    knownSince: new Map(knownSince),
    traders: new Map(traders.map((trader) => [trader._id, trader])),
    deals: traders.flatMap((trader) =>
      [...openTradesOf(trader), ...closedTradesOf(trader)].map((trade) => ({
        traderId: trader._id,
        pair: trade.pair,
        bought: trade.open_timestamp,
        sold: trade.close_timestamp,
        reason: trade.exit_reason,
        broughtAt: (time) => broughtBy(trade, trader, time),
      })),
    ),
  };
}

/** In US dollars. */
export interface Result {
  /** What was sold, and how the worth of what was open has changed. */
  total: number;
  /** What was sold alone, and what of it was lost. */
  closed: number;
  lost: number;
  count: number;
  wins: number;
}

/** What trades have brought within a time. What was sold at midnight belongs to the new day. */
export function resultOf(deals: readonly Deal[], { from = 0, to = Date.now() }: Partial<Period>): Result {
  const sumOf = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0);
  const ended = deals.filter(({ sold = Infinity }) => sold >= from && sold < to);
  const profits = ended.map(({ sold, broughtAt }) => broughtAt(sold!));
  return {
    total: sumOf(deals.map(({ broughtAt }) => broughtAt(to - 1) - broughtAt(from - 1))),
    closed: sumOf(profits),
    lost: sumOf(profits.filter((profit) => profit < 0)),
    count: ended.length,
    wins: profits.filter((profit) => profit > 0).length,
  };
}

const DATE = new Intl.DateTimeFormat('en-US', { dateStyle: 'long', timeZone: 'UTC' });

/** How an answer calls the time of which it is. */
export function timeOf({ from = 0, to = 0, days }: Partial<Period>, zone: string): string {
  if (!from) return 'since they began';
  const [first, last] = [dayOf(from, zone), dayOf(to - 1, zone)];
  if (days && from !== startOf(first, zone)) {
    const minutes = Math.round(24 * 60 * days);
    if (minutes > 24 * 60) return `over the last ${counted(Math.round(days), 'day')}`;
    return `over the last ${minutes % 60 ? counted(minutes, 'minute') : counted(minutes / 60, 'hour')}`;
  }
  if (days) return first === last ? 'since midnight' : `since ${DATE.format(Date.parse(first))}`;
  return `on ${DATE.formatRange(Date.parse(first), Date.parse(last))}`;
}
