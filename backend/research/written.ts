import { isDeepStrictEqual } from 'node:util';
import type {
  Indicator,
  Logic,
  RuleCondition,
  RuleGroup,
  RuleNode,
  StrategyValues,
} from '../../src/records/strategy.ts';
import {
  crossing,
  isAverage,
  isLine,
  type Comparison,
  type Reading,
  type Rule,
  type Side,
  type Value,
} from '../language/rules.ts';
import { indicatorsIn, rulesText, titleOf, trailingOf, when } from '../strategies/strategies.ts';
import { conditionsOf } from '../world/engine/rules.ts';
import { INDICATORS } from '../world/indicators.ts';

/** Indicators need so many candles before they begin. */
const LONGEST_START = 200;
const LONGEST_NAME = 80;

const catalogue = new Map(INDICATORS.map((indicator) => [indicator.alias, indicator]));

/** Whether a text tells when to do it, and not only when not to. */
export function tells({ rules }: { rules: readonly Rule[] }, side: Side): boolean {
  return rules.some((rule) => rule.side === side && !rule.isFilter);
}

/** Adds the indicators that the rules name and the strategy lacks. */
export function withIndicators(values: StrategyValues): StrategyValues {
  const known = new Set(values.indicators.map(({ _id }) => _id));
  const named = indicatorsIn(values.buywhen, values.sellwhen);
  const added = INDICATORS.filter(({ _id }) => named.includes(_id) && !known.has(_id));
  return added.length
    ? { ...values, indicators: [...values.indicators, ...added], startup_candle_count: LONGEST_START }
    : values;
}

/** An indicator and its other lines. */
export const kindOf = ({ alias }: Value) => new RegExp(`^(?:${alias}|${alias.replace('ands', '')})(?:_|$)`);

/** Whether one may take the other's place. */
const isLike = (one: Value, alias: string) =>
  kindOf(one).test(alias) || (isAverage(one) && isAverage({ alias, inputs: [] }));

/** "MACD (8, 21, 5)" holds for its signal line, too. */
export function withInputs(values: StrategyValues, named: readonly Value[]): StrategyValues {
  const indicators = values.indicators.map((indicator) => {
    const inputs = named.find((value) => !isAverage(value) && kindOf(value).test(indicator.alias))?.inputs;
    return inputs?.length ? computedWith(indicator, inputs) : indicator;
  });
  return { ...values, indicators };
}

function computedWith(indicator: Indicator, inputs: readonly number[]): Indicator {
  const { optInputs = [] } = indicator;
  const own = optInputs.map((input, place) => ({
    ...input,
    defaultValue: inputs[place] ?? input.defaultValue,
  }));
  return { ...indicator, optInputs: own };
}

