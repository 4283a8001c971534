/*
 * Turns candles into lines that tell whether a market has a direction, which one, and how strong
 * it is. The formulas in `TREND` pass candles and parameters to the helpers here or put the
 * functions of series.ts together themselves. The directional ones form a chain: `movement` feeds
 * `direction`, its two sides feed `directionalIndex`, and smoothing that gives `adx`.
 * `parabolicSar`, `supertrend` and the Heikin-Ashi open carry state from one candle to the next,
 * so they need `each` to visit the indexes in rising order. That state is set up anew in every
 * call, so calculations do not share it.
 */
import { cycle } from './cycle.ts';
import { formula } from './formula.ts';
import {
  add,
  atr,
  change,
  combine,
  divide,
  each,
  earlier,
  highest,
  lowest,
  middleOf,
  regression,
  scale,
  sma,
  subtract,
  sum,
  trueRange,
  wilder,
  type Candles,
  type Series,
} from './series.ts';

/** How far highs rise, or lows fall, from candle to candle. */
function movement(candles: Candles, length: number, way: 'up' | 'down'): Series {
  const up = change(candles.high);
  // Turned around, so that a falling low counts as a positive move and both ways can be compared.
  const down = scale(change(candles.low), -1);
  const [own, other] = way === 'up' ? [up, down] : [down, up];
  // Only the larger of the two moves counts, and only if it is positive; a tie counts for neither.
  // With highs going from 10 to 12 and lows from 8 to 7, `up` gets 2 and `down` gets 0. NaN has to
  // be passed on by hand: its comparisons are false, so it would otherwise enter the smoothing as
  // a real 0.
  const moves = combine(own, other, (a, b) => (Number.isNaN(a) ? NaN : a > b && a > 0 ? a : 0));
  return wilder(moves, length);
}

/** How much of the whole movement goes up, or down, in percent. */
function direction(candles: Candles, length: number, way: 'up' | 'down'): Series {
  // Movement and range use the same `length`, so the quotient compares like with like: a smoothed
  // movement of 1.5 in an average range of 5 gives 30.
  return scale(divide(movement(candles, length, way), atr(candles, length)), 100);
}

function directionalIndex(candles: Candles, length: number): Series {
  const [plus, minus] = [direction(candles, length, 'up'), direction(candles, length, 'down')];
  // The distance between the two sides as a part of their sum: 30 and 10 give 100 * 20 / 40 = 50.
  // Where neither side moves, the sum is 0 and the result is set to 0, since 0 / 0 would put a NaN
  // into the smoothing of `adx`.
  return combine(plus, minus, (a, b) => (a + b === 0 ? 0 : (100 * Math.abs(a - b)) / (a + b)));
}

/** How recent the last extreme of the window is: 100 for the current candle, 0 for the oldest. */
function aroon(series: Series, length: number, beats: (value: number, best: number) => boolean): Series {
  return each(series.length, (index) => {
    // The window holds `length` + 1 candles, from `index - length` to `index`, so the first full
    // one ends at index `length`.
    if (index < length) return NaN;
    let best = index - length;
    for (let at = best; at <= index; at++) if (beats(series[at], series[best])) best = at;
    // With a length of 25 and the extreme 10 candles back, this is 100 * 15 / 25 = 60.
    return (100 * (length - (index - best))) / length;
  });
}
/**
 * The comparisons include equality, so of several equal extremes the latest one counts.
 */
const aroonUp = ({ high }: Candles, length: number) => aroon(high, length, (value, best) => value >= best);
const aroonDown = ({ low }: Candles, length: number) => aroon(low, length, (value, best) => value <= best);

/** A stop that runs after the price, faster with every new extreme, and changes sides when it is reached. */
function parabolicSar({ high, low }: Candles, step: number, most: number): Series {
  // Seen from a rising market; in a falling one everything is mirrored by `side`.
  let side = high[1] - high[0] >= low[0] - low[1] ? 1 : -1;
  // `ahead` is the end of a candle in the direction of the trend, `behind` the end facing the
  // stop. Both are multiplied by `side`, so larger means further along the trend in either market.
  // They read `side` at the moment of the call, so their meaning changes as soon as it flips.
  const ahead = (index: number) => side * (side > 0 ? high[index] : low[index]);
  const behind = (index: number) => side * (side > 0 ? low[index] : high[index]);
  let stop = side > 0 ? low[0] : high[0];
  // Starts from the second candle, the first one that gets a value. That candle therefore cannot
  // count as a new extreme, and `factor` stays at `step`.
  let extreme = side > 0 ? high[1] : low[1];
  let factor = step;
  return each(high.length, (index) => {
    if (!index) return NaN;
    if (behind(index) <= side * stop) {
      // The new stop is the furthest point of the trend that has just ended, and must be worked
      // out before `side` flips. With an extreme of 110, highs of 108 and 109, and a low of 99
      // that breaks a stop of 100, the stop jumps to 110. After the flip `ahead` reads the low, so
      // `extreme` becomes 99.
      stop = side * Math.max(side * extreme, ahead(index - 1), ahead(index));
      side = -side;
      extreme = side * ahead(index);
      factor = step;
    } else if (ahead(index) > side * extreme) {
      extreme = side * ahead(index);
      factor = Math.min(most, factor + step);
    }
    // The stop that held for this candle is returned; the next line already moves it on for the
    // following one.
    const value = stop;
    // Goes a part of the way towards the extreme, but not past the near ends of the last two
    // candles. From 100 towards 110 with a factor of 0.02 the stop would be 100.2; if one of the
    // two lows is 100.1, it stays at 100.1.
    stop = side * Math.min(side * (stop + factor * (extreme - stop)), behind(index - 1), behind(index));
    return value;
  });
}

