/*
 * Turns the columns of candles into averages and other lines that are read on the scale of the
 * price. An entry of `AVERAGES` joins its texts and usual inputs with a function that gets the
 * columns and the checked inputs and returns one series. Most of them pass a column and the period
 * to a helper from `series.ts`; those that adapt to the market or chain several averages are
 * written out above the table. Values that a loop carries from candle to candle live inside one
 * call, so nothing is left over between runs. NaN marks the candles for which there is no value
 * yet.
 */
import { cycle } from './cycle.ts';
import { formula } from './formula.ts';
import {
  add,
  change,
  divide,
  each,
  earlier,
  ema,
  highest,
  lowest,
  middleOf,
  multiply,
  regression,
  scale,
  sma,
  subtract,
  sum,
  typicalPrice,
  wilder,
  wma,
  type Candles,
  type Series,
} from './series.ts';

/** Follows the price by how straight its way is. */
function kama(series: Series, length: number): Series {
  // The weights of exponential averages over 2 and over 30 candles, about 0.667 and 0.065: the two
  // speeds between which it moves.
  const [fastest, slowest] = [2 / (2 + 1), 2 / (30 + 1)];
  // The distance walked, every step counted as positive. The first price has no step before it,
  // hence NaN and not 0.
  const way = sum(
    each(series.length, (index) => (index ? Math.abs(series[index] - series[index - 1]) : NaN)),
    length,
  );
  // Net movement over distance walked: 1 when all steps go one way, near 0 when they cancel out.
  // For closes of 10, 11, 10 and 12 and a length of 3 it is 2 / 4 = 0.5.
  const efficiency = divide(
    change(series, length).map((move) => Math.abs(move)),
    way,
  );
  // Starts from the close just before the first result. A series shorter than the length has none,
  // and its results are all NaN anyway.
  let value = series[length - 1] ?? NaN;
  return each(series.length, (index) => {
    if (index < length) return NaN;
    // Squaring is what makes it stand still: at an efficiency of 0 the weight is about 0.004
    // instead of 0.065, at 1 it is 0.44. The 0.5 from above gives (0.301 + 0.065) ** 2, about
    // 0.13.
    const weight = (efficiency[index] * (fastest - slowest) + slowest) ** 2;
    // `value` carries over to the next candle, so the candles have to be visited in order and none
    // left out.
    return (value += weight * (series[index] - value));
  });
}

/** Six averages in a row, weighted so that their delays cancel out. */
function t3(series: Series, length: number): Series {
  const factor = 0.7;
  const [square, cube] = [factor ** 2, factor ** 3];
  // For the third, fourth, fifth and sixth average, in that order: about 4.913, -6.069, 2.499 and
  // -0.343. They add up to 1, so a price that doesn't move comes out unchanged; another factor
  // keeps that, a change to a single weight doesn't.
  const weights = [
    1 + 3 * factor + cube + 3 * square,
    -6 * square - 3 * factor - 3 * cube,
    3 * square + 3 * cube,
    -cube,
  ];
  // The first two averages have no weight of their own and just feed the third, which the loop
  // makes in its first round.
  let average = ema(ema(series, length), length);
  let result = new Float64Array(series.length);
  for (const weight of weights) {
    average = ema(average, length);
    // NaN stays NaN in a sum, so there is no result before the sixth average has begun.
    result = add(result, scale(average, weight)) as typeof result;
  }
  return result;
}

interface MesaInputs {
  fastlimit: number;
  slowlimit: number;
}
const mesaInputs: MesaInputs = { fastlimit: 0.5, slowlimit: 0.05 };

/** Two averages that move by how far a swing has turned since the candle before: little while it turns fast. */
function mesa(series: Series, { fastlimit, slowlimit }: MesaInputs): { quick: Series; slow: Series } {
  const { angle } = cycle(series);
  const slow = new Float64Array(series.length);
  // Both run from the first candle on, starting at 0, and are far too low at first. The first 32
  // values are therefore worked out but not shown.
  let [value, follower] = [0, 0];
  const quick = each(series.length, (index) => {
    // Counts degrees, and at least 1, so that the division below can't give more than `fastlimit`.
    // The angle comes from an arctangent and leaps up when it passes the end of its range; the
    // difference is then negative, counts as 1 and gives the full speed.
    const turned = Math.max(1, index ? angle[index - 1] - angle[index] : 1);
    // With the usual limits a turn of 2 degrees gives 0.5 / 2 = 0.25, and from 10 degrees on the
    // lower limit of 0.05 holds.
    const weight = Math.max(slowlimit, fastlimit / turned);
    value += weight * (series[index] - value);
    follower += 0.5 * weight * (value - follower);
    // Filled alongside `quick`, because the follower needs the quick value of the same candle.
    slow[index] = index < 32 ? NaN : follower;
    return index < 32 ? NaN : value;
  });
  return { quick, slow };
}

