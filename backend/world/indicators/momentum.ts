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

export function rsi(series: Series, length: number): Series {
  const moves = change(series);
  const gains = wilder(
    moves.map((move) => Math.max(move, 0)),
    length,
  );
  const losses = wilder(
    moves.map((move) => Math.max(-move, 0)),
    length,
  );
  return scale(divide(gains, add(gains, losses), 0.5), 100);
}

interface MacdInputs {
  fastperiod: number;
  slowperiod: number;
}
const macdInputs = { fastperiod: 12, slowperiod: 26 };
const signalInputs = { ...macdInputs, signalperiod: 9 };
const macd = ({ close }: Candles, { fastperiod, slowperiod }: MacdInputs) =>
  subtract(ema(close, fastperiod), ema(close, slowperiod));

interface StochasticInputs {
  timeperiod: number;
  smoothing: number;
}
const stochasticInputs = { timeperiod: 14, smoothing: 3 };
const slowInputs = { ...stochasticInputs, signalperiod: 3 };
const stochastic = ({ close, high, low }: Candles, { timeperiod, smoothing }: StochasticInputs) =>
  sma(position(close, high, low, timeperiod), smoothing);
const stochasticRsi = ({ close }: Candles, { timeperiod, smoothing }: StochasticInputs) => {
  const strength = rsi(close, timeperiod);
  return sma(position(strength, strength, strength, timeperiod), smoothing);
};

/** How much of the way from the lowest to the highest possible price was gained, over the period. */
function pressure(candles: Candles, length: number): Series {
  const { low, close } = candles;
  const gained = combine(close, combine(low, earlier(close, 1), Math.min), (a, b) => a - b);
  return divide(sum(gained, length), sum(trueRange(candles), length), 0.5);
}

/** Stretches the place in the range so that turning points stand out. */
function fisher({ high, low }: Candles, length: number): Series {
  const price = middleOf(high, low);
  const place = position(price, price, price, length);
  let [value, result] = [0, 0];
  return each(place.length, (index) => {
    if (Number.isNaN(place[index])) return NaN;
    value = Math.max(-0.999, Math.min(0.999, 0.66 * (place[index] / 100 - 0.5) + 0.67 * value));
    return (result = 0.5 * Math.log((1 + value) / (1 - value)) + 0.5 * result);
  });
}

/** Four rates of change, the longer the weightier. */
function knowSureThing({ close }: Candles): Series {
  const parts = [
    [10, 10],
    [15, 10],
    [20, 10],
    [30, 15],
  ].map(([length, smoothing], index) => scale(sma(percentChange(close, length), smoothing), index + 1));
  return parts.reduce(add);
}

