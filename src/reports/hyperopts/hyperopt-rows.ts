/*
 * Turns hyperopt runs into flat table rows, describes their columns and decides which rows pass
 * the filters. `processHyperoptData` does the reading of runs, with fallbacks for absent values,
 * so that columns and filters work on plain fields. Status labels and tones come from two maps
 * with the same keys, and the filter's options come from the labels.
 */
import { duration, percent, toneOf } from '../../core/figures';
import type { Column } from '../../kit/table/column';
import type { HyperoptRun } from '../../records/run';
import { readReport, testOf } from '../../runs';
import { isWithin, type DateRange } from '../filters/date-ranges';
import { isChosen } from '../filters/filter-options';
import { ACTIONS, nameColumn, PROGRESS } from '../filters/run-report';

export interface HyperoptExecutionRow {
  _id: string;
  strategyName: string;
  tested: string;
  traderName: string;
  exchangeName: string;
  status: string;
  createdAt: string;
  epochsCompleted: number;
  totalEpochs: number;
  /** In percent. */
  progress: number;
  /** In percent. */
  bestResult?: { profit: number };
  /**
   * The name of the run's function, or 'Unknown'; its column adds break points for display only,
   * while search and sorting use this text.
   */
  function: string;
  /** Whole seconds; up to the moment of loading while the run goes on. */
  duration?: number;
}

type HyperoptColumn = Column<HyperoptExecutionRow>;

export function columnsOf(date: (time: string) => string): HyperoptColumn[] {
  // The date column sorts by the moment, not by the text shown. An unreadable date parses to NaN,
  // which would upset the comparison, so it counts as 0.
  return [
    { title: 'Created', text: (row) => date(row.createdAt), sort: (row) => Date.parse(row.createdAt) || 0 },
    { ...nameColumn('Strategy', (row) => row.strategyName, 'font-medium'), hint: (row) => row.tested },
    nameColumn('Trader', (row) => row.traderName),
    nameColumn('Exchange', (row) => row.exchangeName),
    {
      title: 'Status',
      text: (row) => formatStatus(row.status),
      tone: (row) => `badge ${getStatusColor(row.status)}`,
      sort: (row) => row.status,
    },
    PROGRESS,
    {
      title: 'Best Result',
      text: ({ bestResult }) => percent(bestResult?.profit),
      tone: ({ bestResult }) => toneOf(bestResult?.profit, bestResult && 'text-profit'),
      // A run without a result sorts as 0, between losses and profits.
      sort: ({ bestResult }) => bestResult?.profit ?? 0,
      end: true,
    },
    {
      ...nameColumn('Function', (row) => row.function, 'block w-20 font-mono text-xs whitespace-normal'),
      // Two lines of it take less room than one: "SharpeHyper OptLoss".
      text: (row) => row.function.replace(/\B(?=[A-Z])/g, '\u200b'),
    },
    {
      title: 'Duration',
      text: (row) => formatDuration(row.duration),
      // This `duration` is the row's field and hides the imported function of that name inside the
      // arrow.
      sort: ({ duration = 0 }) => duration,
      end: true,
    },
    ACTIONS,
  ];
}

export interface HyperoptFilters {
  searchQuery: string;
  selectedStatus: string;
  selectedStrategy: string;
  selectedTrader: string;
}

/**
 * The order here is the order of the status filter's options. A new status needs an entry in both
 * maps.
 */
const LABELS: Partial<Record<string, string>> = {
  RUNNING: 'Running',
  SUCCEEDED: 'Succeeded',
  FAILED: 'Failed',
  CANCELLED: 'Cancelled',
};
const TONES: Partial<Record<string, string>> = {
  RUNNING: 'bg-info-soft text-info',
  SUCCEEDED: 'bg-profit-soft text-profit',
  FAILED: 'bg-loss-soft text-loss',
  CANCELLED: 'text-secondary',
};

export const HYPEROPT_STATUSES = Object.entries(LABELS).map(([value, label]) => ({ value, label: label! }));

/**
 * `now` is taken once per call, so all runs still going on are measured to the same moment.
 */
export function processHyperoptData(runs: readonly HyperoptRun[], now = Date.now()): HyperoptExecutionRow[] {
  return runs.map((run) => {
    // The defaults apply to undefined only. With 200 epochs and a progress of 35, the row gets 200
    // * 35 / 100 = 70 completed epochs; without epochs both figures are 0.
    const { epochs: totalEpochs = 0, progress = 0, createdAt, stoppedAt, results } = run;
    const { totalReturn: profit } = readReport(results?.results_metrics);
    // Created at 10:00:00 and not stopped, a run seen at 10:01:30 gets a duration of 90 seconds.
    const end = stoppedAt ? Date.parse(stoppedAt) : now;
    // Profit is compared with undefined, so that a profit of 0 still counts as a result. Without a
    // profit or a creation time the key is left out altogether.
    return {
      _id: run._id,
      strategyName: labelOf('Strategy', run.strategyId),
      tested: testOf(run),
      traderName: labelOf('Trader', run.traderId),
      exchangeName: labelOf('Exchange', run.exchangeId),
      status: run.status || 'UNKNOWN',
      createdAt,
      epochsCompleted: Math.round((totalEpochs * progress) / 100),
      totalEpochs,
      progress: totalEpochs ? Math.round(progress) : 0,
      ...(profit !== undefined && { bestResult: { profit } }),
      function: run.function || 'Unknown',
      ...(createdAt && { duration: Math.round((end - Date.parse(createdAt)) / 1000) }),
    };
  });
}

export function passes(row: HyperoptExecutionRow, filters: HyperoptFilters, range?: DateRange): boolean {
  // An empty search passes all rows, since each text includes the empty string. Otherwise a match
  // in one of the four texts is enough, whatever the case of its letters.
  const search = filters.searchQuery.toLowerCase();
  const texts = [row.strategyName, row.traderName, row.exchangeName, row.function];
  return (
    texts.some((text) => text.toLowerCase().includes(search)) &&
    isChosen(row.status, filters.selectedStatus) &&
    isChosen(row.strategyName, filters.selectedStrategy) &&
    isChosen(row.traderName, filters.selectedTrader) &&
    isWithin(range, row.createdAt)
  );
}

export function formatStatus(status: string): string {
  // A status without a label, such as the 'UNKNOWN' set above, is shown as it stands.
  return LABELS[status] ?? status;
}

export function getStatusColor(status: string): string {
  return TONES[status] ?? 'bg-warning-soft text-warning';
}

export function formatDuration(seconds?: number): string {
  // A dash stands for 0 seconds as well as for no duration.
  return seconds ? duration(seconds) : '-';
}

function labelOf(kind: string, id: unknown): string {
  // Keeps the last four characters: 'abcd1234' of kind 'Trader' gives 'Trader-1234'. An id that
  // isn't a string gives 'Unknown'.
  return typeof id === 'string' ? `${kind}-${id.slice(-4)}` : 'Unknown';
}
