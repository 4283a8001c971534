import { isDeepStrictEqual } from 'node:util';
import type { Operator } from '../../../src/records/strategy.ts';
import { DAY, TIMEFRAMES } from '../../../src/records/time.ts';
import { isPattern } from '../../world/indicators.ts';
import {
  comparable,
  familyOf,
  lastOf,
  isAverage,
  isGauge,
  isLine,
  linesOf,
  ownerOf,
  partnerOf,
  plain,
  PRICE,
  readLine,
  readValue,
  type Value,
} from './values.ts';
import { coinsIn } from '../names.ts';
import { CHANNELS, CLOUD, CLOUD_LINES, EXTREMES, FALL, PHRASES, valueCalled } from './vocabulary.ts';
import type { Word, Words } from './words.ts';

export type Side = 'buy' | 'sell';

export interface Comparison {
  left: Value;
  condition: Operator;
  right: Value | number;
  /** Where it can only mean that one. */
  side?: Side;
  /** Whether one of those that are made together is enough. */
  isEither?: boolean;
  /** Whether only lines were named, and nothing said of them, or nothing exact: "oversold". */
  isBare?: boolean;
  /** Whether nobody has named the indicator. */
  isGuessed?: boolean;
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
  /** Whether it follows something that nobody knows. */
  isStray?: boolean;
  /** All that was said. */
  reasons: readonly Comparison[];
  /** Its place in a list such as "RSI and MFI are oversold". */
  place?: number;
}

