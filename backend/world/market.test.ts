/*
 * Checks that the made-up market is repeatable, behaves like a real one, and does not reward
 * simple trading rules. Prices are first read directly, then as candles for statistics, and at
 * last through a whole replay of a strategy with fees. The limits are wide ranges rather than
 * exact results, so they leave room to tune the prices. The last test ties the list of coins to
 * the pages of the site.
 */
import { readFileSync } from 'node:fs';
import { describe, expect, it } from 'vitest';
import { blankValues, type RuleCondition, type RuleGroup } from '../../src/records/strategy.ts';
import { DAY, MINUTE } from '../../src/records/time.ts';
import { replay } from './engine/replay.ts';
import { readHistory } from './engine/history.ts';
import { indicatorOf } from './indicators.ts';
import { candles, COINS, priceOf } from './market.ts';

/**
 * A fixed end, so that every run asks for the same times. Months count from 0.
 */
const to = Date.UTC(2026, 11, 1);

it('gives the same price whoever asks, in whatever order', () => {
  // 7919 and 400 have no common divisor, so the 200 times fall on different days in a jumbled
  // order: 0, 319, 238 days back and so on. The added milliseconds move them off midnight.
  const times = Array.from({ length: 200 }, (_, index) => to - ((index * 7919) % 400) * DAY + index * 1234);
  const forwards = times.map((time) => priceOf('ETH/BTC', time));
  expect(times.toReversed().map((time) => priceOf('ETH/BTC', time))).toEqual(forwards.toReversed());
  const [hour] = candles('ETH/BTC', '1h', to, to + 1);
  const minutes = candles('ETH/BTC', '15m', to, to + 60 * MINUTE);
  // Compared exactly: four quarters must begin and end at the very prices of their hour.
  expect([minutes[0].open, minutes[3].close]).toEqual([hour.open, hour.close]);
  expect(priceOf('NOBODY/BTC', to)).toBe(0);
});

it('moves as coins do: restless, with wild days among quiet ones, and hardly to be foretold', () => {
  // Differences of logarithms are relative moves, so they can be compared at any price level.
  const closes = candles('BTC/USDT', '1h', to - 700 * DAY, to).map(({ close }) => Math.log(close));
  const moves = closes.slice(1).map((close, index) => close - closes[index]);
  const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;
  const variance = mean(moves.map((move) => move ** 2));
  // How far each value resembles the one before it: near 0 without any link, towards 1 when
  // neighbours are alike.
  const memory = (values: number[]) => {
    const average = mean(values);
    const away = values.map((value) => value - average);
    return (
      mean(away.slice(1).map((value, index) => value * away[index])) / mean(away.map((value) => value ** 2))
    );
  };
  // Variance grows with time, so that of an hour is multiplied by the hours of a year before the
  // root is taken. Hourly moves of 0.6 percent make about 0.56.
  const yearly = Math.sqrt(variance * 365 * 24);
  expect(yearly).toBeGreaterThan(0.3);
  expect(yearly).toBeLessThan(0.9);
  expect(mean(moves.map((move) => move ** 4)) / variance ** 2).toBeGreaterThan(4.5); // 3 without large moves
  // Large moves follow large ones, while the next line requires that their direction gives hardly
  // anything away.
  expect(memory(moves.map(Math.abs))).toBeGreaterThan(0.1);
  expect(Math.abs(memory(moves))).toBeLessThan(0.1);
});

describe('on short candles nobody lives on simple rules: after fees nothing is left for', () => {
  const pairs = ['BTC/USDT', 'ETH/USDT', 'SOL/USDT', 'XRP/USDT'];
  // Read once and used by both cases below.
  const history = readHistory({ pairs, timeframe: '5m', warmUp: 100, from: to - 90 * DAY, to });
  const rule = (name: string, condition: RuleCondition['condition'], value: number): RuleGroup => ({
    logic: 'AND',
    conditions: [{ indicator: indicatorOf(name)._id, condition, compare_to: { type: 'number', value } }],
  });
  it.each([
    ['buyers of dips', rule('rsi', '<', 30), rule('rsi', '>', 50)],
    ['buyers of rises', rule('rsi', '>', 70), rule('rsi', '<', 50)],
  ])('%s', (_, buywhen, sellwhen) => {
    const strategy = { ...blankValues(), indicators: [indicatorOf('rsi')], buywhen, sellwhen };
    const settings = {
      wallet: 100_000,
      stake: 100,
      maxOpenTrades: -1,
      fee: 0.001,
      stacking: false,
      protections: false,
    };
    const { trades } = replay(strategy, history, settings);
    // Enough trades for the average to mean something; without any, it would be NaN.
    expect(trades.length).toBeGreaterThan(500);
    const average = trades.reduce((sum, { profitRatio }) => sum + profitRatio, 0) / trades.length;
    expect(average).toBeLessThan(0);
    // The loss must stay small as well: a market that ruins such rules by more than 0.4 percent a
    // trade would be just as unlike a real one.
    expect(average).toBeGreaterThan(-0.004);
  });
});

it('trades no coin without a page on the public site', () => {
  // The path is relative, so the tests have to be started from the root of the project.
  const pages = JSON.parse(readFileSync('src/assets/data/coins-seo.json', 'utf8')) as Record<
    string,
    { symbol: string }
  >;
  // Pages for further coins are allowed; only a traded coin without one fails.
  expect(Object.values(pages).map(({ symbol }) => symbol)).toEqual(
    expect.arrayContaining(Object.keys(COINS)),
  );
});
