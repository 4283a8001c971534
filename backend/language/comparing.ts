import type { Operator } from '../../src/records/strategy.ts';
import { isPattern } from '../world/indicators.ts';
import {
  comparable,
  familyOf,
  isAverage,
  isGauge,
  channelOf,
  isLine,
  lineOf,
  linesOf,
  partnerOf,
  plain,
  PRICE,
  readLine,
  readValue,
  type Value,
} from './values.ts';
import { CHANNELS, EXTREMES, PHRASES } from './vocabulary.ts';
import type { Word, Words } from './words.ts';

export type Side = 'buy' | 'sell';

export interface Comparison {
  left: Value;
  condition: Operator;
  right: Value | number;
  /** Where it can only mean that one. */
  side?: Side;
  /** Whether only lines were named, and nothing said of them. */
  isBare?: boolean;
}

/** What was said before, and stands in for what is missing. */
export interface Before {
  /** The verb of this very rule. */
  own: Side | undefined;
  /** What a number belongs to that stands alone: "sell above 70". */
  gauge: Value | undefined;
  last: Comparison | undefined;
  /** The last one that is a crossing: "sell when it crosses back". */
  crossed?: Comparison | undefined;
  /** Whether the last one has just ended: "price > EMA 50 > EMA 200". */
  isChained: boolean;
  isDenied: boolean;
  /** Whether another indicator stands before it that is compared with the same: "RSI and MFI below 25". */
  isShared?: boolean;
}

const OPERATORS: Readonly<Record<string, Operator>> = {
  above: '>', up: '>', below: '<', down: '<', atLeast: '>=', atMost: '<=',
}; // prettier-ignore
export const OPPOSITE: Partial<Record<Operator, Operator>> = { '<': '>=', '>': '<=', '<=': '>', '>=': '<' };

const MIRRORED: Partial<Record<Operator, Operator>> = { '<': '>', '>': '<', '<=': '>=', '>=': '<=' };

export function compare(left: Value, condition: Operator, right: Value | number, side?: Side): Comparison {
  const isLow = /<|below/.test(condition);
  // "Above the Keltner channel" is above its upper line.
  const isChannel = typeof right === 'object' && CHANNELS.includes(right.alias);
  const line = isChannel ? { ...right, alias: `${right.alias}_${isLow ? 'lower' : 'upper'}band` } : right;
  return { left, condition, right: line, ...(side && { side }) };
}

export const crossing = (condition: Operator) =>
  />|above/.test(condition) ? 'crossed_above' : 'crossed_below';

