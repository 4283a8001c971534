/*
 * Checks that a bot which trades on in short steps ends up with the same trades as one replay over
 * the whole month. The helper `trade` plays the bot: `goOn` works through each closed candle, and
 * `exitNow` judges the one still forming. Both `goOn` and the replay take their candles from
 * `read`, which keeps them for all cases. Each case changes the strategy or the setup, and the
 * closed trades are then compared as lines of text.
 */
import { expect, it } from 'vitest';
import { blankValues, type RuleGroup, type Strategy } from '../../../src/records/strategy.ts';
import { DAY, HOUR, MINUTE, SECOND } from '../../../src/records/time.ts';
import type { Reader } from '../../world/engine/history.ts';
import { readCandles, readHistory } from '../../world/engine/history.ts';
import { goOn } from '../../world/engine/job.ts';
import { followed, replay } from '../../world/engine/replay.ts';
import { indicatorOf } from '../../world/indicators.ts';
import { closeTrade, type LedgerTrade } from './ledger.ts';
import { exitNow, lastClose, stretchOf, writtenOf, type Setup } from './stretch.ts';

/**
 * Months count from zero here, so 9 is October. Midnight UTC is also a boundary between hourly
 * candles.
 */
const FROM = Date.UTC(2026, 9, 1);
const TO = FROM + 30 * DAY;
const LOOK = 5 * MINUTE;

const rsi = indicatorOf('rsi');
const when = (condition: '<' | '>', value: number): RuleGroup => ({
  logic: 'AND',
  conditions: [{ indicator: rsi._id, condition, compare_to: { type: 'number', value } }],
});
const trailing = (closer: number, offset: number, only: boolean) => ({
  trailing_stop: true,
  trailing_stop_positive: closer,
  trailing_stop_positive_offset: offset,
  trailing_only_offset_is_reached: only,
});

/** Candles that have been read once; within a test, all looks need the same ones. */
const known = new Map<string, ReturnType<Reader>>();
/**
 * Slices what is asked for out of one long series per pair and timeframe. A `from` more than 50
 * days before FROM would give a negative index, which `slice` counts from the end.
 */
const read: Reader = (pair, timeframe, from, to) => {
  const first = FROM - 50 * DAY;
  const key = `${pair} ${timeframe}`;
  if (!known.has(key)) known.set(key, readCandles(pair, timeframe, first, TO));
  // The length of a candle: that midnight is a boundary and the millisecond before it still
  // belongs to the previous candle, which gives 3,600,000 for '1h'.
  const step =
    lastClose({ interval: timeframe }, FROM + DAY) - lastClose({ interval: timeframe }, FROM + DAY - 1);
  // With hourly candles, FROM is index 1200 (50 days of 24), and an hour later is 1201, so that
  // span yields one candle.
  const [begin, end] = [from, to].map((time) => Math.ceil((time - first) / step));
  return Object.fromEntries(
    Object.entries(known.get(key)!).map(([name, series]) => [name, series.slice(begin, end)]),
  ) as ReturnType<Reader>;
};

/** What a bot trades that looks at the market every few minutes, with a ledger between the looks. */
function trade(setup: Setup): LedgerTrade[] {
  const ledger = new Map<string, LedgerTrade>();
  const keep = (trade: Partial<LedgerTrade>) => {
    // Nothing is ever removed from the ledger, so its size is an id that no other trade has.
    const _id = trade._id ?? String(ledger.size);
    ledger.set(_id, { ...ledger.get(_id), ...trade, _id } as LedgerTrade);
  };
  // Just before FROM, so that the first look finds a candle closed since then and `stretchOf`
  // starts with the one that begins at FROM.
  let until = FROM - 1;
  // The extra second puts each look inside a forming candle. Of the twelve looks in an hour, only
  // the first gets past the check on `to`.
  for (let now = FROM + SECOND; now < TO; now += LOOK) {
    const to = lastClose(setup.strategy, now);
    if (to > until) {
      const trades = [...ledger.values()];
      const outcome = goOn(stretchOf(setup, trades, { from: until, to }), read);
      for (const one of writtenOf(outcome, setup, trades)) keep(one);
      // Must come before the exits below, which count prices from `until` on.
      until = to;
    }
    for (const open of [...ledger.values()].filter((one) => one.is_open)) {
      const exit = exitNow(open, setup.strategy, { since: until, now });
      if (exit) keep({ ...open, ...closeTrade(open, { time: now, ...exit }) });
    }
  }
  return [...ledger.values()];
}

