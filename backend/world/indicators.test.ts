/*
 * Checks the indicators through `compute`, and mostly through `run`, which looks one up by its
 * alias, puts other inputs in place of the usual ones and returns plain numbers. Expected values
 * come from four sources: printed figures, sums done by hand on four candles, TA-Lib running as
 * WebAssembly, and candles drawn so that a pattern just appears or just fails to. The last tests
 * cover the list itself: finite values, odd inputs, lasting ids and the public pages. The helpers
 * at the top build candles from bare numbers; the TA-Lib group needs its `beforeAll` to finish
 * before a function of the library is called.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import * as talib from 'talib-web';
import { beforeAll, describe, expect, it } from 'vitest';
import { compute, indicatorOf, INDICATORS } from './indicators.ts';
import { candles, type Candle } from './market.ts';

type Row = [open: number, high: number, low: number, close: number, volume: number];
/**
 * The time of a candle is just its index, 0, 1, 2 and so on.
 */
const market = (rows: Row[]): Candle[] =>
  rows.map(([open, high, low, close, volume], time) => ({ time, open, high, low, close, volume }));
/**
 * With one price for open, high, low and close a candle has no range, so what comes out hangs on
 * the closes alone.
 */
const closing = (prices: number[]) => market(prices.map((price) => [price, price, price, price, 1]));

/**
 * Inputs replace the usual values by name, and a name that the indicator doesn't have is ignored.
 * As `??` passes over null, a null input turns into the usual value here already, while '' or -3
 * go on to `compute` and are judged there.
 */
function run(alias: string, inputs: Record<string, unknown>, history: Candle[]): number[] {
  const record = indicatorOf(alias);
  // Builds new objects, since the record is shared with `INDICATORS` and a change to it would
  // reach the other tests.
  const optInputs = record.optInputs!.map((input) => ({
    ...input,
    defaultValue: (inputs[input.name] ?? input.defaultValue) as number,
  }));
  return [...compute({ ...record, optInputs }, history)];
}

/** The series that text books calculate these two with. */
const WILDER = [
  44.34, 44.09, 44.15, 43.61, 44.33, 44.83, 45.1, 45.42, 45.84, 46.08, 45.89, 46.03, 45.61, 46.28, 46.28, 46,
  46.03, 46.41, 46.22, 45.64,
];
const AVERAGED = [
  22.27, 22.19, 22.08, 22.17, 22.18, 22.13, 22.23, 22.43, 22.24, 22.29, 22.15, 22.39, 22.38, 22.61, 23.36,
];

it.each([
  {
    alias: 'rsi',
    inputs: { timeperiod: 14 },
    prices: WILDER,
    last: [70.46, 66.25, 66.48, 69.35, 66.29, 57.92],
  },
  {
    alias: 'ema',
    inputs: { timeperiod: 10 },
    prices: AVERAGED,
    last: [22.22, 22.21, 22.24, 22.27, 22.33, 22.52],
  },
])(
  '$alias gives the figures of the text books, and nothing before it can',
  ({ alias, inputs, prices, last }) => {
    const values = run(alias, inputs, closing(prices));
    // The places before the first figure must be NaN, not 0. An RSI over 14 candles needs 14 moves
    // and so 15 prices: of 20 values the first 14 are empty and 6 remain.
    expect(values.slice(0, -last.length).every(Number.isNaN)).toBe(true);
    // The figures have two decimals, so a difference below 0.01 counts as the same.
    values
      .slice(-last.length)
      .forEach((value, index) => expect(Math.abs(value - last[index])).toBeLessThan(0.01));
  },
);

/**
 * Small enough to follow by hand. The closes 11, 13, 12 and 15 average 12.75, and their squared
 * distances from it add up to 8.75, the number under the roots of the two bands.
 */
const FOUR = market([
  [10, 12, 9, 11, 100],
  [11, 14, 10, 13, 200],
  [13, 13.5, 11, 12, 100],
  [12, 16, 12, 15, 300],
]);

