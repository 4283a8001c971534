import { isSame, mergeEdits, mergeLists } from '../../core/store/merge-edits';
import type { StrategyBody } from './strategy-form';

/** Each of these belongs together: where two have changed one, somebody has to decide whose is to stay. */
const WHOLE = {
  buywhen: 'buy rules',
  sellwhen: 'sell rules',
  minimal_roi: 'lines of the minimal ROI',
} as const;
type Whole = keyof typeof WHOLE;
export type Clashing = Partial<Pick<StrategyBody, Whole>>;

/** The user's own edits, and for all else what is stored by now; protections and indicators one by one. */
export function mergeStrategy(
  edited: StrategyBody,
  before: StrategyBody,
  stored: StrategyBody,
): StrategyBody {
  const rulesOf = (side: 'buywhen' | 'sellwhen') =>
    (isSame(edited[side], before[side]) ? stored : edited)[side];
  return {
    ...mergeEdits(edited, before, stored),
    buywhen: rulesOf('buywhen'),
    sellwhen: rulesOf('sellwhen'),
    protections: mergeLists(edited.protections, before.protections, stored.protections, ({ type }) => type),
  };
}

/** What is stored of all that was changed there as well as here, and not in the same way. */
export function findClashes(edited: StrategyBody, before: StrategyBody, stored: StrategyBody): Clashing {
  const clashing = (Object.keys(WHOLE) as Whole[]).filter(
    (field) =>
      !isSame(edited[field], before[field]) &&
      !isSame(stored[field], before[field]) &&
      !isSame(stored[field], edited[field]),
  );
  return Object.fromEntries(clashing.map((field) => [field, stored[field]]));
}

export function namesOf(clashing: Clashing): string {
  return (Object.keys(clashing) as Whole[]).map((field) => WHOLE[field]).join(', ');
}
