import { columns, type Candles } from '../indicators/series.ts';
import { candles, TIMEFRAMES } from '../market.ts';

/** Candles of several pairs on one time axis. */
export interface History {
  timeframe: string;
  /** Start of the first candle and length of each, in milliseconds. */
  start: number;
  step: number;
  /** How many candles stand before the tested range, so that indicators have values when it begins. */
  warmUp: number;
  pairs: ReadonlyMap<string, Candles>;
}

export interface HistoryRequest {
  pairs: readonly string[];
  timeframe: string;
  warmUp: number;
  /** Milliseconds; the range ends before `to`. */
  from: number;
  to: number;
}

/** What fits into the memory of a run: two years of five-minute candles for 20 pairs. */
const MOST_CANDLES = 4_300_000;

/** The candles that are asked for, never others. Refuses, in words for the run's owner, what is too much. */

export function readHistory({ pairs, timeframe, warmUp, from, to }: HistoryRequest): History {
  const step = TIMEFRAMES[timeframe];
  const start = Math.ceil(from / step) * step - warmUp * step;
  const count = (pairs.length * (to - start)) / step;
  if (count > MOST_CANDLES) {
    const [wanted, most] = [count, MOST_CANDLES].map((value) => (value / 1e6).toFixed(1));
    throw new RangeError(
      `This run needs ${wanted} million candles of ${timeframe}, and ${most} million are the most. ` +
        'Please choose a shorter time range, fewer pairs or a longer interval.',
    );
  }
  // Only candles that have closed within the range.
  const read = (pair: string) => columns(candles(pair, timeframe, start, to - step + 1));
  const byPair = pairs.map((pair) => [pair, read(pair)] as const);
  return { timeframe, start, step, warmUp, pairs: new Map(byPair) };
}