it.each<[what: string, reason: string, strategy: Partial<Strategy>, setup?: Partial<Setup>]>([
  ['a stop-loss', 'stop_loss', { stoploss: -0.02 }],
  ['a target', 'roi', { minimal_roi: [{ minutes: 0, profit: 3 }, { minutes: 600, profit: 0.5 }] }],
  ['a stop that follows', 'trailing_stop_loss', { stoploss: -0.03, trailing: trailing(0, 0, false) }],
  ['a closer stop behind a gain', 'trailing_stop_loss', { trailing: trailing(0.005, 0.01, true) }],
  ['signals at a profit only', 'exit_signal', { exit_profit_only: true, exit_profit_offset: 0.5 }],
  ['targets that buy signals put off', 'roi', { minimal_roi: [{ minutes: 0, profit: 0.3 }], ignore_roi_if_entry_signal: true }],
  ['protections', 'stop_loss', { stoploss: -0.02, protections: [
    { enabled: true, type: 'coolDownPeriod', stop_duration_candles: 5 },
    { enabled: true, type: 'stoplossGuard', trade_limit: 1, lookback_period_candles: 24, stop_duration_candles: 12 },
  ] }],
  ['places for few of its pairs', 'exit_signal', {}, { maxOpenTrades: 1 }],
  ['money for few of its trades', 'exit_signal', {}, { stake: 400 }],
  // Many have earned the same then, or nothing at all, and the last digits of prices decide nothing.
  ['places for few of many equal pairs', 'roi', { buywhen: when('>', 30), sellwhen: when('<', 20), stoploss: -0.03, minimal_roi: [{ minutes: 240, profit: 0 }] }, {
    maxOpenTrades: 4,
    pairs: ['BTC', 'ETH', 'SOL', 'XRP', 'BNB', 'DOGE', 'SUI', 'ADA', 'TRX', 'LINK'].map((coin) => `${coin}/USDT`),
  }],
])('trades with %s as a test does, though it looks while candles are forming', (_, reason, changes, more) => {
  const rules = { interval: '1h', indicators: [rsi], buywhen: when('<', 40), sellwhen: when('>', 60) };
  // The later spreads win: a case may replace the stop-loss of -0.1 as well as the RSI rules.
  const strategy: Strategy = { _id: 'a', name: '', ...blankValues(), stoploss: -0.1, ...rules, ...changes };
  const { pairs = ['BTC/USDT', 'ETH/USDT', 'SOL/USDT'] } = more ?? {};
  // At the start, 950 of the 1000 may be traded with: enough for all three pairs at 100 each, but
  // for only two at 400.
  const setup: Setup = {
    origin: { stake_currency: 'USDT' } as Setup['origin'],
    strategy,
    buys: true,
    pairs,
    byPerformance: true,
    maxOpenTrades: -1,
    capital: 1000,
    tradable: 0.95,
    stake: 100,
    fee: 0.001,
    ...more,
  };
  const settings = { ...setup, wallet: 1000, stacking: false, protections: true };
  const range = { pairs, timeframe: '1h', warmUp: 800, from: FROM, to: TO };
  const tested = replay(followed(strategy), readHistory(range, read), settings).trades;
  // Trades still open at the end are dropped from the ledger's side below, so those that the
  // replay ends by force are left out here.
  const expected = tested.filter((one) => one.reason !== 'force_exit');
  // Without enough trades that end for the reason in question, the comparison could succeed
  // without having tried it.
  expect(expected.filter((one) => one.reason === reason).length).toBeGreaterThan(5);

  // Rounds up, as the bot may notice an exit within the candle: 03:20:01 and 04:00 both become 4.
  const hour = (time: number) => Math.ceil((time - FROM) / HOUR);
  const told = trade(setup)
    .filter((one) => !one.is_open)
    .map((one) => [one.pair, hour(one.open_timestamp), hour(one.close_timestamp!), one.exit_reason, one.close_rate!.toPrecision(5), Math.sign(one.close_profit_abs)].join(' '));
  expect(told.sort()).toEqual(
    expected.map((one) => [one.pair, hour(one.openTime), hour(one.closeTime), one.reason, one.closeRate.toPrecision(5), Math.sign(one.profit)].join(' ')).sort(),
  );
}); // prettier-ignore
