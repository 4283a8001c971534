/*
 * Describes the columns of the exit reason table and the pair table as data: each column says how
 * a row becomes text, which tone it gets and by what it is sorted. The backtest tab hands these
 * lists to its template, and plainPercent also serves the tiles there and in the headlines.
 */
import { percent, toneOf } from '../../core/figures';
import type { Column } from '../../kit/table/column';
import type { PairResult } from '../../records/run';
import type { Exit } from '../../runs';

/** This report writes its numbers without commas. */
export function plainPercent(value?: number | null): string {
  // A missing value is written like 0, and a text such as 1,234.50% becomes 1234.50%.
  return percent(value ?? 0).replaceAll(',', '');
}

const count = (title: string, of: 'trades' | 'wins' | 'draws' | 'losses'): Column<PairResult> => ({
  title,
  text: (row) => row[of] || 0,
  sort: (row) => row[of] || 0,
  end: true,
});

export const REASONS: Column<Exit>[] = [
  { title: 'Sell reason', text: (row) => row.reason, tone: () => 'font-medium' },
  { title: 'Sells', text: (row) => row.trades, end: true },
  { title: 'Wins', text: (row) => row.wins || 0, end: true },
  { title: 'Draws', text: (row) => row.draws || 0, end: true },
  { title: 'Loss', text: (row) => row.losses || 0, end: true },
  {
    title: 'Avg % Profit',
    // Shown as stored with a percent sign added, without the rounding or formatting of
    // plainPercent: 1.234 becomes 1.234%.
    text: (row) => `${row.profit_mean_pct || 0}%`,
    tone: (row) => toneOf(row.profit_mean_pct),
    end: true,
  },
  {
    title: 'Total Profit',
    text: (row) => `${row.profit_total_pct || 0}%`,
    tone: (row) => toneOf(row.profit_total_pct),
    end: true,
  },
];

/**
 * Also the first entry of PAIRS, as the same object, so the two can be matched by identity.
 */
export const PAIR: Column<PairResult> = { title: 'Traded Pairs', sort: (row) => row.key ?? '' };

export const PAIRS: Column<PairResult>[] = [
  PAIR,
  count('Trades', 'trades'),
  count('Wins', 'wins'),
  count('Draws', 'draws'),
  count('Losses', 'losses'),
  {
    title: 'Profit',
    text: (row) => plainPercent(row.profit_mean_pct),
    tone: (row) => toneOf(row.profit_mean_pct),
    // Sorts by the number and not by the text shown, in which 10 would come before 9.
    sort: (row) => row.profit_mean_pct ?? 0,
    end: true,
  },
  {
    title: 'Avg. Duration',
    text: (row) => row.duration_avg || 0,
    sort: (row) => row.duration_avg ?? '',
    end: true,
  },
];