// Some rows settle a choice between conventions. The upper Donchian band is 14 and not 16, so the
// current candle doesn't count towards it. The volume balance is 200 - 100 + 300 = 400, without
// the 100 of the first candle. The quick average of the MACD starts at 12, the mean of the first
// two closes, and has moved to 14 by the last candle, not restarted beside the slow one. The
// deviations given as '0.5' show that text is taken as a number.
it.each([
  ['sma', { timeperiod: 4 }, 12.75],
  ['wma', { timeperiod: 4 }, (11 + 2 * 13 + 3 * 12 + 4 * 15) / 10],
  ['vwap', { timeperiod: 4 }, 9050 / 700],
  ['bb_upperband', { timeperiod: 4, deviations: 2 }, 12.75 + 2 * Math.sqrt(8.75 / 4)],
  ['bb_lowerband', { timeperiod: 4, deviations: '0.5' }, 12.75 - 0.5 * Math.sqrt(8.75 / 4)],
  ['dc_upperband', { timeperiod: 3 }, 14],
  ['atr', { timeperiod: 3 }, (4 + 2.5 + 4) / 3],
  ['stoch', { timeperiod: 4, smoothing: 1 }, (100 * 6) / 7],
  ['willr', { timeperiod: 4 }, -100 / 7],
  ['cci', { timeperiod: 4 }, 133.333],
  ['roc', { timeperiod: 3 }, (100 * 4) / 11],
  ['aroon', { timeperiod: 3 }, 100],
  ['aroon_down', { timeperiod: 3 }, 0],
  ['obv', {}, 400],
  ['mfi', { timeperiod: 3 }, 84.76],
  ['cmf', { timeperiod: 4 }, 263.333 / 700],
  ['macd', { fastperiod: 2, slowperiod: 4 }, 14 - 12.75],
])('%s %j of four candles, worked out by hand', (alias, inputs, value) => {
  expect(run(alias, inputs, FOUR).at(-1)).toBeCloseTo(value, 2);
});

describe('agrees with TA-Lib on', () => {
  beforeAll(async () => {
    // The binary is found through Node's own module lookup and handed over as a data URL, so that
    // nothing has to be served or fetched.
    const file = createRequire(import.meta.url).resolve('talib-web/lib/talib.wasm');
    await talib.init(`data:application/wasm;base64,${readFileSync(file, 'base64')}`);
  });

  const hour = 3_600_000;
  const history = candles('ETH/USDT', '1h', 0, 600 * hour);
  const column = (name: keyof Candle) => history.map((candle) => candle[name]);
  // One object serves the whole group: functions of a single series read `inReal`, the others read
  // the columns by name.
  const prices = {
    open: column('open'),
    high: column('high'),
    low: column('low'),
    close: column('close'),
    inReal: column('close'),
    volume: column('volume'),
  };

  /** Where its function has another name than the indicator, or gives several series, or begins earlier or later. */
  const OTHERS: Record<string, { of?: string; series?: string; inputs?: object; start?: number }> = {
    accb_lowerband: { of: 'ACCBANDS', series: 'lowerBand' },
    accb_upperband: { of: 'ACCBANDS', series: 'upperBand' },
    aroon: { series: 'aroonUp' },
    aroon_down: { of: 'AROON', series: 'aroonDown' },
    fama: { of: 'MAMA', series: 'FAMA' },
    macd: { series: 'MACD', start: 33 },
    macd_hist: { of: 'MACD', series: 'MACDHist' },
    macd_signal: { of: 'MACD', series: 'MACDSignal' },
    mama: { series: 'MAMA' },
    minus_dm: { start: 13 },
    plus_dm: { start: 13 },
    ppo: { inputs: { MAType: talib.MAType.EMA } },
    stochf_d: { of: 'STOCHF', series: 'fastD', inputs: { fastK_Period: 5, fastD_Period: 3 } },
  };

  it.each(
    // prettier-ignore
    [
      'ad', 'adosc', 'adx', 'adxr', 'apo', 'aroonosc', 'atr', 'avgdev', 'avgprice', 'bop', 'cci', 'dema', 'dx', 'ema',
      'ht_dcperiod', 'ht_trendline', 'imi', 'kama', 'linearreg', 'linearreg_angle', 'linearreg_intercept', 'max',
      'medprice', 'mfi', 'midpoint', 'midprice', 'min', 'minus_di', 'mom', 'natr', 'plus_di', 'roc', 'rsi', 'sar', 'sma',
      't3', 'tema', 'trange', 'trima', 'trix', 'tsf', 'typprice', 'ultosc', 'var', 'wclprice', 'willr', 'wma',
      ...Object.keys(OTHERS),
    ],
  )('%s', (alias) => {
    // Without an entry in `OTHERS` the alias in capitals is the function, and its series is
    // `output`: `rsi` is compared with RSI, but `accb_lowerband` with the `lowerBand` of ACCBANDS.
    const { of = alias.toUpperCase(), series = 'output', inputs, start } = OTHERS[alias] ?? {};
    const indicator = indicatorOf(alias);
    // TA-Lib writes `timePeriod` and `fastLimit` where the records have `timeperiod` and
    // `fastlimit`. Passing our usual values along keeps its own defaults from being used for them.
    const named = indicator.optInputs!.map(({ name, defaultValue }) => [
      name.replace(/period$/, 'Period').replace(/limit$/, 'Limit'),
      defaultValue,
    ]);
    // The inputs from `OTHERS` come last, so they win over those of the record. The cast to SMA is
    // for the type checker and doesn't choose the function.
    const compared = talib[of as 'SMA']({ ...prices, ...Object.fromEntries(named), ...inputs });
    const theirs = compared[series as 'output'];
    const ours = compute(indicator, history);
    // Their series have no empty places before the first value.
    const first = start ?? ours.findIndex((value) => !Number.isNaN(value));
    // An average that feeds on its own last value depends on how it was begun, and that fades. An
    // EMA over 20 keeps 19/21 of its past at each candle, which leaves next to nothing after 480
    // of them. Its first value stands at index 19, so `ours[500]` is held against `theirs[481]`.
    for (let index = 500; index < 600; index++) {
      const [value, expected] = [ours[index], theirs[index - first]];
      // The tolerance is relative for figures above 1 and absolute below, where a relative one
      // would shrink to nothing near zero. A missing value on either side makes the difference
      // NaN, which fails too.
      expect(Math.abs(value - expected)).toBeLessThan(1e-6 * Math.max(1, Math.abs(expected)));
    }
  });
});

