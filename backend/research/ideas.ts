import { isDeepStrictEqual } from 'node:util';
import type { RuleCondition, RuleNode, StrategyValues } from '../../src/records/strategy.ts';
import { MINUTE } from '../../src/records/time.ts';
import { turned, usualRules, type Value } from '../language/rules.ts';
import { CHANNELS, EXTREMES } from '../language/grammar/vocabulary.ts';
import { valuesOf, when, type StrategyPlan } from '../strategies/strategies.ts';
import { conditionsOf } from '../world/engine/rules.ts';
import { INDICATORS } from '../world/indicators.ts';
import { TIMEFRAMES } from '../world/market.ts';
import type { Wish } from './wishes.ts';
import { exitsIn, kindOf, nameFor, tells, withIndicators, withInputs, withRules } from './written.ts';

export type Style = 'dips' | 'trends' | 'breakouts' | 'momentum';

/** A reason to buy, and when it is over. */
export interface Signal {
  name: string;
  /** How people ask for it without naming an indicator. */
  words?: RegExp;
  style: Style;
  buy: RuleNode[];
  sell: RuleNode;
  /** The weaker form, in which another signal is confirmed by this one. */
  confirms: RuleCondition;
}

// prettier-ignore
export const SIGNALS: readonly Signal[] = [
  { name: 'RSI dip', style: 'dips', buy: [when('rsi', '<', 30)], sell: when('rsi', '>', 58), confirms: when('rsi', '<', 50) },
  { name: 'RSI momentum', style: 'momentum', buy: [when('rsi', 'crossed_above', 55)], sell: when('rsi', '<', 45), confirms: when('rsi', '>', 50) },
  { name: 'Bollinger dip', words: /mean.reversion/i, style: 'dips', buy: [when('close', '<', 'bb_lowerband')], sell: when('close', '>', 'bbands'), confirms: when('close', '<', 'bbands') },
  { name: 'Stochastic RSI swing', style: 'dips', buy: [when('stochrsi', '<', 8)], sell: when('stochrsi', '>', 85), confirms: when('stochrsi', '<', 40) },
  { name: 'Money flow dip', words: /volume/i, style: 'dips', buy: [when('mfi', '<', 18)], sell: when('mfi', '>', 60), confirms: when('mfi', '<', 50) },
  { name: 'Snapback', words: /revers|divergence|grid|range|sideways/i, style: 'dips', buy: [when('zscore', '<', -2.3)], sell: when('zscore', '>', 0), confirms: when('zscore', '<', 0) },
  { name: 'Keltner pullback', words: /pull.?back/i, style: 'dips', buy: [when('low', '<', 'kc_lowerband')], sell: when('close', '>', 'ema'), confirms: when('close', '<', 'ema') },
  { name: 'EMA cross', words: /crossover/i, style: 'trends', buy: [when('ema_fast', 'crossed_above', 'ema_slow')], sell: when('ema_fast', 'crossed_below', 'ema_slow'), confirms: when('ema_fast', '>', 'ema_slow') },
  { name: 'Supertrend ride', style: 'trends', buy: [when('close', 'crossed_above', 'supertrend')], sell: when('close', 'crossed_below', 'supertrend'), confirms: when('close', '>', 'supertrend') },
  { name: 'Young trend', style: 'trends', buy: [when('adx', 'crossed_above', 22), when('plus_di', '>', 'minus_di')], sell: when('plus_di', 'crossed_below', 'minus_di'), confirms: when('adx', '>', 22) },
  { name: 'Trend with ATR stop', words: /\batr\b/i, style: 'trends', buy: [when('close', 'crossed_above', 'ema_slow')], sell: when('close', '<', 'chandelier_long'), confirms: when('close', '>', 'chandelier_long') },
  { name: 'MACD turn', style: 'momentum', buy: [when('macd', 'crossed_above', 'macd_signal')], sell: when('macd', 'crossed_below', 'macd_signal'), confirms: when('macd', '>', 'macd_signal') },
  { name: 'Volume lead', words: /volume/i, style: 'momentum', buy: [when('obv', 'crossed_above', 'obv_ema')], sell: when('obv', 'crossed_below', 'obv_ema'), confirms: when('obv', '>', 'obv_ema') },
  { name: 'CCI burst', style: 'momentum', buy: [when('cci', 'crossed_above', 100)], sell: when('cci', '<', 0), confirms: when('cci', '>', 0) },
  { name: 'New high', words: /new high|price action/i, style: 'breakouts', buy: [when('close', '>', 'dc_upperband')], sell: when('close', '<', 'dc_middleband'), confirms: when('close', '>', 'dc_middleband') },
  { name: 'Band breakout', words: /squeeze|volatil/i, style: 'breakouts', buy: [when('close', 'crossed_above', 'bb_upperband')], sell: when('close', 'crossed_below', 'bbands'), confirms: when('close', '>', 'bbands') },
];