/** The average over one swing of the market, however long that is at present. */
function swingAverage(series: Series): Series {
  const { period } = cycle(series);
  const averages = each(series.length, (index) => {
    if (index < 60) return NaN; // It takes that long to find the rhythm.
    // `cycle` holds the period between 6 and 50 and smooths it, so from candle 60 on the window
    // can neither be empty nor reach back before the first price.
    const length = Math.round(period[index]);
    let total = 0;
    // Added up anew at each candle, since the length differs from one to the next and a running
    // total wouldn't fit.
    for (let at = index - length + 1; at <= index; at++) total += series[at];
    return total / length;
  });
  // Evens out the leaps that come from a change of length.
  return wma(averages, 4);
}

/**
 * A close of 10 with volume 1 and one of 20 with volume 3 give 70 / 4 = 17.5, where the plain
 * average is 15. The window slides along with the candles and doesn't start afresh each day.
 */
const weighted = (price: Series, { volume }: Candles, length: number) =>
  divide(sum(multiply(price, volume), length), sum(volume, length), NaN);

/**
 * The keys are the aliases, from which the ids are made, so a new key cuts off the strategies that
 * use the old one. The usual value also sets the range for searches: 20 gives 10 to 40.
 */
export const AVERAGES = {
  sma: formula(
    'SMA',
    'Simple Moving Average. The plain average of the last closing prices. It shows where a market is heading and reacts slowly.',
    { timeperiod: 20 },
    ({ close }, { timeperiod }) => sma(close, timeperiod),
  ),
  sma_slow: formula(
    'SMA (slow)',
    'Simple Moving Average. A second, slower plain average. The quicker one crossing it marks a change of the medium trend.',
    { timeperiod: 50 },
    ({ close }, { timeperiod }) => sma(close, timeperiod),
  ),
  sma_trend: formula(
    'SMA (trend)',
    'Simple Moving Average. The average of 200 candles, which many traders take as the border between rising and falling markets.',
    { timeperiod: 200 },
    ({ close }, { timeperiod }) => sma(close, timeperiod),
  ),
  ema: formula(
    'EMA',
    'Exponential Moving Average. An average that gives recent prices more weight, so that it turns earlier than the plain one.',
    { timeperiod: 20 },
    ({ close }, { timeperiod }) => ema(close, timeperiod),
  ),
  ema_fast: formula(
    'EMA (fast)',
    'Exponential Moving Average. A quick exponential average. Its crossings with a slower one are a common entry signal.',
    { timeperiod: 9 },
    ({ close }, { timeperiod }) => ema(close, timeperiod),
  ),
  ema_slow: formula(
    'EMA (slow)',
    'Exponential Moving Average. A slow exponential average, to be crossed by the quicker ones.',
    { timeperiod: 50 },
    ({ close }, { timeperiod }) => ema(close, timeperiod),
  ),
  ema_trend: formula(
    'EMA (trend)',
    'Exponential Moving Average. A very long exponential average, used as a filter: buy only while the price is above it.',
    { timeperiod: 200 },
    ({ close }, { timeperiod }) => ema(close, timeperiod),
  ),
  wma: formula(
    'WMA',
    'Weighted Moving Average. An average whose weights rise evenly towards the latest price.',
    { timeperiod: 20 },
    ({ close }, { timeperiod }) => wma(close, timeperiod),
  ),
  dema: formula(
    'DEMA',
    'Double Exponential Moving Average. Two exponential averages combined in a way that takes out much of their delay.',
    { timeperiod: 20 },
    ({ close }, { timeperiod }) => {
      const once = ema(close, timeperiod);
      // On a price that rises by 1 a candle an EMA over 20 lags 9.5 behind, and the EMA of it 19.
      // Twice the first less the second leaves no lag.
      return subtract(scale(once, 2), ema(once, timeperiod));
    },
  ),
  tema: formula(
    'TEMA',
    'Triple Exponential Moving Average. Three exponential averages combined: very close to the price, and still smooth.',
    { timeperiod: 20 },
    ({ close }, { timeperiod }) => {
      const once = ema(close, timeperiod);
      const twice = ema(once, timeperiod);
      // The same with three: the lags of 9.5, 19 and 28.5 cancel out, as 3 * 9.5 - 28.5 is 0.
      return add(scale(subtract(once, twice), 3), ema(twice, timeperiod));
    },
  ),
  t3: formula(
    'T3',
    'T3 Moving Average. Six exponential averages in a row, made to be smoother than others without falling behind more.',
    { timeperiod: 5 },
    ({ close }, { timeperiod }) => t3(close, timeperiod),
  ),
  trima: formula(
    'TRIMA',
    'Triangular Moving Average. An average of averages, in which the middle of the period counts most.',
    { timeperiod: 20 },
    ({ close }, { timeperiod }) =>
      sma(sma(close, Math.ceil((timeperiod + 1) / 2)), Math.floor((timeperiod + 1) / 2)),
  ),
  kama: formula(
    'KAMA',
    'Kaufman Adaptive Moving Average. Follows the price closely in a clear trend and nearly stands still while a market only wavers.',
    { timeperiod: 10 },
    ({ close }, { timeperiod }) => kama(close, timeperiod),
  ),
  mama: formula(
    'MAMA',
    'MESA Adaptive Moving Average. Jumps after the price when a swing turns, and barely moves in between.',
    mesaInputs,
    ({ close }, inputs) => mesa(close, inputs).quick,
  ),
  fama: formula(
    'FAMA',
    'Following Adaptive Moving Average. Follows the MESA Adaptive Moving Average at half its speed, which signals when it is crossed.',
    mesaInputs,
    ({ close }, inputs) => mesa(close, inputs).slow,
  ),
  ht_trendline: formula(
    'Hilbert Trendline',
    'The average over one swing of the market, however long that is at present: what remains is the trend.',
    {},
    ({ close }) => swingAverage(close),
  ),
  hma: formula(
    'HMA',
    'Hull Moving Average. Weighted averages combined to be quick and smooth at the same time.',
    { timeperiod: 16 },
    ({ close }, { timeperiod }) => {
      // A period of 1 would be halved to 0, which is no length for an average.
      const quick = wma(close, Math.max(1, Math.floor(timeperiod / 2)));
      // On a steady rise a weighted average lags a third of its length less one: 5 candles for 16,
      // and 2.33 for 8. Doubling the quick one therefore overshoots the price by a third of a
      // candle, which the last smoothing more than takes back.
      const raw = subtract(scale(quick, 2), wma(close, timeperiod));
      return wma(raw, Math.max(1, Math.floor(Math.sqrt(timeperiod))));
    },
  ),
  zlema: formula(
    'ZLEMA',
    'Zero Lag Exponential Moving Average. An exponential average of prices that have their latest movement added, which makes up for the delay.',
    { timeperiod: 20 },
    ({ close }, { timeperiod }) =>
      ema(add(close, change(close, Math.floor((timeperiod - 1) / 2))), timeperiod),
  ),
  smma: formula(
    'SMMA',
    'Smoothed Moving Average. An exponential average with a long memory, the one that the Relative Strength Index is made with.',
    { timeperiod: 14 },
    ({ close }, { timeperiod }) => wilder(close, timeperiod),
  ),
  vwma: formula(
    'VWMA',
    'Volume Weighted Moving Average. An average in which closing prices with much volume count more.',
    { timeperiod: 20 },
    (candles, { timeperiod }) => weighted(candles.close, candles, timeperiod),
  ),
  vwap: formula(
    'VWAP',
    'Volume Weighted Average Price. What traders have paid on average over the period. Below it a coin is cheap by that measure.',
    { timeperiod: 24 },
    (candles, { timeperiod }) => weighted(typicalPrice(candles), candles, timeperiod),
  ),
  linearreg: formula(
    'Linear Regression',
    'The end of the straight line that fits the last closing prices best.',
    { timeperiod: 14 },
    ({ close }, { timeperiod }) => regression(close, timeperiod).end,
  ),
  linearreg_intercept: formula(
    'Intercept, Linear Regression',
    'The beginning of the straight line that fits the last closing prices best.',
    { timeperiod: 14 },
    ({ close }, { timeperiod }) => {
      const { end, slope } = regression(close, timeperiod);
      // From the first to the last of 14 candles there are 13 steps, not 14. A line that ends at
      // 113 and rises by 1 begins at 100.
      return subtract(end, scale(slope, timeperiod - 1));
    },
  ),
  tsf: formula(
    'TSF',
    'Time Series Forecast. Where the next close would be if it lay on the straight line through the last ones.',
    { timeperiod: 14 },
    ({ close }, { timeperiod }) => {
      const { end, slope } = regression(close, timeperiod);
      // One step beyond the end: the line that ends at 113 and rises by 1 gives 114.
      return add(end, slope);
    },
  ),
  midpoint: formula(
    'Midpoint',
    'Halfway between the highest and the lowest closing price of the period.',
    { timeperiod: 14 },
    ({ close }, { timeperiod }) => middleOf(highest(close, timeperiod), lowest(close, timeperiod)),
  ),
  typprice: formula(
    'Typical Price',
    'The average of high, low and close: one figure for the whole candle.',
    {},
    typicalPrice,
  ),
  midprice: formula(
    'Midprice',
    'Halfway between the highest and the lowest price of the period.',
    { timeperiod: 14 },
    ({ high, low }, { timeperiod }) => middleOf(highest(high, timeperiod), lowest(low, timeperiod)),
  ),
  avgprice: formula(
    'Average Price',
    'The average of open, high, low and close: one figure for the whole candle.',
    {},
    ({ open, high, low, close }) => middleOf(middleOf(open, close), middleOf(high, low)),
  ),
  medprice: formula(
    'Median Price',
    'The middle of a candle, halfway between its high and its low.',
    {},
    ({ high, low }) => middleOf(high, low),
  ),
  wclprice: formula(
    'Weighted Close',
    'The average of high, low and close, in which the close counts twice.',
    {},
    ({ high, low, close }) => middleOf(middleOf(high, low), close),
  ),
  prev_close: formula(
    'Previous Close',
    'The closing price some candles ago. Compare it with the close to see whether the price has risen.',
    { timeperiod: 1 },
    ({ close }, { timeperiod }) => earlier(close, timeperiod),
  ),
};
