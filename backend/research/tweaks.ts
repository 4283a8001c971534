/*
 * Turns a request in plain words into tweaks, each with a wording for the answer and a function
 * that gives the fields of a strategy to change. askedTweaks lets Reading take out rules, exits
 * and timeframes first, then matches the words of TWEAKS against what is left, removing each
 * match; a leftover word that is no filler refuses the whole message. Rules and exits go through
 * asWritten, and asked reduces a complete wanted strategy to the fields that differ. An undefined
 * change means that there is nothing to do.
 */
import { isDeepStrictEqual } from 'node:util';
import type { RuleCondition, StrategyValues } from '../../src/records/strategy.ts';
import { leftIn, Reading, type Comparison } from '../language/rules.ts';
import { FILLERS } from '../language/grammar/vocabulary.ts';
import { LIST } from '../core/words.ts';
import { isGroup, levelOf } from '../world/engine/rules.ts';
import { FILTERS } from './ideas.ts';
import { exitsIn, extended, rewritten, withIndicators } from './written.ts';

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

/**
 * Clears the noise of floating point too: 3 * 0.6 is 1.7999999999999998 and becomes 1.8.
 */
const rounded = (value: number, digits: number) => Number(value.toFixed(digits));

function stopAt(stoploss: number): Partial<StrategyValues> {
  // Stops are negative ratios, kept between 0.3% and 90% of loss: -0.04 * 0.65 gives -0.026, while
  // -0.6 * 1.6 = -0.96 is held at -0.9.
  return { stoploss: rounded(Math.max(-0.9, Math.min(-0.003, stoploss)), 4) };
}

function targets({ minimal_roi: steps }: StrategyValues, factor: number): Partial<StrategyValues> {
  // A profit that rounds to 0 becomes 0.1 instead: 0.05 * 0.6 = 0.03 would otherwise be a target
  // of nothing.
  return { minimal_roi: steps.map((step) => ({ ...step, profit: rounded(step.profit * factor, 1) || 0.1 })) };
}

function also(values: StrategyValues, condition: RuleCondition): Partial<StrategyValues> | undefined {
  const { conditions } = values.buywhen;
  // Compares by content, and only with the conditions at the top; one inside a nested group isn't
  // found.
  if (conditions.some((node) => isDeepStrictEqual(node, condition))) return undefined;
  const { indicators, startup_candle_count, buywhen } = withIndicators({
    ...values,
    buywhen: extended(values.buywhen, [condition]),
  });
  return { indicators, startup_candle_count, buywhen };
}