const aliases = new Map(INDICATORS.map(({ _id, alias }) => [_id, alias]));

/** Whether it buys by that indicator. */
export function buysBy({ buy: [first], words }: Signal, value: Value): boolean {
  if (words?.test(value.alias)) return true;
  const kind = kindOf({ ...value, alias: value.alias.split('_')[0]! });
  const { indicator, compare_to } = first as RuleCondition;
  return [indicator, String(compare_to.value)].some((id) => kind.test(aliases.get(id) ?? ''));
}

/** By what an indicator is traded of which nobody says how. */
export function signalsBy(value: Value): readonly Signal[] {
  const known = SIGNALS.filter((signal) => buysBy(signal, value));
  const [buys, sells] = usualRules(value);
  const name = INDICATORS.find(({ alias }) => alias === value.alias)?.name;
  if (known.length || !buys || !sells || !name) return known;
  const [buy, sell] = [buys, sells].map(({ left, condition, right }) =>
    when(left.alias, condition, typeof right === 'number' ? right : right.alias),
  );
  const isCrossing = buys.condition === 'crossed_above';
  const confirms = isCrossing ? { ...buy!, condition: '>' as const } : buy!;
  return [{ name, style: isCrossing ? 'trends' : 'dips', buy: [buy!], sell: sell!, confirms }];
}

/** What else can be asked of a moment to buy. */
export const FILTERS = {
  trend: { text: 'in a rising market', condition: when('close', '>', 'ema_trend') },
  strength: { text: 'in a clear trend', condition: when('adx', '>', 20) },
  volume: { text: 'on high volume', condition: when('volume', '>', 'volume_sma') },
} as const;

/** How strategies are to trade, whatever their rules. */
export interface Manner {
  /** Small losses before large gains. */
  careful: boolean;
  /** Many small gains before a few large ones. */
  winsOften: boolean;
}

export interface Idea {
  /** The same for variations of one thought. */
  signal: string;
  name: string;
  values: StrategyValues;
  /** Whether it is all that was asked for, and nothing else. */
  isExact: boolean;
}

/** What comes to mind first, the plainest of each thought before its variations. */
export function ideasFor(wish: Wish, timeframes: readonly string[], manner: Manner): Idea[] {
  const { signals, together, reading } = wish;
  const isWritten = tells(reading, 'buy');
  // Signals that were asked for together may never come together: then each stands for itself.
  const thoughts = isWritten
    ? [[...signals]]
    : (together ? [true, false] : [false]).flatMap((joined) =>
        signals.map((signal) => [
          signal,
          ...signals.filter((other) => joined && other !== signal).slice(0, 2),
        ]),
      );
  return [undefined, ...Object.values(FILTERS)].flatMap((addition) =>
    thoughts.flatMap((thought) =>
      timeframes.flatMap((interval) => {
        const values = strategyOf(thought, interval, wish, manner);
        const { buywhen } = values;
        if (addition && buywhen.conditions.some((node) => isDeepStrictEqual(node, addition.condition)))
          return [];
        const signal = isWritten ? nameFor(values) : thought.map(({ name }) => name).join(' + ');
        const conditions = [...buywhen.conditions, ...(addition ? [addition.condition] : [])];
        return {
          signal,
          name: addition ? `${signal}${isWritten ? ', variation' : ''} ${addition.text}` : signal,
          values: withIndicators({ ...values, buywhen: { ...buywhen, conditions } }),
          isExact: !addition && (isWritten || together === thought.length > 1),
        };
      }),
    ),
  );
}

