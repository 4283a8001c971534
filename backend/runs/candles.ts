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

/**
 * The candles of an account that a run works with. Long candles are made of short ones, and prices in one
 * currency tell those in another; where only longer candles than asked for are stored, they have to do.
 */
export function storedCandles(
  { name, whitelist, downloaded }: ExchangeAccount,
  wish: TimeRange & { timeframe: string; currency: string },
): TimeRange & { timeframe: string; pairs: string[] } {
  const { timeframe, currency } = wish;
  const stored = Object.entries(downloaded?.pairs ?? {})
    .map(([key, ranges]) => ({ key, ranges: ranges.filter((range) => overlap(range, wish) > 0) }))
    .filter(({ ranges }) => ranges.length)
    .sort((a, b) => TIMEFRAMES[a.key] - TIMEFRAMES[b.key]);
  const best = stored.findLast(({ key }) => TIMEFRAMES[key] <= TIMEFRAMES[timeframe]) ?? stored[0];
  const listed = new Set(whitelist?.map(({ left, right }) => `${left}/${right}`));
  const ranges = preferring(best?.ranges ?? [], [
    ({ key }) => listed.has(key),
    ({ key }) => key.endsWith(`/${currency}`),
  ]);
  const pairs = new Set(ranges.map(({ key }) => `${key.split('/')[0]}/${currency}`));
  pairs.delete(`${currency}/${currency}`);
  if (!pairs.size) {
    const days = [wish.from, wish.to - 1].map((time) => new Date(time).toISOString().slice(0, 10));
    throw new RunError(
      `${name ?? 'The exchange account'} has no candles for ${days.join(' to ')}. ` +
        'Download them on its page, or choose another time range.',
    );
  }
  return {
    timeframe: TIMEFRAMES[best.key] <= TIMEFRAMES[timeframe] ? timeframe : best.key,
    pairs: [...pairs],
    from: Math.max(wish.from, Math.min(...ranges.map(({ from }) => Date.parse(from)))),
    to: Math.min(wish.to, Math.max(...ranges.map(({ to }) => Date.parse(to)))),
  };
}

/** Narrows a list down by each wish that anything in it fulfils. */
export function preferring<T>(list: T[], wishes: ((item: T) => boolean)[]): T[] {
  return wishes.reduce((left, wish) => (left.some(wish) ? left.filter(wish) : left), list);
}
