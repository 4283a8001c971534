import { totalmem } from 'node:os';
import { daysOf } from '../../src/records/calendar.ts';
import { pairText, type DownloadedRange, type ExchangeAccount } from '../../src/records/exchange.ts';
import { sourceOf } from '../../src/records/time.ts';
import type { Trader } from '../../src/records/trader.ts';
import type { Backend } from '../core/backend.ts';
import { marketOf, upToDate, withCandles } from '../exchanges/exchanges.ts';
import { inBuyingOrder, isWorthBuying, settingsOf } from '../traders/traders.ts';
import { RunError } from '../world/engine/apart.ts';
import { TIMEFRAMES } from '../world/market.ts';

/** In bytes: what a run takes for each candle, with the values of some ten indicators. */
const CANDLE = 120;
/** As many as fit into an eighth of the memory, since runs are not alone; how long one may take, `apart.ts` says. */
const MOST_CANDLES = Math.min(totalmem(), process.constrainedMemory() || Infinity) / 8 / CANDLE;

/** In milliseconds; ends before `to`. */
export interface TimeRange {
  from: number;
  to: number;
}

/** How many candles open and close within a range. */
export function candlesWithin({ from, to }: TimeRange, timeframe: string): number {
  const step = TIMEFRAMES[timeframe];
  return Math.max(0, Math.floor(to / step) - Math.ceil(from / step));
}

/** Refuses, in words for the run's owner, a range without a single whole candle, and more than the engine takes. */
export function refuseAmount(range: TimeRange, timeframe: string, pairs: number): void {
  const each = candlesWithin(range, timeframe);
  if (!each) {
    throw new RunError(
      `Not a single whole candle of ${timeframe} lies in ${inDays(range)}. ` +
        'Please choose a longer time range or a shorter interval.',
    );
  }
  if (each * pairs > MOST_CANDLES) {
    const [wanted, most] = [each * pairs, MOST_CANDLES].map((value) => (value / 1e6).toFixed(1));
    throw new RunError(
      `This run needs ${wanted} million candles of ${timeframe}, and ${most} million are the most. ` +
        'Please choose a shorter time range, fewer pairs or a longer interval.',
    );
  }
}

const inDays = (range: TimeRange) => daysOf(range).join(' to ');

/** The part of the wished time that a stored range covers. */
export function overlap({ from, to }: DownloadedRange, wish: TimeRange): TimeRange {
  return { from: Math.max(Date.parse(from), wish.from), to: Math.min(Date.parse(to), wish.to) };
}

export const lengthOf = ({ from, to }: TimeRange) => Math.max(0, to - from);

/** The candles that a test needs. */
export interface Wish extends TimeRange {
  timeframe: string;
  currency: string;
  /** Whose pairs are tested: those that it would never buy are left out, unless there are no others. */
  trader?: Trader | undefined;
}

/** Whether an account's owner has taken a pair out of all trading, which its tests follow. */
function isExcluded({ blacklist = [] }: ExchangeAccount, pair: string): boolean {
  return blacklist.some((one) => pairText(one) === pair);
}

/**
 * The stored candles that a run can use, by the pairs that it will trade. Long candles are made of short ones, never
 * the other way round, and prices in one currency tell those in another.
 */
export function rangesFor(exchange: ExchangeAccount, wish: Wish): Map<string, DownloadedRange[]> {
  const { currency, trader } = wish;
  const { usable } = usableFor(exchange, wish);
  const listed = new Set(exchange.whitelist?.map(pairText));
  const traded = ({ key }: DownloadedRange) => `${key.split('/')[0]}/${currency}`;
  const ranges = preferring(
    usable.filter((range) => !isExcluded(exchange, traded(range))),
    [
      (range) => listed.has(traded(range)),
      ({ key }) => listed.has(key),
      (range) => !trader || isWorthBuying(traded(range), settingsOf(trader).plugins),
      ({ key }) => key.endsWith(`/${currency}`),
    ],
  );
  const pairs = Map.groupBy(ranges, traded);
  pairs.delete(`${currency}/${currency}`);
  return pairs;
}