/** Moves the numbers that the buy rules compare with, so that more or fewer moments fit. */
function fitting(values: StrategyValues, more: boolean): Partial<StrategyValues> | undefined {
  let moved = false;
  const conditions = values.buywhen.conditions.map((node) => {
    // Groups are left whole, so numbers inside them don't move. A level of 0 stays too, since a
    // share of it would be no step.
    const value = isGroup(node) ? undefined : levelOf(node, values.indicators);
    if (isGroup(node) || !value) return node;
    moved = true;
    // Loosening "RSI < 30" goes up to 34.5, loosening "RSI > 20" goes down to 17; tightening does
    // the reverse.
    const upwards = node.condition.startsWith('<') === more;
    // The absolute value keeps the direction right below zero: "CCI < -110" is loosened by 16.5 to
    // -93.5, not to -126.5.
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
  { done: 'made it buy in rising markets only', hypothesis: 'Falls go on more often when the long trend points down.', change: (values) => also(values, FILTERS.trend.condition) },
  { done: 'made it buy on high volume only', hypothesis: 'Moves that many take part in last longer.', change: (values) => also(values, FILTERS.volume.condition) },
  { done: 'made it wait for a clear trend', hypothesis: 'Signals without a trend behind them are mostly noise.', change: (values) => also(values, FILTERS.strength.condition) },
  { done: 'loosened the buy rules', hypothesis: 'More moments to buy bring more of the same gains.', words: /\b(trade |buy )?more (often|frequently)\b|\bmore trades\b|\btrade more\b|\bloosen (the |its )?(buy )?rules\b/, obstacle: NO_NUMBERS, change: (values) => fitting(values, true) },
  { done: 'tightened the buy rules', hypothesis: 'Fewer, clearer moments to buy leave out the weakest trades.', words: /\b(trade |buy )?less (often|frequently)\b|\b(fewer|less) trades\b|\btrade less\b|\bstricter\b|\bpickier\b|\btighten (the |its )?(buy )?rules\b/, obstacle: NO_NUMBERS, change: (values) => fitting(values, false) },
  { done: 'added a trailing stop', hypothesis: 'A stop that follows the price keeps part of what a trade has gained.', change: (values) => values.trailing.trailing_stop ? undefined : exitsIn(values, { exits: { trailing: 0 } }) },
];

/** What takes trials to find out. */
export const SAFER = 'safer';
const SAFER_WORDS =
  /\b(safer?|less risky?|lower risk|more (careful|conservative|cautious)|(reduce|lower|less|smaller) (the |its )?(risk|drawdown|loss(es)?|falls?))\b/;
/**
 * "It has a trailing stop" tells how things are and asks for nothing. "It should trade more often"
 * isn't caught.
 */
const IS_TOLD = /^(?:it|they|this|that) (?:is|are|has|have)\b/;

/**
 * What a message asks to change about a strategy; nothing unless all of it is understood, so that neither "don't" nor the
 * second of two wishes is passed over. Names are to be taken out of it first.
 */
export function askedTweaks(message: string, about?: Comparison): Tweak[] | typeof SAFER | undefined {
  // Has to come before the tests below, whose patterns are in lower case and know the strategy as
  // "it".
  const text = message.toLowerCase().replace(/\bthe best(?: one| strategy)?\b/g, 'it');
  const reading = new Reading(text, about);
  const { rules, exits, timeframes, named, unwanted, denied, unread, goals, count } = reading;
  // "Use RSI 7" changes a length, and "use MACD" nothing that could be known.
  const plain = named.filter(({ inputs }) => !inputs.length);
  // Things that were recognised but that no tweak can carry out; one of them is enough to refuse
  // the message.
  const others = [...plain, ...denied, ...unread, ...timeframes.slice(1), ...Object.keys(goals)];
  // A stop of false means that it was to be removed, which is refused; undefined only means that
  // no stop was mentioned.
  if (others.length || count || exits.stop === false || IS_TOLD.test(text)) return undefined;
  const found: Tweak[] =
    rules.length + named.length + unwanted.length + Object.keys(exits).length
      ? [asWritten(reading, text)]
      : [];
  // The patterns in TWEAKS know only "stop" and "target", so the other names are brought down to
  // these.
  let rest = reading.rest
    .replace(/\bstop[- ]?loss\b|\bsl\b/g, 'stop')
    .replace(/\b(?:take[- ]?profit|tp|profit targets?)\b/g, 'target');
  for (const tweak of TWEAKS) {
    if (!tweak.words?.test(rest)) continue;
    found.push(tweak);
    // Taken out so that later patterns don't match the same words and only what nobody understood
    // is left at the end.
    rest = rest.replace(tweak.words, ' ');
  }
  const [interval] = timeframes;
  if (interval) found.push(asked(`moved it to ${interval} candles`, (values) => ({ ...values, interval })));
  const isSafer = SAFER_WORDS.test(rest);
  const isUnheard = leftIn(rest.replace(SAFER_WORDS, ' '), (word) => FILLERS.has(word)).length > 0;
  // Being safer takes trials, while the others can be done directly, so a message that mixes both
  // is refused.
  if (isUnheard || (isSafer && found.length)) return undefined;
  return isSafer ? SAFER : found.length ? found : undefined;
}

/** All that is said of rules, stops and targets. */
function asWritten(reading: Reading, text: string): Tweak {
  const { rules, named, unwanted, exits: { stop, target, trailing, trailingFrom } } = reading; // prettier-ignore
  const sides = new Set(rules.map(({ side }) => `changed when it ${side}s`));
  const isNew = /\b(?:buys?|sells?|enter|exit|entry)\b/.test(text);
  const isMore = /\b(?:also|too)\b|^or\b/.test(text);
  // The order decides: "only buy if … too" narrows the rules in spite of "too". A side named
  // without such a word leaves the choice to rewritten.
  const logic = /\bonly\b/.test(text) ? 'AND' : isMore ? 'OR' : isNew ? undefined : 'AND';
  const of = trailing ? ` of ${trailing}%` : '';
  const from = trailingFrom ? ` after ${trailingFrom}% profit` : '';
  // False stands for a removal and undefined for no mention. A trailing stop of 0 still counts as
  // added, just without a distance in the text.
  const done = [
    ...(unwanted.length ? ['removed those rules'] : []),
    ...named.map(({ said }) => `used ${said}`),
    ...sides,
    ...(stop ? [`set the stop-loss to ${stop}%`] : []),
    ...(target ? [`set the profit target to ${target}%`] : []),
    ...(target === false ? ['removed the profit targets'] : []),
    ...(trailing === false ? ['removed the trailing stop'] : []),
    ...(typeof trailing === 'number' ? [`added a trailing stop${of}${from}`] : []),
  ];
  const obstacle = unwanted.length
    ? 'has no such rule, or no other one to buy by'
    : (trailing === false && 'has no trailing stop') || (target === false && 'has no profit targets');
  return asked(LIST.format(done), (values) => rewritten(values, reading, logic), obstacle || undefined);
}

/** One that takes the strategy as it is to be, and finds out whether it is like that already. */
function asked(
  done: string,
  wanted: (values: StrategyValues) => StrategyValues | undefined,
  obstacle?: string,
): Tweak {
  return {
    done,
    hypothesis: 'Asked for in the talk.',
    ...(obstacle && { obstacle }),
    change(values) {
      // Where the wanted strategy can't be made, the values are compared with themselves, so no
      // field differs and the change is undefined.
      const fields = Object.entries(wanted(values) ?? values) as [keyof StrategyValues, unknown][];
      // Rebuilt rules and targets are new objects, so comparing them by identity would report
      // changes that aren't there.
      const changed = fields.filter(([field, value]) => !isDeepStrictEqual(values[field], value));
      return changed.length ? Object.fromEntries(changed) : undefined;
    },
  };
}
