import { dayOf, startOf } from '../../src/records/calendar.ts';
import type { CopilotTraderState } from '../../src/records/copilot.ts';
import type { Strategy } from '../../src/records/strategy.ts';
import { closedTradesOf, openTradesOf, type Trade } from '../../src/records/trader.ts';
import { counted } from '../core/words.ts';
import type { Period } from '../language/times.ts';
import { assess, broughtBy, type Assessment } from './assessment.ts';
import type { StoredTrader } from './bots/bots.ts';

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
  /** In US dollars: what it has brought so far, and what of that came in within the time that is asked for. */
  whole: number;
  profit: number;
}

export function dealsOf(trader: Subject, { from = 0, to = Date.now() }: Partial<Period> = {}): Deal[] {
  const { record } = trader;
  return [...openTradesOf(record), ...closedTradesOf(record)].map((trade) => {
    const [whole, before, after] = [Date.now(), from - 1, to - 1].map((at) => broughtBy(trade, record, at));
    return { trader, trade, whole: whole!, profit: after! - before! };
  });
}

/** What an answer lacks where a bot has traded so much that its record lists the newest trades only. */
export function gapOf(traders: readonly Subject[], from: number, zone: string): string {
  const known = traders.map(({ record, winLoss }) => {
    const ends = closedTradesOf(record).map(({ close_timestamp = 0 }) => close_timestamp);
    return ends.length < winLoss.totalTrades ? Math.min(...ends) : 0;
  });
  const since = Math.max(...known);
  return since > from
    ? ` (all trades are known since ${DAY_OF_WEEK.format(Date.parse(dayOf(since, zone)))} only)`
    : '';
}

/** What trades have brought within a time, in US dollars. What was sold at midnight belongs to the new day. */
export function resultOf(deals: readonly Deal[], { from = 0, to = Date.now() }: Partial<Period> = {}) {
  const sold = deals.filter(({ trade: { close_timestamp: end = Infinity } }) => end >= from && end < to);
  return {
    /** What was sold, and how the worth of what was open has changed. */
    total: deals.reduce((sum, { profit }) => sum + profit, 0),
    /** What was sold alone. */
    closed: sold.reduce((sum, { whole }) => sum + whole, 0),
    count: sold.length,
    wins: sold.filter(({ whole }) => whole > 0).length,
  };
}

const DATE = new Intl.DateTimeFormat('en-US', { dateStyle: 'long', timeZone: 'UTC' });
const DAY_OF_WEEK = new Intl.DateTimeFormat('en-US', { dateStyle: 'full', timeZone: 'UTC' });

/** How an answer calls the time of which it is. */
export function timeOf({ from = 0, to = 0, days }: Partial<Period> = {}, zone: string): string {
  if (!from) return 'since they began';
  const [first, last] = [dayOf(from, zone), dayOf(to - 1, zone)];
  if (days && from !== startOf(first, zone)) {
    const hours = Number((24 * days).toFixed(1));
    return `over the last ${hours > 24 ? counted(Math.round(days), 'day') : counted(hours, 'hour').replace(/^1 /, '')}`;
  }
  if (days) return first === last ? 'since midnight' : `since ${DAY_OF_WEEK.format(Date.parse(first))}`;
  return `on ${DATE.formatRange(Date.parse(first), Date.parse(last))}`;
}
