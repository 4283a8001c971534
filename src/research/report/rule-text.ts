import type { Indicator, Operator, RoiStep, RuleNode } from '../../records/strategy';

export interface RuleTextRow {
  text: string;
  indent: number;
  /** Whether the line joins two others. */
  isGroup: boolean;
}

const WORDS: Partial<Record<Operator, string>> = {
  '>': 'is greater than',
  '<': 'is less than',
  '==': 'equals',
  '>=': 'is greater than or equal to',
  '<=': 'is less than or equal to',
  crossed_above: 'crossed above',
  crossed_below: 'crossed below',
};

/** A tree of rules in lines; what indicators are called is looked up among those of the strategy. */
export function formatRuleTree(
  node: RuleNode | undefined,
  indicators: readonly Indicator[] = [],
  indent = 0,
): RuleTextRow[] {
  if (!node) return [];
  const nameOf = (value: unknown) => indicators.find(({ _id }) => _id === value)?.name ?? value ?? '—';
  if ('indicator' in node && node.indicator) {
    const { indicator, condition, compare_to: other } = node;
    const text = `${nameOf(indicator)} ${WORDS[condition] ?? condition} ${nameOf(other?.value)}`;
    return [{ text, indent, isGroup: false }];
  }
  if (!('conditions' in node) || !Array.isArray(node.conditions)) return [];
  const { logic, conditions } = node;
  return conditions.flatMap((child, place) => [
    ...(place ? [{ text: logic, indent, isGroup: true }] : []),
    ...formatRuleTree(child, indicators, 'conditions' in child ? indent + 1 : indent),
  ]);
}

/** The steps in their order. Strategies hold them in percent; the engine writes fractions by minutes. */
export function formatMinimalRoi(steps: unknown): RoiStep[] {
  if (!steps || typeof steps !== 'object') return [];
  const list = Array.isArray(steps)
    ? (steps as RoiStep[])
    : Object.entries(steps).map(([minutes, profit]) => ({
        minutes: Number(minutes),
        profit: Number(profit) * 100,
      }));
  return [...list].sort((a, b) => a.minutes - b.minutes);
}
