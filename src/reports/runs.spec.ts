/*
 * Checks how stored backtest and hyperopt runs become rows: the names shown, durations, progress
 * and profit, and which backtests a set of filters lets through. Each case changes a small base
 * record and reads the single row made from it.
 */
import { percent } from '../core/figures';
import type { BacktestRun, HyperoptRun } from '../records/run';
import * as backtests from './backtests/backtest-rows';
import * as hyperopts from './hyperopts/hyperopt-rows';

/**
 * Serves as strategy and account id at once; its last four characters, 3f2a, turn up in the names
 * made from it.
 */
const ID = '64f7d8e9a1b2c3d4e5f63f2a';
/**
 * The cast lets an incomplete record stand in for either kind of run.
 */
const run = (changes: object) =>
  ({
    _id: 'run',
    strategyId: ID,
    exchangeId: ID,
    status: 'SUCCEEDED',
    createdAt: '2026-03-01T08:00:00Z',
    ...changes,
  }) as never;

it('names a backtest by its strategy and the account that it belongs to', () => {
  const accounts = new Map([[ID, 'Kraken long-term']]);
  const rowOf = (changes: object) =>
    backtests.processBacktestData([run(changes) as BacktestRun], accounts)[0];
  expect(rowOf({})).toMatchObject({ strategyName: 'Strategy-3f2a', exchangeName: 'Kraken long-term' });
  // Neither id is known by name here, so the end of the id is shown; "rsi" is shorter than four
  // characters and stays whole.
  expect(rowOf({ strategyId: 'rsi', exchangeId: `${ID}00` })).toMatchObject({
    strategyName: 'Strategy-rsi',
    exchangeName: 'Exchange-2a00',
  });
  expect(rowOf({ exchangeId: undefined }).exchangeName).toBe('Unknown Exchange');

  const times = { startedAt: '2026-03-01T08:05:00Z', stoppedAt: '2026-03-01T09:30:00Z', took: 3 };
  // 08:05 to 09:30 is 85 minutes, and these times win over the 3 seconds in "took", which counts
  // only once the stop is missing.
  expect(backtests.formatDuration(rowOf(times).duration)).toBe('1h 25m');
  expect(backtests.formatDuration(rowOf({ ...times, stoppedAt: undefined }).duration)).toBe('3s');
  // From a minute on, seconds are dropped rather than rounded: 150 seconds are 2m.
  expect(backtests.formatDuration(150)).toBe('2m');
});

it('finds backtests by the names shown, the status and the job, under all filters at once', () => {
  const [row] = backtests.processBacktestData([run({ jobId: 'job-7' }) as BacktestRun], new Map());
  const none = {
    searchQuery: '',
    selectedStatus: 'all',
    selectedStrategy: 'all',
    selectedExchange: 'all',
  };
  const passes = (filters: Partial<typeof none>) => backtests.passes(row, { ...none, ...filters });
  // The search text is compared along with the result so that a failure shows which one it was.
  for (const searchQuery of ['3F2A', 'succ', 'JOB-7'])
    expect([searchQuery, passes({ searchQuery })]).toEqual([searchQuery, true]);
  expect(passes({ searchQuery: 'completed' })).toBe(false);
  expect(passes({ selectedStatus: 'FAILED' })).toBe(false);
  // The search alone would match; the strategy doesn't, and one failing filter is enough.
  expect(passes({ searchQuery: '3f2a', selectedStrategy: 'Strategy-0000' })).toBe(false);
});

it('reads progress, profit and duration of a hyperopt from its record', () => {
  // Lies 2 minutes and 5 seconds after the base record's creation, from which the running row's
  // duration is counted.
  const now = Date.parse('2026-03-01T08:02:05Z');
  const rowOf = (changes: object) => hyperopts.processHyperoptData([run(changes) as HyperoptRun], now)[0];
  const running = rowOf({ status: 'RUNNING', epochs: 200, progress: 37, traderId: 7 });
  // 37 percent of 200 epochs are 74.
  expect(running).toMatchObject({
    progress: 37,
    epochsCompleted: 74,
    traderName: 'Unknown',
    function: 'Unknown',
  });
  expect(running.bestResult).toBeUndefined();
  expect(hyperopts.formatDuration(running.duration)).toBe('2m 5s');

  const done = rowOf({ epochs: 100, progress: 100, results: { results_metrics: { profit_total: -0.031 } } });
  expect(percent(done.bestResult!.profit)).toBe('-3.10%');
  // Without epochs there is nothing to be half done with, so the recorded 50 gives way to 0.
  expect(rowOf({ epochs: 0, progress: 50 }).progress).toBe(0);
  expect(hyperopts.formatDuration(rowOf({ createdAt: undefined }).duration)).toBe('-');
});
