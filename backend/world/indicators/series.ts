import type { Candle } from '../market.ts';

/** One number for each candle; NaN stands where a figure needs more candles than there are yet. */
export type Series = Float64Array;

const COLUMNS = ['open', 'high', 'low', 'close', 'volume'] as const;
export type Candles = Record<(typeof COLUMNS)[number], Series>;

export function columns(candles: readonly Candle[]): Candles {
  return Object.fromEntries(
    COLUMNS.map((name) => [name, each(candles.length, (index) => candles[index][name])]),
  ) as Candles;
}

export function each(length: number, valueAt: (index: number) => number): Series {
  const result = new Float64Array(length);
  for (let index = 0; index < length; index++) result[index] = valueAt(index);
  return result;
}

export function combine(a: Series, b: Series, join: (a: number, b: number) => number): Series {
  return each(a.length, (index) => join(a[index], b[index]));
}

export const add = (a: Series, b: Series): Series => combine(a, b, (x, y) => x + y);
export const subtract = (a: Series, b: Series): Series => combine(a, b, (x, y) => x - y);
export const multiply = (a: Series, b: Series): Series => combine(a, b, (x, y) => x * y);
export const scale = (a: Series, factor: number): Series => each(a.length, (index) => a[index] * factor);

/** Without a divisor there is nothing to compare with, which counts as `none`. */
export function divide(a: Series, b: Series, none = 0): Series {
  return combine(a, b, (x, y) => (y === 0 ? none : x / y));
}

/** The value some candles earlier. */
export function earlier(series: Series, places: number): Series {
  return each(series.length, (index) => (index < places ? NaN : series[index - places]));
}

export function change(series: Series, places = 1): Series {
  return subtract(series, earlier(series, places));
}

export function percentChange(series: Series, places = 1): Series {
  return scale(divide(change(series, places), earlier(series, places)), 100);
}

/** Adds up from the first candle on. */
export function running(series: Series): Series {
  let total = 0;
  return each(series.length, (index) => (total += series[index] || 0));
}

/** Hands the first and the last index of each full window to the function. */
function windowed(series: Series, length: number, figure: (first: number, last: number) => number): Series {
  const start = firstValue(series);
  return each(series.length, (index) =>
    index - start + 1 < length ? NaN : figure(index - length + 1, index),
  );
}

export function sum(series: Series, length: number): Series {
  const start = firstValue(series);
  let total = 0;
  return each(series.length, (index) => {
    if (index < start) return NaN;
    total += series[index];
    if (index - start >= length) total -= series[index - length];
    return index - start + 1 < length ? NaN : total;
  });
}

export const sma = (series: Series, length: number): Series => scale(sum(series, length), 1 / length);

/** Begins with the plain average of the first window. */
function smoothed(series: Series, length: number, weight: number): Series {
  const last = firstValue(series) + length - 1;
  let value = 0;
  return each(series.length, (index) => {
    if (index <= last) value += (series[index] || 0) / length;
    else value += (series[index] - value) * weight;
    return index < last ? NaN : value;
  });
}

export const ema = (series: Series, length: number): Series => smoothed(series, length, 2 / (length + 1));
/** Wilder's average, which RSI, ATR and ADX are made with. */
export const wilder = (series: Series, length: number): Series => smoothed(series, length, 1 / length);

export function wma(series: Series, length: number): Series {
  const weights = (length * (length + 1)) / 2;
  return windowed(series, length, (first, last) => {
    let total = 0;
    for (let index = first; index <= last; index++) total += series[index] * (index - first + 1);
    return total / weights;
  });
}

export function deviation(series: Series, length: number): Series {
  const means = sma(series, length);
  return windowed(series, length, (first, last) => {
    const mean = means[last];
    let squares = 0;
    for (let index = first; index <= last; index++) {
      const away = series[index] - mean;
      squares += away * away;
    }
    return Math.sqrt(squares / length);
  });
}

/** The mean distance from the mean. */
export function meanDeviation(series: Series, length: number): Series {
  return windowed(series, length, (first, last) => {
    let mean = 0;
    for (let index = first; index <= last; index++) mean += series[index] / length;
    let distance = 0;
    for (let index = first; index <= last; index++) distance += Math.abs(series[index] - mean);
    return distance / length;
  });
}

export function highest(series: Series, length: number): Series {
  return windowed(series, length, (first, last) => {
    let value = -Infinity;
    for (let index = first; index <= last; index++) value = Math.max(value, series[index]);
    return value;
  });
}

export const lowest = (series: Series, length: number): Series =>
  scale(highest(scale(series, -1), length), -1);

/** The straight line that fits a window best: its value at the last candle, and its rise from candle to candle. */
export function regression(series: Series, length: number): { end: Series; slope: Series } {
  const middle = (length - 1) / 2;
  const spread = (length * (length * length - 1)) / 12;
  const slope = windowed(series, length, (first, last) => {
    let total = 0;
    for (let index = first; index <= last; index++) total += (index - first - middle) * series[index];
    return spread ? total / spread : 0;
  });
  return { slope, end: combine(sma(series, length), slope, (mean, rise) => mean + rise * middle) };
}

export const middleOf = (a: Series, b: Series): Series => combine(a, b, (x, y) => (x + y) / 2);

export const typicalPrice = ({ high, low, close }: Candles): Series =>
  scale(add(add(high, low), close), 1 / 3);

/** The range of a candle, with the gap to the one before; the first candle has none before it. */
export function trueRange({ high, low, close }: Candles): Series {
  return each(close.length, (index) => {
    if (!index) return NaN;
    const before = close[index - 1];
    return Math.max(high[index], before) - Math.min(low[index], before);
  });
}

export const atr = (candles: Candles, length: number): Series => wilder(trueRange(candles), length);

/** Where a value stands between the lowest and the highest of the window, in percent. */
export function position(value: Series, high: Series, low: Series, length: number): Series {
  const [top, bottom] = [highest(high, length), lowest(low, length)];
  return scale(divide(subtract(value, bottom), subtract(top, bottom), 0.5), 100);
}

function firstValue(series: Series): number {
  let index = 0;
  while (index < series.length && Number.isNaN(series[index])) index++;
  return index;
}
