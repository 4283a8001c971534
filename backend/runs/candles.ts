import type { DownloadedRange, ExchangeAccount } from '../../src/records/exchange.ts';
import { RunError } from '../world/engine/apart.ts';
import { TIMEFRAMES } from '../world/market.ts';

const DAY = 24 * 60 * 60 * 1000;

/** In milliseconds; ends before `to`. */
export interface TimeRange {
  from: number;
  to: number;
}

/** The days that are meant. They begin where the user's do, give or take half a day. */
export function wholeDays({ start, end }: { start: string; end: string }): TimeRange {
  const day = (time: string) => Math.round(Date.parse(time) / DAY) * DAY;
  return { from: day(start), to: Math.max(day(end), day(start) + DAY) };
}

/** How much of the wished time a stored range covers, in milliseconds. */
export function overlap({ from, to }: DownloadedRange, wish: TimeRange): number {
  return Math.max(0, Math.min(Date.parse(to), wish.to) - Math.max(Date.parse(from), wish.from));
}

interface Wish extends TimeRange {
  timeframe: string;
  currency: string;
}

/**
 * The stored candles that a run can use, by the pairs that it will trade. Long candles are made of short ones, never
 * the other way round, and prices in one currency tell those in another.
 */
export function rangesFor(
  { whitelist, downloaded }: ExchangeAccount,
  wish: Wish,
): Map<string, DownloadedRange[]> {
  const { timeframe, currency } = wish;
  const best = Object.entries(downloaded?.pairs ?? {})
    .map(([key, ranges]) => ({ key, ranges: ranges.filter((range) => overlap(range, wish) > 0) }))
    .filter(({ key, ranges }) => ranges.length && TIMEFRAMES[key] <= TIMEFRAMES[timeframe])
    .sort((a, b) => TIMEFRAMES[b.key] - TIMEFRAMES[a.key])
    .at(0);
  const listed = new Set(whitelist?.map(({ left, right }) => `${left}/${right}`));
  const ranges = preferring(best?.ranges ?? [], [
    ({ key }) => listed.has(key),
    ({ key }) => key.endsWith(`/${currency}`),
  ]);
  const pairs = Map.groupBy(ranges, ({ key }) => `${key.split('/')[0]}/${currency}`);
  pairs.delete(`${currency}/${currency}`);
  return pairs;
}

/** What a run works with. Says what is missing when there is nothing. */
export function storedCandles(
  exchange: ExchangeAccount,
  wish: Wish,
): TimeRange & { timeframe: string; pairs: string[] } {
  const { timeframe } = wish;
  const pairs = rangesFor(exchange, wish);
  if (!pairs.size) {
    const days = [wish.from, wish.to - 1].map((time) => new Date(time).toISOString().slice(0, 10));
    throw new RunError(
      `${exchange.name ?? 'The exchange account'} has no candles of ${timeframe} or shorter for ` +
        `${days.join(' to ')}. Download them on its page, or choose another time range.`,
    );
  }
  const ranges = [...pairs.values()].flat();
  return {
    timeframe,
    pairs: [...pairs.keys()],
    from: Math.max(wish.from, Math.min(...ranges.map(({ from }) => Date.parse(from)))),
    to: Math.min(wish.to, Math.max(...ranges.map(({ to }) => Date.parse(to)))),
  };
}

/** Narrows a list down by each wish that anything in it fulfils. */
export function preferring<T>(list: T[], wishes: ((item: T) => boolean)[]): T[] {
  return wishes.reduce((left, wish) => (left.some(wish) ? left.filter(wish) : left), list);
}
