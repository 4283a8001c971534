import type { RuleCondition, RuleNode, StrategyValues } from '../../src/records/strategy.ts';
import { trailingOf } from '../strategies/strategies.ts';
import { isGroup, levelOf } from '../world/engine/rules.ts';
import { INDICATORS } from '../world/indicators.ts';
import { FILTERS, timeframesIn } from './ideas.ts';

/** One change of a strategy that may make it better. */
export interface Tweak {
  /** What it does, as the end of "I have …". */
  done: string;
  /** What it is expected to bring. */
  hypothesis: string;
  /** How people ask for it. */
  words: RegExp;
  /** Why there may be nothing to change, unless the strategy is like that already. */
  obstacle?: string;
  /** The changed fields; nothing where it can't be done. */
  change(values: StrategyValues): Partial<StrategyValues> | undefined;
}

const rounded = (value: number, digits: number) => Number(value.toFixed(digits));

function stopAt(stoploss: number): Partial<StrategyValues> {
  return { stoploss: rounded(Math.max(-0.9, Math.min(-0.003, stoploss)), 4) };
}

function targets({ minimal_roi: steps }: StrategyValues, factor: number): Partial<StrategyValues> {
  return { minimal_roi: steps.map((step) => ({ ...step, profit: rounded(step.profit * factor, 1) || 0.1 })) };
}

const LONGEST_START = 200;

function also(values: StrategyValues, condition: RuleCondition): Partial<StrategyValues> | undefined {
  const { conditions } = values.buywhen;
  const sign = (node: RuleNode) => JSON.stringify(node);
  if (conditions.some((node) => sign(node) === sign(condition))) return undefined;
  const named = [condition.indicator, condition.compare_to.value];
  const known = new Set(values.indicators.map(({ _id }) => _id));
  const added = INDICATORS.filter(({ _id }) => named.includes(_id) && !known.has(_id));
  return {
    indicators: [...values.indicators, ...added],
    buywhen: { logic: 'AND', conditions: [...conditions, condition] },
    startup_candle_count: LONGEST_START,
  };
}

/** Moves the numbers that the buy rules compare with, so that more or fewer moments fit. */
function fitting(values: StrategyValues, more: boolean): Partial<StrategyValues> | undefined {
  let moved = false;
  const conditions = values.buywhen.conditions.map((node) => {
    const value = isGroup(node) ? undefined : levelOf(node, values.indicators);
    if (isGroup(node) || !value) return node;
    moved = true;
    const upwards = node.condition.startsWith('<') === more;
    const step = Math.abs(value) * 0.15 * (upwards ? 1 : -1);
    return { ...node, compare_to: { ...node.compare_to, value: rounded(value + step, 1) } };
  });
  return moved ? { buywhen: { ...values.buywhen, conditions } } : undefined;
}

const NO_NUMBERS = 'compares with no numbers when it buys, so there is nothing to loosen or tighten';

// prettier-ignore
export const TWEAKS: readonly Tweak[] = [
  { done: 'moved the stop-loss closer', hypothesis: 'Losing trades cost less when they end sooner.', words: /(tight|clos|small|lower|reduce)\w* .*(stop|loss|risk|drawdown)|safer|less risk|less drawdown|conservative/i, change: (values) => stopAt(values.stoploss * 0.65) },
  { done: 'given the stop-loss more room', hypothesis: 'Some trades are closed at a loss just before they recover.', words: /(wide|loos|large|bigger|more room)\w* .*stop|stop.* (wide|loos|large)/i, change: (values) => stopAt(values.stoploss * 1.6) },
  { done: 'lowered the profit targets', hypothesis: 'More trades reach a target that lies closer.', words: /(take|lower|earl|quick|small)\w* .*(profit|gain|target)|win rate|sell earlier/i, change: (values) => targets(values, 0.6) },
  { done: 'raised the profit targets', hypothesis: 'Gains that may run longer pay for more of the losses.', words: /(let|rais|higher|larg|bigger|more)\w* .*(profit|gain|target|run)/i, change: (values) => targets(values, 1.8) },
  { done: 'made it buy in rising markets only', hypothesis: 'Falls go on more often when the long trend points down.', words: /trend|rising|uptrend|\bema\b/i, change: (values) => also(values, FILTERS.trend.condition) },
  { done: 'made it buy on high volume only', hypothesis: 'Moves that many take part in last longer.', words: /volume/i, change: (values) => also(values, FILTERS.volume.condition) },
  { done: 'made it wait for a clear trend', hypothesis: 'Signals without a trend behind them are mostly noise.', words: /\badx\b|strong|noise|sideways/i, change: (values) => also(values, FILTERS.strength.condition) },
  { done: 'loosened the buy rules', hypothesis: 'More moments to buy bring more of the same gains.', words: /more trades|more often|trade more|loosen/i, obstacle: NO_NUMBERS, change: (values) => fitting(values, true) },
  { done: 'tightened the buy rules', hypothesis: 'Fewer, clearer moments to buy leave out the weakest trades.', words: /fewer trades|less often|trade less|stricter|pickier/i, obstacle: NO_NUMBERS, change: (values) => fitting(values, false) },
  { done: 'added a trailing stop', hypothesis: 'A stop that follows the price keeps part of what a trade has gained.', words: /trailing|secure|lock in/i, change: (values) => values.trailing.trailing_stop ? undefined : { trailing: trailingOf([rounded(-values.stoploss * 0.35, 4), rounded(-values.stoploss * 0.7, 4)]) } },
];

/** "Stop at 2,5%", "a .5% stop", "the stop from 5% to 3%" */
const STOP =
  /stop[^\d%]{0,20}?(?:[\d.,]{1,9}\s*% to )?(\d{0,4}[.,]?\d{1,4})\s*%|(\d{0,4}[.,]?\d{1,4})\s*%\s*stop/i;

/** What a message asks to change about a strategy, if anything. */
export function askedTweak(text: string): Tweak | undefined {
  const stop = STOP.exec(text);
  const percent = Number((stop?.[1] ?? stop?.[2])?.replace(',', '.'));
  if (percent > 0 && percent < 100) {
    const stoploss = rounded(-percent / 100, 4);
    return {
      done: `set the stop-loss to ${percent}%`,
      hypothesis: 'Asked for in the talk.',
      words: /./,
      change: (values) => (values.stoploss === stoploss ? undefined : { stoploss }),
    };
  }
  const [interval] = timeframesIn(text);
  if (interval) {
    return {
      done: `moved it to ${interval} candles`,
      hypothesis: 'Asked for in the talk.',
      words: /./,
      change: (values) => (values.interval === interval ? undefined : { interval }),
    };
  }
  return TWEAKS.find(({ words }) => words.test(text));
}
