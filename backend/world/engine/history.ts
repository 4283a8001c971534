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

/** The candles that are asked for, never others. */
export function readHistory({ pairs, timeframe, warmUp, from, to }: HistoryRequest): History {
  const step = TIMEFRAMES[timeframe];
  const start = Math.ceil(from / step) * step - warmUp * step;
  // Only candles that have closed within the range.
  const read = (pair: string) => columns(candles(pair, timeframe, start, to - step + 1));
  const byPair = pairs.map((pair) => [pair, read(pair)] as const);
  return { timeframe, start, step, warmUp, pairs: new Map(byPair) };
}
