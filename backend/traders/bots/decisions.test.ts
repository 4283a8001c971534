/*
 * Holds the way bots end trades against the backtest engine and against what a strategy promises.
 * The first test replays a strategy over candles, then walks from the same entries with
 * `endBetween` and expects the same reasons and prices. The others let `tradeThrough` run a desk
 * of five pairs for two months from a fixed seed and look at the trades that have closed.
 */
import { expect, it } from 'vitest';
import type { RuleGroup, Strategy } from '../../../src/records/strategy.ts';
import { DAY, HOUR, MINUTE } from '../../../src/records/time.ts';
import { Random } from '../../core/random.ts';
import { columns } from '../../world/indicators/series.ts';
import { replay } from '../../world/engine/backtest.ts';
import { priceOf } from '../../world/market.ts';
import { endBetween } from './decisions.ts';
import { tradeThrough, type Desk } from './desk.ts';
import { guardOf } from './locks.ts';

const START = Date.UTC(2026, 3, 1);
const FEE = 0.001;
const NEVER: RuleGroup = { logic: 'AND', conditions: [] };
/**
 * Makes the backtest enter whenever it has a free place. As sell rules of a bot it isn't
 * evaluated: `endBetween` only asks whether there are rules and draws whether they hold.
 */
const ALWAYS: RuleGroup = {
  logic: 'AND',
  conditions: [{ indicator: 'close', condition: '>', compare_to: { type: 'number', value: 0 } }],
};
const trailing = (closer: number, offset: number, only: boolean) => ({
  trailing_stop: true,
  trailing_stop_positive: closer,
  trailing_stop_positive_offset: offset,
  trailing_only_offset_is_reached: only,
});

const strategyWith = (changes: Partial<Strategy>) =>
  ({
    _id: 'a',
    interval: '1h',
    indicators: [],
    buywhen: ALWAYS,
    sellwhen: NEVER,
    stoploss: -0.03,
    minimal_roi: [],
    trailing: { ...trailing(0, 0, false), trailing_stop: false },
    protections: [],
    exit_sell_signal: true,
    exit_profit_only: false,
    exit_profit_offset: '',
    ignore_roi_if_entry_signal: false,
    ...changes,
  }) as unknown as Strategy;

it.each<[reason: string, Partial<Strategy>]>([
  ['roi', { minimal_roi: [{ minutes: 0, profit: 2 }, { minutes: 600, profit: 0.1 }] }],
  ['stop_loss', { minimal_roi: [{ minutes: 0, profit: 4 }] }],
  ['trailing_stop_loss', { trailing: trailing(0, 0, false) }],
  ['trailing_stop_loss', { trailing: trailing(0.01, 0.02, true) }],
  ['trailing_stop_loss', { trailing: trailing(0.05, 0.02, false) }],
])('ends trades as a backtest with the same entries does, by %s and at the same prices: %j', (reason, changes) => {
  const strategy = strategyWith(changes);
  const [pair, step] = ['SOL/USDT', 10 * MINUTE];
  // What a bot sees that looks every ten minutes.
  const seen = Array.from({ length: (90 * DAY) / step }, (_, index) => {
    // Each candle is a single price: with a high or low of its own, the backtest could react to
    // prices that `endBetween`, looking at one moment, never sees.
    const time = START + index * step;
    const price = priceOf(pair, time);
    return { time, open: price, high: price, low: price, close: price, volume: 1 };
  });
  const history = { timeframe: '10m', start: START, step, warmUp: 0, pairs: new Map([[pair, columns(seen)]]) };
  const settings = { wallet: 1000, stake: 100, maxOpenTrades: 1, fee: FEE, stacking: false, protections: false };
  const tested = replay(strategy, history, settings).trades.slice(0, -1); // the last one ends with the test
  expect(tested.filter((trade) => trade.reason === reason).length).toBeGreaterThan(5);

  const ends = tested.map(({ openTime, openRate }) => {
    // One position serves all looks at a trade, because it carries the highest price so far, which
    // a trailing stop follows. The loop below ends only with an exit.
    const position = { openTime, openRate, fee: FEE, highest: openRate };
    for (let from = openTime; ; from += step) {
      const end = endBetween(pair, position, strategy, { from, to: from + step });
      if (end) return { reason: end.reason, rate: priceOf(pair, end.time) };
    }
  });
  expect(ends).toEqual(tested.map((trade) => ({ reason: trade.reason, rate: trade.closeRate })));
}); // prettier-ignore

