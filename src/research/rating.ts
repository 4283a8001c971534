import type { ResearchMetrics, ResearchStrategy, ResearchStrategyStatus } from '../records/research';
import type { BacktestRun } from '../records/run';
import { readReport } from '../runs';

interface Step {
  /** Of four. */
  step: number;
  tone: string;
  label: string;
}

const STEPS: Readonly<Record<ResearchStrategyStatus, Step>> = {
  pending: { step: 0, tone: 'text-quiet', label: 'Pending' },
  generated: { step: 1, tone: 'text-info', label: 'Generated' },
  validated: { step: 2, tone: 'text-violet', label: 'Validated' },
  backtesting: { step: 3, tone: 'text-warning', label: 'Backtesting' },
  completed: { step: 4, tone: 'text-profit', label: 'Completed' },
  failed: { step: 0, tone: 'text-loss', label: 'Failed' },
};

export function strategyStepInfo({ status }: ResearchStrategy): Step {
  return STEPS[status] ?? STEPS.pending;
}

/**
 * From 0 to 100 for return, win rate, drawdown, profit factor and Sharpe ratio; full marks are 50 %, 100 %, none, 3
 * and 3. What is missing has no score.
 */
export function scoresFor(metrics: ResearchMetrics = {}): (number | undefined)[] {
  const { totalReturn, winRate, maxDrawdown, profitFactor, sharpeRatio } = metrics;
  const scores = [
    times(totalReturn, 2),
    winRate,
    maxDrawdown === undefined ? undefined : 100 - maxDrawdown,
    times(profitFactor, 100 / 3),
    times(sharpeRatio, 100 / 3),
  ];
  return scores.map((score) =>
    score === undefined ? undefined : Math.round(Math.min(100, Math.max(0, score))),
  );
}

/** From 1.0 to 5.0, or 0 as long as there is nothing to judge by. */
export function getStrategyRating({ metrics }: Pick<ResearchStrategy, 'metrics'>): number {
  const scores = scoresFor(metrics).filter((score) => score !== undefined);
  if (!scores.length) return 0;
  const mean = scores.reduce((sum, score) => sum + score, 0) / scores.length;
  return Math.min(5, Math.max(1, Math.round(mean / 2) / 10));
}

/** The best return of each strategy in its runs; where none is known yet, that of its figures. */
export function bestReturns(
  strategies: readonly ResearchStrategy[],
  runs: readonly Pick<BacktestRun, 'strategyId' | 'results'>[],
): ReadonlyMap<string, number> {
  const best = new Map<string, number>();
  for (const { strategyId, results } of runs) {
    const value = readReport(results).totalReturn;
    if (value !== undefined) best.set(strategyId, Math.max(value, best.get(strategyId) ?? -Infinity));
  }
  for (const { strategyId, metrics } of strategies) {
    const value = metrics?.totalReturn;
    if (value !== undefined && !best.has(strategyId)) best.set(strategyId, value);
  }
  return best;
}

export type StrategyFilter = 'all' | 'profitable';
export type StrategyOrder = 'profit_desc' | 'date_desc';

export function filteredStrategies(
  strategies: readonly ResearchStrategy[],
  best: ReadonlyMap<string, number>,
  { filter, order }: { filter: StrategyFilter; order: StrategyOrder },
): ResearchStrategy[] {
  const returnOfOne = ({ strategyId }: ResearchStrategy) => best.get(strategyId) ?? -Infinity;
  const shown = strategies.filter((strategy) => filter === 'all' || returnOfOne(strategy) > 0);
  if (order === 'date_desc') return shown.reverse();
  // Two without a return differ by NaN, which would break the order.
  return shown.sort((a, b) => returnOfOne(b) - returnOfOne(a) || 0);
}

function times(value: number | undefined, factor: number): number | undefined {
  return value === undefined ? undefined : value * factor;
}