/** What was written, and of the usual only what is missing. */
function strategyOf(
  signals: readonly Signal[],
  interval: string,
  { reading }: Wish,
  manner: Manner,
): StrategyValues {
  const [first, ...others] = signals;
  const [isWritten, sells] = [tells(reading, 'buy'), tells(reading, 'sell')];
  const { target, trailing, trailingFrom } = reading.exits;
  const hasExit = sells || (isWritten && (target !== undefined || !!trailing));
  const values = valuesOf({
    buy: { logic: 'AND', conditions: [...(first?.buy ?? []), ...others.map(({ confirms }) => confirms)] },
    sell: { logic: 'OR', conditions: first && !hasExit ? [first.sell] : [] },
    ...exitsFor(first, interval, manner),
    ...(trailing && !trailingFrom && { stoploss: -trailing / 100 }), // it is a stop from the beginning
  });
  const written = withRules(withInputs(values, reading.named), reading.rules).values;
  const usual = hasExit || first ? undefined : exitAfter(entryOf(conditionsOf(written.buywhen)));
  const complete = {
    ...written,
    ...(usual && { sellwhen: { logic: 'OR' as const, conditions: [...written.sellwhen.conditions, usual] } }),
    ...((hasExit || (isWritten && (usual ?? first))) && { minimal_roi: [] }), // who says when to sell wants to wait for it
  };
  return withIndicators({ ...complete, ...exitsIn(complete, reading) });
}

/** Why it buys, and not only when it may. */
function entryOf(conditions: readonly RuleCondition[]): RuleCondition {
  const isReason = ({ indicator, compare_to: { value } }: RuleCondition) =>
    !/^(?:volume|bb_(?!percent))/.test(aliases.get(indicator) ?? indicator) && value !== 'open';
  return conditions.find(isReason) ?? conditions[0]!;
}

/** When a reason to buy is over, as long as nobody says it. */
function exitAfter(entry: RuleCondition): RuleCondition | undefined {
  const { condition, compare_to } = entry;
  const isNumber = compare_to.type === 'number';
  const other = aliases.get(String(compare_to.value)) ?? '';
  const mirrored = { ...entry, condition: turned(condition) };
  if (!isNumber && !CHANNELS.includes(other.split('_')[0]!)) return mirrored;
  // What holds at the entry already would end each trade at once.
  const isLater = ({ indicator, condition: way, compare_to: { value } }: RuleCondition) =>
    indicator !== entry.indicator ||
    (way === '>'
      ? !condition.startsWith('>') && compare_to.value < value
      : !condition.startsWith('<') && compare_to.value > value);
  const like = SIGNALS.find(({ buy: [first], sell }) => {
    const { indicator, compare_to: other } = first as RuleCondition;
    if (indicator !== entry.indicator || other.type !== compare_to.type) return false;
    return isNumber ? isLater(sell as RuleCondition) : other.value === compare_to.value;
  });
  if (like) return like.sell as RuleCondition;
  // Who buys after a fall waits for the usual gain.
  const isFallen = Number(compare_to.value) < 0;
  return isNumber && (isFallen || (aliases.get(entry.indicator) ?? '') in EXTREMES) ? undefined : mirrored;
}

/** Prices move further in longer candles, so stops and targets lie further away there. */
function exitsFor(
  signal: Signal | undefined,
  interval: string,
  { careful, winsOften }: Manner,
): Pick<StrategyPlan, 'interval' | 'stoploss' | 'roi'> {
  const minutes = TIMEFRAMES[interval] / MINUTE;
  const move = 2.5 * (minutes / 5) ** 0.35; // in percent
  const stop = Math.min(30, careful ? move * 0.6 : move);
  const target = move * (winsOften ? 0.5 : signal?.style === 'dips' ? 1 : 3);
  const rounded = (value: number) => Math.max(0.3, Math.round(value * 10) / 10);
  return {
    interval,
    stoploss: -Number((rounded(stop) / 100).toFixed(4)),
    roi: [
      [0, rounded(target)],
      [Math.round(minutes * 24), rounded(target / 2)],
      [Math.round(minutes * 96), rounded(target / 5)],
    ],
  };
}
