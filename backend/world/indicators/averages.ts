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
  const [fastest, slowest] = [2 / (2 + 1), 2 / (30 + 1)];
  const way = sum(
    each(series.length, (index) => (index ? Math.abs(series[index] - series[index - 1]) : NaN)),
    length,
  );
  const efficiency = divide(
    change(series, length).map((move) => Math.abs(move)),
    way,
  );
  let value = series[length - 1] ?? NaN;
  return each(series.length, (index) => {
    if (index < length) return NaN;
    const weight = (efficiency[index] * (fastest - slowest) + slowest) ** 2;
    return (value += weight * (series[index] - value));
  });
}

/** Six averages in a row, weighted so that their delays cancel out. */
function t3(series: Series, length: number): Series {
  const factor = 0.7;
  const [square, cube] = [factor ** 2, factor ** 3];
  const weights = [
    1 + 3 * factor + cube + 3 * square,
    -6 * square - 3 * factor - 3 * cube,
    3 * square + 3 * cube,
    -cube,
  ];
  let average = ema(ema(series, length), length);
  let result = new Float64Array(series.length);
  for (const weight of weights) {
    average = ema(average, length);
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
  let [value, follower] = [0, 0];
  const quick = each(series.length, (index) => {
    const turned = Math.max(1, index ? angle[index - 1] - angle[index] : 1);
    const weight = Math.max(slowlimit, fastlimit / turned);
    value += weight * (series[index] - value);
    follower += 0.5 * weight * (value - follower);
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
    const length = Math.round(period[index]);
    let total = 0;
    for (let at = index - length + 1; at <= index; at++) total += series[at];
    return total / length;
  });
  return wma(averages, 4);
}

const weighted = (price: Series, { volume }: Candles, length: number) =>
  divide(sum(multiply(price, volume), length), sum(volume, length), NaN);

export const AVERAGES = [
  formula({
    alias: 'sma',
    name: 'SMA',
    description:
      'Simple Moving Average. The plain average of the last closing prices. It shows where a market is heading and reacts slowly.',
    inputs: { timeperiod: 20 },
    run: ({ close }, { timeperiod }) => sma(close, timeperiod),
  }),
  formula({
    alias: 'sma_slow',
    name: 'SMA (slow)',
    description:
      'Simple Moving Average. A second, slower plain average. The quicker one crossing it marks a change of the medium trend.',
    inputs: { timeperiod: 50 },
    run: ({ close }, { timeperiod }) => sma(close, timeperiod),
  }),
  formula({
    alias: 'sma_trend',
    name: 'SMA (trend)',
    description:
      'Simple Moving Average. The average of 200 candles, which many traders take as the border between rising and falling markets.',
    inputs: { timeperiod: 200 },
    run: ({ close }, { timeperiod }) => sma(close, timeperiod),
  }),
  formula({
    alias: 'ema',
    name: 'EMA',
    description:
      'Exponential Moving Average. An average that gives recent prices more weight, so that it turns earlier than the plain one.',
    inputs: { timeperiod: 20 },
    run: ({ close }, { timeperiod }) => ema(close, timeperiod),
  }),
  formula({
    alias: 'ema_fast',
    name: 'EMA (fast)',
    description:
      'Exponential Moving Average. A quick exponential average. Its crossings with a slower one are a common entry signal.',
    inputs: { timeperiod: 9 },
    run: ({ close }, { timeperiod }) => ema(close, timeperiod),
  }),
  formula({
    alias: 'ema_slow',
    name: 'EMA (slow)',
    description: 'Exponential Moving Average. A slow exponential average, to be crossed by the quicker ones.',
    inputs: { timeperiod: 50 },
    run: ({ close }, { timeperiod }) => ema(close, timeperiod),
  }),
  formula({
    alias: 'ema_trend',
    name: 'EMA (trend)',
    description:
      'Exponential Moving Average. A very long exponential average, used as a filter: buy only while the price is above it.',
    inputs: { timeperiod: 200 },
    run: ({ close }, { timeperiod }) => ema(close, timeperiod),
  }),
  formula({
    alias: 'wma',
    name: 'WMA',
    description: 'Weighted Moving Average. An average whose weights rise evenly towards the latest price.',
    inputs: { timeperiod: 20 },
    run: ({ close }, { timeperiod }) => wma(close, timeperiod),
  }),
  formula({
    alias: 'dema',
    name: 'DEMA',
    description:
      'Double Exponential Moving Average. Two exponential averages combined in a way that takes out much of their delay.',
    inputs: { timeperiod: 20 },
    run: ({ close }, { timeperiod }) => {
      const once = ema(close, timeperiod);
      return subtract(scale(once, 2), ema(once, timeperiod));
    },
  }),
  formula({
    alias: 'tema',
    name: 'TEMA',
    description:
      'Triple Exponential Moving Average. Three exponential averages combined: very close to the price, and still smooth.',
    inputs: { timeperiod: 20 },
    run: ({ close }, { timeperiod }) => {
      const once = ema(close, timeperiod);
      const twice = ema(once, timeperiod);
      return add(scale(subtract(once, twice), 3), ema(twice, timeperiod));
    },
  }),
  formula({
    alias: 't3',
    name: 'T3',
    description:
      'T3 Moving Average. Six exponential averages in a row, made to be smoother than others without falling behind more.',
    inputs: { timeperiod: 5 },
    run: ({ close }, { timeperiod }) => t3(close, timeperiod),
  }),
  formula({
    alias: 'trima',
    name: 'TRIMA',
    description:
      'Triangular Moving Average. An average of averages, in which the middle of the period counts most.',
    inputs: { timeperiod: 20 },
    run: ({ close }, { timeperiod }) =>
      sma(sma(close, Math.ceil((timeperiod + 1) / 2)), Math.floor((timeperiod + 1) / 2)),
  }),
  formula({
    alias: 'kama',
    name: 'KAMA',
    description:
      'Kaufman Adaptive Moving Average. Follows the price closely in a clear trend and nearly stands still while a market only wavers.',
    inputs: { timeperiod: 10 },
    run: ({ close }, { timeperiod }) => kama(close, timeperiod),
  }),
  formula({
    alias: 'mama',
    name: 'MAMA',
    description:
      'MESA Adaptive Moving Average. Jumps after the price when a swing turns, and barely moves in between.',
    inputs: mesaInputs,
    run: ({ close }, inputs) => mesa(close, inputs).quick,
  }),
  formula({
    alias: 'fama',
    name: 'FAMA',
    description:
      'Following Adaptive Moving Average. Follows the MESA Adaptive Moving Average at half its speed, which signals when it is crossed.',
    inputs: mesaInputs,
    run: ({ close }, inputs) => mesa(close, inputs).slow,
  }),
  formula({
    alias: 'ht_trendline',
    name: 'Hilbert Trendline',
    description:
      'The average over one swing of the market, however long that is at present: what remains is the trend.',
    run: ({ close }) => swingAverage(close),
  }),
  formula({
    alias: 'hma',
    name: 'HMA',
    description: 'Hull Moving Average. Weighted averages combined to be quick and smooth at the same time.',
    inputs: { timeperiod: 16 },
    run: ({ close }, { timeperiod }) => {
      const quick = wma(close, Math.max(1, Math.floor(timeperiod / 2)));
      const raw = subtract(scale(quick, 2), wma(close, timeperiod));
      return wma(raw, Math.max(1, Math.floor(Math.sqrt(timeperiod))));
    },
  }),
  formula({
    alias: 'zlema',
    name: 'ZLEMA',
    description:
      'Zero Lag Exponential Moving Average. An exponential average of prices that have their latest movement added, which makes up for the delay.',
    inputs: { timeperiod: 20 },
    run: ({ close }, { timeperiod }) =>
      ema(add(close, change(close, Math.floor((timeperiod - 1) / 2))), timeperiod),
  }),
  formula({
    alias: 'smma',
    name: 'SMMA',
    description:
      'Smoothed Moving Average. An exponential average with a long memory, the one that the Relative Strength Index is made with.',
    inputs: { timeperiod: 14 },
    run: ({ close }, { timeperiod }) => wilder(close, timeperiod),
  }),
  formula({
    alias: 'vwma',
    name: 'VWMA',
    description:
      'Volume Weighted Moving Average. An average in which closing prices with much volume count more.',
    inputs: { timeperiod: 20 },
    run: (candles, { timeperiod }) => weighted(candles.close, candles, timeperiod),
  }),
  formula({
    alias: 'vwap',
    name: 'VWAP',
    description:
      'Volume Weighted Average Price. What traders have paid on average over the period. Below it a coin is cheap by that measure.',
    inputs: { timeperiod: 24 },
    run: (candles, { timeperiod }) => weighted(typicalPrice(candles), candles, timeperiod),
  }),
  formula({
    alias: 'linearreg',
    name: 'Linear Regression',
    description: 'The end of the straight line that fits the last closing prices best.',
    inputs: { timeperiod: 14 },
    run: ({ close }, { timeperiod }) => regression(close, timeperiod).end,
  }),
  formula({
    alias: 'linearreg_intercept',
    name: 'Intercept, Linear Regression',
    description: 'The beginning of the straight line that fits the last closing prices best.',
    inputs: { timeperiod: 14 },
    run: ({ close }, { timeperiod }) => {
      const { end, slope } = regression(close, timeperiod);
      return subtract(end, scale(slope, timeperiod - 1));
    },
  }),
  formula({
    alias: 'tsf',
    name: 'TSF',
    description:
      'Time Series Forecast. Where the next close would be if it lay on the straight line through the last ones.',
    inputs: { timeperiod: 14 },
    run: ({ close }, { timeperiod }) => {
      const { end, slope } = regression(close, timeperiod);
      return add(end, slope);
    },
  }),
  formula({
    alias: 'midpoint',
    name: 'Midpoint',
    description: 'Halfway between the highest and the lowest closing price of the period.',
    inputs: { timeperiod: 14 },
    run: ({ close }, { timeperiod }) => middleOf(highest(close, timeperiod), lowest(close, timeperiod)),
  }),
  formula({
    alias: 'typprice',
    name: 'Typical Price',
    description: 'The average of high, low and close: one figure for the whole candle.',
    run: typicalPrice,
  }),
  formula({
    alias: 'midprice',
    name: 'Midprice',
    description: 'Halfway between the highest and the lowest price of the period.',
    inputs: { timeperiod: 14 },
    run: ({ high, low }, { timeperiod }) => middleOf(highest(high, timeperiod), lowest(low, timeperiod)),
  }),
  formula({
    alias: 'avgprice',
    name: 'Average Price',
    description: 'The average of open, high, low and close: one figure for the whole candle.',
    run: ({ open, high, low, close }) => middleOf(middleOf(open, close), middleOf(high, low)),
  }),
  formula({
    alias: 'medprice',
    name: 'Median Price',
    description: 'The middle of a candle, halfway between its high and its low.',
    run: ({ high, low }) => middleOf(high, low),
  }),
  formula({
    alias: 'wclprice',
    name: 'Weighted Close',
    description: 'The average of high, low and close, in which the close counts twice.',
    run: ({ high, low, close }) => middleOf(middleOf(high, low), close),
  }),
  formula({
    alias: 'prev_close',
    name: 'Previous Close',
    description:
      'The closing price some candles ago. Compare it with the close to see whether the price has risen.',
    inputs: { timeperiod: 1 },
    run: ({ close }, { timeperiod }) => earlier(close, timeperiod),
  }),
];