/** What is compared with what: "RSI below 30", "crosses up", "at the lower band". */
export function readComparisons(
  words: Words,
  { own, gauge, last, crossed, isChained, isDenied, isShared }: Before,
): Comparison[] | undefined {
  // "Twice its average": what comes may belong to a word that nobody knows.
  const isAfterWord = words.isAfter('word', 'off', 'at');
  const phrase = words.take('phrase');
  if (phrase) {
    const [left, condition, right, side] = PHRASES[phrase.is]!;
    // "A golden cross of the 20 and 50 EMA"
    const lines = condition.startsWith('crossed') ? words.whole(() => readAverages(words)) : undefined;
    if (lines) return [compare(lines[0], condition, lines[1], side)];
    const made = compare(plain(left), condition, typeof right === 'string' ? plain(right) : right, side);
    return [condition.startsWith('crossed') ? { ...made, isBare: true } : made];
  }
  // "30 < RSI"
  const turnedRound = words.whole(() => {
    const level = words.take('number');
    const way = level && operatorOf(words.take('way_above', 'way_below', 'way_atLeast', 'way_atMost'));
    const value = way && readValue(words);
    return value && isGauge(value) ? [compare(value, MIRRORED[way]!, level.numbers[0]!)] : undefined;
  });
  if (turnedRound) return turnedRound;
  let isAt = !!words.take('at');
  let way = operatorOf(words.take('way_up', 'way_down')); // "a bullish MACD crossover"
  const chained =
    isChained && words.isNext('way') && typeof last?.right === 'object' ? last.right : undefined;
  const named =
    readValue(words) ??
    (chained && isLine(chained) ? chained : undefined) ??
    words.whole(() => {
      const one = sameAverage(words, last);
      return words.isNext('way', 'cross') ? one : undefined; // "when the 8 drops under the 21"
    });
  if (named?.alias === 'cloud') return undefined;
  if (named && isPattern(named.alias)) return [compare(named, way ?? (own === 'sell' ? '<' : '>'), 0)]; // "a bullish engulfing"
  const shared =
    named && !isShared && named.alias in EXTREMES
      ? words.whole(
          () =>
            words.take('joint_and') &&
            readComparisons(words, { own, gauge: undefined, last, isChained, isDenied, isShared: true }),
        )
      : undefined;
  if (shared) {
    const [other] = shared;
    const levels = other && EXTREMES[other.left.alias];
    if (!levels || typeof other.right !== 'number') return undefined;
    const { condition, right } = other;
    // "RSI and stochastic are oversold": each has a level of its own.
    const level = words.isAfter('extreme') ? EXTREMES[named!.alias]![levels.indexOf(right)]! : right;
    return [compare(named!, condition, level), ...shared];
  }
  const measured = [named ?? gauge].find((one) => one && isGauge(one));
  const isTurned = !!words.take('not');
  if (measured && words.take('between')) {
    const [low, high] = [words.take('number'), words.take('joint_and') && words.take('number')];
    return low && high && [compare(measured, '<', high.numbers[0]!), compare(measured, '>', low.numbers[0]!)];
  }

  let isCrossing = false;
  let isLeft = false; // "out of oversold"
  let isTrend = way !== undefined && isMovement(words);
  // "Crosses up over" says one thing, and "crosses up under 20" two.
  for (let next; (next = words.take('cross', ...directionsLike(way)));)
    if (next.kind === 'cross') {
      isCrossing = true;
      isLeft ||= next.is === 'out';
      way = operatorOf(next) ?? way;
    } else [way, isTrend] = [operatorOf(next), isMovement(words)];
  const made = (left: Value, right: Value | number, usual: Operator = own === 'sell' ? '<' : '>') => {
    const condition = way ?? usual;
    if (isCrossing) return isTurned ? undefined : [compare(left, crossing(condition), right)];
    return [compare(left, isTurned ? OPPOSITE[condition]! : condition, right)];
  };

  const atLevel = (one: Value, level: number) => {
    // "Sell at 45" is above the 25 at which it buys.
    const known = last?.left.alias === one.alias && typeof last.right === 'number' ? last.right : undefined;
    const [low, high] = EXTREMES[one.alias] ?? [0, 0];
    const isLow = level < (known ?? (low + high) / 2);
    return made(one, level, isCrossing && known === undefined ? undefined : isLow ? '<' : '>');
  };

  const turned = (way || isAt) && !named ? words.whole(() => readTurned(words)) : undefined;
  if (turned) return atLevel(...turned);

  const extreme = words.take('extreme');
  if (extreme) {
    const isLowest = ['low', 'negative'].includes(extreme.is);
    const isFar = ['low', 'high'].includes(extreme.is);
    const own = named ?? words.whole(() => readExtreme(words)) ?? gauge ?? plain('rsi'); // "oversold CCI"
    const left = isFar ? [own].find(({ alias }) => alias in EXTREMES) : measured;
    // "Really low, like 20"
    const level =
      isFar && left
        ? (words.take('number', 'inputs')?.numbers[0] ?? EXTREMES[left.alias]![isLowest ? 0 : 1])
        : 0;
    return left && made(left, level, isLowest === isLeft ? '>' : '<');
  }

  isAt = !!words.take('at') || isAt;
  // After an RSI comes a level, and elsewhere "200 EMA" is one thing.
  const isParted = words.isParted && !words.isAfter('side');
  const line = isParted
    ? undefined
    : words.whole(() => {
        const one = readLine(words) ?? sameAverage(words, last);
        return one && (!named || !measured || comparable(named, one)) ? one : undefined;
      });
  const level =
    !line && !isParted && measured && (named ?? way ?? own ?? isAt)
      ? words.take('number', 'list', ...(named && way ? ['percent' as const] : []))
      : undefined;
  const length = !level && named?.inputs.length && isAverage(named) ? words.take('number') : undefined; // "EMA 9 above 21"
  const other = isParted
    ? undefined
    : (line ?? (length ? { ...named!, inputs: length.numbers } : level ? undefined : readValue(words)));
  const passing = words.take('cross_up', 'cross_down'); // "reaches 30 from below"
  isCrossing ||= passing !== undefined;
  way ??= operatorOf(passing ?? words.take('way_up', 'way_down')); // "30 or lower"
  if (level) {
    const next = () =>
      words.take('number') ?? words.whole(() => words.take('joint_and') && words.take('number'));
    const [first = 0, second = named && !way && next()?.numbers[0]] = level.numbers;
    if (second) return [compare(measured!, '<', first, 'buy'), compare(measured!, '>', second, 'sell')]; // "RSI 30/70"
    if (!way && !isCrossing && !words.isOver && !words.isNext('value')) return undefined; // "drops 10 points"
    // Some write the stochastics from 0 to 1.
    const isShare = familyOf(measured!).startsWith('stoch') && first > 0 && first < 1;
    return atLevel(measured!, isShare ? 100 * first : first);
  }
  if (other) {
    const left = named ?? PRICE;
    if (!named && isCrossing && !way && isAverage(other) && other.inputs.length === 2)
      return crossingBoth(other, other.inputs); // "the cross of the 8 and 34 EMA"
    const right = comparable(left, other);
    if (!right || (!way && (isAt || !isCrossing))) return right && isAt ? touching(right, own) : undefined;
    const lengths =
      isAverage(right) && right.inputs.length > 1 ? right.inputs.map((one) => [one]) : [right.inputs];
    const lines = lengths.flatMap((inputs) => linesOf({ ...right, inputs }));
    if (right.alias === 'cloud' && (isTurned || isDenied)) return undefined; // above one of its lines is within
    if (right.alias === 'cloud') isCrossing = false; // of two lines at once
    const isBare = !named && !own && !way; // "mean reversion back to the VWAP"
    return lines.flatMap((one) => made(left, one) ?? []).map((one) => (isBare ? { ...one, isBare } : one));
  }
  // "EMA crossover 9 and 21"
  const lengths =
    isCrossing && named && !way && isAverage(named) ? words.whole(() => readLengths(words)) : undefined;
  if (lengths) return crossingBoth(named!, lengths);
  // "Keltner breakout", "exit when the Supertrend flips"
  const isEvent = isCrossing && named && (own || CHANNELS.includes(named.alias));
  if (!way && named && !isEvent) {
    const isTouched = isAfterWord && !isCrossing; // "bounces off the 50 EMA"
    return isDenied || isTouched ? undefined : alone(words, named, isAt, own);
  }
  if ((!way && !own && !named) || !(words.isOver || (isCrossing && words.isNext('way')))) return undefined;
  if (!named && isTrend && !isCrossing && !words.isNext('side')) return undefined; // something else "is rising"
  // "Supertrend turns green", "MACD crosses up", "sell when it is below"
  if (named && isLine(named)) {
    // "When the price goes back under it"
    const isPrice = named.alias === PRICE.alias;
    if (isPrice && isCrossing && channelOf(words))
      return made(PRICE, plain(lineOf(way?.startsWith('<') ? 'lower' : 'upper', words))); // "breaks out to the upside"
    const line = isPrice ? !isTrend && last?.right : !isAverage(named) && named;
    return typeof line === 'object' && isLine(line) ? made(PRICE, line) : undefined;
  }
  const before = (isCrossing && crossed) || last;
  const [left, right] = named ? [named, partnerOf(named)] : [before?.left, before?.right];
  if (!left || right === undefined || (!way && !isCrossing)) return undefined;
  return made(left, right, before && crossing(before.condition) === 'crossed_above' ? '<' : '>');
}