it('keeps the lines that follow a trend on the right side of the price', () => {
  const up = Array.from({ length: 60 }, (_, index): Row => [
    100 + index,
    102 + index,
    99 + index,
    101 + index,
    1,
  ]);
  // Opens at 160, where the rise has closed, and its first high of 161 doesn't pass the last one.
  // From there on it loses 3 a candle, so there is no upward movement in it.
  const down = Array.from({ length: 30 }, (_, index): Row => {
    return [160 - 3 * index, 161 - 3 * index, 156 - 3 * index, 157 - 3 * index, 1];
  });
  const history = market([...up, ...down]);
  const at = (alias: string, index: number) => run(alias, {}, history)[index];
  // Candle 59 is the last of the rise and 89 the last of the fall, so the line has to change sides
  // in between.
  for (const line of ['sar', 'supertrend']) {
    expect(at(line, 59)).toBeLessThan(history[59].low);
    expect(at(line, 89)).toBeGreaterThan(history[89].high);
  }
  // Lows that rise at each candle leave no downward movement at all, and the index of direction
  // then stands at its limit of 100.
  expect(at('adx', 59)).toBeCloseTo(100);
  expect(at('plus_di', 59)).toBeGreaterThan(at('minus_di', 59));
  expect(at('plus_di', 89)).toBeLessThan(at('minus_di', 89));
});

// Just the candles of the pattern, with none before them to tell what is usual. The third
// engulfing row has a second body that rises like the first, so there is nothing to turn and 0 is
// right.
it.each<[string, number, Row[]]>([
  ['cdlhammer', 100, [[10, 10.2, 6, 10.1, 1]]],
  ['cdlshootingstar', -100, [[8, 10, 8, 10, 1], [10, 14, 9.9, 10.1, 1]]],
  ['cdlengulfing', 100, [[10, 10, 8, 9, 1], [9, 12, 9, 11, 1]]],
  ['cdlengulfing', -100, [[9, 10, 9, 10, 1], [10, 10, 7, 8, 1]]],
  ['cdlengulfing', 0, [[9, 10, 9, 10, 1], [10, 12, 9, 11, 1]]],
  ['cdlmorningstar', 100, [[20, 20, 10, 10, 1], [10, 11, 9, 10.5, 1], [10.5, 17, 10, 16, 1]]],
  ['cdl3blackcrows', -100, [[20, 20, 17, 17, 1], [17, 17, 14, 14, 1], [14, 14, 10, 10, 1]]],
])('reads %s as %i', (alias, value, rows) => {
  expect(run(alias, {}, market(rows)).at(-1)).toBe(value);
}); // prettier-ignore

