import { dayOf, plusDays, startOf } from '../../src/records/calendar.ts';
import type { Strategy } from '../../src/records/strategy.ts';
import { DAY } from '../../src/records/time.ts';
import { closedTradesOf, type Trade } from '../../src/records/trader.ts';
import { counted } from '../core/words.ts';
import type { Period } from '../world/hearing.ts';
import { dollarPrice } from '../world/market.ts';
import { assess, type Assessment } from './assessment.ts';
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
  /** When it ended, or began where it is still open. */
  time: number;
  isOpen: boolean;
  /** In US dollars. */
  profit: number;
}

export interface Facts {
  now: Assessment;
  /** How the account stood at another time. */
  at: (time: number) => Assessment;
  /** By whose clock its user counts days. */
  zone: string;
  /** Since when all trades of a trader are known, where that isn't since it began. */
  knownSince: ReadonlyMap<string, number>;
  /** By their ids. */
  traders: ReadonlyMap<string, KnownTrader>;
  /** The newest first. */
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
    at: (time) => assess(traders, time),
    zone,
    knownSince: new Map(knownSince),
    traders: new Map(traders.map((trader) => [trader._id, trader])),
    deals: traders.flatMap(dealsOf).sort((a, b) => b.time - a.time),
  };
}

function dealsOf(trader: StoredTrader): Deal[] {
  const price = dollarPrice(trader.wallet?.symbol ?? 'USD');
  const open = (trader.trades?.open ?? []) as Trade[];
  return [...open, ...closedTradesOf(trader)].map(
    ({ pair, open_timestamp, close_timestamp, profit_fiat = 0 }) => ({
      traderId: trader._id,
      pair,
      time: close_timestamp ?? open_timestamp,
      isOpen: !close_timestamp,
      profit: profit_fiat * price,
    }),
  );
}

/** The time of which an answer is, and how it calls it. */
export interface Span {
  from: number;
  to: number;
  text: string;
}

const DATE = new Intl.DateTimeFormat('en-US', { month: 'long', day: 'numeric', timeZone: 'UTC' });

export function spanOf({ days = Infinity, ago }: Partial<Period> = {}, zone: string): Span {
  const now = Date.now();
  if (ago !== undefined) {
    const day = plusDays(dayOf(now, zone), -ago);
    return {
      from: startOf(day, zone),
      to: startOf(plusDays(day, 1), zone),
      text: ago ? `on ${DATE.format(Date.parse(day))}` : 'since midnight',
    };
  }
  const time = days > 1 ? counted(days, 'day') : counted(Math.round(24 * days), 'hour');
  return Number.isFinite(days)
    ? { from: Math.max(0, now - days * DAY), to: now, text: `over the last ${time}` }
    : { from: 0, to: now, text: 'since they began' };
}
