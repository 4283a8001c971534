import { dayOf, daysOf } from '../../../src/records/calendar.ts';
import {
  cagr,
  calmarRatio,
  deepestFall,
  expectancy,
  profitFactor,
  resultsInTurn,
  sharpeRatio,
  sortinoRatio,
} from '../../../src/records/ratios.ts';
import type { BacktestResults, ExitReasonResult, PairResult } from '../../../src/records/run.ts';
import { DAY, MINUTE } from '../../../src/records/time.ts';
import { counted } from '../../core/words.ts';
import type { ClosedTrade, Outcome, TestSettings } from './replay.ts';

export interface ReportFrame extends TestSettings {
  stakeCurrency: string;
  timeframe: string;
  pairs: readonly string[];
  stoploss: number;
  /** The tested range, in milliseconds. */
  from: number;
  to: number;
}

const DAYS_A_YEAR = 365;
/** Reports are sent whole with every list of runs, so they hold no more rows than screens show. */
const LATEST_LOCKS = 10;
/** A run may make a million. All of them count in the figures. */
const LATEST_TRADES = 20;

/**
 * The report of a run. Each figure follows from the trades, so that no two of them contradict each other.
 * The profit of a day is a fraction of the starting balance. Days are those of UTC, at whatever hour the candles begin.
 */
export function reportOn({ trades, locks }: Omit<Outcome, 'open'>, frame: ReportFrame): BacktestResults {
  const { wallet, from, to } = frame;
  const midnight = from - (from % DAY);
  const days = Math.max(1, Math.ceil((to - midnight) / DAY));
  const profit = sumOf(trades, (trade) => trade.profit);
  const total = profit / wallet;
  const amounts = profitByDay(trades, midnight, days);
  const daily = amounts.map((amount) => amount / wallet);
  const returns = returnsOf(amounts, wallet);
  const results = resultsInTurn(
    trades,
    ({ closeTime }) => closeTime,
    (trade) => trade.profit,
  );
  const fall = deepestFall(wallet, results);
  const growth = cagr(wallet, wallet + profit, days / DAYS_A_YEAR);
  const profits = trades.map((trade) => trade.profit);
  const outcome = outcomesOf(trades);
  const pairs = [...Map.groupBy(trades, ({ pair }) => pair)]
    .map(([key, own]) => pairRow(key, own, wallet))
    .sort((a, b) => b.profit_total_abs - a.profit_total_abs);
  const reasons = [...Map.groupBy(trades, ({ reason }) => reason)]
    .map(([key, own]) => reasonRow(key, own, wallet))
    .sort((a, b) => b.trades - a.trades);

  return {
    profit_total: round(total, 8), // rounded again by screens
    profit_total_pct: round(total * 100),
    total_return_pct: round(total * 100),
    profit_total_abs: round(profit, 8),
    cagr: round(growth, 6),
    sharpe: rounded(sharpeRatio(returns), 4),
    sortino: rounded(sortinoRatio(returns), 4),
    calmar: rounded(calmarRatio(growth, fall.ratio), 2),
    profit_factor: rounded(profitFactor(profits), 2),
    expectancy: rounded(expectancy(profits), 8),
    max_drawdown: round(fall.ratio, 6),
    max_drawdown_account: round(fall.ratio, 6),
    max_drawdown_pct: round(fall.ratio * 100),
    max_drawdown_abs: round(fall.amount, 8),
    total_trades: trades.length,
    trades_count: trades.length,
    ...outcome,
    winrate: round(share(outcome.wins, trades.length), 6),
    total_volume: round(
      sumOf(trades, ({ amount, openRate, closeRate }) => amount * (openRate + closeRate)),
      8,
    ),
    holding_avg: durationText(holdingTime(trades)),
    stake_currency: frame.stakeCurrency,
    stake_amount: frame.stake,
    starting_balance: wallet,
    final_balance: round(wallet + profit, 8),
    max_open_trades: frame.maxOpenTrades,
    stoploss: frame.stoploss,
    enable_protections: frame.protections,
    timeframe: frame.timeframe,
    timerange: daysOf(frame).join(' to '),
    backtest_start_ts: from,
    backtest_end_ts: to,
    backtest_run_end_ts: Math.round(Date.now() / 1000),
    backtest_days: days,
    trades_per_day: round(trades.length / days),
    winning_days: daily.filter((value) => value > 0).length,
    draw_days: daily.filter((value) => value === 0).length,
    losing_days: daily.filter((value) => value < 0).length,
    daily_profit: daily.map((value, day) => [dayOf(midnight + day * DAY, 'UTC'), round(value, 6)]),
    results_per_pair: [...pairs, pairRow('TOTAL', trades, wallet)],
    pair_performance: pairs.slice(0, 10),
    ...(pairs.length && { best_pair: pairs[0], worst_pair: pairs.at(-1)! }),
    sell_reason_summary: reasons,
    pairlist: [...frame.pairs],
    locks: locks.slice(-LATEST_LOCKS).map(({ pair, from: begin, until, reason }) => ({
      pair,
      lock_time: dateText(begin),
      lock_end_time: dateText(until),
      reason,
      active: until > to,
    })),
    trades: trades
      .slice(-LATEST_TRADES)
      .reverse()
      .map(({ pair, openTime, closeTime, profit: amount, profitRatio }) => ({
        pair,
        open_date: dateText(openTime),
        close_date: dateText(closeTime),
        profit_ratio: round(profitRatio, 6),
        profit_abs: round(amount, 8),
        trade_duration: Math.round((closeTime - openTime) / MINUTE),
      })),
  };
}