/** A line at some distance behind the price that never moves back, and changes sides when it is crossed. */
function supertrend(candles: Candles, length: number, distance: number): Series {
  const range = scale(atr(candles, length), distance);
  // This local series hides the function `middle` of the module, which cannot be called in here.
  const middle = middleOf(candles.high, candles.low);
  const { close } = candles;
  // The infinite limits make the first candle with a known range set both lines, as any finite
  // number lies between them.
  let [upper, lower, rising] = [Infinity, -Infinity, true];
  return each(close.length, (index) => {
    if (Number.isNaN(range[index])) return NaN;
    const [high, low] = [middle[index] + range[index], middle[index] - range[index]];
    // The upper line only comes down, unless the close before had already risen above it. From
    // 105, a new value of 107 is ignored after a close of 103 and taken after one of 106. The
    // lower line mirrors this.
    upper = high < upper || close[index - 1] > upper ? high : upper;
    lower = low > lower || close[index - 1] < lower ? low : lower;
    // Compared with the lines as just updated. A close between them changes nothing, so the side
    // of the candle before is kept.
    if (close[index] > upper) rising = true;
    else if (close[index] < lower) rising = false;
    return rising ? lower : upper;
  });
}

const middle = ({ high, low }: Candles, length: number) =>
  middleOf(highest(high, length), lowest(low, length));

function vortex(candles: Candles, length: number, from: Series, to: Series): Series {
  // Measures from one end of this candle to the opposite end of the one before: a high of 12 after
  // a low of 9 counts 3. Swapping `from` and `to` gives the other line.
  const moves = combine(from, earlier(to, 1), (now, before) => Math.abs(now - before));
  return divide(sum(moves, length), sum(trueRange(candles), length), 1);
}

const adx = (candles: Candles, length: number) => wilder(directionalIndex(candles, length), length);