const OPERATORS: Readonly<Record<string, Operator>> = {
  above: '>', up: '>', below: '<', down: '<', atLeast: '>=', atMost: '<=', orMore: '>=', orLess: '<=',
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

/** Whether this is said of something that nobody knows: "fear is high" */
export const isUnknown = (words: Words) =>
  words.isAfter('word') &&
  !words.isParted &&
  words.gap.trim().split(' ').length < 3 &&
  !coinsIn(words.last).length;

/** What is compared with what: "RSI below 30", "crosses up", "at the lower band". */
export const readComparisons = (words: Words, before: Before) => new Clause(words, before).read();

/** A clause about one value: which it is, how it stands, and to what. */
class Clause {
  private readonly words: Words;
  private readonly before: Before;
  /** "Twice its average": what comes may belong to a word that nobody knows. */
  private readonly isAfterWord: boolean;
  private named: Value | undefined;
  /** What a number belongs to. */
  private measured: Value | undefined;
  private way: Operator | undefined;
  /** Whether it only rises or falls, without reaching anything. */
  private isTrend = false;
  /** Whether it has turned green or red. */
  private isMood = false;
  /** Whether it is above or below something, and not only turns up or down. */
  private isPlace = false;
  private isAt = false;
  private isBack = false;
  /** Whether it only comes near something, and turns there. */
  private isBounce = false;
  /** "A crossover below zero" tells where it is, and "crosses below zero" what it does. */
  private noun: number | undefined;
  private isCrossing = false;
  private isTurned = false;

  constructor(words: Words, before: Before) {
    this.words = words;
    this.before = before;
    this.isAfterWord = isUnknown(words) || words.isAfter('off', 'at');
  }

  read(): Comparison[] | undefined {
    const { words } = this;
    const phrase = words.take('phrase');
    if (phrase) return this.phrase(phrase.is);
    const change = words.whole(() => {
      readValue(words);
      return words.take('change');
    });
    if (change) return this.change(change);
    const made = words.whole(() => this.mirrored() ?? this.stacked());
    if (made) return made;
    this.comeTo();
    this.turn(words.take('way_up', 'way_down')); // "a bullish MACD crossover"
    const named = (this.named = this.subject());
    if (named?.alias === CLOUD) return this.cloud();
    if (named && isPattern(named.alias)) return this.made(named, 0); // "a bullish engulfing"
    if (!named && this.before.isStray) return undefined; // "the Psychological Line is above 75"
    // "RSI on the 4h is under 35"
    if (named) words.take('timeframe');
    if (named) words.whole(() => words.take('pair_both') && words.isNext('way', 'extreme')); // "RSI and MFI are both under 30"
    const others = named && named.alias in EXTREMES && words.whole(() => this.others());
    if (others) return this.shared(named, others);
    this.measured = [named ?? this.before.gauge].find((one) => one && isGauge(one));
    this.isTurned = !!words.take('not');
    if (words.isThen('way')) this.comeTo(); // "is at under 10"
    const isInto = words.take('into');
    const inside =
      isInto &&
      words.whole(() =>
        named && CHANNELS.includes(named.alias) ? this.inChannel(named.alias) : this.inCloud(),
      );
    if (inside) return inside;
    this.isCrossing = isInto !== undefined;
    if (words.take('between'))
      return named && isLine(named) ? this.betweenLines(named) : this.measured && this.between(this.measured);
    const isLeft = this.move();
    const turned = (this.way || this.isAt) && !named ? words.whole(() => readTurned(words)) : undefined;
    if (turned) return this.atLevel(...turned);
    const extreme = words.take('extreme');
    return extreme ? this.extreme(extreme.is, isLeft) : this.compared();
  }

  /** "High volume", "a golden cross of the 20 and 50 EMA" */
  private phrase(name: string): Comparison[] {
    const [left, condition, right, side] = PHRASES[name]!;
    const isCross = condition.startsWith('crossed');
    const isBare = isCross || right === 'ema_trend' || name === 'trending';
    const { crossed } = this.before;
    const known =
      crossed && isAverage(crossed.left) && typeof crossed.right === 'object'
        ? ([crossed.left, crossed.right] as const)
        : undefined;
    const lines = isCross ? (this.words.whole(() => readAverages(this.words)) ?? known) : undefined;
    if (lines) return [compare(lines[0], condition, lines[1], side)];
    const made = compare(plain(left), condition, typeof right === 'string' ? plain(right) : right, side);
    return [isBare ? { ...made, isBare } : made];
  }

  /** "The price has fallen by 8% in a day" */
  private change({ text, numbers: [percent = 0, count = 1] }: Word): Comparison[] {
    const isFall = new RegExp(FALL, 'iu').test(text);
    const [unit = 'd'] =
      /[mhdw]\p{L}*$/iu.exec(text.replace(/ (?:today|on the day|since yesterday)$/i, ' d')) ?? [];
    const time = unit.startsWith('mo') ? 30 * DAY : TIMEFRAMES[`1${unit[0]!.toLowerCase()}`]!;
    return [
      compare(
        { ...plain('roc'), inputs: [count], unit: time },
        isFall ? '<' : '>',
        isFall ? -Math.abs(percent) : percent,
      ),
    ];
  }

  /** "30 < RSI" */
  private mirrored(): Comparison[] | undefined {
    const { words } = this;
    const level = words.take('number');
    const way = level && operatorOf(words.take('way_above', 'way_below', 'way_atLeast', 'way_atMost'));
    const value = way && readValue(words);
    return value && isGauge(value) ? [compare(value, MIRRORED[way]!, level.numbers[0]!)] : undefined;
  }

  /** "The 20, 50 and 100 EMA are stacked" */
  private stacked(): Comparison[] | undefined {
    const { words } = this;
    const lines: Value[] = [];
    for (let line; lines.length < 4 && (line = readValue(words)) && isAverage(line); words.take('joint'))
      lines.push(...linesOf(line));
    return words.take('stacked') && lines.slice(1).map((line, place) => compare(lines[place]!, '>', line));
  }

  private subject(): Value | undefined {
    const { words, before: { last, isChained } } = this; // prettier-ignore
    const named = readValue(words);
    if (named) return named;
    const line =
      isChained &&
      !words.isAfter('way_up', 'way_down') &&
      words.isNext('way') &&
      typeof last?.right === 'object'
        ? last.right
        : undefined;
    if (line && isLine(line)) return line;
    return words.whole(() => {
      const one = this.sameAverage() ?? this.ofAverage();
      return words.isNext('way', 'cross') ? one : undefined; // "when the 8 drops under the 21"
    });
  }

  /** "Back under the 50", after "the 50 SMA" */
  private sameAverage(): Value | undefined {
    const average = lastOf(this.words, isAverage);
    const length = average && /\bthe $/.test(this.words.gap) ? this.words.take('number') : undefined;
    return length?.numbers[0] ? { ...average!, inputs: length.numbers } : undefined;
  }

  /** "Three EMAs, 8 over 21 over 55" */
  private ofAverage(): Value | undefined {
    const isUsual = /\bthe $/.test(this.words.gap); // "when the 50 crosses the 200"
    const alias =
      lastOf(this.words, isAverage)?.alias ??
      (isUsual ? 'sma' : valueCalled(this.words.said('value')[0] ?? ''));
    const length = isAverage(plain(alias)) ? this.words.take('number') : undefined;
    return length && { alias, inputs: length.numbers };
  }

  /** "RSI and MFI below 25": what the others are compared with. */
  private others(): Comparison[] | undefined {
    const { words, before } = this;
    const place = (before.place ?? 0) + 1;
    const joint =
      place < 9
        ? words.take('joint_and', 'joint_or', ...(words.isListing ? ['joint_comma' as const] : []))
        : undefined;
    const others = joint && readComparisons(words, { ...before, gauge: undefined, place });
    return others?.map((one) => (joint!.is === 'or' ? { ...one, isEither: true } : one));
  }

  private shared(named: Value, others: Comparison[]): Comparison[] | undefined {
    return others[0] && typeof others[0].right === 'number' && others[0].left.alias in EXTREMES
      ? [likewise(this.words, named, others[0]), ...others]
      : undefined;
  }

  private between(value: Value): Comparison[] | undefined {
    const { words } = this;
    const [low, high] = [words.take('number'), words.take('joint_and') && words.take('number')];
    return low && high && [compare(value, '<', high.numbers[0]!), compare(value, '>', low.numbers[0]!)];
  }

  private betweenLines(line: Value): Comparison[] | undefined {
    const [low, high] = [readLine(this.words), this.words.take('joint_and') && readLine(this.words)];
    return high && /lower/.test(low?.alias ?? '')
      ? [compare(line, '>', low!), compare(line, '<', high)]
      : undefined;
  }

  /** "The cloud turns green" */
  private cloud(): Comparison[] | undefined {
    this.move();
    const [a, b] = CLOUD_LINES.map(plain) as [Value, Value];
    return this.isMood ? this.made(a, b) : undefined;
  }

  /** "Bollinger bands inside the Keltner channel" */
  private inChannel(inner: string): Comparison[] | undefined {
    const outer = readValue(this.words)?.alias;
    if (!outer || !CHANNELS.includes(outer)) return undefined;
    return [
      compare(plain(`${inner}_upperband`), '<', plain(`${outer}_upperband`)),
      compare(plain(`${inner}_lowerband`), '>', plain(`${outer}_lowerband`)),
    ];
  }

  /** Below one of its lines */
  private inCloud(): Comparison[] | undefined {
    const { words, before: { last } } = this; // prettier-ignore
    const isCloud = words.isNext('value')
      ? readValue(words)?.alias === CLOUD
      : typeof last?.right === 'object' && CLOUD_LINES.includes(last.right.alias);
    return isCloud
      ? CLOUD_LINES.map((alias) => ({ ...compare(PRICE, '<', plain(alias)), isEither: true }))
      : undefined;
  }

  private comeTo(): void {
    const at = this.words.take('at');
    this.isAt ||= at !== undefined;
    this.isBack ||= /^(?:back|re)/i.test(at?.text ?? '');
    this.isBounce ||= /^(?:bounce|near)/i.test(at?.text ?? '');
  }

  private turn(word: Word | undefined): void {
    const way = operatorOf(word);
    if (!way) return;
    this.way = way;
    this.isPlace = ['above', 'below'].includes(word!.is);
    // Colours and moods are those of an indicator.
    if (word!.kind === 'way') {
      this.isMood = /green|red|bull|bear/i.test(word!.text);
      this.isTrend = ['up', 'down'].includes(word!.is) && !this.isMood;
    }
  }

  /** Takes its movement, and tells whether it comes "out of oversold". "Crosses up over" says one thing, and "crosses up under 20" two. */
  private move(): boolean {
    let isLeft = false;
    // What comes after "as long as" is another rule.
    const most = this.words.at + 8; // so that nobody keeps others waiting with "> > > …"
    const isOver = () =>
      this.words.at > most ||
      ((this.isCrossing || this.way !== undefined) && this.words.isParted) ||
      this.words.isThen('multiple') || // "a 55 day high on at least 1.5x the volume"
      (this.isMood && this.named && isLine(this.named) && this.words.isNext('way_above', 'way_below')); // "turns green above the 50 EMA"
    for (
      let next;
      !isOver() && (next = this.words.take('cross', ...directionsLike(this.way)));
      this.turn(next)
    ) {
      this.isCrossing ||= next.kind === 'cross';
      if (/cross(?:over)?$/i.test(next.text) && this.words.isNext('way_above', 'way_below'))
        this.noun = this.words.at;
      isLeft ||= next.is === 'out';
    }
    return isLeft;
  }

  private made(left: Value, right: Value | number, usual?: Operator): Comparison[] | undefined {
    const condition = this.way ?? usual ?? (this.before.own === 'sell' ? '<' : '>');
    if (this.isCrossing) return this.isTurned ? undefined : [compare(left, crossing(condition), right)];
    return [compare(left, this.isTurned ? OPPOSITE[condition]! : condition, right)];
  }

  private atLevel(value: Value, level: number): Comparison[] | undefined {
    if (isPercentage(value) && Math.abs(level) > 100) return undefined;
    const { last } = this.before;
    // "Sell at 45" is above the 25 at which it buys.
    const known = last?.left.alias === value.alias && typeof last.right === 'number' ? last.right : undefined;
    const [low, high] = EXTREMES[value.alias] ?? [0, 0];
    const isLow = level < (known ?? (low + high) / 2);
    return this.made(value, level, this.isCrossing && known === undefined ? undefined : isLow ? '<' : '>');
  }

  /** "Is oversold", "turns negative", "is really low, like 20" */
  private extreme(name: string, isLeft: boolean): Comparison[] | undefined {
    const { words, named, measured } = this;
    const place = ['low', 'negative'].includes(name) ? 0 : 1;
    const usual = (place === 0) === isLeft ? '>' : '<';
    if (['negative', 'positive'].includes(name)) return measured && this.made(measured, 0, usual);
    const said = words.said('value').map((one) => plain(valueCalled(one)));
    const others = [words.whole(() => readExtreme(words)), this.before.gauge, ...said, plain('rsi')]; // "oversold CCI"
    const candidates = named ? [named] : others;
    const value = candidates.find((one) => one && one.alias in EXTREMES);
    const levels = value && EXTREMES[value.alias];
    if (!levels) return undefined;
    // "Low, like 28"
    const exact = words.whole(
      () => words.take('joint_comma') && /like|so|say|around/i.test(words.gap) && words.take('number'),
    );
    const level = (exact ?? words.take('number', 'inputs'))?.numbers[0];
    const made = this.made(value, level ?? levels[place]!, usual);
    const isGuessed = !named && !words.said('value').length; // "buy oversold dips"
    return level === undefined ? made?.map((one) => ({ ...one, isBare: true, isGuessed })) : made;
  }

  /** With a line, a level, or what it is usually compared with. */
  private compared(): Comparison[] | undefined {
    const { words, named, measured } = this;
    this.comeTo();
    const pair = words.take('pair');
    if (pair) return this.ofBoth(pair.is === 'either');
    const { isParted } = words;
    // After an RSI comes a level, and elsewhere "200 EMA" is one thing.
    const line = isParted
      ? undefined
      : words.whole(() => {
          const one = readLine(words) ?? this.sameAverage();
          return one && (!named || !measured || this.noun || comparable(named, one)) ? one : undefined;
        });
    const isLevel =
      !line &&
      !isParted &&
      measured &&
      !/\d[ -]\p{L}/u.test(words.next) && // "at a 6-month low"
      !(isPercentage(measured) && words.next.startsWith('+')) && // "sell at +6"
      (named ?? this.way ?? this.before.own ?? (this.isAt || this.isCrossing));
    const level = isLevel
      ? (words.take('number', 'list', ...(named && this.way ? ['percent' as const] : [])) ??
        words.whole(() => named && words.take('joint_comma') && words.take('list'))) // "RSI, 30/70"
      : undefined;
    const other = isParted || level ? undefined : (line ?? this.sameKind() ?? readValue(words));
    if ((other || level) && words.isNext('cross')) this.move(); // "reaches 30 from below", "at 100 crossing down"
    this.way ??= operatorOf(words.take('way_up', 'way_down', 'way_orLess', 'way_orMore')); // "30 or lower"
    if (level)
      return this.levels(
        level.kind === 'percent' && measured!.alias === 'atr' ? plain('natr') : measured!,
        level.numbers,
      );
    return other ? this.withLine(other) : this.itself();
  }

  /** "Falls below either of them" */
  private ofBoth(isEither: boolean): Comparison[] | undefined {
    const lines = this.before.reasons.flatMap(({ left, right }) =>
      left.alias === PRICE.alias && typeof right === 'object' ? right : [],
    );
    return lines.length > 1
      ? lines
          .slice(-2)
          .flatMap((line) => this.made(PRICE, line) ?? [])
          .map((one) => ({ ...one, isEither }))
      : undefined;
  }

  /** "EMA 9 above 21" */
  private sameKind(): Value | undefined {
    const { words, named } = this;
    const length = named?.inputs.length && isAverage(named) ? words.take('number') : undefined;
    const isLength = words.isOver || words.isNext('way_above', 'way_below'); // "at least 3 red days"
    return length && isLength ? { ...named!, inputs: length.numbers } : undefined;
  }

  private levels(value: Value, [first = 0, other]: readonly number[]): Comparison[] | undefined {
    const { words, named, way } = this;
    words.whole(() => words.take('instead') && words.take('number')); // "at 65 instead of 70"
    const partner = this.noun ? partnerOf(value) : undefined;
    if (partner && way) {
      this.way = this.before.own === 'sell' ? '<' : '>';
      return [...(this.made(value, partner) ?? []), compare(value, way, first)];
    }
    const next = () =>
      words.take('number') ?? words.whole(() => words.take('joint_and') && words.take('number'));
    const second = other ?? (named && !way ? next()?.numbers[0] : undefined);
    if (second) return [compare(value, '<', first, 'buy'), compare(value, '>', second, 'sell')]; // "RSI 30/70"
    // "Drops 10 points", "with an ATR of 22"
    const isLevel = this.isAt || value.alias in EXTREMES || value.alias === 'adx';
    if (!way && !this.isCrossing && !(isLevel && words.isOver)) return undefined;
    // Some write from 0 to 1 what is 0 to 100 here.
    const most =
      value.alias === 'bb_percent'
        ? 1.5
        : familyOf(value).startsWith('stoch') || value.alias === 'bb_width'
          ? 0.99
          : 0;
    return this.atLevel(value, Math.abs(first) <= most ? Number((100 * first).toFixed(2)) : first);
  }

  private withLine(other: Value): Comparison[] | undefined {
    const { words, named, way, isAt, isCrossing, before: { own, isDenied } } = this; // prettier-ignore
    if (!named && isCrossing && !way && isAverage(other) && other.inputs.length === 2)
      return crossingBoth(other, other.inputs); // "the cross of the 8 and 34 EMA"
    const partner = this.noun && named && partnerOf(named);
    if (partner && !comparable(named, other)) {
      words.at = this.noun!; // "a MACD crossover above the 200 EMA"
      return this.made(named, partner);
    }
    const { last } = this.before;
    const isOfLast = !named && last && (other.alias === PRICE.alias || !comparable(PRICE, other));
    const left = isOfLast ? last.left : (named ?? ownerOf(other) ?? PRICE); // "SAR below the price = buy, above the price = sell"
    const right = comparable(left, other);
    if (right?.alias === CLOUD) {
      if (!way || this.isTurned || isDenied) return undefined; // above one of its lines is within
      this.isCrossing = false; // of two lines at once
    }
    const back = right && this.backAt(right);
    if (back) return back;
    if (!right || (!way && (isAt || !isCrossing))) return right && isAt ? this.touching(right) : undefined;
    const isBare = !named && !own && !way; // "mean reversion back to the VWAP"
    const more: Value[] = [];
    // "Above both the VWAP and the Supertrend"
    for (let next; (next = words.whole(() => this.another()));) more.push(next);
    return [...linesOf(right), ...more]
      .flatMap((one) => this.made(left, one) ?? [])
      .map((one) => (isBare ? { ...one, isBare } : one));
  }

  private another(): Value | undefined {
    const { words } = this;
    const line = words.take('joint_and') && readLine(words);
    return line && words.isOver ? line : undefined;
  }

  /** "Supertrend turns green", "MACD crosses up", "sell when it is below" */
  private itself(): Comparison[] | undefined {
    const { words, named, way, isCrossing, isTrend, before: { own, last, crossed, isDenied } } = this; // prettier-ignore
    // "EMA crossover 9 and 21"
    const isCross = isCrossing && named && isAverage(named);
    const lengths = isCross && !way ? words.whole(() => readLengths(words)) : undefined;
    if (lengths) return crossingBoth(named!, lengths);
    if (isCross && named.inputs.length === 2)
      return crossingBoth(named, named.inputs).filter(({ condition, side }) =>
        way ? condition === crossing(way) : !own || side === own,
      );
    const pair = crossed ?? last;
    const isPair =
      pair && isAverage(pair.left) && (!named?.inputs.length || isDeepStrictEqual(named, pair.left));
    if (isPair && (isCross || (way && named && isAverage(named))))
      return this.made(pair.left, pair.right, this.opposite()); // "the EMAs cross back"
    // As long as nobody knows which those are, they aren't the price and one of them.
    if (isCross && !named.inputs.length && /s$/i.test(words.said('value')[0]!)) return undefined;
    // "Keltner breakout", "exit when the Supertrend flips"
    const isEvent = isCrossing && named && (own || CHANNELS.includes(named.alias));
    const back = named && this.backAt(named);
    if (back) return back;
    if (!way && named && !isEvent) {
      if (isDenied || (this.isAfterWord && !isCrossing)) return undefined;
      const isMeant = this.isAt || (own && /band$/.test(named.alias) && !/^(?:low|high)$/i.test(words.last)); // "buy the lower band"
      return isMeant && isLine(named) && named.alias !== PRICE.alias
        ? this.touching(named)
        : alone(words, named, own);
    }
    if ((!way && !own && !named) || !(words.isOver || isCrossing)) return undefined;
    if (!named && isTrend && !isCrossing && !words.isNext('side')) return undefined; // something else "is rising"
    if (named && isTrend && !isCrossing && isGauge(named)) return undefined; // "the OBV is rising"
    const itsOpen = named && isLine(named) ? partnerOf(named) : undefined;
    if (itsOpen) return this.made(named!, itsOpen); // Heikin Ashi candles have an open of their own
    if (named && isLine(named)) {
      const isOther = named.alias !== PRICE.alias && !isAverage(named) && !CHANNELS.includes(named.alias);
      // "The SAR flips above", and "the Tenkan crosses back below" after "the Tenkan crosses above the Kijun"
      if (this.isPlace && isOther)
        return this.made(named, pair?.left.alias === named.alias ? pair.right : PRICE);
      const line = this.lineFor(named);
      return line && this.linesLike(line, 1).flatMap((one) => this.made(PRICE, one) ?? []);
    }
    const line = lastOf(words, (one) => isLine(one) && !isAverage(one) && one.alias !== PRICE.alias);
    const topic: Comparison | undefined = line && { left: PRICE, condition: '<', right: line };
    // "Tight bands, then a breakout"
    const isSqueeze = last && CHANNELS.includes(familyOf(last.left));
    const before = isSqueeze ? { ...last, left: PRICE, right: last.left } : last;
    const told = (isCrossing && crossed) || before || topic; // "Supertrend: buy when it turns green"
    const subject = named ?? (isTrend && typeof told?.right === 'number' ? told.left : undefined); // "below 20 and turning up"
    const partner = subject && partnerOf(subject);
    const [left, right] = named || partner !== undefined ? [subject, partner] : [told?.left, told?.right];
    if (!left || right === undefined || (!way && !isCrossing)) return undefined;
    const usual = own === 'buy' ? '>' : this.opposite(told);
    return (typeof right === 'object' ? this.linesLike(right, 0) : [right]).flatMap(
      (one) => this.made(left, one, usual) ?? [],
    );
  }

  /** Below the cloud is below both of its lines. */
  private linesLike(line: Value, place: number): Value[] {
    const isCloud =
      CLOUD_LINES.includes(line.alias) && /cloud|kumo/i.test(this.words.said('value')[place] ?? '');
    return linesOf(isCloud ? plain(CLOUD) : line);
  }

  /** Who buys at a line waits for the price to fall that far, and who sells for it to rise. */
  private touching(line: Value): Comparison[] | undefined {
    const isBuying = this.before.own !== 'sell';
    if (isAverage(line)) return this.isBounce ? undefined : [compare(PRICE, isBuying ? '<=' : '>=', line)];
    const isLow = /lower/.test(line.alias) || (isBuying && !/upper/.test(line.alias));
    return [compare(PRICE, isLow ? '<' : '>', line)];
  }

  /** "Sell at the average", after a dip or a rise */
  private backAt(line: Value): Comparison[] | undefined {
    const isEnd = (this.isBack || this.isAt) && !this.way && this.before.own === 'sell' && isAverage(line);
    const entry = this.before.reasons.find(({ left }) => left.alias === PRICE.alias);
    return isEnd ? [compare(PRICE, this.opposite(entry), line)] : undefined;
  }

  private opposite(told = this.before.crossed ?? this.before.last): Operator {
    return told && crossing(told.condition) === 'crossed_above' ? '<' : '>';
  }

  /** What the price comes above or below where only one of both is named. */
  private lineFor(named: Value): Value | undefined {
    const { words, before: { last } } = this; // prettier-ignore
    if (named.alias !== PRICE.alias)
      return isAverage(named) &&
        named.alias !== 'vwap' &&
        !this.isAt &&
        !(this.isCrossing && this.before.own === 'sell')
        ? undefined
        : named;
    // "When the price goes back under it"
    const before =
      last && (typeof last.right === 'object' && last.right.alias !== PRICE.alias ? last.right : last.left);
    const line =
      before && isLine(before) ? before : lastOf(words, (one) => isLine(one) && one.alias !== PRICE.alias); // "Supertrend: buy when the price is above it"
    return !this.isTrend || this.isCrossing ? line : undefined;
  }
}

/** "The 20 and 50 EMA", the quicker one first */
function readAverages(words: Words): [Value, Value] | undefined {
  const line = readValue(words) ?? { ...plain('sma'), inputs: words.take('list')?.numbers ?? [] };
  if (!isAverage(line) || line.inputs.length !== 2) return undefined;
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
  words.take('joint_comma');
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
  const gauge = level && !words.isParted && readValue(words);
  return gauge && isGauge(gauge) && !words.isNext('number') ? [gauge, level.numbers[0]!] : undefined;
}

/** "RSI and stochastic are oversold": each has a level of its own. */
export function likewise(words: Words, left: Value, one: Comparison): Comparison {
  const place = words.isAfter('extreme') ? EXTREMES[one.left.alias]?.indexOf(one.right as number) : undefined;
  return { ...one, left, right: EXTREMES[left.alias]?.[place ?? -1] ?? one.right };
}

const isPercentage = ({ alias }: Value) => /^(?:rsi|mfi|willr|ultosc|adx|stoch|aroon)/.test(alias);

const operatorOf = (word: Word | undefined) => (word ? OPERATORS[word.is] : undefined);

function directionsLike(way: Operator | undefined) {
  const up = ['way_up', 'way_above', 'way_atLeast'] as const;
  const down = ['way_down', 'way_below', 'way_atMost'] as const;
  return way ? (way.startsWith('>') ? up : down) : [...up, ...down];
}

/** Of a line by itself: "sell at the upper band", "with the 200 EMA", "EMA 9/21", "a 20 day high". */
function alone(words: Words, line: Value, own: Side | undefined): Comparison[] | undefined {
  if (line.inputs.length && /^dc_/.test(line.alias))
    return [compare(PRICE, /lower/.test(line.alias) ? '<' : '>', line)];
  const isPart = line.inputs.length === 1 && (words.isNext('word') || line.inputs[0]! < 5); // "the 50 EMA bounce", "a 3 EMA strategy"
  if (!isAverage(line) || !line.inputs.length || isPart) return undefined;
  const next = words.whole(() => {
    words.take('joint');
    if (words.isParted) return undefined; // "the 9 and 21 EMA. When the 9 …"
    const other = readValue(words) ?? { ...line, inputs: words.take('number')?.numbers ?? [] };
    return other.alias === line.alias && other.inputs.length ? other.inputs : undefined;
  });
  const lengths = [...line.inputs, ...(next ?? [])];
  words.take('cross');
  if (lengths.length > 2) return undefined;
  const made = lengths.length === 2 ? crossingBoth(line, lengths) : [compare(PRICE, '>', line, own ?? 'buy')];
  return made.map((one) => ({ ...one, isBare: true }));
}
