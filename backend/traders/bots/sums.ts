import { DAY, MINUTE } from '../../../src/records/time.ts';
import { costOf, type LedgerTrade } from './ledger.ts';

/** What all trades in a pair have brought. */
export interface PairSums {
  profit: number;
  paid: number;
  count: number;
}

/** How profits have added up. */
interface Gains {
  profit: number;
  /** When the last of the trades ended. */
  ended: number;
  falls: Fall[];
}

/** What a strategy has brought. */
export interface StrategySums extends Gains {
  count: number;
  wins: number;
}

/** The highest profit so far, and the lowest after it. */
type Fall = [top: number, low: number];

/** What closed trades have brought together: all figures of a bot come from this, however many trades there were. */
export interface Sums extends Gains {
  count: number;
  wins: number;
  /** By those that have brought a loss. */
  lost: number;
  /** Of the profits in percent, and the best of them. */
  percents: number;
  best: number;
  /** Paid for them, and received, without fees. */
  stakes: number;
  returns: number;
  duration: number;
  /** When the first one began, and the last one. */
  first: number;
  latest: number;
  /** The highest `trade_id`. */
  number: number;
  pairs: Record<string, PairSums>;
  strategies: Record<string, StrategySums>;
  /** What the newest ones have brought in each quarter of an hour: in no zone does a day begin within one. */
  quarters: [start: number, profit: number, count: number][];
}

const QUARTER = 15 * MINUTE;
/** For how long the quarters are kept: daily figures go back a week. */
const RECENT = 9 * DAY;

export function noSums(): Sums {
  const nothing = { count: 0, wins: 0, lost: 0, percents: 0, best: -100, stakes: 0, returns: 0 };
  const times = { duration: 0, first: 0, latest: 0 };
  return { ...nothing, ...noGains(), ...times, number: 0, pairs: {}, strategies: {}, quarters: [] };
}

function noGains(): Gains {
  return { profit: 0, ended: 0, falls: [] };
}

export function sumsOf(closed: Iterable<LedgerTrade>): Sums {
  const sums = noSums();
  for (const trade of closed) addTo(sums, trade);
  return sums;
}

/** Takes the trades in the order of their closing. */
export function addTo(sums: Sums, trade: LedgerTrade): void {
  const { open_timestamp: opened, close_timestamp: closed = opened, close_profit_abs: profit } = trade;
  const percent = 100 * trade.close_profit!;
  const won = profit > 0 ? 1 : 0;
  sums.count++;
  sums.wins += won;
  sums.lost += Math.max(0, -profit);
  gain(sums, profit, closed);
  sums.percents += percent;
  sums.best = Math.max(sums.best, percent);
  sums.stakes += trade.stake_amount;
  sums.returns += trade.amount * trade.close_rate!;
  sums.duration += closed - opened;
  sums.first = Math.min(sums.first || opened, opened);
  sums.latest = Math.max(sums.latest, opened);
  sums.number = Math.max(sums.number, trade.trade_id);

  const pair = (sums.pairs[trade.pair] ??= { profit: 0, paid: 0, count: 0 });
  pair.profit += profit;
  pair.paid += costOf(trade);
  pair.count++;

  const strategy = (sums.strategies[trade.strategyId] ??= { count: 0, wins: 0, ...noGains() });
  strategy.count++;
  strategy.wins += won;
  gain(strategy, profit, closed);

  const start = closed - (closed % QUARTER);
  const { quarters } = sums;
  if (quarters.at(-1)?.[0] !== start) quarters.push([start, 0, 0]);
  const quarter = quarters.at(-1)!;
  quarter[1] += profit;
  quarter[2]++;
  // What a clock that was ahead has dated into the future takes the place of no day that has really been.
  const latest = Math.min(start, Date.now());
  while (quarters[0]![0] < latest - RECENT) quarters.shift();
}

function gain(gains: Gains, profit: number, closed: number): void {
  // Of several that end at the same moment, none was the first.
  if (closed !== gains.ended) follow(gains.falls, gains.profit);
  gains.profit += profit;
  gains.ended = closed;
}

/** Of those that are over, only the ones stay that are deeper than all before them: no other can ever be the deepest. */
function follow(falls: Fall[], profit: number): void {
  const last = falls.at(-1);
  if (last && profit <= last[0]) {
    last[1] = Math.min(last[1], profit);
    return;
  }
  const [deepest, latest] = falls.slice(-2).map(([top, low]) => top - low);
  if (latest !== undefined && latest <= deepest!) falls.pop();
  falls.push([profit, profit]);
}

/** The largest loss since a balance was at its highest, as a fraction of that, for whoever began with that capital. */
export function deepestFall({ falls, profit }: Gains, capital: number): number {
  const all = structuredClone(falls);
  follow(all, profit);
  return all.reduce((deepest, [top, low]) => {
    const highest = capital + top;
    return highest > 0 ? Math.max(deepest, (top - low) / highest) : deepest;
  }, 0);
}
