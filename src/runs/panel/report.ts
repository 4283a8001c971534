import type { BacktestResults, BacktestRun, HyperoptRun } from '../../records/run';

/** The engine's figures: a hyperopt has those of its best parameters. */
export function reportOf(run: BacktestRun | HyperoptRun): BacktestResults | undefined {
  return 'epochs' in run ? run.results?.results_metrics : run.results;
}
