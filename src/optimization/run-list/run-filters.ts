/*
 * Narrows grouped runs to one flat, sorted list, changes the selection of strategies that this
 * filtering reads, and picks style classes for a run's status and type. A selection is never empty
 * here: it holds either chosen ids or ALL alone, and toggling keeps it so.
 */
import type { OptimizationExecution, RunKind, StrategyOptimizations } from '../execution.record';

/** Stands in a selection of strategies for no choice at all. */
export const ALL = 'all';

export interface RunFilters {
  search: string;
  type: RunKind | '';
  strategyIds: ReadonlySet<string>;
}

/** The runs that pass every filter, latest activity first. */
export function filterRuns(
  groups: StrategyOptimizations[],
  { search, type, strategyIds }: RunFilters,
): OptimizationExecution[] {
  const text = search.toLowerCase();
  // A date that can't be parsed gives NaN, which would make the comparison in the sort
  // meaningless; as 0 such a run goes to the end.
  const lastActivity = ({ updatedAt, createdAt }: OptimizationExecution) =>
    Date.parse(updatedAt || createdAt) || 0;
  return groups
    .flatMap(({ executions }) => executions)
    .filter(
      (run) =>
        (!text || [run.strategyName, String(run._id)].some((word) => word.toLowerCase().includes(text))) &&
        (!type || run.type === type) &&
        (strategyIds.has(ALL) || strategyIds.has(String(run.strategyId))),
    )
    .sort((one, other) => lastActivity(other) - lastActivity(one));
}

/** Adds a strategy to the chosen ones or takes it out. */
export function toggleStrategy(chosen: ReadonlySet<string>, id: string): ReadonlySet<string> {
  // Works on a copy, so the caller's set stays as it was and the result is a new object.
  const ids = new Set(chosen);
  // Deleting tells whether the id was there, so one call both tests and removes. From ALL, "dip"
  // gives only "dip"; toggled again, the set is empty and falls back to ALL.
  if (!ids.delete(id)) ids.add(id);
  ids.delete(ALL);
  return ids.size ? ids : new Set([ALL]);
}

export function getStatusColorClass(status?: string): string {
  switch (status?.toLowerCase()) {
    case 'completed':
    case 'finished':
    case 'success':
    case 'succeeded':
      return 'bg-profit-soft text-profit';
    case 'running':
    case 'pending':
    case 'processing':
      return 'bg-warning-soft text-warning';
    case 'failed':
    case 'error':
      return 'bg-loss-soft text-loss';
    case 'cancelled':
    case 'stopped':
      return 'text-secondary';
    default:
      return 'bg-info-soft text-info';
  }
}

export function getTypeColorClass(type: string): string {
  if (type === 'backtest') return 'bg-violet-soft text-violet';
  return type === 'hyperopt' ? 'bg-info-soft text-info' : 'text-secondary';
}
