import { formula } from './formula.ts';
import {
  add,
  change,
  combine,
  divide,
  ema,
  multiply,
  percentChange,
  running,
  scale,
  sma,
  subtract,
  sum,
  typicalPrice,
  type Candles,
  type Series,
} from './series.ts';

const onBalance = ({ close, volume }: Candles): Series =>
  running(multiply(change(close).map(Math.sign), volume));

/** The volume, counted by how near to the high or the low a candle has closed. */
const accumulated = ({ high, low, close, volume }: Candles): Series =>
  multiply(divide(subtract(scale(close, 2), add(high, low)), subtract(high, low)), volume);

export const VOLUME = [
  formula({
    alias: 'volume_sma',
    name: 'Average Volume',
    description: 'The usual volume of a candle. Moves with more volume than usual are more likely to last.',
    inputs: { timeperiod: 20 },
    run: ({ volume }, { timeperiod }) => sma(volume, timeperiod),
  }),
  formula({
    alias: 'volume_roc',
    name: 'Volume ROC',
    description: 'Volume Rate of Change. How much the volume has changed over the period, in percent.',
    inputs: { timeperiod: 14 },
    run: ({ volume }, { timeperiod }) => percentChange(volume, timeperiod),
  }),
  formula({
    alias: 'obv',
    name: 'OBV',
    description:
      'On Balance Volume. Adds the volume of rising candles and takes away that of falling ones. It often moves before the price.',
    run: onBalance,
  }),
  formula({
    alias: 'obv_ema',
    name: 'OBV (average)',
    description: 'On Balance Volume. The average of the On Balance Volume, to be compared with it.',
    inputs: { timeperiod: 20 },
    run: (candles, { timeperiod }) => ema(onBalance(candles), timeperiod),
  }),
  formula({
    alias: 'ad',
    name: 'Accumulation/Distribution Line',
    description:
      'Adds up volume by where candles close: near the high it counts for the buyers, near the low for the sellers.',
    run: (candles) => running(accumulated(candles)),
  }),
  formula({
    alias: 'adosc',
    name: 'Chaikin Oscillator',
    description:
      'A quick less a slow average of the Accumulation/Distribution Line: positive while buyers come in.',
    inputs: { fastperiod: 3, slowperiod: 10 },
    run: (candles, { fastperiod, slowperiod }) => {
      const line = running(accumulated(candles));
      return subtract(ema(line, fastperiod), ema(line, slowperiod));
    },
  }),
  formula({
    alias: 'cmf',
    name: 'CMF',
    description:
      'Chaikin Money Flow. Whether volume comes with closes near the high or near the low, from -1 to 1.',
    inputs: { timeperiod: 20 },
    run: (candles, { timeperiod }) =>
      divide(sum(accumulated(candles), timeperiod), sum(candles.volume, timeperiod)),
  }),
  formula({
    alias: 'mfi',
    name: 'MFI',
    description:
      'Money Flow Index. A Relative Strength Index that counts volume too. Below 20 a market counts as oversold, above 80 as overbought.',
    inputs: { timeperiod: 14 },
    run: (candles, { timeperiod }) => {
      const price = typicalPrice(candles);
      const flow = multiply(price, candles.volume);
      const gains = combine(change(price), flow, (move, money) =>
        Number.isNaN(move) ? NaN : move > 0 ? money : 0,
      );
      const moved = combine(change(price), flow, (move, money) =>
        Number.isNaN(move) ? NaN : move === 0 ? 0 : money,
      );
      return scale(divide(sum(gains, timeperiod), sum(moved, timeperiod), 0.5), 100);
    },
  }),
  formula({
    alias: 'efi',
    name: 'Force Index',
    description: 'The change of the price times the volume behind it, smoothed: positive while buyers push.',
    inputs: { timeperiod: 13 },
    run: ({ close, volume }, { timeperiod }) => ema(multiply(change(close), volume), timeperiod),
  }),
  formula({
    alias: 'pvt',
    name: 'Price Volume Trend',
    description: 'Adds up volume in proportion to the change of the price.',
    run: ({ close, volume }) => running(multiply(scale(percentChange(close), 0.01), volume)),
  }),
];
