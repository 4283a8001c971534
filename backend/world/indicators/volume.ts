/*
 * Joins volume with the direction of the price to tell which side the trading supports. One group
 * weights the volume of each candle and adds it up over the whole history with `running`; the
 * other compares sums or averages over a fixed period. `onBalance` and `accumulated` supply the
 * weighted volume for several formulas, so a change to one of them moves all of those.
 */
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

/**
 * Only the direction of the close counts, not the size of its move. Closes of 10, 12, 12, 11 with
 * volumes of 5, 7, 3, 4 add 7, then nothing, then take away 4.
 */
const onBalance = ({ close, volume }: Candles): Series =>
  running(multiply(change(close).map(Math.sign), volume));

/** The volume, counted by how near to the high or the low a candle has closed. */
const accumulated = ({ high, low, close, volume }: Candles): Series =>
  multiply(divide(subtract(scale(close, 2), add(high, low)), subtract(high, low)), volume);

/**
 * `accumulated` weights volume from -1 for a close at the low to 1 for one at the high: a close of
 * 11 between 8 and 12 gives (22 - 20) / 4 = 0.5. The running totals depend on where the history
 * starts, so their course says more than their level.
 */
export const VOLUME = {
  volume_sma: formula(
    'Average Volume',
    'The usual volume of a candle. Moves with more volume than usual are more likely to last.',
    { timeperiod: 20 },
    ({ volume }, { timeperiod }) => sma(volume, timeperiod),
  ),
  volume_roc: formula(
    'Volume ROC',
    'Volume Rate of Change. How much the volume has changed over the period, in percent.',
    { timeperiod: 14 },
    ({ volume }, { timeperiod }) => percentChange(volume, timeperiod),
  ),
  obv: formula(
    'OBV',
    'On Balance Volume. Adds the volume of rising candles and takes away that of falling ones. It often moves before the price.',
    {},
    onBalance,
  ),
  obv_ema: formula(
    'OBV (average)',
    'On Balance Volume. The average of the On Balance Volume, to be compared with it.',
    { timeperiod: 20 },
    (candles, { timeperiod }) => ema(onBalance(candles), timeperiod),
  ),
  ad: formula(
    'Accumulation/Distribution Line',
    'Adds up volume by where candles close: near the high it counts for the buyers, near the low for the sellers.',
    {},
    (candles) => running(accumulated(candles)),
  ),
  adosc: formula(
    'Chaikin Oscillator',
    'A quick less a slow average of the Accumulation/Distribution Line: positive while buyers come in.',
    { fastperiod: 3, slowperiod: 10 },
    (candles, { fastperiod, slowperiod }) => {
      // Worked out once for both averages. Their difference leaves out the level of the line.
      const line = running(accumulated(candles));
      return subtract(ema(line, fastperiod), ema(line, slowperiod));
    },
  ),
  cmf: formula(
    'CMF',
    'Chaikin Money Flow. Whether volume comes with closes near the high or near the low, from -1 to 1.',
    { timeperiod: 20 },
    (candles, { timeperiod }) =>
      divide(sum(accumulated(candles), timeperiod), sum(candles.volume, timeperiod)),
  ),
  mfi: formula(
    'MFI',
    'Money Flow Index. A Relative Strength Index that counts volume too. Below 20 a market counts as oversold, above 80 as overbought.',
    { timeperiod: 14 },
    (candles, { timeperiod }) => {
      const price = typicalPrice(candles);
      const flow = multiply(price, candles.volume);
      // The money of rising candles only. NaN is passed on, as comparing it would make it a candle
      // without gains.
      const gains = combine(change(price), flow, (move, money) =>
        Number.isNaN(move) ? NaN : move > 0 ? money : 0,
      );
      // The money of all candles whose price moved either way; unchanged ones are left out of both
      // sums.
      const moved = combine(change(price), flow, (move, money) =>
        Number.isNaN(move) ? NaN : move === 0 ? 0 : money,
      );
      // Gains as a part of all money moved: 60 from rises and 20 from falls give 75.
      return scale(divide(sum(gains, timeperiod), sum(moved, timeperiod), 0.5), 100);
    },
  ),
  efi: formula(
    'Force Index',
    'The change of the price times the volume behind it, smoothed: positive while buyers push.',
    { timeperiod: 13 },
    ({ close, volume }, { timeperiod }) => ema(multiply(change(close), volume), timeperiod),
  ),
  pvt: formula(
    'Price Volume Trend',
    'Adds up volume in proportion to the change of the price.',
    {},
    ({ close, volume }) => running(multiply(scale(percentChange(close), 0.01), volume)),
  ),
};
