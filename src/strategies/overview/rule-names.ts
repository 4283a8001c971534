import { candleAliasMap, operators } from '../strategy-options';
import type { Indicator, Operator, RuleOperand } from '../../records/strategy';

/** What a rule refers to, by name: a candle field, or the first of the indicators with that id. */
export function getIndicatorName(reference: unknown, indicators: readonly Indicator[]): string {
  if (reference === '' || reference === null || reference === undefined) return '—';
  const id = String(reference);
  if (Object.hasOwn(candleAliasMap, id)) return candleAliasMap[id];
  return indicators.find(({ _id }) => _id === id)?.name ?? id;
}

export function getOperatorName(operator?: Operator | ''): string {
  return operator ? (operators[operator] ?? operator) : '';
}

export function getCompareToLabel(
  operand: RuleOperand | undefined,
  indicators: readonly Indicator[],
): string {
  if (operand?.type === 'indicator') return getIndicatorName(operand.value, indicators);
  return String(operand?.value ?? '—');
}
