import { isSame, mergeEdits } from '../../core/store/merge-edits';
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
    protections: mergeRecords('type', edited.protections, before.protections, stored.protections),
    indicators: mergeRecords('_id', edited.indicators, before.indicators, stored.indicators),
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

function mergeRecords<T extends object>(key: keyof T, edited: T[], before: T[], stored: T[]): T[] {
  const find = (records: T[], record: T) => records.find((one) => one[key] === record[key]);
  const kept = stored
    .filter((record) => find(edited, record) || !find(before, record))
    .map((record) => {
      const [own, was] = [find(edited, record), find(before, record)];
      return own ? { ...record, ...mergeEdits(own, was ?? record, record) } : record;
    });
  const added = edited.filter((record) => !find(before, record) && !find(stored, record));
  return [...kept, ...added];
}
