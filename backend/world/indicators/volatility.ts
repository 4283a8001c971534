import { formula } from './formula.ts';
import {
  add,
  atr,
  deviation,
  divide,
  each,
  earlier,
  ema,
  highest,
  lowest,
  meanDeviation,
  middleOf,
  multiply,
  percentChange,
  position,
  scale,
  sma,
  subtract,
  sum,
  trueRange,
  type Candles,
  type Series,
} from './series.ts';

const bands = { timeperiod: 20, deviations: 2 };
const keltner = { timeperiod: 20, multiplier: 2 };
const chandelier = { timeperiod: 22, multiplier: 3 };

/** The average, moved by so many standard deviations. */
const band = ({ close }: Candles, length: number, deviations: number): Series =>
  add(sma(close, length), scale(deviation(close, length), deviations));

const channel = (candles: Candles, length: number, ranges: number): Series =>
  add(ema(candles.close, length), scale(atr(candles, length), ranges));

/** How much higher a high, or lower a low, counts: by twice the range of its candle, as a part of its price. */
const stretched = ({ high, low }: Candles, from: Series, way: 1 | -1): Series =>
  multiply(
    from,
    divide(subtract(high, low), add(high, low)).map((part) => 1 + way * 4 * part),
  );

export const VOLATILITY = [
  formula({
    alias: 'bbands',
    name: 'Middle Band, Bollinger Bands',
    description:
      'An average between two bands that lie two standard deviations away from it. Prices often come back to the average.',
    inputs: { timeperiod: 20 },
    run: ({ close }, { timeperiod }) => sma(close, timeperiod),
  }),
  formula({
    alias: 'bb_upperband',
    name: 'Upper Band, Bollinger Bands',
    description: 'Two standard deviations above the average. A close beyond it is unusually high.',
    inputs: bands,
    run: (candles, { timeperiod, deviations }) => band(candles, timeperiod, deviations),
  }),
  formula({
    alias: 'bb_lowerband',
    name: 'Lower Band, Bollinger Bands',
    description: 'Two standard deviations below the average. A close beyond it is unusually low.',
    inputs: bands,
    run: (candles, { timeperiod, deviations }) => band(candles, timeperiod, -deviations),
  }),
  formula({
    alias: 'bb_width',
    name: 'Width, Bollinger Bands',
    description:
      'How far the bands lie apart, in percent of the average. Narrow bands often come before a strong move.',
    inputs: bands,
    run: ({ close }, { timeperiod, deviations }) =>
      scale(divide(deviation(close, timeperiod), sma(close, timeperiod)), 200 * deviations),
  }),
  formula({
    alias: 'bb_percent',
    name: '%B, Bollinger Bands',
    description: 'Where the price stands between the bands: 0 at the lower one, 100 at the upper one.',
    inputs: bands,
    run: (candles, { timeperiod, deviations }) => {
      const [low, high] = [band(candles, timeperiod, -deviations), band(candles, timeperiod, deviations)];
      return scale(divide(subtract(candles.close, low), subtract(high, low), 0.5), 100);
    },
  }),
  formula({
    alias: 'kc_upperband',
    name: 'Upper Line, Keltner Channel',
    description: 'The average plus twice the usual range of a candle. Trends that close above it are strong.',
    inputs: keltner,
    run: (candles, { timeperiod, multiplier }) => channel(candles, timeperiod, multiplier),
  }),
  formula({
    alias: 'kc_lowerband',
    name: 'Lower Line, Keltner Channel',
    description: 'The average minus twice the usual range of a candle.',
    inputs: keltner,
    run: (candles, { timeperiod, multiplier }) => channel(candles, timeperiod, -multiplier),
  }),
  formula({
    alias: 'accb_upperband',
    name: 'Upper Line, Acceleration Bands',
    description:
      'The average of the highs, each raised by twice the range of its candle. A trend that closes above it gains pace.',
    inputs: { timeperiod: 20 },
    run: (candles, { timeperiod }) => sma(stretched(candles, candles.high, 1), timeperiod),
  }),
  formula({
    alias: 'accb_lowerband',
    name: 'Lower Line, Acceleration Bands',
    description:
      'The average of the lows, each lowered by twice the range of its candle. A fall that closes below it gains pace.',
    inputs: { timeperiod: 20 },
    run: (candles, { timeperiod }) => sma(stretched(candles, candles.low, -1), timeperiod),
  }),
  formula({
    alias: 'dc_upperband',
    name: 'Upper Line, Donchian Channel',
    description: 'The highest price of the period before the current candle. A close above it is a breakout.',
    inputs: { timeperiod: 20 },
    run: ({ high }, { timeperiod }) => earlier(highest(high, timeperiod), 1),
  }),
  formula({
    alias: 'dc_middleband',
    name: 'Middle Line, Donchian Channel',
    description: 'Halfway between the highest and the lowest price of the period before the current candle.',
    inputs: { timeperiod: 20 },
    run: ({ high, low }, { timeperiod }) =>
      earlier(middleOf(highest(high, timeperiod), lowest(low, timeperiod)), 1),
  }),
  formula({
    alias: 'dc_lowerband',
    name: 'Lower Line, Donchian Channel',
    description: 'The lowest price of the period before the current candle. A close below it is a breakdown.',
    inputs: { timeperiod: 20 },
    run: ({ low }, { timeperiod }) => earlier(lowest(low, timeperiod), 1),
  }),
  formula({
    alias: 'atr',
    name: 'ATR',
    description:
      'Average True Range. The usual range of a candle with its gap, in the currency of the price. It measures how restless a market is.',
    inputs: { timeperiod: 14 },
    run: (candles, { timeperiod }) => atr(candles, timeperiod),
  }),
  formula({
    alias: 'natr',
    name: 'NATR',
    description:
      'Normalized Average True Range. The usual range of a candle in percent of the price, so that coins can be compared.',
    inputs: { timeperiod: 14 },
    run: (candles, { timeperiod }) => scale(divide(atr(candles, timeperiod), candles.close), 100),
  }),
  formula({
    alias: 'trange',
    name: 'True Range',
    description: 'The range of the current candle, with the gap to the one before.',
    run: trueRange,
  }),
  formula({
    alias: 'chandelier_long',
    name: 'Long, Chandelier Exit',
    description:
      'Hangs three usual ranges below the highest price of the period. Long trades end when the price falls below it.',
    inputs: chandelier,
    run: (candles, { timeperiod, multiplier }) =>
      subtract(highest(candles.high, timeperiod), scale(atr(candles, timeperiod), multiplier)),
  }),
  formula({
    alias: 'chandelier_short',
    name: 'Short, Chandelier Exit',
    description:
      'Stands three usual ranges above the lowest price of the period. Short trades end when the price rises above it.',
    inputs: chandelier,
    run: (candles, { timeperiod, multiplier }) =>
      add(lowest(candles.low, timeperiod), scale(atr(candles, timeperiod), multiplier)),
  }),
  formula({
    alias: 'chop',
    name: 'Choppiness Index',
    description: 'Above 60 a market moves sideways, below 40 it follows a trend, whichever way.',
    inputs: { timeperiod: 14 },
    run: (candles, { timeperiod }) => {
      const span = subtract(highest(candles.high, timeperiod), lowest(candles.low, timeperiod));
      const way = divide(sum(trueRange(candles), timeperiod), span, timeperiod);
      return way.map((ratio) => (100 * Math.log10(ratio)) / Math.log10(Math.max(2, timeperiod)));
    },
  }),
  formula({
    alias: 'massi',
    name: 'Mass Index',
    description:
      'Rises while candles get longer. Above 27 and back below 26.5 it announces that a trend may turn.',
    inputs: { timeperiod: 25, smoothing: 9 },
    run: ({ high, low }, { timeperiod, smoothing }) => {
      const range = ema(subtract(high, low), smoothing);
      return sum(divide(range, ema(range, smoothing), 1), timeperiod);
    },
  }),
  formula({
    alias: 'stddev',
    name: 'Standard Deviation',
    description: 'How widely the last closing prices lie around their average, in the currency of the price.',
    inputs: { timeperiod: 20 },
    run: ({ close }, { timeperiod }) => deviation(close, timeperiod),
  }),
  formula({
    alias: 'var',
    name: 'Variance',
    description: 'The square of the Standard Deviation: large distances from the average count all the more.',
    inputs: { timeperiod: 5 },
    run: ({ close }, { timeperiod }) => deviation(close, timeperiod).map((value) => value ** 2),
  }),
  formula({
    alias: 'avgdev',
    name: 'Average Deviation',
    description:
      'How far the last closing prices lie from their average, on average: single outliers count less than in the Standard Deviation.',
    inputs: { timeperiod: 14 },
    run: ({ close }, { timeperiod }) => meanDeviation(close, timeperiod),
  }),
  formula({
    alias: 'volatility',
    name: 'Historical Volatility',
    description: 'How much the changes from candle to candle differ, in percent.',
    inputs: { timeperiod: 20 },
    run: ({ close }, { timeperiod }) => deviation(percentChange(close), timeperiod),
  }),
  formula({
    alias: 'ulcer',
    name: 'Ulcer Index',
    description: 'How deep, and for how long, the price stays below its last high. Rises do not count.',
    inputs: { timeperiod: 14 },
    run: ({ close }, { timeperiod }) => {
      const top = highest(close, timeperiod);
      const fall = scale(divide(subtract(close, top), top), 100);
      return sma(multiply(fall, fall), timeperiod).map(Math.sqrt);
    },
  }),
  formula({
    alias: 'zscore',
    name: 'Z-Score',
    description:
      'How many standard deviations the price is away from its average: 0 is usual, beyond 2 or -2 is rare.',
    inputs: { timeperiod: 20 },
    run: ({ close }, { timeperiod }) =>
      divide(subtract(close, sma(close, timeperiod)), deviation(close, timeperiod)),
  }),
  formula({
    alias: 'price_position',
    name: 'Position in Range',
    description:
      'Where the close stands between the lowest and the highest price of a longer period, from 0 to 100.',
    inputs: { timeperiod: 100 },
    run: ({ close, high, low }, { timeperiod }) => position(close, high, low, timeperiod),
  }),
  formula({
    alias: 'candle_body',
    name: 'Candle Body',
    description: 'From open to close in percent: positive for a rising candle, negative for a falling one.',
    run: ({ open, close }) => each(close.length, (index) => 100 * (close[index] / open[index] - 1)),
  }),
];
