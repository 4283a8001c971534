import {
  CANDLE_FIELDS,
  type Indicator,
  type Operator,
  type RuleGroup,
  type StrategyValues,
  type Trailing,
} from '../../src/records/strategy.ts';
import { counted, LIST } from '../core/words.ts';
import { conditionsOf, hasRules, isGroup } from '../world/engine/rules.ts';
import { INDICATORS } from '../world/indicators.ts';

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

const inputsOf = ({ optInputs = [] }: Indicator) =>
  optInputs.map(({ defaultValue }) => defaultValue).join('/');

/** With its length where that tells it from others of its kind, or isn't the usual one: "EMA 200", "RSI 7". */
export function titleOf(indicator: Indicator): string {
  const { alias, name } = indicator;
  const inputs = inputsOf(indicator);
  const usual = INDICATORS.find((one) => one.alias === alias);
  if (/^[ES]MA\b/.test(name)) return `${name.replace(/ \(.*/, '')} ${inputs}`;
  const title = name.replace(', ', ' of '); // "Lower Band of Bollinger Bands"
  return !usual || inputs === inputsOf(usual) ? title : `${title} ${inputs}`;
}

/** The rules as a person would say them: "Close > 5 and (RSI < 30 or Volume > Average Volume)". */
export function rulesText(
  { logic, conditions }: RuleGroup,
  indicators: readonly Indicator[],
  called: (indicator: Indicator) => string = ({ name }) => name,
): string {
  const nameOf = (reference: unknown) => {
    const indicator = indicators.find(({ _id }) => _id === reference);
    return CANDLE_FIELDS[String(reference)] ?? (indicator ? called(indicator) : String(reference));
  };
  const parts = conditions.filter(hasRules).map((node, _place, { length }) => {
    if (isGroup(node))
      return length > 1 ? `(${rulesText(node, indicators, called)})` : rulesText(node, indicators, called);
    const { type, value } = node.compare_to;
    const other = type === 'number' ? value : nameOf(value);
    return `${nameOf(node.indicator)} ${WORDS[node.condition] ?? node.condition} ${other}`;
  });
  return parts.join(logic === 'OR' ? ' or ' : ' and ') || 'none';
}

/** All that a strategy goes by, in sentences. */
export function planText(strategy: StrategyValues): string {
  const { interval, buywhen, sellwhen, exit_sell_signal, minimal_roi, stoploss, indicators } = strategy;
  const hasSellRules = exit_sell_signal && hasRules(sellwhen);
  const targets = [...minimal_roi]
    .sort((a, b) => a.minutes - b.minutes)
    .map(({ minutes, profit }) => percent(profit) + (minutes ? ` after ${lasting(minutes)}` : ''));
  return [
    `It trades on ${interval} candles, and buys when ${rulesText(buywhen, indicators, titleOf)}.`,
    hasSellRules ? `It sells when ${rulesText(sellwhen, indicators, titleOf)}.` : 'No rule tells it to sell.',
    `${stoploss > -1 ? `Its stop-loss is ${percent(-100 * stoploss)}` : 'It has no stop-loss'}, ${trailingText(strategy.trailing)}.`,
    targets.length ? `Its profit target is ${LIST.format(targets)}.` : 'It has no profit target.',
  ].join(' ');
}

function trailingText(trailing: Trailing): string {
  if (!trailing.trailing_stop) return 'without a trailing stop';
  const { trailing_stop_positive: distance, trailing_stop_positive_offset: from } = trailing;
  const isFrom = from && (distance || trailing.trailing_only_offset_is_reached);
  return `with a trailing stop${distance ? ` of ${percent(100 * distance)}` : ''}${isFrom ? ` once a trade has gained ${percent(100 * from)}` : ''}`;
}

const percent = (value: number) => `${Number(value.toFixed(2))}%`;

function lasting(minutes: number): string {
  if (minutes % 1440 === 0) return counted(minutes / 1440, 'day');
  return minutes % 60 ? counted(minutes, 'minute') : counted(minutes / 60, 'hour');
}