/** Adds rules to those of a strategy. It holds one RSI and four EMAs: what needs another one doesn't fit. */
export function withRules(
  values: StrategyValues,
  rules: readonly Rule[],
  logic?: Logic,
): { values: StrategyValues; unfit: readonly Rule[] } {
  const indicators = new Map(values.indicators.map((indicator) => [indicator.alias, indicator]));
  const used = indicatorsIn(values.buywhen, values.sellwhen);
  const taken = new Set(
    values.indicators.flatMap(({ _id, alias }) =>
      used.includes(_id) && isLine({ alias, inputs: [] }) ? [alias] : [],
    ),
  );

  /** By which of its kind a value is computed. */
  function aliasOf({ alias, inputs }: Value): string | undefined {
    if (!catalogue.has(alias)) return alias;
    const kind = ['', '_fast', '_slow', '_trend']
      .map((end) => alias + end)
      .filter((one) => catalogue.has(one));
    const inputsOf = (one: string) =>
      (indicators.get(one) ?? catalogue.get(one)!).optInputs!.map(({ defaultValue }) => Number(defaultValue));
    const isSame = (one: string) => inputsOf(one).every((usual, place) => (inputs[place] ?? usual) === usual);
    const distance = (one: string) => Math.abs(Math.log(inputsOf(one)[0]! / inputs[0]!));
    const free = kind.filter((one) => !taken.has(one));
    const nearest = inputs.length ? free.sort((a, b) => distance(a) - distance(b))[0] : alias;
    const chosen = kind.find((one) => taken.has(one) && (!inputs.length || isSame(one))) ?? nearest;
    if (!chosen) return undefined;
    taken.add(chosen);
    indicators.set(chosen, computedWith(indicators.get(chosen) ?? catalogue.get(chosen)!, inputs));
    return chosen;
  }

  const fitting = rules.flatMap((rule) => {
    const left = aliasOf(rule.left);
    const right = typeof rule.right === 'number' ? rule.right : aliasOf(rule.right);
    return left && right !== undefined ? [{ ...rule, node: when(left, rule.condition, right) }] : [];
  });
  /** Whether one of them says the same: who crosses a line is beyond it. */
  const isSaid = ({ side, node }: (typeof fitting)[number], place: number) =>
    fitting.some((other, at) => {
      const isSame = at < place && other.node.condition === node.condition;
      const isCrossing =
        other.node.condition === crossing(node.condition) && node.condition !== other.node.condition;
      return (
        other.side === side &&
        (isSame || isCrossing) &&
        isDeepStrictEqual([other.node.indicator, other.node.compare_to], [node.indicator, node.compare_to])
      );
    });
  const grouped = (side: Side): RuleNode[] =>
    parted(
      fitting.filter((rule, place) => rule.side === side && !isSaid(rule, place)),
      'comma',
    ).flatMap((part) => {
      const either = parted(part, 'or').map((all) =>
        joined(
          'AND',
          all.map(({ node }) => node),
        ),
      );
      const node = joined('OR', either);
      return 'logic' in node && node.logic === 'AND' ? node.conditions : [node];
    });
  const logicOf = (side: Side) => (tells({ rules }, side) ? (logic ?? values[`${side}when`].logic) : 'AND');
  return {
    values: {
      ...values,
      ...(fitting.length && { indicators: [...indicators.values()], startup_candle_count: LONGEST_START }),
      buywhen: extended(values.buywhen, grouped('buy'), logicOf('buy')),
      sellwhen: extended(values.sellwhen, grouped('sell'), logicOf('sell')),
    },
    unfit: rules.filter(
      (rule) => !fitting.some(({ said, left }) => said === rule.said && left === rule.left),
    ),
  };
}

/** With more that has to hold, too, or that is enough instead. */
export function extended(group: RuleGroup, more: RuleNode[], logic: Logic = 'AND'): RuleGroup {
  const { length } = group.conditions;
  if (!more.length || !length) return more.length ? { logic: 'AND', conditions: more } : group;
  const before = group.logic === logic || length === 1 ? group.conditions : [group];
  return { logic, conditions: [...before, ...(logic === 'AND' ? more : [joined('AND', more)])] };
}

/** Splits a row of rules wherever they are joined by that. */
function parted<R extends Rule>(rules: readonly R[], joint: Rule['joint']): R[][] {
  const parts: R[][] = [];
  for (const rule of rules)
    if (!parts.length || rule.joint === joint) parts.push([rule]);
    else parts.at(-1)!.push(rule);
  return parts;
}

function joined(logic: Logic, nodes: RuleNode[]): RuleNode {
  return nodes.length === 1 ? nodes[0]! : { logic, conditions: nodes };
}

const ratio = (percent: number) => Number((percent / 100).toFixed(4));

/** The stops and targets that were written. */
export function exitsIn(values: StrategyValues, { exits }: Pick<Reading, 'exits'>): Partial<StrategyValues> {
  const { stop, target, trailing, trailingFrom } = exits;
  const stoploss = stop ? -ratio(stop) : values.stoploss;
  const distance = trailing || Math.min(-35 * stoploss, 5);
  const isKept = trailing === undefined || (trailing === 0 && values.trailing.trailing_stop);
  return {
    ...(stop !== undefined && { stoploss: stop ? stoploss : -1 }), // a loss of 100% is none
    ...(target !== undefined && { minimal_roi: target ? [{ minutes: 0, profit: target }] : [] }),
    ...(trailing === false && { trailing: { ...values.trailing, trailing_stop: false } }),
    ...(!isKept &&
      trailing !== false && {
        trailing: trailingOf([ratio(distance), ratio(trailingFrom ?? (trailing ? 0 : 2 * distance))]),
      }),
  };
}

