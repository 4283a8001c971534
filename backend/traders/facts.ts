import { dayOf, startOf } from '../../src/records/calendar.ts';
import type { CopilotTraderState } from '../../src/records/copilot.ts';
import type { Strategy } from '../../src/records/strategy.ts';
import { closedTradesOf, openTradesOf, type Trade } from '../../src/records/trader.ts';
import { counted } from '../core/words.ts';
import type { Period } from '../world/hearing.ts';
import { assess, broughtBy, type Assessment } from './assessment.ts';
import type { StoredTrader } from './bots.ts';

/** What there is to tell of a user's traders: answers.ts puts it into words. */

/** With the strategy that its bot trades by. */
export interface KnownTrader extends StoredTrader {
  follows?: Strategy;
}

/** How a trader stands, and its record. */
export interface Subject extends CopilotTraderState {
  name: string;
  record: KnownTrader;
}

export interface Facts {
  now: Assessment;
  /** By whose clock its user counts days. */
  zone: string;
  traders: readonly Subject[];
}

export function factsOf(traders: readonly KnownTrader[], zone = 'UTC'): Facts {
  const now = assess(traders);
  const records = new Map(traders.map((record) => [record._id, record]));
  const subjectOf = (state: CopilotTraderState): Subject => {
    return { ...state, name: state.traderName, record: records.get(state.traderId)! };
  };
  return { now, zone, traders: now.traders.map(subjectOf) };
}

export interface Deal {
  trader: Subject;
  trade: Trade;
}

export function dealsOf(trader: Subject): Deal[] {
  const { record } = trader;
  return [...openTradesOf(record), ...closedTradesOf(record)].map((trade) => ({ trader, trade }));
}

/** Since when all closed trades of a trader are listed; 0 where none are missing. */
export function listedSince({ record, winLoss }: Subject): number {
  const ends = closedTradesOf(record).map(({ close_timestamp = 0 }) => close_timestamp);
  return ends.length < winLoss.totalTrades ? Math.min(...ends) : 0;
}

/** What trades have brought within a time, in US dollars. What was sold at midnight belongs to the new day. */
export function resultOf(deals: readonly Deal[], { from = 0, to = Date.now() }: Partial<Period> = {}) {
  const broughtAt =
    (time: number) =>
    (sum: number, { trade, trader }: Deal) =>
      sum + broughtBy(trade, trader.record, time);
  const sold = deals.filter(({ trade: { close_timestamp: end = 0 } }) => end >= from && end < to);
  return {
    /** What was sold, and how the worth of what was open has changed. */
    total: deals.reduce(broughtAt(to - 1), 0) - deals.reduce(broughtAt(from - 1), 0),
    /** What was sold alone. */
    closed: sold.reduce(broughtAt(to), 0),
    count: sold.length,
    wins: sold.filter(({ trade }) => trade.profit_fiat! > 0).length,
  };
}

const DATE = new Intl.DateTimeFormat('en-US', { dateStyle: 'long', timeZone: 'UTC' });

export function dateOf(time: number, zone: string): string {
  return DATE.format(Date.parse(dayOf(time, zone)));
}

/** How an answer calls the time of which it is. */
export function timeOf({ from = 0, to = 0, days }: Partial<Period> = {}, zone: string): string {
  if (!from) return 'since they began';
  const [first, last] = [dayOf(from, zone), dayOf(to - 1, zone)];
  if (days && from !== startOf(first, zone)) {
    const minutes = Math.round(24 * 60 * days);
    if (minutes > 24 * 60) return `over the last ${counted(Math.round(days), 'day')}`;
    return `over the last ${minutes % 60 ? counted(minutes, 'minute') : counted(minutes / 60, 'hour')}`;
  }
  if (days) return first === last ? 'since midnight' : `since ${dateOf(from, zone)}`;
  return `on ${DATE.formatRange(Date.parse(first), Date.parse(last))}`;
}
