import { describe, expect, it } from 'vitest';
import type { HyperoptResults } from '../../../src/records/run.ts';
import type { RuleCondition, RuleGroup } from '../../../src/records/strategy.ts';
import { DAY, HOUR } from '../../../src/records/time.ts';
import { indicatorOf } from '../indicators.ts';
import { columns } from '../indicators/series.ts';
import { replay, type TestedStrategy, type TestSettings } from './replay.ts';
import { readHistory, type History } from './history.ts';
import { compute } from './job.ts';
import { reportOn } from './report.ts';
import { nextStake } from './stakes.ts';

const when = (
  indicator: string,
  condition: RuleCondition['condition'],
  value: number | string,
): RuleCondition => ({
  indicator,
  condition,
  compare_to: { type: typeof value === 'number' ? 'number' : 'indicator', value },
});
const all = (...conditions: RuleGroup['conditions']): RuleGroup => ({ logic: 'AND', conditions });
const any = (...conditions: RuleGroup['conditions']): RuleGroup => ({ logic: 'OR', conditions });
const ALWAYS = all(when('close', '>', 0));
const NEVER = all();

const strategy: TestedStrategy = {
  indicators: [],
  buywhen: ALWAYS,
  sellwhen: NEVER,
  stoploss: -0.1,
  minimal_roi: [],
  trailing: {
    trailing_stop: false,
    trailing_stop_positive: 0,
    trailing_stop_positive_offset: 0,
    trailing_only_offset_is_reached: false,
  },
  protections: [],
  exit_sell_signal: true,
  exit_profit_only: false,
  exit_profit_offset: '',
  ignore_roi_if_entry_signal: false,
};
const settings: TestSettings = {
  wallet: 1000,
  stake: 100,
  maxOpenTrades: 1,
  fee: 0,
  stacking: false,
  protections: false,
};

/** Hourly candles from their closing prices; each opens where the one before closed. */
function history(...closes: number[]): History {
  const rows = closes.map((close, index) => {
    const open = closes[index - 1] ?? close;
    const [high, low] = [Math.max(open, close), Math.min(open, close)];
    return { time: index * HOUR, open, high, low, close, volume: 1 };
  });
  return {
    timeframe: '1h',
    step: HOUR,
    start: 0,
    warmUp: 0,
    pairs: new Map([['BTC/USDT', columns(rows)]]),
  };
}

function run(changes: Partial<TestedStrategy>, prices: History, more: Partial<TestSettings> = {}) {
  return replay({ ...strategy, ...changes }, prices, { ...settings, ...more });
}

describe('a trade bought at 100 ends', () => {
  const trailing = (changes: object) => ({
    trailing: { ...strategy.trailing, trailing_stop: true, ...changes },
  });
  const falling = [
    { minutes: 0, profit: 50 },
    { minutes: 120, profit: 2 },
  ];
  it.each<[string, Partial<TestedStrategy>, number[], string, number]>([
    ['at its target', { minimal_roi: [{ minutes: 0, profit: 5 }] }, [100, 100, 104, 110], 'roi', 105],
    ['at a target that falls with time', { minimal_roi: falling }, [100, 100, 101, 103, 105], 'roi', 102],
    ['at its stop-loss', {}, [100, 100, 95, 80], 'stop_loss', 90],
    ['by its sell rules, one candle later', { sellwhen: all(when('close', '>', 105)) }, [100, 100, 106, 112], 'exit_signal', 106],
    ['at a stop that follows the price', trailing({}), [100, 100, 120, 105], 'trailing_stop_loss', 108],
    ['at a closer stop once the offset is reached', trailing({ trailing_stop_positive: 0.02, trailing_stop_positive_offset: 0.05 }), [100, 100, 110, 106], 'trailing_stop_loss', 107.8],
    ['at the stop that it had before its distance grew', trailing({ trailing_stop_positive: 0.2, trailing_stop_positive_offset: 0.05 }), [100, 100, 106, 92], 'trailing_stop_loss', 94.5],
    ['at its first stop as long as the offset is not reached', trailing({ trailing_only_offset_is_reached: true, trailing_stop_positive_offset: 0.3 }), [100, 100, 120, 85], 'stop_loss', 90],
    ['with the test', {}, [100, 100, 101], 'force_exit', 101],
  ])('%s', (_, changes, closes, reason, rate) => {
    const [trade] = run(changes, history(...closes)).trades;
    expect([trade.reason, trade.closeRate]).toEqual([reason, expect.closeTo(rate)]);
  }); // prettier-ignore
});