/** What a bot with that strategy has traded in two months. */
function tradedWith(changes: Partial<Strategy>) {
  const strategy = strategyWith(changes);
  const desk: Desk = {
    origin: { stake_currency: 'USDT', timeframe: strategy.interval } as Desk['origin'],
    strategy,
    buys: true,
    guard: guardOf(strategy, []),
    pairs: ['BTC/USDT', 'ETH/USDT', 'SOL/USDT', 'XRP/USDT', 'ADA/USDT'],
    capital: 1000,
    tradable: 1,
    stake: 100,
    mostOpen: 5,
    fee: FEE,
  };
  // Sixty days in at most 5000 steps make steps of 17.28 minutes, each with one look at a random
  // moment.
  const trades = tradeThrough(desk, [], { from: START, to: START + 60 * DAY, random: new Random('x') });
  return trades.filter((trade) => !trade.is_open);
}

it('keeps what "Sell Profit Only" and each line of the ROI table promise, after both fees', () => {
  const minimal_roi = [{ minutes: 0, profit: 3 }, { minutes: 480, profit: 1.5 }, { minutes: 1440, profit: 0.1 }]; // prettier-ignore
  const exits = { sellwhen: ALWAYS, exit_profit_only: true, exit_profit_offset: 0.2, interval: '30m' };
  // By how many percentage points trades beat their promise. Other exit reasons have no list and
  // are passed over.
  const least: Record<string, number[]> = { roi: [], exit_signal: [] };
  for (const trade of tradedWith({ ...exits, minimal_roi, stoploss: -0.2 })) {
    const age = (trade.close_timestamp! - trade.open_timestamp) / MINUTE;
    // The last line that has begun counts: after 600 minutes that is the one from 480, with 1.5. A
    // `close_profit` of 0.018 then adds 1.8 - 1.5 = 0.3. The line from minute 0 ensures a match.
    const promised =
      trade.exit_reason === 'roi' ? minimal_roi.findLast(({ minutes }) => minutes <= age)!.profit : 0.2;
    least[trade.exit_reason!]?.push(100 * trade.close_profit! - promised);
  }
  for (const [reason, above] of Object.entries(least)) {
    // An empty list would pass the next check, as its minimum is Infinity.
    expect(above.length, reason).toBeGreaterThan(5);
    expect(Math.min(...above), reason).toBeGreaterThan(-1e-6);
  }
});

it('sells by signals only with sell rules, and only when a later candle has ended', () => {
  const signals = (changes: Partial<Strategy>) =>
    tradedWith({ interval: '6h', ...changes }).filter((trade) => trade.exit_reason === 'exit_signal');
  const sold = signals({ sellwhen: ALWAYS, stoploss: -0.2 });
  expect(sold.length).toBeGreaterThan(5);
  // Signals come at candle boundaries after the one of the entry: a trade opened at 07:00 can be
  // sold at 12:00 at the earliest.
  expect(sold.filter(({ close_timestamp: end }) => end! % (6 * HOUR))).toEqual([]);
  expect(signals({ minimal_roi: [{ minutes: 0, profit: 2 }] })).toEqual([]);
  expect(signals({ sellwhen: ALWAYS, exit_sell_signal: false })).toEqual([]);
});

it('lets some trades run beyond their target while the buy rules hold', () => {
  const durations = (ignore_roi_if_entry_signal: boolean) =>
    tradedWith({ ignore_roi_if_entry_signal, minimal_roi: [{ minutes: 0, profit: 0.3 }] }).map(
      (trade) => trade.close_timestamp! - trade.open_timestamp,
    );
  // Buy rules count as holding throughout the candle of the entry, later by chance. Other exits
  // also lead to other entries, so the runs don't match trade by trade and means are compared.
  const [usual, patient] = [durations(false), durations(true)];
  expect(Math.min(...usual)).toBeLessThan(HOUR / 2);
  const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;
  expect(mean(patient)).toBeGreaterThan(mean(usual));
});