/** Open, high, low and close. */
type Bar = [number, number, number, number];
/**
 * Bodies of 1 and ranges of 2 set what is usual before the pattern starts. By that measure a body
 * of up to 0.2 is a doji, and one of 4, as in the two long candles below, is long.
 */
const CALM = Array<Bar>(12).fill([100, 101.5, 99.5, 101]);
const LONG_FALL: Bar = [100, 100, 96, 96];
const LONG_RISE: Bar = [100, 104, 100, 104];

/** What makes the pattern, and what would, had its last candle not ended otherwise. */
it.each<[alias: string, value: number, before: Bar[], last: Bar, other: Bar]>([
  ['cdlbelthold', 100, [], [100, 104.5, 100, 104], [100, 104.5, 99, 104]],
  ['cdlclosingmarubozu', -100, [], [104, 105, 100, 100], [104, 105, 99, 100]],
  ['cdllongline', 100, [], [100, 104.2, 99.8, 104], [100, 106, 99.8, 104]],
  ['cdlshortline', 100, [], [100, 100.7, 99.8, 100.5], [100, 102, 99.8, 100.5]],
  ['cdlspinningtop', -100, [], [100, 100.7, 98.9, 99.6], [100, 100.3, 98.9, 99.6]],
  ['cdlhighwave', 100, [], [100, 101.5, 99, 100.4], [100, 101, 99, 100.4]],
  ['cdllongleggeddoji', 100, [], [100, 101, 99, 100.1], [100, 100.15, 99.95, 100.1]],
  ['cdlrickshawman', 100, [], [100, 101, 99, 100.1], [100, 100.5, 97, 100.1]],
  ['cdltakuri', 100, [], [100, 100.15, 98, 100.1], [100, 101, 98, 100.1]],
  ['cdlhangingman', -100, [LONG_RISE], [104, 104.5, 102, 104.5], [104, 104.5, 103.8, 104.5]],
  ['cdldojistar', -100, [LONG_RISE], [104, 105, 103.5, 104.1], [104, 105, 103, 103.9]],
  ['cdlharamicross', 100, [LONG_FALL], [96, 97, 95.5, 96.1], [96, 97, 95.5, 95.9]],
  ['cdlmatchinglow', 100, [LONG_FALL], [96, 96.2, 95.5, 95.95], [96, 96.2, 95, 95.5]],
  ['cdlinneck', -100, [LONG_FALL], [96, 96.5, 95.5, 96.05], [96, 97.5, 95.5, 97]],
  ['cdlthrusting', -100, [LONG_FALL], [96, 97.5, 95.5, 97], [96, 99, 95.5, 98.5]],
  ['cdl3inside', 100, [LONG_FALL, [96, 97, 95.8, 96.5]], [96.5, 101, 96.5, 100.5], [96.5, 101, 96.5, 99.5]],
  ['cdl3outside', 100, [[100, 100, 99, 99], [99, 101.5, 99, 101]], [101, 102.5, 101, 102], [101, 101, 100, 100.5]],
  ['cdlmorningdojistar', 100, [LONG_FALL, [96, 96.5, 95, 95.9]], [95.9, 98.5, 95.9, 98], [95.9, 98.5, 95.9, 97]],
  ['cdleveningdojistar', -100, [LONG_RISE, [104, 105, 103.9, 104.1]], [104.1, 104.1, 101.5, 102], [104.1, 104.1, 101.5, 103]],
  ['cdlsticksandwich', 100, [LONG_FALL, [96, 98.5, 96, 98]], [98, 98, 95.8, 96.05], [98, 98, 95.8, 97]],
  ['cdladvanceblock', -100, [[100, 103, 100, 103], [103, 105, 103, 105]], [105, 107, 105, 106], [105, 109, 105, 109]],
  ['cdlstalledpattern', -100, [LONG_RISE, [104, 107, 104, 107]], [107, 107.8, 106.8, 107.5], [107, 110, 107, 110]],
  ['cdlidentical3crows', -100, [LONG_FALL, [96, 96, 94, 94]], [94, 94, 92, 92], [94, 94, 91, 92]],
  ['cdl3linestrike', 100, [[100, 102, 100, 102], [102, 104, 102, 104], [104, 106, 104, 106]], [106, 106, 99, 99.5], [106, 106, 99, 100.5]],
  ['cdlrisefall3methods', 100, [[100, 106, 100, 106], [106, 106, 105, 105.2], [105.2, 105.2, 104.3, 104.5], [104.5, 104.5, 103.5, 103.7]], [103.7, 108, 103.7, 107.5], [103.7, 108, 103.7, 105.5]],
])('reads %s as %i, and not what only comes near', (alias, value, before, last, other) => {
  // Both endings follow the same candles, so the last one alone decides. For `cdlthrusting` the
  // middle of the fall from 100 to 96 is 98: a close at 97 stays below it and counts, one at 98.5
  // doesn't.
  const read = (end: Bar) =>
    run(alias, {}, market([...CALM, ...before, end].map((bar): Row => [...bar, 1]))).at(-1);
  expect([read(last), read(other)]).toEqual([value, 0]);
}); // prettier-ignore

