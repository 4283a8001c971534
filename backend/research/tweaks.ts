import { isDeepStrictEqual } from 'node:util';
import type { RuleCondition, RuleNode, StrategyValues } from '../../src/records/strategy.ts';
import { LIST } from '../core/words.ts';
import { isGroup, levelOf } from '../world/engine/rules.ts';
import { INDICATORS } from '../world/indicators.ts';
import { TIMEFRAMES } from '../world/market.ts';
import { FILTERS } from './ideas.ts';
import { asWritten, plain, readSpelled, spelledTexts, withIndicators } from './spelled.ts';
import { TEST_DAYS } from './wishes.ts';

/** One change of a strategy that may make it better. */
export interface Tweak {
  /** What it does, as the end of "I have …". */
  done: string;
  /** What it is expected to bring. */
  hypothesis: string;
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

const isLike = (condition: RuleCondition) => (node: RuleNode) =>
  JSON.stringify(node) === JSON.stringify(condition);

function also(values: StrategyValues, condition: RuleCondition): Partial<StrategyValues> | undefined {
  const { conditions } = values.buywhen;
  if (conditions.some(isLike(condition))) return undefined;
  const named = [condition.indicator, condition.compare_to.value];
  const used = INDICATORS.filter(({ _id }) => named.includes(_id));
  return {
    ...withIndicators(values, used),
    buywhen: { logic: 'AND', conditions: [...conditions, condition] },
  };
}

function without({ buywhen }: StrategyValues, condition: RuleCondition): Partial<StrategyValues> | undefined {
  const conditions = buywhen.conditions.filter((node) => !isLike(condition)(node));
  return conditions.length === buywhen.conditions.length
    ? undefined
    : { buywhen: { ...buywhen, conditions } };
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

const NO_NUMBERS = 'has no numbers in its buy rules that could be loosened or tightened';

interface KnownTweak extends Tweak {
  /** How people ask for it in plain words, unless that is read elsewhere. */
  words?: RegExp;
}

// prettier-ignore
export const TWEAKS: readonly KnownTweak[] = [
  { done: 'moved the stop-loss closer', hypothesis: 'Losing trades cost less when they end sooner.', words: /\b(tighten|tighter|closer|narrower) (the |its |a )?stop\b|\bstop (tighter|closer)\b/, change: (values) => stopAt(values.stoploss * 0.65) },
  { done: 'given the stop-loss more room', hypothesis: 'Some trades are closed at a loss just before they recover.', words: /\b(widen|loosen|wider|looser) (the |its |a )?stop\b|\bstop (wider|looser|(some )?more room)\b/, change: (values) => stopAt(values.stoploss * 1.6) },
  { done: 'lowered the profit targets', hypothesis: 'More trades reach a target that lies closer.', words: /\b(target|sell|exit|take (gains|profits?)) (earlier|sooner|quicker|faster)\b|\b(lower|smaller|closer|reduce|earlier) (the |its )?(target|gains)\b|\b(higher|better|raise|improve) (the |its )?win ?rate\b/, change: (values) => targets(values, 0.6) },
  { done: 'raised the profit targets', hypothesis: 'Gains that may run longer pay for more of the losses.', words: /\blet (its? |the )?((gain|profit|winner|trade)s? run( longer)?|run longer)\b|\b(raise|higher|larger|bigger) (the |its )?(target|gains)\b|\b(sell|exit) later\b/, change: (values) => targets(values, 1.8) },
  { done: 'made it buy in rising markets only', hypothesis: 'Falls go on more often when the long trend points down.', words: /\b(in|when|while) (a |the )?(rising markets?|markets? (is |are )?ris(es?|ing)|uptrends?)\b|\btrend filter\b/, change: (values) => also(values, FILTERS.trend.condition) },
  { done: 'made it buy on high volume only', hypothesis: 'Moves that many take part in last longer.', words: /\b(on|at|with) (high|higher|strong|rising) volume\b|\bvolume filter\b/, change: (values) => also(values, FILTERS.volume.condition) },
  { done: 'made it wait for a clear trend', hypothesis: 'Signals without a trend behind them are mostly noise.', words: /\b(clear|strong|stronger) trends?\b|\badx filter\b|\b(avoid|ignore|skip) (the )?(noise|sideways markets?)\b/, change: (values) => also(values, FILTERS.strength.condition) },
  { done: 'loosened the buy rules', hypothesis: 'More moments to buy bring more of the same gains.', words: /\b(trade |buy )?more (often|frequently)\b|\bmore trades\b|\btrade more\b|\bloosen (the |its )?(buy )?rules\b/, obstacle: NO_NUMBERS, change: (values) => fitting(values, true) },
  { done: 'tightened the buy rules', hypothesis: 'Fewer, clearer moments to buy leave out the weakest trades.', words: /\b(trade |buy )?less (often|frequently)\b|\b(fewer|less) trades\b|\btrade less\b|\bstricter\b|\bpickier\b|\btighten (the |its )?(buy )?rules\b/, obstacle: NO_NUMBERS, change: (values) => fitting(values, false) },
  { done: 'added a trailing stop', hypothesis: 'A stop that follows the price keeps part of what a trade has gained.', change: (values) => values.trailing.trailing_stop ? undefined : asWritten(values, { levels: [], trailing: 0 }) },
];

const ASKED = 'Asked for in the talk.';
const REMOVED =
  '\\b(?:remove|drop|delete|disable|turn off|switch off|get rid of|take out) (?:the |its |that |this )?';
const removal = (what: string) =>
  new RegExp(`${REMOVED}(?:${what})\\b|\\b(?:turn|switch) (?:the |its )?(?:${what}) off\\b`);

// prettier-ignore
const REMOVALS: readonly KnownTweak[] = [
  { done: 'removed the trailing stop', hypothesis: ASKED, words: removal('trailing(?: stop)?'), obstacle: 'has no trailing stop', change: ({ trailing }) => trailing.trailing_stop ? { trailing: { ...trailing, trailing_stop: false } } : undefined },
  { done: 'removed the profit targets', hypothesis: ASKED, words: removal('target'), obstacle: 'has no profit targets', change: ({ minimal_roi: steps }) => steps.length ? { minimal_roi: [] } : undefined },
  { done: 'removed its rule on the long trend', hypothesis: ASKED, words: removal('trend (?:filter|rule)'), obstacle: 'has no such rule', change: (values) => without(values, FILTERS.trend.condition) },
  { done: 'removed its rule on volume', hypothesis: ASKED, words: removal('volume (?:filter|rule)'), obstacle: 'has no such rule', change: (values) => without(values, FILTERS.volume.condition) },
];

/** What takes trials to find out. */
export const SAFER = 'safer';
const SAFER_WORDS =
  /\b(safer?|less risky?|lower risk|more (careful|conservative|cautious)|(reduce|lower|less|smaller) (the |its )?(risk|drawdown|loss(es)?|falls?))\b/;

/** What changes nothing about a wish, whether it is there or not. */
const FILLERS = new Set(
  (
    'a an the it its that this one best strategy please pls plz can could would will you u i we want need like to my me for ' +
    'make makes made set give get let use try put change adjust move add apply have test run switch do be should ' +
    'with at of on in from by and also too then now so just only when if candles candle chart timeframe rules rule buys ' +
    'price interval wait go back as possible ok okay hi hey hello yes thanks thank thx some bit little trade trades buy'
  ).split(' '),
);

const INTERVAL = /\b(?:\d{1,2}[mhdw]|hourly|daily)\b/;
const SIGNS: Readonly<Record<string, string>> = { hourly: '1h', daily: '1d' };

/**
 * What a message asks to change about a strategy; nothing unless all of it is understood, so that neither "don't" nor the
 * second of two wishes is passed over. Names are to be taken out of it first.
 */
export function askedTweaks(text: string): Tweak[] | typeof SAFER | undefined {
  let rest = plain(text)
    .replace(TEST_DAYS, ' ')
    .replace(/\bthe best(?: one| strategy)?\b/g, 'it');
  const found: Tweak[] = [];
  const take = (tweaks: readonly KnownTweak[]) => {
    for (const tweak of tweaks) {
      if (!tweak.words?.test(rest)) continue;
      found.push(tweak);
      rest = rest.replace(tweak.words, ' ');
    }
  };
  take(REMOVALS);
  const { spelled, rest: others } = readSpelled(rest);
  rest = others;
  const texts = spelledTexts(spelled);
  if (texts.length) found.push(asked(LIST.format(texts), (values) => asWritten(values, spelled)));
  take(TWEAKS);
  const [sign = ''] = INTERVAL.exec(rest) ?? [];
  const interval = SIGNS[sign] ?? sign;
  if (Object.hasOwn(TIMEFRAMES, interval)) {
    found.push(asked(`moved it to ${interval} candles`, () => ({ interval })));
    rest = rest.replace(sign, ' ');
  }
  const isSafer = SAFER_WORDS.test(rest);
  const unheard = rest.replace(SAFER_WORDS, ' ').match(/[^\s.,;:!?()"'*-]+/g) ?? [];
  if (!unheard.every((word) => FILLERS.has(word)) || (isSafer && found.length)) return undefined;
  return isSafer ? SAFER : found.length ? found : undefined;
}

/** One that takes the strategy as it is to be, and finds out whether it is like that already. */
function asked(done: string, wanted: (values: StrategyValues) => Partial<StrategyValues>): Tweak {
  return {
    done,
    hypothesis: ASKED,
    change(values) {
      const change = wanted(values);
      return isDeepStrictEqual({ ...values, ...change }, { ...values }) ? undefined : change;
    },
  };
}
