/*
 * Measures how far prices spread, and draws bands and stops at distances that grow with that
 * spread. Bands start from an average and exits from an extreme, and both add or subtract a
 * multiple of the deviation or the average range. The remaining formulas put the spread itself
 * into a number, in the currency of the price, in percent, or as an index. Everything is worked
 * out on whole series, without state kept between calls; what the formulas share are the three
 * parameter objects and the helpers for both sides of a band.
 */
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

/**
 * One object for four formulas, so that upper band, lower band, width and %B describe the same
 * bands. The middle band has its own `timeperiod` of 20: if only one of the two changes, it no
 * longer lies in the centre.
 */
const bands = { timeperiod: 20, deviations: 2 };
/**
 * Shared by both lines of the channel, which keeps them equally far from their average.
 */
const keltner = { timeperiod: 20, multiplier: 2 };
/**
 * Shared by the long and the short exit; the period counts for the extreme as well as for the
 * average range.
 */
const chandelier = { timeperiod: 22, multiplier: 3 };

/** The average, moved by so many standard deviations. */
const band = ({ close }: Candles, length: number, deviations: number): Series =>
  add(sma(close, length), scale(deviation(close, length), deviations));

/**
 * The sign of `ranges` picks the side: with an average of 100 and an average range of 2, a
 * multiplier of 2 gives 104 and one of -2 gives 96.
 */
const channel = (candles: Candles, length: number, ranges: number): Series =>
  add(ema(candles.close, length), scale(atr(candles, length), ranges));

/** How much higher a high, or lower a low, counts: by twice the range of its candle, as a part of its price. */
const stretched = ({ high, low }: Candles, from: Series, way: 1 | -1): Series =>
  multiply(
    from,
    divide(subtract(high, low), add(high, low)).map((part) => 1 + way * 4 * part),
  );

/**
 * The two sides of a band come from one helper and differ in a sign: `-deviations`, `-multiplier`,
 * or a `way` of -1. In `stretched` the factor 4 makes up for dividing by high plus low, which is
 * twice the middle price. A candle from 90 to 110 has a part of 20 / 200 = 0.1, so its high is
 * raised by 40 percent to 154 and its low is cut by 40 percent to 54.
 */