it('counts the fees of both orders', () => {
  const [trade] = run({}, history(100, 100, 110), { fee: 0.01 }).trades;
  expect(trade.profit).toBeCloseTo(110 * 0.99 - 100 * 1.01);
  const target = { minimal_roi: [{ minutes: 0, profit: 5 }] };
  expect(run(target, history(100, 100, 120), { fee: 0.01 }).trades[0].profitRatio).toBeCloseTo(0.05);
});

it('sells by signal only at a profit when told so', () => {
  const rules = { buywhen: all(when('close', '==', 100)), sellwhen: all(when('close', '!=', 100)) };
  const first = (changes: Partial<TestedStrategy>) =>
    run({ ...rules, ...changes }, history(99, 100, 95, 104, 104)).trades[0];
  expect(first({}).closeRate).toBe(95);
  expect(first({ exit_profit_only: true }).closeRate).toBe(104);
  expect(first({ exit_profit_only: true, exit_profit_offset: 5 }).reason).toBe('force_exit');
  // A candle that says both buys nothing.
  expect(first({ buywhen: ALWAYS, sellwhen: ALWAYS, exit_profit_only: true })).toBeUndefined();
});

it.each([
  ['both sides of AND', all(when('close', '>', 100), when('volume', '==', 1)), 3],
  ['one side of OR', any(when('close', '>', 1000), when('close', '>', 102)), 4],
  ['a group inside a group', all(when('close', '>', 0), any(when('close', '>', 103))), 5],
  ['what stands beside an empty group', all(when('close', '>', 100), all(), any(any())), 3],
  ['the moment of a cross', all(when('close', 'crossed_above', 102)), 4],
  ['another series', all(when('close', '>', 'open')), 3],
])('buys by %s', (_, buywhen, hour) => {
  const { trades } = run({ buywhen }, history(100, 100, 101, 103, 104, 105, 106));
  expect(trades[0].openTime / HOUR).toBe(hour);
  expect(run({ buywhen: NEVER }, history(100, 100, 101)).trades).toEqual([]);
});

it('holds to the number of open trades, to the money there is, and to one trade a pair', () => {
  const prices = history(100, 100, 101, 102);
  const [candles] = prices.pairs.values();
  const three = { ...prices, pairs: new Map(['A', 'B', 'C'].map((base) => [`${base}/USDT`, candles])) };
  const count = (more: Partial<TestSettings>) => run({}, three, more).trades.length;
  expect(count({ maxOpenTrades: 2 })).toBe(2);
  expect(count({ maxOpenTrades: -1 })).toBe(3);
  expect(count({ maxOpenTrades: -1, wallet: 240 })).toBe(2);
  expect(count({ maxOpenTrades: -1, stacking: true })).toBe(9);
});

it('trades with no more than the part of the wallet that may be traded with', () => {
  const prices = history(100, 100, 101, 102);
  const [candles] = prices.pairs.values();
  const three = { ...prices, pairs: new Map(['A', 'B', 'C'].map((base) => [`${base}/USDT`, candles])) };
  const count = (tradable: number) =>
    run({}, three, { maxOpenTrades: -1, wallet: 300, tradable }).trades.length;
  expect([1, 0.7, 0.1].map(count)).toEqual([3, 2, 0]);
});

it('tests each pair on the days for which it has candles, as if it were tested alone on them', () => {
  const [from, to] = [Date.UTC(2026, 5, 1), Date.UTC(2026, 7, 1)];
  const own = { from: Date.UTC(2026, 6, 1), to: Date.UTC(2026, 6, 20) };
  const indicators = [indicatorOf('ema')];
  const buywhen = all(when('close', 'crossed_above', indicators[0]._id));
  const tradesIn = (pairs: string[], range: { from: number; to: number }, stored = {}) => {
    const prices = readHistory({ pairs, timeframe: '1h', warmUp: 30, ...range, stored });
    const { trades } = run({ indicators, buywhen, stoploss: -0.02 }, prices, { maxOpenTrades: -1 });
    return trades.filter(({ pair }) => pair === 'BNB/USDT').map(({ amount, ...trade }) => trade);
  };
  const beside = tradesIn(['BTC/USDT', 'BNB/USDT'], { from, to }, { 'BNB/USDT': own });
  expect(beside.length).toBeGreaterThan(3);
  expect(beside).toEqual(tradesIn(['BNB/USDT'], own));
});

