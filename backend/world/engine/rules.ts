import type {
  Indicator,
  Operator,
  RuleCondition,
  RuleGroup,
  RuleNode,
} from '../../../src/records/strategy.ts';
import { computeOn, isPattern } from '../indicators.ts';
import type { Candles } from '../indicators/series.ts';

/** Whether a rule holds once the candle at that place has closed. */
export type Signal = (index: number) => boolean;

type Comparison = (left: number, right: number, leftBefore: number, rightBefore: number) => boolean;

/** A comparison with a figure that doesn't exist yet (NaN) never holds. */
const COMPARISONS: Readonly<Record<Operator, Comparison>> = {
  '>': (left, right) => left > right,
  '>=': (left, right) => left >= right,
  '<': (left, right) => left < right,
  '<=': (left, right) => left <= right,
  '==': (left, right) => left === right,
  '!=': (left, right) => left < right || left > right,
  crossed_above: (left, right, leftBefore, rightBefore) => left > right && leftBefore <= rightBefore,
  crossed_below: (left, right, leftBefore, rightBefore) => left < right && leftBefore >= rightBefore,
};

export function isGroup(node: RuleNode): node is RuleGroup {
  return 'conditions' in node && Array.isArray(node.conditions);
}

/** All conditions of a tree, whatever their depth. */
export function conditionsOf(node: RuleNode): RuleCondition[] {
  return isGroup(node) ? node.conditions.flatMap(conditionsOf) : [node];
}

/** What a strategy is told that could never buy anything. */
export const NO_BUY_RULES = 'This strategy has no buy rules yet';

export function hasRules(tree: RuleNode | undefined): boolean {
  return !!tree && (!isGroup(tree) || tree.conditions.some(hasRules));
}

/** The number that a condition compares with, if a slightly different one would make sense too. */
export function levelOf(condition: RuleCondition, indicators: readonly Indicator[]): number | undefined {
  const { type, value } = condition.compare_to;
  const compared = indicators.find(({ _id }) => _id === condition.indicator);
  if (type !== 'number' || (compared && isPattern(compared.alias))) return undefined;
  return Number(value) || undefined;
}

/** Makes a rule tree ready for one row of candles. Without any rule it never holds; empty groups inside are left out. */
export function compileRules(tree: RuleGroup, indicators: readonly Indicator[], candles: Candles): Signal {
  const series = new Map<string, Float64Array>(Object.entries(candles));

  function seriesOf(reference: string): Float64Array {
    const known = series.get(reference);
    if (known) return known;
    const indicator = indicators.find(({ _id }) => _id === reference);
    if (!indicator)
      throw new RangeError('A rule of this strategy names an indicator that the strategy lacks');
    const values = computeOn(indicator, candles);
    series.set(reference, values);
    return values;
  }

  function compile(node: RuleNode): Signal {
    if (isGroup(node)) {
      const parts = node.conditions.filter(hasRules).map(compile);
      if (!parts.length) return () => false;
      if (node.logic === 'OR') return (index) => parts.some((holds) => holds(index));
      return (index) => parts.every((holds) => holds(index));
    }
    const holds = COMPARISONS[node.condition];
    if (!holds || !node.compare_to) throw new RangeError('A rule of this strategy is incomplete');
    const left = seriesOf(node.indicator);
    const { type, value } = node.compare_to;
    if (type === 'number') {
      const number = Number(value);
      return (index) => holds(left[index], number, left[index - 1], number);
    }
    const right = seriesOf(String(value));
    return (index) => holds(left[index], right[index], left[index - 1], right[index - 1]);
  }
  return compile(tree);
}
