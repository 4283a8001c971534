import { formatAmount, formatMoney } from '../../core/currency/format-money';
import { digits, percent, share, toneOf } from '../../core/figures';
import type { BacktestResults, PairResult } from '../../records/run';
import type { Cell } from '../result/report-table.component';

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

export const REASON_COLUMNS = ['Exit Reason', 'Trades', 'Wins', 'Losses', 'Win Rate', 'Total Profit'];

export function reasonRows(report: BacktestResults): Cell[][] {
  return (report.exit_reason_summary ?? []).map((row) => [
    { text: row.exit_reason ?? '', tone: 'font-medium' },
    { text: row.trades },
    { text: row.wins },
    { text: row.losses },
    { text: share(row.winrate ?? 0, 1) },
    {
      text: `${money(row.profit_total_abs, report)} (${percent(row.profit_sum_pct ?? 0)})`,
      tone: toneOf(row.profit_total_abs, PROFIT),
    },
  ]);
}

export const PAIR_COLUMNS = ['Pair', 'Trades', 'Profit', 'Win Rate', 'Avg Duration', 'Wins/Losses'];

export function pairRows(report: BacktestResults): Cell[][] | undefined {
  return report.results_per_pair?.map((row) => [
    { text: row.key, coin: row.key === 'TOTAL' ? '' : row.key, tone: 'font-medium' },
    { text: row.trades },
    {
      text: money(row.profit_total_abs, report),
      tone: toneOf(row.profit_total_abs, PROFIT),
      below: percent(row.profit_mean_pct ?? 0),
    },
    { text: share(row.winrate ?? 0, 1), tone: (row.winrate ?? 0) >= 0.5 ? PROFIT : LOSS },
    { text: row.duration_avg || '0:00' },
    {
      text: row.wins ?? 0,
      tone: PROFIT,
      more: [
        { text: row.losses ?? 0, tone: LOSS },
        ...(row.draws > 0 ? [{ text: row.draws, tone: 'text-secondary' }] : []),
      ],
    },
  ]);
}

export const LOCK_COLUMNS = ['Pair', 'Lock Start', 'Lock End', 'Reason', 'Status'];

export function lockRows(report: BacktestResults, date: (time: string) => string): Cell[][] {
  return (report.locks ?? []).map((lock) => [
    { text: lock.pair, coin: lock.pair, tone: 'font-medium' },
    { text: date(lock.lock_time) },
    { text: date(lock.lock_end_time) },
    { text: lock.reason },
    {
      text: lock.active ? 'Active' : 'Expired',
      tone: `badge ${lock.active ? 'bg-loss-soft text-loss' : 'bg-profit-soft text-profit'}`,
    },
  ]);
}
