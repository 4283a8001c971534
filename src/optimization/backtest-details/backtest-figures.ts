import type { Column } from '../../kit/table/column';
import type { BacktestResults, ExitReasonResult, PairResult } from '../../records/run';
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

/** The columns that figures by exit reason and by pair end with. */
const PROFITS: Column<PairResult | ExitReasonResult>[] = [
  {
    title: 'Avg Profit %',
    text: (row) => percent(row.profit_mean_pct ?? 0),
    tone: (row) => toneOf(row.profit_mean_pct),
    end: true,
  },
  {
    title: 'Total %',
    text: (row) => percent(row.profit_total_pct ?? 0),
    tone: (row) => toneOf(row.profit_total_pct),
    end: true,
  },
];

export const REASONS: Column<ExitReasonResult>[] = [
  { title: 'Exit Reason', text: (row) => row.sell_reason || 'N/A', tone: () => 'font-medium' },
  { title: 'Sells', text: (row) => row.trades || 0, end: true },
  { title: 'Wins', text: (row) => row.wins || 0, end: true },
  { title: 'Losses', text: (row) => row.losses || 0, end: true },
  ...PROFITS,
];

export const PAIR: Column<{ key?: string; pair?: string }> = { title: 'Pair' };

export const PAIRS: Column<PairResult & { rank: number }>[] = [
  { title: 'Rank', text: (row) => row.rank, tone: () => 'text-secondary' },
  PAIR,
  { title: 'Trades', text: (row) => row.trades || 0, end: true },
  { title: 'Win Rate', text: (row) => share((row.wins || 0) / (row.trades || 1), 0), end: true },
  ...PROFITS,
];

type Trade = NonNullable<BacktestResults['trades']>[number];

export function tradeColumns(currency: string, date: (time: string) => string): Column<Trade>[] {
  const most = isMoney(currency) ? 4 : 8;
  return [
    PAIR,
    { title: 'Open', text: (trade) => date(trade.open_date) },
    { title: 'Close', text: (trade) => date(trade.close_date) },
    {
      title: 'Duration',
      text: ({ trade_duration: minutes }) =>
        typeof minutes === 'number' && minutes ? duration(60 * minutes, 'dhm', 3) : minutes || 'N/A',
      end: true,
    },
    {
      title: 'Profit',
      text: (trade) => digits(trade.profit_abs || 0, 2, most),
      tone: (trade) => toneOf(trade.profit_abs),
      end: true,
    },
    {
      title: 'Profit %',
      text: (trade) => share(trade.profit_ratio || 0),
      tone: (trade) => toneOf(trade.profit_ratio),
      end: true,
    },
  ];
}
