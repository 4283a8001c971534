import { expect, it } from 'vitest';
import { compute, indicatorOf, INDICATORS } from './indicators.ts';
import { candles, type Candle } from './market.ts';

type Row = [open: number, high: number, low: number, close: number, volume: number];
const market = (rows: Row[]): Candle[] =>
  rows.map(([open, high, low, close, volume], time) => ({ time, open, high, low, close, volume }));
const closing = (prices: number[]) => market(prices.map((price) => [price, price, price, price, 1]));

function run(alias: string, inputs: Record<string, unknown>, history: Candle[]): number[] {
  const record = indicatorOf(alias);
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
    expect(values.slice(0, -last.length).every(Number.isNaN)).toBe(true);
    values
      .slice(-last.length)
      .forEach((value, index) => expect(Math.abs(value - last[index])).toBeLessThan(0.01));
  },
);

const FOUR = market([
  [10, 12, 9, 11, 100],
  [11, 14, 10, 13, 200],
  [13, 13.5, 11, 12, 100],
  [12, 16, 12, 15, 300],
]);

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

it('keeps the lines that follow a trend on the right side of the price', () => {
  const up = Array.from({ length: 60 }, (_, index): Row => [
    100 + index,
    102 + index,
    99 + index,
    101 + index,
    1,
  ]);
  const down = Array.from({ length: 30 }, (_, index): Row => {
    return [160 - 3 * index, 161 - 3 * index, 156 - 3 * index, 157 - 3 * index, 1];
  });
  const history = market([...up, ...down]);
  const at = (alias: string, index: number) => run(alias, {}, history)[index];
  for (const line of ['sar', 'supertrend']) {
    expect(at(line, 59)).toBeLessThan(history[59].low);
    expect(at(line, 89)).toBeGreaterThan(history[89].high);
  }
  expect(at('adx', 59)).toBeCloseTo(100);
  expect(at('plus_di', 59)).toBeGreaterThan(at('minus_di', 59));
  expect(at('plus_di', 89)).toBeLessThan(at('minus_di', 89));
});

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

it('gives every indicator a value at each candle after the first ones, in lively and in dead markets', () => {
  const hour = 3_600_000;
  const lively = candles('ETH/USDT', '1h', 0, 400 * hour);
  for (const history of [lively, closing(Array(400).fill(1))]) {
    const broken = INDICATORS.filter((indicator) => {
      const values = compute(indicator, history);
      return values.length !== 400 || !values.subarray(250).every(Number.isFinite);
    });
    expect(broken.map(({ alias }) => alias)).toEqual([]);
  }
  expect(INDICATORS.map((indicator) => compute(indicator, []).length)).not.toContain(1);
});

it('takes the usual value for a parameter that makes no sense', () => {
  const history = closing(WILDER);
  for (const timeperiod of ['', 'soon', -3, null]) {
    expect(run('rsi', { timeperiod }, history)).toEqual(run('rsi', {}, history));
  }
});

it('names each indicator once, with ids that last', () => {
  const ids = new Set(INDICATORS.map(({ _id }) => _id));
  expect(ids.size).toBe(INDICATORS.length);
  expect(indicatorOf('rsi')._id).toBe('6289aa865a29f471dd1d25a0');
});
