/*
 * Turns backtest runs into table rows, describes the columns that show them and decides which rows
 * pass the filters. `processBacktestData` works out names, duration and figures once per run, so
 * that columns, search and filters all use the same values. The functions are free of state:
 * account names, date format and date range are handed in by the caller.
 */
import { duration, percent, toneOf } from '../../core/figures';
import type { Column } from '../../kit/table/column';
import type { BacktestRun } from '../../records/run';
import { readReport, testOf, type RunFigures } from '../../runs';
import { isWithin, type DateRange } from '../filters/date-ranges';
import { isChosen } from '../filters/filter-options';
import { ACTIONS, nameColumn } from '../filters/run-report';

export interface BacktestExecutionRow extends BacktestRun {
  /** Whole seconds. */
  duration: number;
  statusDisplay: string;
  /**
   * Made from the strategy's id; this text, not the id, is what the filter and the search compare.
   */
  strategyName: string;
  exchangeName: string;
  tested: string;
  /**
   * Single figures may be missing; the columns then sort them as 0, between losses and gains.
   */
  figures: RunFigures;
}

export function columnsOf(date: (time: string) => string): Column<BacktestExecutionRow>[] {
  return [
    { title: 'Created', text: (row) => date(row.createdAt), sort: (row) => Date.parse(row.createdAt) || 0 },
    { ...nameColumn('Strategy', (row) => row.strategyName, 'font-medium'), hint: (row) => row.tested },
    {
      ...nameColumn('Exchange', (row) => row.exchangeName, 'block max-w-32 truncate'),
      // The cell cuts long names off, so the hint gives the full one.
      hint: (row) => row.exchangeName,
    },
    {
      title: 'Status',
      text: (row) => row.statusDisplay,
      tone: (row) => `badge ${getStatusColor(row.status)}`,
      // Sorts by the stored status, not the label: SUCCEEDED comes after FAILED although it reads
      // "Completed".
      sort: (row) => row.status ?? '',
    },
    {
      title: 'Duration',
      text: (row) => formatDuration(row.duration),
      // Sorts by the number, since formatted durations would not sort by length.
      sort: (row) => row.duration,
      end: true,
    },
    {
      title: 'Profit %',
      text: ({ figures }) => percent(figures.totalReturn),
      tone: ({ figures }) => toneOf(figures.totalReturn),
      sort: ({ figures }) => figures.totalReturn ?? 0,
      end: true,
    },
    {
      title: 'Win Rate',
      text: ({ figures }) => percent(figures.winRate),
      sort: ({ figures }) => figures.winRate ?? 0,
      end: true,
    },
    {
      title: 'Trades',
      text: ({ figures }) => figures.tradeCount,
      sort: ({ figures }) => figures.tradeCount ?? 0,
      end: true,
    },
    ACTIONS,
  ];
}

export interface BacktestFilters {
  searchQuery: string;
  selectedStatus: string;
  selectedStrategy: string;
  selectedExchange: string;
}

/**
 * Keys are in upper case because lookups convert the status first.
 */
const LABELS: Partial<Record<string, string>> = {
  SUCCEEDED: 'Completed',
  FAILED: 'Failed',
  RUNNING: 'Running',
  PENDING: 'Pending',
  CANCELLED: 'Cancelled',
};
const TONES: Partial<Record<string, string>> = {
  SUCCEEDED: 'bg-profit-soft text-profit',
  FAILED: 'bg-loss-soft text-loss',
  RUNNING: 'bg-info-soft text-info',
  PENDING: 'bg-warning-soft text-warning',
};

/** The rows of the runs; `accounts` has the names of the exchange accounts by their ids. */
export function processBacktestData(
  runs: readonly BacktestRun[],
  accounts: ReadonlyMap<string, string>,
): BacktestExecutionRow[] {
  // The run's own fields come first in the spread, so the derived ones win where names coincide.
  return runs.map((run) => ({
    ...run,
    duration: durationOf(run),
    statusDisplay: formatStatus(run.status),
    strategyName: run.strategyId ? `Strategy-${shortened(run.strategyId)}` : 'Unknown Strategy',
    exchangeName: getExchangeName(run.exchangeId, accounts),
    tested: testOf(run),
    figures: readReport(run.results),
  }));
}

/**
 * All conditions have to hold, while the search needs only one of its four texts to contain it, in
 * any case. The status is searched as stored: "succeeded" finds a run shown as "Completed".
 */
export function passes(row: BacktestExecutionRow, filters: BacktestFilters, range?: DateRange): boolean {
  const search = filters.searchQuery.toLowerCase();
  const texts = [row.strategyName, row.exchangeName, row.status, row.jobId];
  return (
    (!search || texts.some((text) => text?.toLowerCase().includes(search))) &&
    isChosen(row.status, filters.selectedStatus) &&
    isChosen(row.strategyName, filters.selectedStrategy) &&
    isChosen(row.exchangeName, filters.selectedExchange) &&
    isWithin(range, row.createdAt)
  );
}

/**
 * A status without a label is shown unchanged, and a missing or empty one as "Unknown".
 */
export function formatStatus(status = ''): string {
  return LABELS[status.toUpperCase()] ?? (status || 'Unknown');
}

/**
 * CANCELLED has no tone of its own and gets the secondary one, like any unlisted status.
 */
export function getStatusColor(status = ''): string {
  return TONES[status.toUpperCase()] ?? 'text-secondary';
}

/**
 * 59 is formatted with 's', 60 and more with 'hm'.
 */
export function formatDuration(seconds: number): string {
  return duration(seconds, seconds < 60 ? 's' : 'hm');
}

/**
 * Both times are needed, else `took` counts, or 0 without it. From 10:00:00.000 to 10:01:30.900
 * are 90.9 seconds, which gives 90.
 */
function durationOf({ startedAt, stoppedAt, took = 0 }: BacktestRun): number {
  if (!startedAt || !stoppedAt) return took;
  return Math.floor((Date.parse(stoppedAt) - Date.parse(startedAt)) / 1000);
}

function getExchangeName(id: unknown, accounts: ReadonlyMap<string, string>): string {
  if (typeof id !== 'string') return 'Unknown Exchange';
  // `||` rather than `??`, so that an empty name also falls back to the id.
  return accounts.get(id) || `Exchange-${shortened(id)}`;
}

function shortened(id: string): string {
  // An id of 12 characters such as "abcdef123456" becomes "3456"; one of up to 10 stays whole.
  return typeof id === 'string' && id.length > 10 ? id.slice(-4) : String(id);
}
