/*
 * Checks the grouping, filtering and toggling behind a list of runs on one small set of records.
 * The groups are built once from two backtests of known strategies, two hyperopts and three
 * strategies, and the first two tests read them without changing them. Expected orders follow from
 * the dates, so changing a day or a name in the records shifts several rows.
 */
import type { BacktestRun, HyperoptRun } from '../../records/run';
import type { Strategy } from '../../records/strategy';
import { groupByStrategy } from '../execution.record';
import { ALL, filterRuns, toggleStrategy, type RunFilters } from './run-filters';

const run = (_id: string, strategyId: string, day: number, more: object = {}) => ({
  _id,
  strategyId,
  status: 'SUCCEEDED',
  createdAt: `2026-01-0${day}T00:00:00.000Z`,
  ...more,
});
/**
 * The run without a strategy id and the strategy without runs are there to be left out: neither
 * turns up in the expected groups.
 */
const groups = groupByStrategy(
  [run('B3', 'dip', 3), run('b1', 'gone', 1, { status: undefined }), run('lost', '', 1)] as BacktestRun[],
  [run('h4', 'trend', 4), run('h2', 'dip', 2, { updatedAt: '2026-01-09T00:00:00.000Z' })] as HyperoptRun[],
  [
    { _id: 'dip', name: 'Dip buyer' },
    { _id: 'trend', name: 'Trend' },
    { _id: 'idle', name: 'Idle' },
  ] as Strategy[],
);

it('puts the runs of a strategy together, and names those of a missing one', () => {
  const shown = groups.map(({ strategy, executions }) => [
    strategy.name,
    ...executions.map(({ _id, status }) => `${_id} ${status}`),
  ]);
  expect(shown).toEqual([
    ['Dip buyer', 'B3 SUCCEEDED', 'h2 SUCCEEDED'],
    ['Unknown Strategy', 'b1 UNKNOWN'],
    ['Trend', 'h4 SUCCEEDED'],
  ]);
});

// h2 leads although it was created on the 2nd, because its update on the 9th counts instead. The
// search for "b" finds h2 by the name "Dip buyer" and b1 by its id.
it.each<[Partial<RunFilters>, string[]]>([
  [{}, ['h2', 'h4', 'B3', 'b1']],
  [{ search: 'DIP' }, ['h2', 'B3']],
  [{ search: 'b' }, ['h2', 'B3', 'b1']],
  [{ type: 'hyperopt' }, ['h2', 'h4']],
  [{ strategyIds: new Set(['trend', 'gone']) }, ['h4', 'b1']],
  [{ type: 'backtest', strategyIds: new Set(['trend']) }, []],
])('shows for %o the runs %o, latest activity first', (filters, ids) => {
  const all = { search: '', type: '', strategyIds: new Set([ALL]) } as const;
  expect(filterRuns(groups, { ...all, ...filters }).map(({ _id }) => _id)).toEqual(ids);
});

it('shows all strategies again once the last chosen one is taken out', () => {
  const one = toggleStrategy(new Set([ALL]), 'dip');
  expect([...one]).toEqual(['dip']);
  expect([...toggleStrategy(one, 'dip')]).toEqual([ALL]);
});