/** "Back under the 50", after "the 50 SMA" */
function sameAverage(words: Words, last: Comparison | undefined): Value | undefined {
  const isMeant = typeof last?.right === 'object' && isAverage(last.right) && /\bthe $/.test(words.gap);
  const length = isMeant ? words.take('number') : undefined;
  return length && { ...(last!.right as Value), inputs: length.numbers };
}

/** "The 20 and 50 EMA", the quicker one first */
function readAverages(words: Words): [Value, Value] | undefined {
  const line = readValue(words);
  if (!line || !isAverage(line) || line.inputs.length !== 2) return undefined;
  const [fast, slow] = [...line.inputs].sort((a, b) => a - b);
  return [
    { ...line, inputs: [fast!] },
    { ...line, inputs: [slow!] },
  ];
}

function readExtreme(words: Words): Value | undefined {
  const value = readValue(words);
  return value && value.alias in EXTREMES ? value : undefined;
}

function readLengths(words: Words): readonly number[] | undefined {
  if (/^with$/i.test(words.next)) words.take();
  const [...lengths] = words.take('number', 'list', 'inputs')?.numbers ?? [];
  if (lengths.length === 1 && words.take('joint_and')) lengths.push(...(words.take('number')?.numbers ?? []));
  return lengths.length === 2 ? lengths : undefined;
}

