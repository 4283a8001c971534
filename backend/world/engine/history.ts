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
  /** How many candles after the others those of a pair begin; with them unless said. */
  begins?: ReadonlyMap<string, number>;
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

/** The candles that are asked for, never others. */
export function readHistory({ pairs, timeframe, warmUp, from, to, stored = {} }: HistoryRequest): History {
  const step = TIMEFRAMES[timeframe];
  const startFor = (time: number) => (Math.ceil(time / step) - warmUp) * step;
  const start = startFor(from);
  const read = pairs.map((pair) => {
    const own = stored[pair] ?? { from, to };
    const first = startFor(own.from);
    // Only candles that have closed within the range.
    return {
      pair,
      begins: (first - start) / step,
      candles: columns(candles(pair, timeframe, first, own.to - step + 1)),
    };
  });
  return {
    timeframe,
    start,
    step,
    warmUp,
    pairs: new Map(read.map((one) => [one.pair, one.candles])),
    begins: new Map(read.map((one) => [one.pair, one.begins])),
  };
}
