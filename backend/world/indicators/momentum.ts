/*
 * Turns candle columns into momentum figures, each a series with one number per candle. An entry
 * in `MOMENTUM` pairs its usual inputs with a function that chains the helpers of `series.ts`. NaN
 * marks the candles before a window is full, and since windows and averages start at the first
 * real number, another window in the chain lengthens that stretch. Where a divisor is 0, figures
 * from 0 to 100 fall back to 50 and those around zero to 0. No state outlives a call, so the
 * figures can be computed in any order.
 */
import { formula } from './formula.ts';
import {
  add,
  change,
  combine,
  divide,
  each,
  earlier,
  ema,
  highest,
  lowest,
  meanDeviation,
  middleOf,
  percentChange,
  position,
  scale,
  sma,
  subtract,
  sum,
  trueRange,
  typicalPrice,
  wilder,
  wma,
  type Candles,
  type Series,
} from './series.ts';

/**
 * Divides gains by gains plus losses, which needs no special case when there are no losses:
 * averages of 3 and 1 give 75, and 3 and 0 give 100. `stochasticRsi` builds on this too, so a
 * change here moves its figures as well.
 */
export function rsi(series: Series, length: number): Series {
  // The first candle has no change and stays NaN. `Math.max` passes NaN on and the averages skip
  // it, so a length of 14 gives its first result at index 14.
  const moves = change(series);
  const gains = wilder(
    moves.map((move) => Math.max(move, 0)),
    length,
  );
  // Losses are kept as positive sizes, so that both averages add up to the whole movement: a move
  // of -2 counts as 0 among the gains and as 2 here.
  const losses = wilder(
    moves.map((move) => Math.max(-move, 0)),
    length,
  );
  // Without any movement both averages are 0, and 0.5 turns that into 50, neither oversold nor
  // overbought.
  return scale(divide(gains, add(gains, losses), 0.5), 100);
}

/**
 * Leaves out `signalperiod`, so that `macd` also takes the wider inputs of its signal and
 * histogram.
 */
interface MacdInputs {
  fastperiod: number;
  slowperiod: number;
}
const macdInputs = { fastperiod: 12, slowperiod: 26 };
const signalInputs = { ...macdInputs, signalperiod: 9 };
/**
 * The slow average decides where the line begins: with 12 and 26 that is index 25, as NaN less a
 * number stays NaN. An average of 9 over the line then begins at index 33.
 */
const macd = ({ close }: Candles, { fastperiod, slowperiod }: MacdInputs) =>
  subtract(ema(close, fastperiod), ema(close, slowperiod));

interface StochasticInputs {
  timeperiod: number;
  smoothing: number;
}
const stochasticInputs = { timeperiod: 14, smoothing: 3 };
const slowInputs = { ...stochasticInputs, signalperiod: 3 };
/**
 * With 14 and 3, the place in the range begins at index 13 and its average at index 15. `stochf_d`
 * uses the same calculation with a shorter period, since a smoothed fast %K is the fast %D.
 */
const stochastic = ({ close, high, low }: Candles, { timeperiod, smoothing }: StochasticInputs) =>
  sma(position(close, high, low, timeperiod), smoothing);
const stochasticRsi = ({ close }: Candles, { timeperiod, smoothing }: StochasticInputs) => {
  const strength = rsi(close, timeperiod);
  // The index has one figure per candle, so it serves as value, high and low at once. `timeperiod`
  // counts twice, for the index and for its range: with 14 and 3 the index begins at 14, its place
  // at 27 and the average at 29.
  return sma(position(strength, strength, strength, timeperiod), smoothing);
};

/** How much of the way from the lowest to the highest possible price was gained, over the period. */
function pressure(candles: Candles, length: number): Series {
  const { low, close } = candles;
  // Measures from the close before if that is below the low, so that a gap upwards counts as
  // gained. After a close of 10, a candle with low 11, high 14 and close 13 gained 3 of a true
  // range of 4.
  const gained = combine(close, combine(low, earlier(close, 1), Math.min), (a, b) => a - b);
  // Both sums skip the first candle, which has no close before it, and so cover the same window.
  // Dividing the sums, not the single candles, gives wide candles more weight.
  return divide(sum(gained, length), sum(trueRange(candles), length), 0.5);
}