export const VOLATILITY = {
  bbands: formula(
    'Middle Band, Bollinger Bands',
    'An average between two bands that lie two standard deviations away from it. Prices often come back to the average.',
    { timeperiod: 20 },
    ({ close }, { timeperiod }) => sma(close, timeperiod),
  ),
  bb_upperband: formula(
    'Upper Band, Bollinger Bands',
    'Two standard deviations above the average. A close beyond it is unusually high.',
    bands,
    (candles, { timeperiod, deviations }) => band(candles, timeperiod, deviations),
  ),
  bb_lowerband: formula(
    'Lower Band, Bollinger Bands',
    'Two standard deviations below the average. A close beyond it is unusually low.',
    bands,
    (candles, { timeperiod, deviations }) => band(candles, timeperiod, -deviations),
  ),
  bb_width: formula(
    'Width, Bollinger Bands',
    'How far the bands lie apart, in percent of the average. Narrow bands often come before a strong move.',
    bands,
    ({ close }, { timeperiod, deviations }) =>
      scale(divide(deviation(close, timeperiod), sma(close, timeperiod)), 200 * deviations),
  ),
  bb_percent: formula(
    '%B, Bollinger Bands',
    'Where the price stands between the bands: 0 at the lower one, 100 at the upper one.',
    bands,
    (candles, { timeperiod, deviations }) => {
      // The distance from the lower band, divided by that between the bands: a close of 105
      // between 90 and 110 gives 15 / 20, so 75. The result is not limited, so a close outside the
      // bands falls below 0 or goes above 100.
      const [low, high] = [band(candles, timeperiod, -deviations), band(candles, timeperiod, deviations)];
      return scale(divide(subtract(candles.close, low), subtract(high, low), 0.5), 100);
    },
  ),
  kc_upperband: formula(
    'Upper Line, Keltner Channel',
    'The average plus twice the usual range of a candle. Trends that close above it are strong.',
    keltner,
    (candles, { timeperiod, multiplier }) => channel(candles, timeperiod, multiplier),
  ),
  kc_lowerband: formula(
    'Lower Line, Keltner Channel',
    'The average minus twice the usual range of a candle.',
    keltner,
    (candles, { timeperiod, multiplier }) => channel(candles, timeperiod, -multiplier),
  ),
  accb_upperband: formula(
    'Upper Line, Acceleration Bands',
    'The average of the highs, each raised by twice the range of its candle. A trend that closes above it gains pace.',
    { timeperiod: 20 },
    (candles, { timeperiod }) => sma(stretched(candles, candles.high, 1), timeperiod),
  ),
  accb_lowerband: formula(
    'Lower Line, Acceleration Bands',
    'The average of the lows, each lowered by twice the range of its candle. A fall that closes below it gains pace.',
    { timeperiod: 20 },
    (candles, { timeperiod }) => sma(stretched(candles, candles.low, -1), timeperiod),
  ),
  dc_upperband: formula(
    'Upper Line, Donchian Channel',
    'The highest price of the period before the current candle. A close above it is a breakout.',
    { timeperiod: 20 },
    ({ high }, { timeperiod }) => earlier(highest(high, timeperiod), 1),
  ),
  dc_middleband: formula(
    'Middle Line, Donchian Channel',
    'Halfway between the highest and the lowest price of the period before the current candle.',
    { timeperiod: 20 },
    ({ high, low }, { timeperiod }) =>
      earlier(middleOf(highest(high, timeperiod), lowest(low, timeperiod)), 1),
  ),
  dc_lowerband: formula(
    'Lower Line, Donchian Channel',
    'The lowest price of the period before the current candle. A close below it is a breakdown.',
    { timeperiod: 20 },
    ({ low }, { timeperiod }) => earlier(lowest(low, timeperiod), 1),
  ),
  atr: formula(
    'ATR',
    'Average True Range. The usual range of a candle with its gap, in the currency of the price. It measures how restless a market is.',
    { timeperiod: 14 },
    (candles, { timeperiod }) => atr(candles, timeperiod),
  ),
  natr: formula(
    'NATR',
    'Normalized Average True Range. The usual range of a candle in percent of the price, so that coins can be compared.',
    { timeperiod: 14 },
    (candles, { timeperiod }) => scale(divide(atr(candles, timeperiod), candles.close), 100),
  ),
  trange: formula(
    'True Range',
    'The range of the current candle, with the gap to the one before.',
    {},
    trueRange,
  ),
  chandelier_long: formula(
    'Long, Chandelier Exit',
    'Hangs three usual ranges below the highest price of the period. Long trades end when the price falls below it.',
    chandelier,
    (candles, { timeperiod, multiplier }) =>
      subtract(highest(candles.high, timeperiod), scale(atr(candles, timeperiod), multiplier)),
  ),
  chandelier_short: formula(
    'Short, Chandelier Exit',
    'Stands three usual ranges above the lowest price of the period. Short trades end when the price rises above it.',
    chandelier,
    (candles, { timeperiod, multiplier }) =>
      add(lowest(candles.low, timeperiod), scale(atr(candles, timeperiod), multiplier)),
  ),
  chop: formula(
    'Choppiness Index',
    'Above 60 a market moves sideways, below 40 it follows a trend, whichever way.',
    { timeperiod: 14 },
    (candles, { timeperiod }) => {
      // The net distance covered: from the lowest low to the highest high of the period.
      const span = subtract(highest(candles.high, timeperiod), lowest(candles.low, timeperiod));
      // The length of the whole path divided by that distance. The more often candles go over the
      // same prices, the larger the ratio gets.
      const way = divide(sum(trueRange(candles), timeperiod), span, timeperiod);
      // The logarithm to the base of the period puts the ratio on a scale: 1 gives 0, and a ratio
      // equal to the period gives 100. With a period of 14, a ratio of 4 gives about 53. The base
      // is at least 2 because the logarithm of 1 is 0 and cannot be divided by.
      return way.map((ratio) => (100 * Math.log10(ratio)) / Math.log10(Math.max(2, timeperiod)));
    },
  ),
  massi: formula(
    'Mass Index',
    'Rises while candles get longer. Above 27 and back below 26.5 it announces that a trend may turn.',
    { timeperiod: 25, smoothing: 9 },
    ({ high, low }, { timeperiod, smoothing }) => {
      // Smoothed once here and a second time in the divisor below, which makes the divisor the
      // slower of the two.
      const range = ema(subtract(high, low), smoothing);
      // While candles keep their length, each quotient is 1 and the sum equals `timeperiod`, so
      // 25. It rises above that when ranges grow, as the quick average then runs ahead of the slow
      // one. The levels in the description therefore only fit a period of 25.
      return sum(divide(range, ema(range, smoothing), 1), timeperiod);
    },
  ),
  stddev: formula(
    'Standard Deviation',
    'How widely the last closing prices lie around their average, in the currency of the price.',
    { timeperiod: 20 },
    ({ close }, { timeperiod }) => deviation(close, timeperiod),
  ),
  var: formula(
    'Variance',
    'The square of the Standard Deviation: large distances from the average count all the more.',
    { timeperiod: 5 },
    ({ close }, { timeperiod }) => deviation(close, timeperiod).map((value) => value ** 2),
  ),
  avgdev: formula(
    'Average Deviation',
    'How far the last closing prices lie from their average, on average: single outliers count less than in the Standard Deviation.',
    { timeperiod: 14 },
    ({ close }, { timeperiod }) => meanDeviation(close, timeperiod),
  ),
  volatility: formula(
    'Historical Volatility',
    'How much the changes from candle to candle differ, in percent.',
    { timeperiod: 20 },
    ({ close }, { timeperiod }) => deviation(percentChange(close), timeperiod),
  ),
  ulcer: formula(
    'Ulcer Index',
    'How deep, and for how long, the price stays below its last high. Rises do not count.',
    { timeperiod: 14 },
    ({ close }, { timeperiod }) => {
      // The highest close, not the highest high, and the current close is among those compared. So
      // `fall` is 0 at a new top and negative below it.
      const top = highest(close, timeperiod);
      const fall = scale(divide(subtract(close, top), top), 100);
      // Squaring removes the sign and gives deep falls more weight; the root brings the result
      // back to percent. One fall of 10 percent among 14 candles, with the others at their top,
      // gives the root of 100 / 14, about 2.7. Each value reaches back over up to 27 closes: 14
      // falls, the oldest of which looks at 13 closes before it.
      return sma(multiply(fall, fall), timeperiod).map(Math.sqrt);
    },
  ),
  zscore: formula(
    'Z-Score',
    'How many standard deviations the price is away from its average: 0 is usual, beyond 2 or -2 is rare.',
    { timeperiod: 20 },
    ({ close }, { timeperiod }) =>
      divide(subtract(close, sma(close, timeperiod)), deviation(close, timeperiod)),
  ),
  price_position: formula(
    'Position in Range',
    'Where the close stands between the lowest and the highest price of a longer period, from 0 to 100.',
    { timeperiod: 100 },
    ({ close, high, low }, { timeperiod }) => position(close, high, low, timeperiod),
  ),
  candle_body: formula(
    'Candle Body',
    'From open to close in percent: positive for a rising candle, negative for a falling one.',
    {},
    ({ open, close }) => each(close.length, (index) => 100 * (close[index] / open[index] - 1)),
  ),
};
