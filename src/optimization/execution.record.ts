import type { BacktestResults, BacktestRun, HyperoptResults, HyperoptRun } from '../records/run';
import type { Strategy } from '../records/strategy';

export type RunKind = 'backtest' | 'hyperopt';

/** A run of either kind, as the workspace lists it. */
export interface OptimizationExecution {
  _id: string;
  type: RunKind;
  strategyId: string;
  strategyName: string;
  /** As the back end words it, or "UNKNOWN". */
  status: string;
  createdAt: string;
  updatedAt?: string;
  /** Missing in lists, which are read without the reports. */
  results?: BacktestResults | HyperoptResults;
  data: Partial<BacktestRun | HyperoptRun>;
}

/** All runs of one strategy, newest first. */
export interface StrategyOptimizations {
  /** Only its id and a substitute name, when it is not among the user's strategies. */
  strategy: Pick<Strategy, '_id' | 'name'> & Partial<Strategy>;
  executions: OptimizationExecution[];
}

export const UNKNOWN_STRATEGY = 'Unknown Strategy';

/** Puts the runs of each strategy together; one that was tested last comes first. */
export function groupByStrategy(
  backtests: BacktestRun[],
  hyperopts: HyperoptRun[],
  strategies: Strategy[],
): StrategyOptimizations[] {
  const known = new Map(strategies.map((strategy) => [strategy._id, strategy]));
  const groups = new Map<string, StrategyOptimizations>();
  const add = (type: RunKind, run: BacktestRun | HyperoptRun) => {
    const { strategyId } = run;
    if (!strategyId) return;
    const strategy = known.get(strategyId) ?? { _id: strategyId, name: UNKNOWN_STRATEGY };
    const group: StrategyOptimizations = groups.get(strategyId) ?? { strategy, executions: [] };
    group.executions.push(executionOf(type, run, strategy.name));
    groups.set(strategyId, group);
  };
  for (const run of backtests) add('backtest', run);
  for (const run of hyperopts) add('hyperopt', run);
  for (const { executions } of groups.values())
    executions.sort((one, other) => Date.parse(other.createdAt) - Date.parse(one.createdAt));
  return [...groups.values()];
}

export function executionOf(
  type: RunKind,
  run: BacktestRun | HyperoptRun,
  strategyName: string,
): OptimizationExecution {
  return {
    _id: run._id,
    type,
    strategyId: run.strategyId,
    strategyName,
    status: run.status || 'UNKNOWN',
    createdAt: run.createdAt || '',
    updatedAt: run.updatedAt,
    results: run.results,
    data: run,
  };
}