/** Stretches the place in the range so that turning points stand out. */
function fisher({ high, low }: Candles, length: number): Series {
  const price = middleOf(high, low);
  const place = position(price, price, price, length);
  // Both carry over from candle to candle, which relies on `each` going through the indexes in
  // ascending order.
  let [value, result] = [0, 0];
  return each(place.length, (index) => {
    // Returns before the carried values are touched: a single NaN in them would turn every later
    // result into NaN.
    if (Number.isNaN(place[index])) return NaN;
    // A price that stays at the top adds 0.33 each time and drives the value towards 1, where the
    // logarithm below would become infinite. The limit of 0.999 keeps it finite, at about 3.8
    // after halving.
    value = Math.max(-0.999, Math.min(0.999, 0.66 * (place[index] / 100 - 0.5) + 0.67 * value));
    // Half of the last result lives on. Two candles at the top from the start give values of 0.33
    // and 0.5511, and results of about 0.34 and 0.62 + 0.17 = 0.79.
    return (result = 0.5 * Math.log((1 + value) / (1 - value)) + 0.5 * result);
  });
}

/** Four rates of change, the longer the weightier. */
function knowSureThing({ close }: Candles): Series {
  // Pairs of a change's length and its smoothing. Their order matters, as the place in the list
  // sets the weight from 1 to 4: four smoothed changes of 2 percent add up to 20. The last pair
  // begins latest, at index 30 + 14 = 44, and so does the sum.
  const parts = [
    [10, 10],
    [15, 10],
    [20, 10],
    [30, 15],
  ].map(([length, smoothing], index) => scale(sma(percentChange(close, length), smoothing), index + 1));
  return parts.reduce(add);
}

/**
 * `formula` takes the input names from the usual values, so a function can't read an input that
 * has none here.
 */
