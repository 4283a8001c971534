import { formatAmount, formatMoney } from '../../core/currency/format-money';
import { digits, percent, share, toneOf } from '../../core/figures';
import type { Column } from '../../kit/table/column';
import type { BacktestResults, ExitReasonResult, PairResult } from '../../records/run';

const PROFIT = 'text-profit';
const LOSS = 'text-loss';

/** The code of a currency without a sign stands directly before the amount. */
function money(amount: number | undefined, report: BacktestResults): string {
  return formatMoney(amount ?? 0, currencyOf(report)).replace('\u00a0', '');
}

export function currencyOf(report: BacktestResults): string {
  return report.stake_currency || 'USDT';
}

export function cards(report: BacktestResults) {
  const { profit_total_abs: profit, wins = 0, losses = 0, draws = 0 } = report;
  const rising = (profit ?? 0) >= 0;
  return [
    {
      title: 'Total Profit',
      value: share(report.profit_total ?? 0),
      tone: toneOf(profit, PROFIT),
      text: money(profit, report),
      icon: rising ? 'arrow-trending-up' : 'arrow-trending-down',
    },
    {
      title: 'Total Trades',
      value: digits(report.total_trades ?? 0, 0),
      text: `${report.backtest_days ?? 0} days`,
      icon: 'chart-bar',
    },
    {
      title: 'Win Rate',
      value: share(report.winrate ?? 0, 1),
      text: `${wins}W / ${losses}L / ${draws}D`,
      icon: 'trophy',
    },
    { title: 'Sharpe Ratio', value: digits(report.sharpe), text: 'Risk-adjusted return', icon: 'scale' },
    {
      title: 'Max Drawdown',
      value: share(report.max_drawdown_account ?? 0),
      text: 'Risk exposure',
      icon: 'exclamation-triangle',
    },
  ];
}

export function tiles(report: BacktestResults) {
  return [
    { label: 'Trades/Day', value: digits(report.trades_per_day, 1) },
    { label: 'Avg Hold', value: report.holding_avg || '0h' },
    { label: 'Expectancy', value: formatAmount(report.expectancy, currencyOf(report)) },
    { label: 'Sortino', value: digits(report.sortino) },
    { label: 'Profit Factor', value: digits(report.profit_factor) },
    { label: 'CAGR', value: share(report.cagr ?? 0) },
  ];
}

export function extremes(report: BacktestResults) {
  const card = (heading: string, label: string, tone: string, pair?: PairResult) => ({
    heading,
    tone,
    coin: pair?.key,
    key: pair?.key || 'N/A',
    lines: [
      {
        label,
        value: `${money(pair?.profit_total_abs, report)} (${percent(pair?.profit_mean_pct ?? 0)})`,
        tone,
      },
      { label: 'Trades', value: pair?.trades ?? 0 },
      { label: 'Win Rate', value: share(pair?.winrate ?? 0, 1) },
      { label: 'Avg Duration', value: pair?.duration_avg || '0:00' },
    ],
  });
  return [
    card('Best Performing Pair', 'Profit', PROFIT, report.best_pair),
    card('Worst Performing Pair', 'Loss', LOSS, report.worst_pair),
  ];
}

export function reasonColumns(report: BacktestResults): Column<ExitReasonResult>[] {
  return [
    { title: 'Exit Reason', text: (row) => row.exit_reason ?? '', tone: () => 'font-medium' },
    { title: 'Trades', text: (row) => row.trades, end: true },
    { title: 'Wins', text: (row) => row.wins, end: true },
    { title: 'Losses', text: (row) => row.losses, end: true },
    { title: 'Win Rate', text: (row) => share(row.winrate ?? 0, 1), end: true },
    {
      title: 'Total Profit',
      text: (row) => `${money(row.profit_total_abs, report)} (${percent(row.profit_sum_pct ?? 0)})`,
      tone: (row) => toneOf(row.profit_total_abs, PROFIT),
      end: true,
    },
  ];
}

export const PAIR: Column<{ key?: string; pair?: string }> = { title: 'Pair' };
export const OUTCOMES: Column<PairResult> = { title: 'Wins/Losses', end: true };

export function pairColumns(report: BacktestResults): Column<PairResult>[] {
  return [
    PAIR,
    { title: 'Trades', text: (row) => row.trades, end: true },
    {
      title: 'Profit',
      text: (row) => money(row.profit_total_abs, report),
      tone: (row) => toneOf(row.profit_total_abs, PROFIT),
      below: (row) => percent(row.profit_mean_pct ?? 0),
      end: true,
    },
    {
      title: 'Win Rate',
      text: (row) => share(row.winrate ?? 0, 1),
      tone: (row) => ((row.winrate ?? 0) >= 0.5 ? PROFIT : LOSS),
      end: true,
    },
    { title: 'Avg Duration', text: (row) => row.duration_avg || '0:00', end: true },
    OUTCOMES,
  ];
}

type Lock = NonNullable<BacktestResults['locks']>[number];

export function lockColumns(date: (time: string) => string): Column<Lock>[] {
  return [
    PAIR,
    { title: 'Lock Start', text: (lock) => date(lock.lock_time) },
    { title: 'Lock End', text: (lock) => date(lock.lock_end_time) },
    { title: 'Reason', text: (lock) => lock.reason },
    {
      title: 'Status',
      text: (lock) => (lock.active ? 'Active' : 'Expired'),
      tone: (lock) => `badge ${lock.active ? 'bg-loss-soft text-loss' : 'bg-profit-soft text-profit'}`,
    },
  ];
}
