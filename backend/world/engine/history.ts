import { columns, type Candles } from '../indicators/series.ts';
import { candles, tradedSince, TIMEFRAMES } from '../market.ts';
import type { TestedStrategy } from './replay.ts';

/** Candles of several pairs on one time axis. */
export interface History {
  timeframe: string;
  /** Start of the first candle and length of each, in milliseconds. */
  start: number;
  step: number;
  /** How many candles stand before the tested range, so that indicators have values when it begins. */
  warmUp: number;
  pairs: ReadonlyMap<string, Candles>;
  /** How many candles after the others those of a pair begin; with them unless said. */
  begins?: ReadonlyMap<string, number>;
  /** At which place among all candles the tested range of a pair begins; behind the warm-up unless said. */
  counts?: ReadonlyMap<string, number>;
}

/** From so many candles on it hardly matters where an indicator began that remembers all of them. */
const SETTLED = 800;

/** How many candles a strategy is given before the first one that counts. */
export function warmUpOf({
  startup_candle_count: own,
}: Pick<TestedStrategy, 'startup_candle_count'>): number {
  return Math.max(SETTLED, Math.min(10 * (Number(own) || 0), 2000));
}

export interface HistoryRequest {
  pairs: readonly string[];
  timeframe: string;
  /** How many candles signals need before they begin. */
  warmUp: number;
  /** The range in milliseconds; it ends before `to`. */
  from: number;
  to: number;
  /** The part of the range for which a pair has candles, where that isn't all of it. */
  stored?: Readonly<Record<string, { from: number; to: number }>> | undefined;
}

/** Gives the candles of a pair that begin from one time (included) to another (excluded). */
export type Reader = (pair: string, timeframe: string, from: number, to: number) => Candles;

export const readCandles: Reader = (...range) => columns(candles(...range));

/** The candles that are asked for, never others. */
export function readHistory(
  { pairs, timeframe, warmUp, from, to, stored = {} }: HistoryRequest,
  read = readCandles,
): History {
  const step = TIMEFRAMES[timeframe];
  const firstFrom = (time: number) => Math.ceil(time / step) * step;
  const start = firstFrom(from) - warmUp * step;
  const placeOf = (time: number) => (time - start) / step;
  const ranges = pairs.map((pair) => {
    const own = stored[pair] ?? { from, to };
    const tested = firstFrom(own.from);
    // Before its first day nobody has traded it.
    const first = Math.max(tested - warmUp * step, firstFrom(tradedSince(pair)));
    return { pair, first, tested, end: own.to - step + 1 }; // only candles that have closed within the range
  });
  return {
    timeframe,
    start,
    step,
    warmUp,
    pairs: new Map(ranges.map(({ pair, first, end }) => [pair, read(pair, timeframe, first, end)])),
    begins: new Map(ranges.map(({ pair, first }) => [pair, placeOf(first)])),
    counts: new Map(ranges.map(({ pair, tested }) => [pair, placeOf(tested)])),
  };
}
