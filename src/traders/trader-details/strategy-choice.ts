import type { Strategy } from '../../records/strategy';

export type StrategyOrder = 'latest' | 'oldest';

/** The strategies whose name holds the text, by their last change. */
export function chooseStrategies(
  strategies: readonly Strategy[],
  search: string,
  order: StrategyOrder,
): Strategy[] {
  const text = search.trim().toLowerCase();
  const timeOf = ({ updatedAt, createdAt }: Strategy) => Date.parse(updatedAt ?? createdAt ?? '') || 0;
  const direction = order === 'latest' ? -1 : 1;
  return strategies
    .filter(({ name }) => name.toLowerCase().includes(text))
    .sort((one, other) => direction * (timeOf(one) - timeOf(other)));
}
