import type { Indicator, Operator, RuleGroup } from '../../src/records/strategy.ts';
import { conditionsOf, isGroup } from '../world/engine/rules.ts';

/** The parts of a candle that rules may name beside indicators. */
export const CANDLE_FIELDS: Readonly<Record<string, string>> = {
  open: 'Open',
  high: 'High',
  low: 'Low',
  close: 'Close',
  volume: 'Volume',
};

const WORDS: Partial<Record<Operator, string>> = {
  crossed_above: 'crosses above',
  crossed_below: 'crosses below',
};

/** The ids of all indicators that the rules name, in the order in which they appear. */
export function indicatorsIn(...groups: RuleGroup[]): string[] {
  const named = groups
    .flatMap(conditionsOf)
    .flatMap(({ indicator, compare_to: { type, value } }) =>
      type === 'indicator' ? [indicator, String(value)] : [indicator],
    );
  return [...new Set(named)].filter((name) => !Object.hasOwn(CANDLE_FIELDS, name));
}

/** The rules as a person would say them: "Close > 5 and (RSI < 30 or Volume > Average Volume)". */
export function rulesText({ logic, conditions }: RuleGroup, indicators: readonly Indicator[]): string {
  const nameOf = (reference: unknown) =>
    CANDLE_FIELDS[String(reference)] ??
    indicators.find(({ _id }) => _id === reference)?.name ??
    String(reference);
  const parts = conditions.map((node) => {
    if (isGroup(node)) return `(${rulesText(node, indicators)})`;
    const { type, value } = node.compare_to;
    const other = type === 'number' ? value : nameOf(value);
    return `${nameOf(node.indicator)} ${WORDS[node.condition] ?? node.condition} ${other}`;
  });
  return parts.join(logic === 'OR' ? ' or ' : ' and ') || 'none';
}