function crossingBoth(line: Value, lengths: readonly number[]): Comparison[] {
  const [fast, slow] = [...lengths].sort((a, b) => a - b).map((length) => ({ ...line, inputs: [length] }));
  return [compare(fast!, 'crossed_above', slow!, 'buy'), compare(fast!, 'crossed_below', slow!, 'sell')];
}

/** "Below 25 RSI", "at 30 on the RSI" */
function readTurned(words: Words): [Value, number] | undefined {
  const level = words.take('number');
  const gauge = level && readValue(words);
  return gauge && isGauge(gauge) && !words.isNext('number') ? [gauge, level.numbers[0]!] : undefined;
}

/** Whether something "is rising": colours and moods are those of an indicator. */
const isMovement = (words: Words) =>
  words.isAfter('way_up', 'way_down') && !/green|red|bull|bear/i.test(words.last);

const operatorOf = (word: Word | undefined) => (word ? OPERATORS[word.is] : undefined);

function directionsLike(way: Operator | undefined) {
  const up = ['way_up', 'way_above', 'way_atLeast'] as const;
  const down = ['way_down', 'way_below', 'way_atMost'] as const;
  return way ? (way.startsWith('>') ? up : down) : [...up, ...down];
}

/** A price comes to an average from above or from below, and nobody says which. */
function touching(line: Value, own: Side = 'buy'): Comparison[] | undefined {
  if (isAverage(line)) return undefined;
  const isLow = /lower/.test(line.alias) || (own === 'buy' && !/upper/.test(line.alias));
  return [compare(PRICE, isLow ? '<' : '>', line)];
}

/** Of a line by itself: "sell at the upper band", "with the 200 EMA", "EMA 9/21", "a 20 day high". */
function alone(words: Words, line: Value, isAt: boolean, own: Side | undefined): Comparison[] | undefined {
  if (!isLine(line) || line.alias === PRICE.alias) return undefined;
  if (isAt || (line.inputs.length && /^dc_/.test(line.alias))) return touching(line, own);
  if (!isAverage(line) || !line.inputs.length || words.isNext('word')) return undefined;
  const next = words.whole(() => {
    words.take('joint');
    const other = readValue(words) ?? { ...line, inputs: words.take('number')?.numbers ?? [] };
    return other.alias === line.alias && other.inputs.length ? other.inputs : undefined;
  });
  const lengths = [...line.inputs, ...(next ?? [])];
  words.take('cross');
  if (lengths.length > 2) return undefined;
  const made = lengths.length === 2 ? crossingBoth(line, lengths) : [compare(PRICE, '>', line, own ?? 'buy')];
  return made.map((one) => ({ ...one, isBare: true }));
}