it('stays out of a pair while a protection locks it', () => {
  const protections = [{ enabled: true, type: 'coolDownPeriod' as const, stop_duration_candles: 2 }];
  const quick = { minimal_roi: [{ minutes: 0, profit: 1 }], protections };
  const prices = history(100, 100, 102, 104, 106, 108, 110);
  const opened = (on: boolean) =>
    run(quick, prices, { protections: on }).trades.map(({ openTime }) => openTime / HOUR);
  expect(opened(false)).toEqual([1, 3, 4, 5, 6]);
  expect(opened(true)).toEqual([1, 5]);
});

it('trades on a candle pattern, whose sign no search changes', () => {
  const indicators = ['cdlbelthold', 'rsi'].map(indicatorOf);
  const [belt, rsi] = indicators.map(({ _id }) => _id);
  const buywhen = all(when(belt, '==', 100), when(rsi, '<', 60));
  const strategyOnBelts = { ...strategy, indicators, buywhen, minimal_roi: [{ minutes: 0, profit: 1 }] };
  const from = Date.UTC(2026, 0, 1);
  const range = { warmUp: 30, from, to: from + 90 * DAY };
  const frame = { ...settings, ...range, timeframe: '1h', pairs: ['ETH/USDT'], stakeCurrency: 'USDT' };
  const job = { ...frame, strategy: strategyOnBelts, search: { epochs: 12, seed: 'belts' } };
  const found = [...compute(job)] as HyperoptResults[];
  expect(found[0].results_metrics!.total_trades).toBeGreaterThan(5);
  expect(Object.keys(found[0].params_details!.buy!)).toEqual(['rsi_buy', 'rsi_timeperiod']);
});

it('computes the interval that was asked for', () => {
  const [from, to] = [Date.UTC(2026, 0, 1), Date.UTC(2026, 1, 1)];
  const { step, pairs } = readHistory({ pairs: ['BTC/USDT'], timeframe: '5m', warmUp: 10, from, to });
  expect([step, pairs.get('BTC/USDT')!.close.length]).toEqual([HOUR / 12, 31 * 288 + 10]);
});