it('gives every indicator a value at each candle after the first ones, in lively and in dead markets', () => {
  const hour = 3_600_000;
  const lively = candles('ETH/USDT', '1h', 0, 400 * hour);
  // In the dead market price and range never move, so formulas that divide by a range or a sum of
  // moves meet a zero and still have to give a finite number.
  for (const history of [lively, closing(Array(400).fill(1))]) {
    const broken = INDICATORS.filter((indicator) => {
      const values = compute(indicator, history);
      // The longest usual period among the averages is 200, so by candle 250 the values must be
      // there.
      return values.length !== 400 || !values.subarray(250).every(Number.isFinite);
    });
    expect(broken.map(({ alias }) => alias)).toEqual([]);
  }
  // Without candles `computeOn` answers with an empty series before the formula runs.
  expect(INDICATORS.map((indicator) => compute(indicator, []).length)).not.toContain(1);
});

it('takes the usual value for a parameter that makes no sense', () => {
  const history = closing(WILDER);
  // '' and 'soon' become NaN in `isInput`, and -3 isn't above 0. The comparison works although the
  // series begin with NaN, as `toEqual` takes NaN to equal itself.
  for (const timeperiod of ['', 'soon', -3, null]) {
    expect(run('rsi', { timeperiod }, history)).toEqual(run('rsi', {}, history));
  }
});

it('names each indicator once, with ids that last', () => {
  const ids = new Set(INDICATORS.map(({ _id }) => _id));
  // The id is made from the alias alone, so an alias that two families share would leave fewer ids
  // than indicators.
  expect(ids.size).toBe(INDICATORS.length);
  // Written out because saved strategies hold such ids: another prefix, hash or length in
  // `recordOf` would cut them off from their indicators.
  expect(indicatorOf('rsi')._id).toBe('6289aa865a29f471dd1d25a0');
});

it('offers more than 160 indicators, as the public pages say, each with a page that calls it by two names', () => {
  // The path is relative, so the tests have to be started from the root of the project.
  const pages = JSON.parse(readFileSync('src/assets/data/indicators-seo.json', 'utf8'));
  expect(INDICATORS.length).toBeGreaterThan(160);
  // Made by `tools/make-directory.mjs`.
  expect(Object.keys(pages)).toEqual(INDICATORS.map(({ alias }) => alias));
  // The order of the pages has been compared as well by now, not just their names. Records such as
  // "SMA (slow)" do have brackets, so a page can't simply copy the name from there.
  for (const { name, fullName } of Object.values<any>(pages)) {
    expect(fullName).not.toBe(name);
    expect(fullName + name).not.toMatch(/[()]/);
  }
});
