/*
 * Reshapes a backtest report into the series and labels that the charts of a run draw. Without a
 * report it returns placeholder data of the same shape, so callers need no separate case.
 */
import type { BacktestResults } from '../../records/run';

/**
 * The two arrays belong together by position: labels[0] names series[0].
 */
export interface Donut {
  series: number[];
  labels: string[];
}

export interface RunCharts {
  winningRate: Donut;
  winningDays: Donut;
  selling_reason: Donut;
  /** The profit of each day. */
  summaryChart: [day: string | number, profit: number][];
}

const DAY = 86_400_000;
const WINS = ['Win', 'Draw', 'Loss'];
const DAYS = ['Wining', 'Draw', 'Losing'];

/** What the charts of a run show. Without a report they keep their shape, and a flat line of 30 days. */
export function chartsOf(report?: BacktestResults): RunCharts {
  // Equal parts give an even ring. The flat line starts 30 days ago (day 0) and ends one day ago
  // (day 29).
  if (!report) {
    return {
      winningRate: { series: [33.3, 33.3, 33.3], labels: WINS },
      winningDays: { series: [10, 10, 10], labels: DAYS },
      selling_reason: { series: [50, 50], labels: ['Sell signal', 'Stoploss'] },
      summaryChart: Array.from({ length: 30 }, (_, day) => [Date.now() - (30 - day) * DAY, 0]),
    };
  }
  // The counts below are listed as win, draw, loss to match WINS and DAYS; another order would put
  // them under the wrong labels.
  const reasons = report.sell_reason_summary ?? [];
  return {
    winningRate: { series: [report.wins ?? 0, report.draws ?? 0, report.losses ?? 0], labels: WINS },
    winningDays: {
      series: [report.winning_days ?? 0, report.draw_days ?? 0, report.losing_days ?? 0],
      labels: DAYS,
    },
    selling_reason: {
      series: reasons.map(({ trades }) => trades),
      labels: reasons.map(({ sell_reason }) => sell_reason ?? ''),
    },
    summaryChart: report.daily_profit ?? [],
  };
}