/** In which candles an account has what a run on others is made of; empty where it has nothing. */
export const sourceFor = (exchange: ExchangeAccount, wish: Wish) => usableFor(exchange, wish).source;

function usableFor({ downloaded }: ExchangeAccount, wish: Wish) {
  const stored = { ...upToDate(downloaded ?? {}).pairs };
  for (const [key, ranges] of Object.entries(stored)) {
    stored[key] = ranges.filter((range) => lengthOf(overlap(range, wish)) > 0);
  }
  const source = sourceOf(stored, wish.timeframe);
  return { source, usable: stored[source] ?? [] };
}

/**
 * An account with what a run downloads before it begins, so that it leaves out none of the pairs to which the account is
 * limited: its bots trade all of them. Nothing where there are no candles at all, which the run's owner is told.
 */
export function withMissing(exchange: ExchangeAccount, wish: Wish): ExchangeAccount {
  const { source, usable } = usableFor(exchange, wish);
  const known = new Set(usable.map(({ key }) => key));
  const pairs = (exchange.whitelist ?? [])
    .map(pairText)
    .filter((pair) => pair.endsWith(`/${wish.currency}`) && !known.has(pair) && !isExcluded(exchange, pair));
  if (!source || !pairs.length) return exchange;
  const from = Math.min(wish.from, ...usable.map((range) => Date.parse(range.from))); // as much as of the others
  const missing = { pairs, timeframes: [source], from, to: wish.to };
  return { ...exchange, downloaded: withCandles(exchange.downloaded, missing) };
}

/** What a run works with. Refuses, in words for its owner, when that is nothing or too much. */
export function storedCandles(
  exchange: ExchangeAccount,
  wish: Wish,
): TimeRange & { timeframe: string; pairs: string[]; stored: Record<string, TimeRange> } {
  const { timeframe } = wish;
  const pairs = rangesFor(exchange, wish);
  if (!pairs.size) {
    throw new RunError(
      `${exchange.name ?? 'The exchange account'} has no candles of ${timeframe}, nor shorter ones to make them of, for ` +
        `${inDays(wish)}. Download them on its page, or choose another time range.`,
    );
  }
  const longest = (ranges: DownloadedRange[]) =>
    ranges.map((range) => overlap(range, wish)).reduce((a, b) => (lengthOf(b) > lengthOf(a) ? b : a));
  const stored = Object.fromEntries([...pairs].map(([pair, ranges]) => [pair, longest(ranges)]));
  const covered = Object.values(stored);
  const range = {
    from: Math.min(...covered.map(({ from }) => from)),
    to: Math.max(...covered.map(({ to }) => to)),
  };
  refuseAmount(range, timeframe, pairs.size);
  return {
    timeframe,
    pairs: inBuyingOrder([...pairs.keys()], settingsOf(wish.trader ?? {}), exchange),
    stored,
    ...range,
  };
}

/** What to download for an account without candles: the pairs that it is limited to, else the most traded ones. */
export function pairsToStore(
  backend: Backend,
  exchange: ExchangeAccount,
  { currency, most }: { currency: string | undefined; most: number },
): string[] {
  const tested = (pairs: string[]) => pairs.filter((pair) => !isExcluded(exchange, pair));
  const inCurrency = (pairs: string[]) => preferring(pairs, [(pair) => pair.endsWith(`/${currency}`)]);
  const listed = tested((exchange.whitelist ?? []).map(pairText));
  if (listed.length) return inCurrency(listed);
  const traded = Object.keys(marketOf(backend, exchange.which)?.pairs ?? {});
  return inCurrency(tested(traded)).slice(0, most);
}

/** Narrows a list down by each wish that anything in it fulfils. */
function preferring<T>(list: T[], wishes: ((item: T) => boolean)[]): T[] {
  return wishes.reduce((left, wish) => (left.some(wish) ? left.filter(wish) : left), list);
}
