import { DAY, HOUR, MINUTE } from '../../../src/records/time.ts';
import type { Random } from '../../core/random.ts';
import type { Guard } from '../../world/engine/protections.ts';
import { priceOf } from '../../world/market.ts';
import { choosePair, exitReason, happens, type Exits } from './decisions.ts';
import { endOf } from './locks.ts';
import { closeTrade, costOf, openTrade, positionOf, type LedgerTrade, type TradeOrigin } from './ledger.ts';

/** What a bot trades with, and by which rules. */
export interface Desk {
  origin: Omit<TradeOrigin, 'trade_id'>;
  exits: Exits;
  /** Knows what is locked after all that the bot has traded. */
  guard: Guard;
  /** On the whitelist. */
  pairs: readonly string[];
  /** What it began with, in the stake currency. */
  capital: number;
  /** For each trade; without one, every trade gets an even share. */
  stake: number | undefined;
  /** Infinity for no limit. */
  mostOpen: number;
  /** The fraction of the balance that may be traded with. */
  tradable: number;
  fee: number;
}

export type Draft = Omit<LedgerTrade, '_id'> & { _id?: string };

const USUAL_SLOTS = 5;

/** What the next trade would be made with, and whether there is enough left for it. */
export function nextStake(desk: Desk, free: number): { stake: number; affordable: boolean } {
  const budget = desk.capital * desk.tradable;
  const slots = Number.isFinite(desk.mostOpen) ? Math.max(desk.mostOpen, 1) : USUAL_SLOTS;
  const stake = desk.stake ?? Number((budget / slots).toPrecision(6));
  const reserve = desk.capital - budget;
  return { stake, affordable: stake > 0 && stake * (1 + desk.fee) <= free - reserve };
}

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
const MOST_STEPS = 6000;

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

  for (let start = from; start + step <= to; start += step) {
    const time = Math.round(start + step * random.next());
    open = open.filter(({ trade, position }) => {
      const price = priceOf(trade.pair, time);
      position.highest = Math.max(position.highest, price);
      const reason = exitReason(position, price, { exits: desk.exits, time, hours, random });
      if (!reason) return true;
      Object.assign(trade, closeTrade(trade, time, reason));
      desk.guard.afterClosing(endOf(trade));
      free += costOf(trade) + trade.close_profit_abs!;
      changed.add(trade);
      return false;
    });

    if (open.length >= desk.mostOpen || !happens(entriesPerHour(to - time), hours, random)) continue;
    const { stake, affordable } = nextStake(desk, free);
    const taken = new Set(open.map(({ trade }) => trade.pair));
    const pair = choosePair(
      desk.pairs.filter((one) => !taken.has(one) && !desk.guard.isLocked(one, time)),
      time,
      random,
    );
    if (!affordable || !pair) continue;
    const trade = openTrade({ ...desk.origin, trade_id: ++number }, { pair, stake, fee: desk.fee, time });
    free -= costOf(trade);
    changed.add(trade);
    open.push({ trade, position: { openTime: time, openRate: trade.open_rate, highest: trade.open_rate } });
  }
  return [...changed];
}
