import type { BacktestResults } from '../../records/run';
import type { Cell } from '../result/report-table.component';
import { isMoney } from '../../core/currency/format-money';
import { digits, duration, percent, share, toneOf } from '../../core/figures';

/** The figures of a backtest's page; each has its default when the report lacks it. */
export function figuresOf(report: BacktestResults = {}) {
  const trades = report.trades_count || 0;
  const wins = report.wins || 0;
  const winRate = wins / (trades || 1);
  return {
    trades,
    wins,
    // A trade that ended where it began is no loss.
    losses: report.losses ?? trades - wins,
    winRate,
    totalReturn: report.total_return_pct || 0,
    drawdown: percent(report.max_drawdown_pct ?? 0),
  };
}

export function headlines(report: BacktestResults = {}) {
  const { totalReturn, trades, winRate, drawdown } = figuresOf(report);
  return [
    {
      label: 'Total Return',
      hint: 'Total profit percentage for the backtest period',
      value: percent(totalReturn),
      tone: toneOf(totalReturn),
    },
    { label: 'Total Trades', hint: 'Number of completed trades during backtest', value: trades },
    {
      label: 'Win Rate',
      hint: 'Percentage of profitable trades',
      value: share(winRate, 1),
      tone: winRate > 0.5 ? 'text-profit' : 'text-loss',
    },
    {
      label: 'Avg Trade Duration',
      hint: 'Average time trades were held',
      value: report.holding_avg || '0h',
    },
    {
      label: 'Max Drawdown',
      hint: 'Maximum portfolio decline from peak to trough',
      value: drawdown,
      tone: 'text-loss',
    },
  ];
}

export function tiles(report: BacktestResults = {}) {
  const { best_pair: best, worst_pair: worst } = report;
  const currency = report.stake_currency || 'BTC';
  return [
    {
      label: 'Best Pair',
      coin: best?.key || 'BTC',
      value: percent(best?.profit_mean_pct ?? 0),
      caption: best?.key || 'N/A',
    },
    {
      label: 'Worst Pair',
      coin: worst?.key || 'BTC',
      value: percent(worst?.profit_mean_pct ?? 0),
      caption: worst?.key || 'N/A',
      tone: 'text-loss',
    },
    {
      label: 'Final Balance',
      coin: currency,
      value: digits(report.final_balance || 0, 6),
      caption: `Start: ${digits(report.starting_balance || 0, 6)}`,
    },
    { label: 'Sharpe Ratio', value: digits(report.sharpe, 3), caption: 'Risk Adjusted' },
  ];
}

export function dayCounts(report: BacktestResults = {}) {
  const part = (count = 0) =>
    `${digits(count, 0)} (${digits((100 * count) / (report.backtest_days || 1), 0)}%)`;
  return [
    { label: 'Winning Days', value: part(report.winning_days), tone: 'text-profit' },
    { label: 'Losing Days', value: part(report.losing_days), tone: 'text-loss' },
    { label: 'Draw Days', value: part(report.draw_days), tone: 'text-secondary' },
  ];
}

export function strip(report: BacktestResults = {}) {
  const { wins, losses } = figuresOf(report);
  return [
    { label: 'Days', value: report.backtest_days || 0, tone: 'text-info' },
    { label: 'Trades/Day', value: digits(report.trades_per_day || 0, 1) },
    { label: 'Winning', value: wins, tone: 'text-profit' },
    { label: 'Losing', value: losses, tone: 'text-loss' },
    { label: 'Win Days', value: report.winning_days || 0, tone: 'text-profit' },
    { label: 'Loss Days', value: report.losing_days || 0, tone: 'text-loss' },
    { label: 'Draw Days', value: report.draw_days || 0, tone: 'text-info' },
    { label: 'Interval', value: report.timeframe || 'N/A' },
  ];
}

export const REASON_COLUMNS = ['Exit Reason', 'Sells', 'Wins', 'Losses', 'Avg Profit %', 'Total %'];

export function reasonRows(report: BacktestResults): Cell[][] {
  return (report.sell_reason_summary ?? [])
    .slice(0, 10)
    .map((row) => [
      { text: row.sell_reason || 'N/A', tone: 'font-medium' },
      { text: row.trades || 0 },
      { text: row.wins || 0 },
      { text: row.losses || 0 },
      profit(row.profit_mean_pct),
      profit(row.profit_total_pct),
    ]);
}

export const PAIR_COLUMNS = ['Rank', 'Pair', 'Trades', 'Win Rate', 'Avg Profit %', 'Total %'];

export function pairRows(report: BacktestResults): Cell[][] {
  return (report.pair_performance ?? [])
    .slice(0, 10)
    .map((row, place) => [
      { text: place + 1, tone: 'text-secondary' },
      { text: row.key || 'N/A', coin: row.key || 'BTC', tone: 'font-medium' },
      { text: row.trades || 0 },
      { text: share((row.wins || 0) / (row.trades || 1), 0) },
      profit(row.profit_mean_pct),
      profit(row.profit_total_pct),
    ]);
}

export const TRADE_COLUMNS = ['Pair', 'Open', 'Close', 'Duration', 'Profit', 'Profit %'];

export function tradeRows(report: BacktestResults, date: (time: string) => string): Cell[][] {
  const most = isMoney(report.stake_currency || 'BTC') ? 4 : 8;
  return (report.trades ?? []).slice(0, 20).map((trade) => {
    const { pair, profit_abs: amount, trade_duration: minutes } = trade;
    return [
      { text: pair || 'N/A', coin: pair || 'BTC', tone: 'font-medium' },
      { text: date(trade.open_date) },
      { text: date(trade.close_date) },
      { text: typeof minutes === 'number' && minutes ? duration(60 * minutes, 'dhm', 3) : minutes || 'N/A' },
      { text: digits(amount || 0, 2, most), tone: toneOf(amount) },
      profit((trade.profit_ratio || 0) * 100),
    ];
  });
}

function profit(value: number | undefined): Cell {
  return { text: percent(value ?? 0), tone: toneOf(value) };
}
