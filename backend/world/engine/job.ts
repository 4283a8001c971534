import type { BacktestResults, HyperoptResults } from '../../../src/records/run.ts';
import { replay, type TestedStrategy, type TestSettings } from './backtest.ts';
import { readHistory, type HistoryRequest } from './history.ts';
import { search } from './hyperopt.ts';
import { reportOn } from './report.ts';

/** Everything that a run needs to know, so that it can be computed anywhere. */
export interface Job extends TestSettings, HistoryRequest {
  strategy: TestedStrategy;
  stakeCurrency: string;
  /** Makes it a search of that many epochs. */
  search?: { epochs: number; seed: string };
}

export type Results = BacktestResults | HyperoptResults;

/** Yields the report of a backtest, or one after the other the best ones of a search. */
export function* compute(job: Job, read = readHistory): Generator<Results> {
  const { strategy, search: wish, ...frame } = job;
  const { pairs, timeframe, warmUp, from, to, stored } = frame;
  const history = read({ pairs, timeframe, warmUp, from, to, stored });
  const described = { ...frame, stoploss: strategy.stoploss };
  if (wish) yield* search({ ...wish, strategy, history, frame: described });
  else yield reportOn(replay(strategy, history, frame), described);
}
