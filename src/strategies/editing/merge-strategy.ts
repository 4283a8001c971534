import { isSame, mergeEdits } from '../../core/store/merge-edits';
import type { Indicator } from '../../records/strategy';
import type { StrategyBody } from './strategy-form';

type Side = 'buywhen' | 'sellwhen';

/**
 * The user's own edits, and for all else what is stored by now. Each tree of rules belongs together; indicators are
 * picked one by one.
 */
export function mergeStrategy(
  edited: StrategyBody,
  before: StrategyBody,
  stored: StrategyBody,
): StrategyBody {
  const rulesOf = (side: Side) => (isSame(edited[side], before[side]) ? stored : edited)[side];
  return {
    ...mergeEdits(edited, before, stored),
    buywhen: rulesOf('buywhen'),
    sellwhen: rulesOf('sellwhen'),
    indicators: mergeIndicators(edited.indicators, before.indicators, stored.indicators),
  };
}

/** The stored rules that were changed there as well as here: somebody has to decide which are to stay. */
export function findClashes(
  edited: StrategyBody,
  before: StrategyBody,
  stored: StrategyBody,
): Partial<Pick<StrategyBody, Side>> {
  const clashing = (['buywhen', 'sellwhen'] as const).filter(
    (side) =>
      !isSame(edited[side], before[side]) &&
      !isSame(stored[side], before[side]) &&
      !isSame(stored[side], edited[side]),
  );
  return Object.fromEntries(clashing.map((side) => [side, stored[side]]));
}

function mergeIndicators(edited: Indicator[], before: Indicator[], stored: Indicator[]): Indicator[] {
  const find = (indicators: Indicator[], { _id }: Indicator) =>
    indicators.find((indicator) => indicator._id === _id);
  const kept = stored
    .filter((indicator) => find(edited, indicator) || !find(before, indicator))
    .map((indicator) => {
      const own = find(edited, indicator);
      return own && !isSame(own, find(before, indicator)) ? own : indicator;
    });
  const added = edited.filter((indicator) => !find(before, indicator) && !find(stored, indicator));
  return [...kept, ...added];
}