export const MOMENTUM = [
  formula({
    alias: 'rsi',
    name: 'RSI',
    description:
      'Relative Strength Index. Compares recent gains with recent losses, from 0 to 100. Below 30 a market counts as oversold, above 70 as overbought.',
    inputs: { timeperiod: 14 },
    run: ({ close }, { timeperiod }) => rsi(close, timeperiod),
  }),
  formula({
    alias: 'macd',
    name: 'MACD',
    description:
      'The distance between a quick and a slow average. It is positive in a rising market, and grows while that gains pace.',
    inputs: macdInputs,
    run: macd,
  }),
  formula({
    alias: 'macd_signal',
    name: 'MACD Signal',
    description: 'The average of the MACD. The MACD crossing above it is a classic buy signal.',
    inputs: signalInputs,
    run: (candles, inputs) => ema(macd(candles, inputs), inputs.signalperiod),
  }),
  formula({
    alias: 'macd_hist',
    name: 'MACD Histogram',
    description: 'The MACD less its signal: it grows while a move speeds up and shrinks before it ends.',
    inputs: signalInputs,
    run: (candles, inputs) => {
      const line = macd(candles, inputs);
      return subtract(line, ema(line, inputs.signalperiod));
    },
  }),
  formula({
    alias: 'ppo',
    name: 'PPO',
    description:
      'Percentage Price Oscillator. The MACD in percent of the price, so that coins can be compared.',
    inputs: macdInputs,
    run: (candles, inputs) =>
      scale(divide(macd(candles, inputs), ema(candles.close, inputs.slowperiod)), 100),
  }),
  formula({
    alias: 'apo',
    name: 'APO',
    description:
      'Absolute Price Oscillator. A quick less a slow plain average, in the currency of the price: positive in rising markets.',
    inputs: macdInputs,
    run: ({ close }, { fastperiod, slowperiod }) => subtract(sma(close, fastperiod), sma(close, slowperiod)),
  }),
  formula({
    alias: 'stoch',
    name: 'Stochastic %K',
    description:
      'Where the price stands within the range of the last candles: 0 at the bottom, 100 at the top.',
    inputs: stochasticInputs,
    run: stochastic,
  }),
  formula({
    alias: 'stoch_d',
    name: 'Stochastic %D',
    description: 'The average of the Stochastic %K, which signals when it is crossed.',
    inputs: slowInputs,
    run: (candles, inputs) => sma(stochastic(candles, inputs), inputs.signalperiod),
  }),
  formula({
    alias: 'stochf',
    name: 'Fast Stochastic %K',
    description: 'The Stochastic %K before it is smoothed: it reacts at once, and more nervously.',
    inputs: { timeperiod: 5 },
    run: ({ close, high, low }, { timeperiod }) => position(close, high, low, timeperiod),
  }),
  formula({
    alias: 'stochf_d',
    name: 'Fast Stochastic %D',
    description: 'The average of the Fast Stochastic %K, which signals when it is crossed.',
    inputs: { timeperiod: 5, smoothing: 3 },
    run: stochastic,
  }),
  formula({
    alias: 'stochrsi',
    name: '%K, Stochastic RSI',
    description:
      'Where the Relative Strength Index stands within its own range: quicker and more nervous than the index itself.',
    inputs: stochasticInputs,
    run: stochasticRsi,
  }),
  formula({
    alias: 'stochrsi_d',
    name: '%D, Stochastic RSI',
    description: 'The average of the Stochastic RSI %K, which signals when it is crossed.',
    inputs: slowInputs,
    run: (candles, inputs) => sma(stochasticRsi(candles, inputs), inputs.signalperiod),
  }),
  formula({
    alias: 'willr',
    name: 'Williams %R',
    description: 'Where the price stands below the highest of the period: 0 at the top, -100 at the bottom.',
    inputs: { timeperiod: 14 },
    run: ({ close, high, low }, { timeperiod }) =>
      position(close, high, low, timeperiod).map((percent) => percent - 100),
  }),
  formula({
    alias: 'cci',
    name: 'CCI',
    description:
      'Commodity Channel Index. How far the price is from its average, against its usual distance. Beyond 100 or -100 a move is strong.',
    inputs: { timeperiod: 20 },
    run: (candles, { timeperiod }) => {
      const price = typicalPrice(candles);
      const usual = scale(meanDeviation(price, timeperiod), 0.015);
      return divide(subtract(price, sma(price, timeperiod)), usual);
    },
  }),
  formula({
    alias: 'imi',
    name: 'IMI',
    description:
      'Intraday Momentum Index. Compares rising with falling candles by their bodies, from 0 to 100. Below 30 a market counts as oversold, above 70 as overbought.',
    inputs: { timeperiod: 14 },
    run: ({ open, close }, { timeperiod }) => {
      const moves = subtract(close, open);
      const gains = moves.map((move) => Math.max(move, 0));
      return scale(divide(sum(gains, timeperiod), sum(moves.map(Math.abs), timeperiod), 0.5), 100);
    },
  }),
  formula({
    alias: 'roc',
    name: 'ROC',
    description: 'Rate of Change. How much the price has changed over the period, in percent.',
    inputs: { timeperiod: 10 },
    run: ({ close }, { timeperiod }) => percentChange(close, timeperiod),
  }),
  formula({
    alias: 'mom',
    name: 'Momentum',
    description: 'How much the price has changed over the period, in its own currency.',
    inputs: { timeperiod: 10 },
    run: ({ close }, { timeperiod }) => change(close, timeperiod),
  }),
  formula({
    alias: 'cmo',
    name: 'CMO',
    description: 'Chande Momentum Oscillator. Gains less losses against all movement, from -100 to 100.',
    inputs: { timeperiod: 14 },
    run: ({ close }, { timeperiod }) => {
      const moves = change(close);
      return scale(divide(sum(moves, timeperiod), sum(moves.map(Math.abs), timeperiod)), 100);
    },
  }),
  formula({
    alias: 'ultosc',
    name: 'Ultimate Oscillator',
    description:
      'Buying pressure over three periods at once, from 0 to 100, which avoids many false signals.',
    inputs: { shortperiod: 7, mediumperiod: 14, longperiod: 28 },
    run: (candles, { shortperiod, mediumperiod, longperiod }) => {
      const weighted = [
        scale(pressure(candles, shortperiod), 4),
        scale(pressure(candles, mediumperiod), 2),
        pressure(candles, longperiod),
      ];
      return scale(weighted.reduce(add), 100 / 7);
    },
  }),
  formula({
    alias: 'trix',
    name: 'TRIX',
    description:
      'The change of an average that was smoothed three times, in percent. Small swings leave no trace in it.',
    inputs: { timeperiod: 15 },
    run: ({ close }, { timeperiod }) =>
      percentChange(ema(ema(ema(close, timeperiod), timeperiod), timeperiod)),
  }),
  formula({
    alias: 'ao',
    name: 'Awesome Oscillator',
    description:
      'A quick less a slow average of the middles of the candles. Above zero, buyers are getting stronger.',
    inputs: { fastperiod: 5, slowperiod: 34 },
    run: ({ high, low }, { fastperiod, slowperiod }) => {
      const middle = middleOf(high, low);
      return subtract(sma(middle, fastperiod), sma(middle, slowperiod));
    },
  }),
  formula({
    alias: 'tsi',
    name: 'TSI',
    description: 'True Strength Index. Moves against movement, both smoothed twice, from -100 to 100.',
    inputs: { longperiod: 25, shortperiod: 13 },
    run: ({ close }, { longperiod, shortperiod }) => {
      const smooth = (series: Series) => ema(ema(series, longperiod), shortperiod);
      const moves = change(close);
      return scale(divide(smooth(moves), smooth(moves.map(Math.abs))), 100);
    },
  }),
  formula({
    alias: 'fisher',
    name: 'Fisher Transform',
    description: 'Turns the place of the price in its range into a figure with sharp turning points.',
    inputs: { timeperiod: 10 },
    run: (candles, { timeperiod }) => fisher(candles, timeperiod),
  }),
  formula({
    alias: 'kst',
    name: 'KST',
    description:
      'Know Sure Thing. Adds up four rates of change, from short to long. Crossing above zero confirms a rising market.',
    run: knowSureThing,
  }),
  formula({
    alias: 'kst_signal',
    name: 'KST Signal',
    description:
      'Know Sure Thing Signal. The average of the Know Sure Thing, which signals when it is crossed.',
    inputs: { signalperiod: 9 },
    run: (candles, { signalperiod }) => sma(knowSureThing(candles), signalperiod),
  }),
  formula({
    alias: 'coppock',
    name: 'Coppock Curve',
    description: 'Finds the end of long falls on daily and weekly candles: buy when it turns up below zero.',
    inputs: { shortperiod: 11, longperiod: 14, timeperiod: 10 },
    run: ({ close }, { shortperiod, longperiod, timeperiod }) =>
      wma(add(percentChange(close, shortperiod), percentChange(close, longperiod)), timeperiod),
  }),
  formula({
    alias: 'bop',
    name: 'Balance of Power',
    description:
      'How much of its range a candle has won from open to close: 1 belongs to the buyers, -1 to the sellers.',
    run: ({ open, high, low, close }) => divide(subtract(close, open), subtract(high, low)),
  }),
  formula({
    alias: 'bull_power',
    name: 'Bull Power',
    description: 'How far buyers have driven the price above its average.',
    inputs: { timeperiod: 13 },
    run: ({ high, close }, { timeperiod }) => subtract(high, ema(close, timeperiod)),
  }),
  formula({
    alias: 'bear_power',
    name: 'Bear Power',
    description: 'How far sellers have driven the price below its average: the lower, the stronger they are.',
    inputs: { timeperiod: 13 },
    run: ({ low, close }, { timeperiod }) => subtract(low, ema(close, timeperiod)),
  }),
  formula({
    alias: 'max',
    name: 'Highest Close',
    description: 'The highest closing price of the period, the current candle included.',
    inputs: { timeperiod: 30 },
    run: ({ close }, { timeperiod }) => highest(close, timeperiod),
  }),
  formula({
    alias: 'min',
    name: 'Lowest Close',
    description: 'The lowest closing price of the period, the current candle included.',
    inputs: { timeperiod: 30 },
    run: ({ close }, { timeperiod }) => lowest(close, timeperiod),
  }),
];