export const MOMENTUM = {
  rsi: formula(
    'RSI',
    'Relative Strength Index. Compares recent gains with recent losses, from 0 to 100. Below 30 a market counts as oversold, above 70 as overbought.',
    { timeperiod: 14 },
    ({ close }, { timeperiod }) => rsi(close, timeperiod),
  ),
  macd: formula(
    'MACD',
    'The distance between a quick and a slow average. It is positive in a rising market, and grows while that gains pace.',
    macdInputs,
    macd,
  ),
  macd_signal: formula(
    'MACD Signal',
    'The average of the MACD. The MACD crossing above it is a classic buy signal.',
    signalInputs,
    (candles, inputs) => ema(macd(candles, inputs), inputs.signalperiod),
  ),
  macd_hist: formula(
    'MACD Histogram',
    'The MACD less its signal: it grows while a move speeds up and shrinks before it ends.',
    signalInputs,
    (candles, inputs) => {
      const line = macd(candles, inputs);
      return subtract(line, ema(line, inputs.signalperiod));
    },
  ),
  ppo: formula(
    'PPO',
    'Percentage Price Oscillator. The MACD in percent of the price, so that coins can be compared.',
    macdInputs,
    (candles, inputs) => scale(divide(macd(candles, inputs), ema(candles.close, inputs.slowperiod)), 100),
  ),
  apo: formula(
    'APO',
    'Absolute Price Oscillator. A quick less a slow plain average, in the currency of the price: positive in rising markets.',
    macdInputs,
    ({ close }, { fastperiod, slowperiod }) => subtract(sma(close, fastperiod), sma(close, slowperiod)),
  ),
  stoch: formula(
    'Stochastic %K',
    'Where the price stands within the range of the last candles: 0 at the bottom, 100 at the top.',
    stochasticInputs,
    stochastic,
  ),
  stoch_d: formula(
    'Stochastic %D',
    'The average of the Stochastic %K, which signals when it is crossed.',
    slowInputs,
    (candles, inputs) => sma(stochastic(candles, inputs), inputs.signalperiod),
  ),
  stochf: formula(
    'Fast Stochastic %K',
    'The Stochastic %K before it is smoothed: it reacts at once, and more nervously.',
    { timeperiod: 5 },
    ({ close, high, low }, { timeperiod }) => position(close, high, low, timeperiod),
  ),
  stochf_d: formula(
    'Fast Stochastic %D',
    'The average of the Fast Stochastic %K, which signals when it is crossed.',
    { timeperiod: 5, smoothing: 3 },
    stochastic,
  ),
  stochrsi: formula(
    '%K, Stochastic RSI',
    'Where the Relative Strength Index stands within its own range: quicker and more nervous than the index itself.',
    stochasticInputs,
    stochasticRsi,
  ),
  stochrsi_d: formula(
    '%D, Stochastic RSI',
    'The average of the Stochastic RSI %K, which signals when it is crossed.',
    slowInputs,
    (candles, inputs) => sma(stochasticRsi(candles, inputs), inputs.signalperiod),
  ),
  willr: formula(
    'Williams %R',
    'Where the price stands below the highest of the period: 0 at the top, -100 at the bottom.',
    { timeperiod: 14 },
    ({ close, high, low }, { timeperiod }) =>
      position(close, high, low, timeperiod).map((percent) => percent - 100),
  ),
  cci: formula(
    'CCI',
    'Commodity Channel Index. How far the price is from its average, against its usual distance. Beyond 100 or -100 a move is strong.',
    { timeperiod: 20 },
    (candles, { timeperiod }) => {
      const price = typicalPrice(candles);
      // The factor belongs to the divisor: a price 3 above its average, with a mean distance of 2,
      // gives 3 / 0.03 = 100.
      const usual = scale(meanDeviation(price, timeperiod), 0.015);
      return divide(subtract(price, sma(price, timeperiod)), usual);
    },
  ),
  imi: formula(
    'IMI',
    'Intraday Momentum Index. Compares rising with falling candles by their bodies, from 0 to 100. Below 30 a market counts as oversold, above 70 as overbought.',
    { timeperiod: 14 },
    ({ open, close }, { timeperiod }) => {
      // Bodies need no candle before them, so with 14 the first result stands at index 13, one
      // earlier than in `rsi`.
      const moves = subtract(close, open);
      const gains = moves.map((move) => Math.max(move, 0));
      return scale(divide(sum(gains, timeperiod), sum(moves.map(Math.abs), timeperiod), 0.5), 100);
    },
  ),
  roc: formula(
    'ROC',
    'Rate of Change. How much the price has changed over the period, in percent.',
    { timeperiod: 10 },
    ({ close }, { timeperiod }) => percentChange(close, timeperiod),
  ),
  mom: formula(
    'Momentum',
    'How much the price has changed over the period, in its own currency.',
    { timeperiod: 10 },
    ({ close }, { timeperiod }) => change(close, timeperiod),
  ),
  cmo: formula(
    'CMO',
    'Chande Momentum Oscillator. Gains less losses against all movement, from -100 to 100.',
    { timeperiod: 14 },
    ({ close }, { timeperiod }) => {
      const moves = change(close);
      // Falls keep their sign above the line and lose it below: gains of 6 and losses of 2 give 4
      // / 8, or 50. No movement gives 0, the middle of this scale.
      return scale(divide(sum(moves, timeperiod), sum(moves.map(Math.abs), timeperiod)), 100);
    },
  ),
  ultosc: formula(
    'Ultimate Oscillator',
    'Buying pressure over three periods at once, from 0 to 100, which avoids many false signals.',
    { shortperiod: 7, mediumperiod: 14, longperiod: 28 },
    (candles, { shortperiod, mediumperiod, longperiod }) => {
      const weighted = [
        scale(pressure(candles, shortperiod), 4),
        scale(pressure(candles, mediumperiod), 2),
        pressure(candles, longperiod),
      ];
      // The weights 4, 2 and 1 add up to 7, so this brings the sum back to 0 to 100. Pressures of
      // 0.6, 0.5 and 0.4 give 3.8 / 7, about 54.3.
      return scale(weighted.reduce(add), 100 / 7);
    },
  ),
  trix: formula(
    'TRIX',
    'The change of an average that was smoothed three times, in percent. Small swings leave no trace in it.',
    { timeperiod: 15 },
    ({ close }, { timeperiod }) => percentChange(ema(ema(ema(close, timeperiod), timeperiod), timeperiod)),
  ),
  ao: formula(
    'Awesome Oscillator',
    'A quick less a slow average of the middles of the candles. Above zero, buyers are getting stronger.',
    { fastperiod: 5, slowperiod: 34 },
    ({ high, low }, { fastperiod, slowperiod }) => {
      const middle = middleOf(high, low);
      return subtract(sma(middle, fastperiod), sma(middle, slowperiod));
    },
  ),
  tsi: formula(
    'TSI',
    'True Strength Index. Moves against movement, both smoothed twice, from -100 to 100.',
    { longperiod: 25, shortperiod: 13 },
    ({ close }, { longperiod, shortperiod }) => {
      // Moves and their sizes must pass through the same smoothing, or the ratio could leave -100
      // to 100. With 25 and 13 it begins at index 37.
      const smooth = (series: Series) => ema(ema(series, longperiod), shortperiod);
      const moves = change(close);
      return scale(divide(smooth(moves), smooth(moves.map(Math.abs))), 100);
    },
  ),
  fisher: formula(
    'Fisher Transform',
    'Turns the place of the price in its range into a figure with sharp turning points.',
    { timeperiod: 10 },
    (candles, { timeperiod }) => fisher(candles, timeperiod),
  ),
  kst: formula(
    'KST',
    'Know Sure Thing. Adds up four rates of change, from short to long. Crossing above zero confirms a rising market.',
    {},
    knowSureThing,
  ),
  kst_signal: formula(
    'KST Signal',
    'Know Sure Thing Signal. The average of the Know Sure Thing, which signals when it is crossed.',
    { signalperiod: 9 },
    (candles, { signalperiod }) => sma(knowSureThing(candles), signalperiod),
  ),
  coppock: formula(
    'Coppock Curve',
    'Finds the end of long falls on daily and weekly candles: buy when it turns up below zero.',
    { shortperiod: 11, longperiod: 14, timeperiod: 10 },
    ({ close }, { shortperiod, longperiod, timeperiod }) =>
      wma(add(percentChange(close, shortperiod), percentChange(close, longperiod)), timeperiod),
  ),
  bop: formula(
    'Balance of Power',
    'How much of its range a candle has won from open to close: 1 belongs to the buyers, -1 to the sellers.',
    {},
    ({ open, high, low, close }) => divide(subtract(close, open), subtract(high, low)),
  ),
  bull_power: formula(
    'Bull Power',
    'How far buyers have driven the price above its average.',
    { timeperiod: 13 },
    ({ high, close }, { timeperiod }) => subtract(high, ema(close, timeperiod)),
  ),
  bear_power: formula(
    'Bear Power',
    'How far sellers have driven the price below its average: the lower, the stronger they are.',
    { timeperiod: 13 },
    ({ low, close }, { timeperiod }) => subtract(low, ema(close, timeperiod)),
  ),
  max: formula(
    'Highest Close',
    'The highest closing price of the period, the current candle included.',
    { timeperiod: 30 },
    ({ close }, { timeperiod }) => highest(close, timeperiod),
  ),
  min: formula(
    'Lowest Close',
    'The lowest closing price of the period, the current candle included.',
    { timeperiod: 30 },
    ({ close }, { timeperiod }) => lowest(close, timeperiod),
  ),
};
