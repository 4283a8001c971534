import type { Strategy } from '../../records/strategy';

export type StrategyOrder = 'latest' | 'oldest';

/** How many are offered before somebody searches. */
const NEWEST = 20;

/**
 * From all strategies, the newest first, those whose name holds the text, by their last change. Without a text
 * these are the newest, and those in use.
 */
export function chooseStrategies(
  strategies: readonly Strategy[],
  search: string,
  order: StrategyOrder,
  inUse: readonly (string | undefined)[] = [],
): Strategy[] {
  const text = search.trim().toLowerCase();
  const timeOf = ({ updatedAt, createdAt }: Strategy) => Date.parse(updatedAt ?? createdAt ?? '') || 0;
  const direction = order === 'latest' ? -1 : 1;
  return strategies
    .filter(({ _id, name }, index) =>
      text ? name.toLowerCase().includes(text) : index < NEWEST || inUse.includes(_id),
    )
    .sort((one, other) => direction * (timeOf(one) - timeOf(other)));
}