export const TREND = {
  adx: formula(
    'ADX',
    'Average Directional Index. How strong a trend is, whichever way it goes. Above 25 there is one, below 20 there is none.',
    { timeperiod: 14 },
    (candles, { timeperiod }) => adx(candles, timeperiod),
  ),
  adxr: formula(
    'ADXR',
    'Average Directional Movement Index Rating. The mean of the Average Directional Index now and a period ago: calmer still, and later.',
    { timeperiod: 14 },
    (candles, { timeperiod }) => {
      const strength = adx(candles, timeperiod);
      // Going back `timeperiod - 1` candles takes the first and the last value of a window of
      // `timeperiod`: with 14, today's and that of 13 candles ago.
      return middleOf(strength, earlier(strength, timeperiod - 1));
    },
  ),
  dx: formula(
    'DX',
    'Directional Movement Index. The Average Directional Index before it is smoothed: it reacts at once, and more nervously.',
    { timeperiod: 14 },
    (candles, { timeperiod }) => directionalIndex(candles, timeperiod),
  ),
  plus_di: formula(
    '+DI',
    'Plus Directional Indicator. The strength of rising moves. While it is above the Minus Directional Indicator, buyers lead.',
    { timeperiod: 14 },
    (candles, { timeperiod }) => direction(candles, timeperiod, 'up'),
  ),
  minus_di: formula(
    '-DI',
    'Minus Directional Indicator. The strength of falling moves. While it is above the Plus Directional Indicator, sellers lead.',
    { timeperiod: 14 },
    (candles, { timeperiod }) => direction(candles, timeperiod, 'down'),
  ),
  plus_dm: formula(
    '+DM',
    'Plus Directional Movement. How far highs have risen over the period, in the currency of the price.',
    { timeperiod: 14 },
    (candles, { timeperiod }) => scale(movement(candles, timeperiod, 'up'), timeperiod),
  ),
  minus_dm: formula(
    '-DM',
    'Minus Directional Movement. How far lows have fallen over the period, in the currency of the price.',
    { timeperiod: 14 },
    (candles, { timeperiod }) => scale(movement(candles, timeperiod, 'down'), timeperiod),
  ),
  aroon: formula(
    'Aroon Up',
    'How recent the last high is: 100 when the current candle makes it, 0 when it is a whole period ago.',
    { timeperiod: 25 },
    (candles, { timeperiod }) => aroonUp(candles, timeperiod),
  ),
  aroon_down: formula(
    'Aroon Down',
    'How recent the last low is: 100 when the current candle makes it, 0 when it is a whole period ago.',
    { timeperiod: 25 },
    (candles, { timeperiod }) => aroonDown(candles, timeperiod),
  ),
  aroonosc: formula(
    'Aroon Oscillator',
    'Aroon Up minus Aroon Down: positive while highs are more recent than lows.',
    { timeperiod: 25 },
    (candles, { timeperiod }) => subtract(aroonUp(candles, timeperiod), aroonDown(candles, timeperiod)),
  ),
  sar: formula(
    'Parabolic SAR',
    'A stop that runs after the price and speeds up with it. When the price reaches it, the trend counts as over.',
    { acceleration: 0.02, maximum: 0.2 },
    (candles, { acceleration, maximum }) => parabolicSar(candles, acceleration, maximum),
  ),
  supertrend: formula(
    'Supertrend',
    'A line below the price in rising markets and above it in falling ones, farther away when prices are restless.',
    { timeperiod: 10, multiplier: 3 },
    (candles, { timeperiod, multiplier }) => supertrend(candles, timeperiod, multiplier),
  ),
  ichimoku_tenkan: formula(
    'Conversion Line, Ichimoku',
    'The middle of the price range of a short period: the quick line of the Ichimoku chart.',
    { timeperiod: 9 },
    (candles, { timeperiod }) => middle(candles, timeperiod),
  ),
  ichimoku_kijun: formula(
    'Base Line, Ichimoku',
    'The middle of the price range of a medium period: the slow line of the Ichimoku chart.',
    { timeperiod: 26 },
    (candles, { timeperiod }) => middle(candles, timeperiod),
  ),
  ichimoku_span_a: formula(
    'Span A, Ichimoku Cloud',
    'One edge of the cloud: halfway between the quick and the slow line, drawn one period ahead.',
    { fastperiod: 9, slowperiod: 26, displacement: 26 },
    (candles, { fastperiod, slowperiod, displacement }) =>
      earlier(middleOf(middle(candles, fastperiod), middle(candles, slowperiod)), displacement),
  ),
  ichimoku_span_b: formula(
    'Span B, Ichimoku Cloud',
    'The other edge of the cloud: the middle of the price range of a long period, drawn one period ahead.',
    { timeperiod: 52, displacement: 26 },
    (candles, { timeperiod, displacement }) => earlier(middle(candles, timeperiod), displacement),
  ),
  vortex_plus: formula(
    'VI+, Vortex Indicator',
    'Upward movement from candle to candle. Crossing above the negative line starts a rising trend.',
    { timeperiod: 14 },
    (candles, { timeperiod }) => vortex(candles, timeperiod, candles.high, candles.low),
  ),
  vortex_minus: formula(
    'VI-, Vortex Indicator',
    'Downward movement from candle to candle. Crossing above the positive line starts a falling trend.',
    { timeperiod: 14 },
    (candles, { timeperiod }) => vortex(candles, timeperiod, candles.low, candles.high),
  ),
  linearreg_slope: formula(
    'Slope, Linear Regression',
    'How steeply the line through the last closing prices rises or falls, in percent a candle.',
    { timeperiod: 14 },
    ({ close }, { timeperiod }) => scale(divide(regression(close, timeperiod).slope, close), 100),
  ),
  linearreg_angle: formula(
    'Angle, Linear Regression',
    'The angle at which the line through the last closing prices rises or falls, in degrees: 45 is one unit of the currency a candle.',
    { timeperiod: 14 },
    ({ close }, { timeperiod }) =>
      regression(close, timeperiod).slope.map((slope) => (Math.atan(slope) * 180) / Math.PI),
  ),
  ht_dcperiod: formula(
    'Dominant Cycle Period',
    'How many candles one swing of the market takes at present, from 6 to 50. It comes from the Hilbert transform.',
    {},
    ({ close }) => cycle(close).period,
  ),
  dpo: formula(
    'DPO',
    'Detrended Price Oscillator. The price less its earlier average: without the trend, its ups and downs can be seen.',
    { timeperiod: 20 },
    ({ close }, { timeperiod }) =>
      subtract(close, earlier(sma(close, timeperiod), Math.floor(timeperiod / 2) + 1)),
  ),
  ha_close: formula(
    'Close, Heikin-Ashi',
    'The average of open, high, low and close. Above the Heikin-Ashi Open the smoothed candle rises.',
    {},
    heikinAshiClose,
  ),
  ha_open: formula(
    'Open, Heikin-Ashi',
    'The middle of the smoothed candle before. It leaves out the small moves against a trend.',
    {},
    (candles) => {
      const close = heikinAshiClose(candles);
      // There is no smoothed candle before the first, so it starts from the middle of the real
      // one.
      let value = (candles.open[0] + candles.close[0]) / 2;
      // Every open builds on the one before and on the smoothed close, not the traded one: an open
      // of 11 and a smoothed close of 12 make the next open 11.5. The assignment inside the
      // expression is what carries the value on.
      return each(close.length, (index) => (index ? (value = (value + close[index - 1]) / 2) : value));
    },
  ),
};

/**
 * Has to stay a function declaration: `TREND` passes it on by name while the module loads, before
 * this place is reached. As a `const` it would throw there.
 */
function heikinAshiClose({ open, high, low, close }: Candles): Series {
  return scale(add(add(open, high), add(low, close)), 1 / 4);
}