describe('a report', () => {
  const from = Date.UTC(2026, 8, 1);
  const to = from + 30 * DAY;
  const pairs = ['BTC/USDT', 'ETH/USDT', 'SOL/USDT'];
  const frame = { ...settings, maxOpenTrades: 2, fee: 0.001, stakeCurrency: 'USDT', stoploss: -0.1, pairs };
  const prices = readHistory({ pairs, timeframe: '1h', warmUp: 30, from, to });
  const swing = {
    buywhen: all(when('close', '<', 'open')),
    sellwhen: all(when('close', '>', 'open')),
    minimal_roi: [{ minutes: 0, profit: 2 }],
  };
  const outcome = run(swing, prices, frame);
  const report = reportOn(outcome, { ...frame, timeframe: '1h', from, to });
  const sum = (values: (number | undefined)[]) =>
    values.reduce<number>((total, value) => total + (value ?? 0), 0);

  it('adds up: balance, days, pairs and reasons tell the same profit and the same trades', () => {
    const profit = report.profit_total_abs!;
    const rows = report.results_per_pair!;
    const own = rows.filter(({ key }) => key !== 'TOTAL');
    expect(report.total_trades).toBeGreaterThan(50);
    expect(report.final_balance! - report.starting_balance!).toBeCloseTo(profit, 6);
    expect(report.profit_total! * 1000).toBeCloseTo(profit, 2);
    expect(sum(report.daily_profit!.map(([, share]) => share))).toBeCloseTo(report.profit_total!, 4);
    for (const list of [own, rows.slice(-1), report.sell_reason_summary!]) {
      expect(sum(list.map((row) => row.profit_total_abs))).toBeCloseTo(profit, 5);
      expect(sum(list.map((row) => row.trades))).toBe(report.total_trades);
      expect(sum(list.map((row) => row.wins))).toBe(report.wins);
    }
    expect(report.wins! + report.draws! + report.losses!).toBe(report.total_trades);
    expect(report.winning_days! + report.draw_days! + report.losing_days!).toBe(report.backtest_days);
    expect(report.daily_profit).toHaveLength(30);
    expect(report.best_pair!.profit_total_abs).toBeGreaterThanOrEqual(report.worst_pair!.profit_total_abs);
  });

  it('counts all trades, however many, and lists the latest of them', () => {
    const [last] = outcome.trades.slice(-1);
    const many = Array.from({ length: 3000 }, (_, place) => ({ ...last, profit: place === 2999 ? 7 : -0.1 }));
    const long = reportOn({ trades: many, locks: [] }, { ...frame, timeframe: '1h', from, to });
    expect(long).toMatchObject({ total_trades: 3000, losses: 2999, profit_total_abs: 7 - 299.9 });
    expect(long.trades).toHaveLength(20);
    expect(long.trades![0].profit_abs).toBe(7);
  });

  // Worked out apart from the engine, by what the public pages explain.
  it.each([
    [[100, -60, 20], { profit_factor: 2, expectancy: 20, cagr: 0.06, calmar: 1.1, sharpe: 0.4655, sortino: 0.9854, winrate: 0.666667, max_drawdown: 0.054545, max_drawdown_abs: 60 }],
    [[100, 20], { profit_factor: undefined, expectancy: 60, cagr: 0.12, calmar: undefined, sharpe: 0.9679, sortino: undefined }],
    [[-50], { profit_factor: 0, expectancy: -50, cagr: -0.05, calmar: -1, sharpe: -0.8321, sortino: -0.8309 }],
  ])('forms the ratios of a year with the trades %j as they are explained', (profits, ratios) => {
    const trade = { pair: 'A/USDT', openRate: 1, closeRate: 1, amount: 100, reason: 'roi' as const };
    const trades = profits.map((profit, day) => {
      const openTime = from + day * DAY;
      return { ...trade, profit, profitRatio: profit / 100, openTime, closeTime: openTime + 2 * HOUR };
    });
    const year = { ...frame, timeframe: '1h', from, to: from + 365 * DAY };
    const report = reportOn({ trades, locks: [] }, year);
    expect(report).toMatchObject(ratios);
    expect(report.holding_avg).toBe('2:00:00');
  }); // prettier-ignore

  it('counts profits by the days of UTC, at whatever hour the candles begin', () => {
    const trade = { pair: 'A/USDT', openRate: 1, closeRate: 1, amount: 100, reason: 'roi' as const };
    const trades = [10, 32, 48].map((hours, place) => {
      const closeTime = from + hours * HOUR;
      return { ...trade, profit: 10 * (place + 1), profitRatio: 0.1, openTime: closeTime - HOUR, closeTime };
    });
    const late = { ...frame, timeframe: '1h', from: from + 9.6 * HOUR, to: from + 3 * DAY };
    const { daily_profit, backtest_days } = reportOn({ trades, locks: [] }, late);
    // A candle that closes at midnight is the last one of its day.
    expect(daily_profit).toEqual([
      ['2026-09-01', 0.01],
      ['2026-09-02', 0.05],
      ['2026-09-03', 0],
    ]);
    expect(backtest_days).toBe(3);
  });

  it('counts the trades of one moment as one when it looks for the deepest fall', () => {
    const trade = { pair: 'A/USDT', openRate: 1, closeRate: 1, amount: 100, reason: 'roi' as const };
    const trades = [-50, 30, 40].map((profit) => {
      return { ...trade, profit, profitRatio: profit / 100, openTime: from, closeTime: from + HOUR };
    });
    const report = reportOn({ trades, locks: [] }, { ...frame, timeframe: '1h', from, to });
    expect(report).toMatchObject({ max_drawdown_abs: 0, profit_total_abs: 20 });
  });

  it('has no broken figure when nothing was traded', () => {
    const empty = reportOn({ trades: [], locks: [] }, { ...frame, timeframe: '1h', from, to });
    expect(JSON.stringify(empty)).not.toMatch(/null|NaN|sharpe|sortino|calmar|expectancy|profit_factor/);
    expect(empty).toMatchObject({ total_trades: 0, profit_total: 0, draw_days: 30, final_balance: 1000 });
  });
});

it.each([
  [true, [500, 550, 522.5]],
  [false, [500, 500, 500]],
])('follows what trades have brought with an even share: %s', (shared, stakes) => {
  const exits = { minimal_roi: [{ minutes: 0, profit: 20 }] };
  const prices = history(100, 100, 121, 121, 108, 108, 108);
  const { trades } = run(exits, prices, { stake: 500, shared, maxOpenTrades: 2 });
  expect(trades.map(({ openRate, amount }) => Number((openRate * amount).toPrecision(9)))).toEqual(stakes);
});

it.each([
  [1050, 100], // all that is asked for
  [128.4, 78.3216], // the last money, in an amount that people can read
  [90, 0], // too little
])('makes the next trade of %s with %s', (free, stake) => {
  expect(nextStake({ capital: 1000, tradable: 0.95, stake: 100, fee: 0.001 }, free)).toBe(stake);
});