function pairRow(key: string, trades: readonly ClosedTrade[], wallet: number): PairResult {
  return { key, ...figuresOf(trades, wallet), duration_avg: durationText(holdingTime(trades)) };
}

function reasonRow(reason: string, trades: readonly ClosedTrade[], wallet: number): ExitReasonResult {
  const sum = sumOf(trades, ({ profitRatio }) => profitRatio);
  return {
    sell_reason: reason,
    exit_reason: reason,
    ...figuresOf(trades, wallet),
    profit_sum_pct: round(sum * 100),
    count: trades.length,
  };
}

function figuresOf(trades: readonly ClosedTrade[], wallet: number) {
  const outcome = outcomesOf(trades);
  const profit = sumOf(trades, (trade) => trade.profit);
  const ratios = sumOf(trades, ({ profitRatio }) => profitRatio);
  return {
    trades: trades.length,
    ...outcome,
    profit_mean_pct: round(share(ratios, trades.length) * 100),
    profit_total_pct: round((profit / wallet) * 100),
    profit_total_abs: round(profit, 8),
    winrate: round(share(outcome.wins, trades.length), 6),
  };
}

function outcomesOf(trades: readonly ClosedTrade[]) {
  const wins = trades.filter(({ profit }) => profit > 0).length;
  const losses = trades.filter(({ profit }) => profit < 0).length;
  return { wins, draws: trades.length - wins - losses, losses };
}

/** A trade counts on the day on which it was closed; days without one count too. */
function profitByDay(trades: readonly ClosedTrade[], midnight: number, days: number): number[] {
  const amounts = new Array<number>(days).fill(0);
  for (const { closeTime, profit } of trades) amounts[Math.floor((closeTime - 1 - midnight) / DAY)] += profit;
  return amounts;
}

/** What each day brought, as a fraction of the balance with which it began. */
function returnsOf(amounts: readonly number[], wallet: number): number[] {
  let balance = wallet;
  return amounts.map((amount) => {
    const before = balance;
    balance += amount;
    return before > 0 ? amount / before : 0;
  });
}

function holdingTime(trades: readonly ClosedTrade[]): number {
  const sum = sumOf(trades, ({ openTime, closeTime }) => closeTime - openTime);
  return share(sum, trades.length);
}

function share(part: number, whole: number): number {
  return whole ? part / whole : 0;
}

export function sumOf<T>(list: readonly T[], valueOf: (item: T) => number): number {
  return list.reduce((sum, item) => sum + valueOf(item), 0);
}

/** "5:41:00", "2 days, 5:41:00". */
export function durationText(milliseconds: number): string {
  const minutes = Math.round(milliseconds / MINUTE);
  const days = Math.floor(minutes / 1440);
  const clock = `${Math.floor((minutes % 1440) / 60)}:${String(minutes % 60).padStart(2, '0')}:00`;
  return days ? `${counted(days, 'day')}, ${clock}` : clock;
}

function dateText(time: number): string {
  return new Date(time).toISOString();
}

function rounded(ratio: number | undefined, digits: number): number | undefined {
  return ratio === undefined ? undefined : round(ratio, digits);
}

export function round(value: number, digits = 2): number {
  return Number(value.toFixed(digits)) || 0; // no -0
}