/**
 * A strategy as a message wants it, as far as that can be. What it says of the RSI takes the place of what the strategy
 * did with the RSI; where that did nothing with it, the new rules are all, unless they only go with the old ones.
 */
export function rewritten(
  values: StrategyValues,
  reading: Reading,
  logic: Logic | undefined,
): StrategyValues | undefined {
  const { rules, unwanted } = reading;
  const aliasOf = (id: unknown) => values.indicators.find(({ _id }) => _id === id)?.alias ?? String(id);
  const kept = (side: Side): RuleGroup => {
    const group = values[`${side}when`];
    const own = rules.filter((rule) => rule.side === side && !rule.isFilter);
    const isGone = ({ indicator, compare_to: { type, value } }: RuleCondition) =>
      own.some(
        ({ left, right }) =>
          aliasOf(indicator) === left.alias &&
          (typeof right === 'number' ? type === 'number' : isLike(right, aliasOf(value))),
      ) || unwanted.some((one) => [indicator, value].some((id) => kindOf(one).test(aliasOf(id))));
    const conditions = group.conditions.filter((node) => !conditionsOf(node).some(isGone));
    const isAll = tells({ rules: own }, side) && !logic && conditions.length === group.conditions.length;
    return { ...group, conditions: isAll ? [] : conditions };
  };
  const before = withInputs({ ...values, buywhen: kept('buy'), sellwhen: kept('sell') }, reading.named);
  // What takes another rule's place stands where that stood: "buy below 40, too".
  const isReplaced = before.buywhen.conditions.length < values.buywhen.conditions.length;
  const { values: after, unfit } = withRules(before, rules, isReplaced ? undefined : logic);
  return unfit.length || (unwanted.length && !after.buywhen.conditions.length)
    ? undefined
    : { ...after, ...exitsIn(after, reading) };
}

/** What a number alone is about, in a talk on that strategy: the first level that it has. */
export function levelOf({ buywhen, sellwhen, indicators }: StrategyValues): Comparison | undefined {
  const levels = [buywhen, sellwhen].flatMap(conditionsOf).flatMap(({ indicator, condition, compare_to }) => {
    const alias = indicators.find(({ _id }) => _id === indicator)?.alias;
    const right = Number(compare_to.value);
    return alias && compare_to.type === 'number' ? [{ left: { alias, inputs: [] }, condition, right }] : [];
  });
  return levels[0];
}

/** What later rounds leave as it is; a trailing stop would end trades before their stop or target does. */
export function writtenFields({ rules, exits }: Reading): (keyof StrategyValues)[] {
  return [
    ...new Set([
      ...rules.map(({ side }) => `${side}when` as const),
      ...(exits.stop !== undefined ? (['stoploss', 'trailing'] as const) : []),
      ...(exits.target !== undefined ? (['minimal_roi', 'trailing'] as const) : []),
      ...(exits.trailing === undefined ? [] : (['stoploss', 'trailing'] as const)),
    ]),
  ];
}

/** "RSI below 30 and price above EMA 200" */
export function nameFor({ buywhen, indicators }: StrategyValues): string {
  const name = rulesText(buywhen, indicators, titleOf)
    .replace(/ <=? /g, ' below ')
    .replace(/ >=? /g, ' above ')
    .replace(/\bClose\b/g, 'price')
    .replace(/(?<=(?:Upper|Middle|Lower) (?:Band|Line)) of [A-Z]\w+ [A-Z]\w+/g, '')
    .replace(/^p/, 'P');
  return name.length > LONGEST_NAME ? `${name.slice(0, LONGEST_NAME).replace(/ \S*$/, '')} …` : name;
}
