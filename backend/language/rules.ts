import { isDeepStrictEqual } from 'node:util';
import type { Operator } from '../../src/records/strategy.ts';
import { DAY, MINUTE } from '../../src/records/time.ts';
import { isInput } from '../world/indicators.ts';
import { TIMEFRAMES } from '../world/market.ts';
import { coinsIn } from './names.ts';
import {
  compare,
  crossing,
  isUnknown,
  likewise,
  OPPOSITE,
  readComparisons,
  type Comparison,
  type Side,
} from './grammar/comparing.ts';
import {
  familyOf,
  isAverage,
  isGauge,
  isLine,
  isComputable,
  lastOf,
  partnerOf,
  plain,
  PRICE,
  readLine,
  readValue,
  type Value,
} from './grammar/values.ts';
import { CLOUD, COUNTS, EXTREMES, PHRASES } from './grammar/vocabulary.ts';
import { Words, type Word } from './grammar/words.ts';

export { isAverage, isLine } from './grammar/values.ts';
export { crossing } from './grammar/comparing.ts';
export type { Comparison, Side } from './grammar/comparing.ts';
export type { Value } from './grammar/values.ts';

export interface Rule extends Comparison {
  side: Side;
  /** How it goes with the one before it. A comma binds less than "or", and that less than "and". */
  joint: 'and' | 'or' | 'comma';
  /** Whether it tells only when not to trade. */
  isFilter: boolean;
  isDenied: boolean;
  clause?: number;
  /** Whether it is said to buy or sell by it. */
  isTold?: boolean;
  /** As it was written. */
  said: string;
}

/** How a rule was said. */
interface Saying {
  /** The verb before it, and the one after it. */
  own: Side | undefined;
  after: Side | undefined;
  isOnly: boolean;
  isDenied: boolean;
  isSpoken: boolean;
  /** Whether it goes on with the last one: "crosses up below 20". */
  isChained: boolean;
  /** Whether it has to hold at the same time: "while the RSI is …". */
  isAlso: boolean;
  said: string;
}

export type Exit = 'stop' | 'target' | 'trailing';
export type Goal = 'winRate' | 'sharpeRatio' | 'profitFactor' | 'maxDrawdown';

const DAYS: Readonly<Record<string, number>> = { day: 1, week: 7, month: 30, year: 365 };
const SIGNS = Object.keys(TIMEFRAMES);
const RATES: Readonly<Record<string, string>> = { hourly: '1h', daily: '1d', weekly: '1w' };
/** What says little without a comparison. */
const GENERAL =
  /^(?:price|close|open|vol(?:ume)?|average|high(?:est)?|low(?:est)?|signal|signal line|band|momentum|atr)s?$/i;

/**
 * What a text says of strategies. It is read from left to right, each rule whole or not at all, and what nobody has read
 * is left over, so that answers can quote it. Numbers that stand alone belong to what the text is about.
 */
export class Reading {
  readonly rules: Rule[] = [];
  /** In percent; false for none at all. A trailing stop without a distance is 0. */
  readonly exits: Partial<Record<Exit, number | false>> & {
    /** What a trade has to gain before the trailing stop follows it. */
    trailingFrom?: number;
  } = {};
  readonly timeframes: string[] = [];
  days?: number;
  count?: number;
  readonly goals: Partial<Record<Goal, number>> = {};
  /** Indicators without a comparison. */
  named: (Value & { said: string; isCrossing: boolean })[] = [];
  /** Indicators that aren't wanted. */
  readonly unwanted: Value[] = [];
  /** What else isn't wanted, and rules that can't be made, in their own words. */
  readonly denied: string[] = [];
  readonly unread: string[] = [];
  /** Whether it tells to buy, and not only by what. */
  saysBuy = false;
  /** The text without all that; each gap is a semicolon. */
  rest = '';

  private readonly words: Words;
  private side: Side | undefined;
  private joint: Rule['joint'] | undefined;
  /** Whether the next "or" ends a list: "A, B, or C". */
  private isSeries = false;
  /** "Exit (any): A, B" */
  private isAny = false;
  /** What somebody has said to do by the rules so far; "buy …, buy …" are two ways to buy. */
  private told: Side | undefined;
  private gauge: Value | undefined;
  private last: (Comparison & { end: number }) | undefined;
  /** Each candle length, and the clause that names it. */
  private readonly timed: { sign: string; clause: number }[] = [];
  private clause = 0;
  /** With which clause each begins. */
  private readonly sentences: number[] = [];
  /** Where it begins, as far as it isn't read. */
  private begin = 0;
  /** How many times its stop a trade is to gain. */
  private reward: { said: string; times: number } | undefined;

  constructor(text: string, about?: Comparison) {
    this.words = new Words(text);
    this.gauge = about?.left;
    this.last = about && { ...about, end: -1 };
    this.read();
  }

  private read(): void {
    const { words } = this;
    const readers = [this.goal, this.ratio, this.exit, this.trading, this.denial, this.setting, this.naming];
    let end = 0;
    while (!words.isAtEnd) {
      let start = words.at;
      // "… on the 1h if the daily trend is up"
      if (words.isParted && !words.gap.includes('(')) this.clause++;
      let isRead: boolean | undefined;
      let isDeed = false;
      for (const reader of readers) {
        isRead = reader.call(this);
        if (isRead === false || (isRead && words.at > start)) break;
        isRead = undefined;
        words.at = start;
      }
      if (isRead === undefined) {
        const { kind, is, text } = words.take()!;
        if (kind === 'side') this.side = is as Side;
        if (kind === 'joint') {
          this.clause++;
          if (text === '.') this.sentences.push(this.clause);
          this.isSeries = is === 'or' && /,\s*$/.test(words.text.slice(0, words.placeSince(words.at - 1)[0]));
          const isCloser = /^w(?:ith|\/)$/i.test(text) && this.rules.at(-1)?.joint === 'or'; // "A, or B with C"
          const isWider = is === 'and' && /\beither\b/i.test(words.gap); // "A and either B or C"
          const sign = (isCloser ? 'and' : isWider ? 'comma' : is) as Rule['joint'];
          // "…, but not when …" leaves it as it is.
          if (text !== 'but' && (!this.joint || this.joint === 'and' || is === 'or'))
            this.joint = this.isAny && sign === 'comma' ? 'or' : sign;
          this.begin = words.at;
        }
        // "Hedge when the RSI is above 70": nobody knows that it wouldn't be the opposite of buying.
        isDeed =
          kind === 'word' &&
          words.at === this.begin + 1 &&
          !words.isNext('side') &&
          (words.isNext('at') || /^ (?:it |them )?(?:when|if|once) /i.test(words.gap));
        if (!isDeed || coinsIn(text).length) continue;
        isRead = false;
      }
      if (!isRead) {
        let topic: Value | undefined;
        const reached = words.at;
        const isOver = () => words.isNext('joint', 'count', 'exit') || (words.isParted && !isDeed);
        // The whole clause, so that nobody builds something of its pieces.
        words.at = this.begin;
        const isTimed = words.isAfter('timeframe', 'rate');
        while (!words.isAtEnd && (words.at < reached || !isOver())) {
          const value = readValue(words);
          topic ??= value;
          if (!value) words.take();
        }
        if (topic && isGauge(topic)) this.gauge = topic; // "the RSI is rising, and above 50"
        start = this.begin;
        if (isTimed && this.timed.pop()) start--; // "the 4h EMA is rising"
        this.unread.push(words.since(start));
        // "… near the 50 EMA on the 4h"
        const sign = words
          .among(start, 'timeframe', 'rate')
          .findLast(({ from }) => /\bon (?:the )?$/i.test(words.text.slice(0, from)));
        if (sign) this.timed.push({ sign: signOf(sign)!, clause: this.clause });
        this.side = (words.among(start, 'side').at(-1)?.is as Side | undefined) ?? this.side;
      }
      const [from, to] = words.placeSince(start);
      this.rest += `${words.text.slice(end, from)};`;
      end = to;
      this.begin = words.at;
    }
    this.rest += words.text.slice(end);
    this.choose();
    // "Not a fan of RSI, it stays oversold forever"
    const isUnwanted = ({ isBare, left }: Rule) =>
      isBare && this.unwanted.some(({ alias }) => alias === left.alias);
    for (const rule of this.rules.filter(isUnwanted)) this.rules.splice(this.rules.indexOf(rule), 1);
    // What can't hold together, or says the same with another number, was misread: it is better left out.
    for (const rule of [...this.rules].reverse()) {
      const others = this.rules.slice(0, this.rules.indexOf(rule)).filter(({ side }) => side === rule.side);
      const isMisread = (one: Rule) =>
        excludes(one, rule) || excludes(rule, one) || (isLooser(one, rule) && one.right !== rule.right);
      if (rule.joint === 'or' || !others.some(isMisread)) continue;
      this.rules.splice(this.rules.indexOf(rule), 1);
      this.unread.push(rule.said);
    }
    this.saysBuy = words.among(0, 'side').some(({ is }) => is === 'buy');
    const { reward, exits } = this;
    if (reward && exits.stop) exits.target ??= reward.times * exits.stop;
    else if (reward) this.unread.push(reward.said);
    this.measure();
  }

  /** Counts the candles of times: a 5 day average has 30 of four hours, and without other candles it has daily ones. */
  private measure(): void {
    const { timeframes, rules, unread } = this;
    const hasUnit = (value: Value | number): value is Value & { unit: number } =>
      typeof value === 'object' && value.unit !== undefined;
    const change = rules.find(({ left }) => left.alias === 'roc' && left.unit)?.left;
    const unit = change?.unit ?? this.words.unit;
    if (unit && !timeframes.length) timeframes.push(candlesFor(unit, change));
    const [sign] = timeframes;
    const timed = rules.filter(({ left, right }) => hasUnit(left) || hasUnit(right));
    if (!timed.length || !sign) return;
    unread.push(...timeframes.splice(1)); // there it would be another length
    // Of "20 days and 2.5 deviations" only the first is a length.
    const isLength = (value: Value, place: number) => place === 0 || isAverage(value);
    const fitted = <V extends Value | number>(value: V) =>
      hasUnit(value)
        ? {
            alias: value.alias,
            inputs: value.inputs.map((input, place) =>
              isLength(value, place) ? (input * value.unit) / TIMEFRAMES[sign]! : input,
            ),
          }
        : value;
    for (const rule of timed) {
      const { left, right } = rule;
      const values = [left, right].filter(hasUnit).map(fitted) as Value[];
      const lengths = values.flatMap((value) => value.inputs.filter((_, place) => isLength(value, place)));
      if (lengths.every((length) => isInput('timeperiod', length)))
        Object.assign(rule, { left: fitted(left), right: fitted(right) });
      else unread.push(...rules.splice(rules.indexOf(rule), 1).map(({ said }) => said));
    }
  }

  private lengthOf(clause: number | undefined): string | undefined {
    const sentence = this.sentences.findLast((start) => start <= clause!) ?? 0;
    return this.timed.findLast((one) => one.clause >= sentence && one.clause <= clause!)?.sign;
  }

  /** Rules look at candles of one length. Of several, the longer ones tell the trend, and the shortest when to trade. */
  private choose(): void {
    const { timed, rules, timeframes, unread } = this;
    const isLonger = (sign: string, other: string) => SIGNS.indexOf(sign) > SIGNS.indexOf(other);
    const all = [...new Set(timed.map(({ sign }) => sign))].sort((a, b) => (isLonger(a, b) ? 1 : -1));
    const own = new Set(rules.flatMap(({ clause }) => this.lengthOf(clause) ?? []));
    const shortest = own.size > 1 && all.find((sign) => own.has(sign));
    const other = rules.filter(({ clause }) => shortest && (this.lengthOf(clause) ?? shortest) !== shortest);
    unread.push(...other.map(({ said }) => said));
    for (const rule of other) rules.splice(rules.indexOf(rule), 1);
    timeframes.push(...(shortest ? [shortest] : new Set(timed.map(({ sign }) => sign))));
  }

  /** "Buy when the RSI is below 30", "RSI below 30: buy", "never buy above 70" */
  private trading(): boolean | undefined {
    const { words, last } = this;
    const start = words.at;
    const isTimed = words.isAfter('timeframe', 'rate'); // "the daily trend is up"
    const isCondition = /(?<!\bonly )\b(?:if|when|once)\b/i.test(words.gap);
    const isBeyond = !!words.take('beyond');
    if (isBeyond) while (words.take('word')); // "short BTC when …"
    let isDenied = !!words.take('not');
    const own = words.take('side')?.is as Side | undefined;
    if (own)
      this.isAny = /^[^.,;:]*\b(?:any|either|one)\b[^.,;:]*:/i.test(
        words.text.slice(words.placeSince(start)[1]),
      );
    if (own && coinsIn(words.next).length) words.take(); // "buy bitcoin at …"
    const isSpoken = words.isNext('phrase');
    const isChained = last?.end === start && words.at === start && !words.isParted;
    const others = this.rules.filter(({ side, isFilter }) => side !== own && !isFilter);
    const crossed = others.findLast(({ condition }) => condition.startsWith('crossed'));
    const pair = words.take('pair');
    const place = words.at;
    const isStray = isUnknown(words);
    const read = (side: Side | undefined) => {
      words.at = place;
      if (words.take('reverse')) return this.reversed(crossed);
      const said = {
        own: side,
        gauge: this.gauge,
        last,
        crossed,
        isChained,
        isDenied,
        isStray,
        reasons: this.rules,
      };
      const comparisons = (readComparisons(words, said) ?? []).filter(
        ({ left, right }) => left.alias !== CLOUD && (typeof right !== 'object' || right.alias !== CLOUD),
      );
      return pair ? this.ofBoth(comparisons, pair) : comparisons;
    };
    let compared = read(
      own ?? (words.deed as Side | undefined) ?? (this.joint === 'or' ? this.side : undefined),
    );
    const isTaken = isDenied && /(?:filter|rule)s?$/i.test(words.since(start)); // "without the volume filter"
    // "The True Strength Index crosses above 25": not of something else that does
    if (
      !compared.length &&
      isStray &&
      words.isNext('cross', 'way_above', 'way_below', 'extreme') &&
      !/^break/i.test(words.next)
    )
      return false;
    if (!compared.length || isTaken || (isDenied && !compared.every(({ condition }) => OPPOSITE[condition])))
      return undefined;
    const verbAfter = () => {
      let isApart = false;
      while (!own && words.take('joint_comma', 'joint_and', 'at')) isApart = true; // "RSI below 30 = buy"
      const verb = words.take('side')?.is as Side | undefined;
      // "…, exit with a trailing stop" begins another thing, and "RSI above 70 sell, stop 3%" doesn't.
      const isEnd = isApart
        ? words.isAtEnd || words.isNext('joint')
        : !!words.deed || (words.isOver && !words.isParted);
      // "Sell conditions: …" begins another thing, too.
      return isEnd && !/\bwith\b/i.test(words.next) ? verb : undefined;
    };
    const after =
      words.whole(verbAfter) ?? (isCondition ? (words.consequence as Side | undefined) : undefined);
    if (after && !own) {
      compared = read(after); // "back at the middle band = sell"
      words.whole(verbAfter);
      if (!compared.length) return undefined;
    }
    // "When the ADX is below 20 I stay out"
    const isAvoided =
      !own &&
      words.whole(() => {
        const isNone =
          words.take('not') && (words.take('side_buy') ?? /^(?:stay|skip|avoid)/i.test(words.last));
        return isNone && (words.isAtEnd || words.isNext('joint'));
      });
    isDenied ||= !!isAvoided && compared.every(({ condition }) => OPPOSITE[condition]);
    const isMore = words.isNext('thing', 'number', 'multiple') && !words.isThen('value') && !words.isParted; // "below 30 for 3 candles"
    if (isBeyond || isMore) {
      this.side = own ?? this.side;
      this.gauge = compared[0]!.left; // "short above 80, long when it is below 20"
      while (isBeyond && !words.isAtEnd && !words.isNext('joint_comma') && !words.isThen('side'))
        words.take();
      return false;
    }

    // Rules look at one candle, and not at what was before: "a hammer after the RSI was oversold".
    if (this.rules.length && /\bafter\b.*\b(?:was|were|has been|had been)\b/i.test(words.around(start)))
      return false;

    // In "A, B, or C" one is enough.
    if (this.isSeries)
      for (const rule of this.rules)
        if (rule.joint === 'comma' && !rule.isFilter && rule.side === (own ?? this.side ?? 'buy'))
          rule.joint = 'or';
    this.isSeries = false;
    const isOnly = /\b(?:only|must|(?:has|needs?|have) to)\b/i.test(words.around(start));
    const isAlso = /\bwhile\b/i.test(words.around(start));
    for (const one of words.among(start, 'timeframe'))
      this.timed.push({ sign: signOf(one)!, clause: this.clause });
    const said = words.since(isTimed ? start - 1 : start);
    let added: Rule | undefined;
    for (const one of compared) {
      added = this.add(one, { own, after, isOnly, isDenied, isSpoken, isChained, isAlso, said });
      this.joint = pair?.is === 'either' || one.isEither ? 'or' : 'and';
    }
    this.joint = undefined;
    this.told = isOnly || isDenied ? undefined : (own ?? after ?? this.told);
    const { side, isFilter } = added!;
    if (own || !compared[0]!.side) this.side = side;
    if (!isFilter && side === 'buy')
      this.named = this.named.filter((one) => !compared.some((rule) => isOf(rule, one)));
    return true;
  }

  /** Adds a rule in place of those that only led to it, or finds it where it was said before. */
  private add(one: Comparison, saying: Saying): Rule {
    const { own, after, isOnly, isDenied, isSpoken, isChained, said } = saying;
    const isState = (isOnly || (!own && !one.side)) && /^[<>]/.test(one.condition);
    const isFilter =
      (isDenied && (own ?? this.side) !== 'sell') || (isState && (isSpoken || one.left.alias === 'volume'));
    const side = this.sideOf(one, saying, isFilter);
    const condition = isDenied || this.isPast(one, side) ? OPPOSITE[one.condition]! : one.condition;
    // "Drops below 30 and then rises above 30 again" is the crossing alone.
    const passed = this.rules.filter(
      (rule) =>
        rule.side === side &&
        isDeepStrictEqual(rule.left, one.left) &&
        (isDeepStrictEqual(rule.right, one.right) ||
          (crossing(condition) === condition && reachesPast(one, rule))) &&
        isLow(rule) !== isLow({ ...one, condition }) &&
        (condition.startsWith('crossed') || !rule.condition.startsWith('crossed')),
    );
    // "8 EMA, 21 EMA. Buy when the 8 EMA …" tells only later what they are for.
    const bare = this.rules.filter(
      (rule) =>
        rule.isBare &&
        rule.side === side &&
        (isCross(rule) ? isWithAverage(one) : !one.isBare && (sharesLine(rule, one) || isLooser(rule, one))),
    );
    // "Buy when the CCI crosses above -100, sell when it falls below 100": it is below that as it buys.
    const isEarly = side === 'sell' && this.rules.some((rule) => rule.side === 'buy' && overlaps(rule, one));
    // "Above the 200 SMA, since I want uptrends"
    const exact = isCross(one)
      ? this.rules.find((rule) => rule.side === side && !rule.isBare && !isLow(rule) && isWithAverage(rule))
      : undefined;
    if (exact) return exact;
    const isAgain = own && own === this.told && !isOnly && !isFilter;
    for (const rule of [...passed, ...bare]) this.rules.splice(this.rules.indexOf(rule), 1);
    const made: Rule = {
      ...one,
      condition:
        isEarly || passed.length || bare.some(({ left }) => left.alias === 'sma_slow')
          ? crossing(condition)
          : condition,
      side,
      joint: isAgain ? 'or' : isFilter ? 'comma' : (this.joint ?? (isChained ? 'and' : 'comma')),
      isFilter,
      isDenied,
      said,
      clause: this.clause,
      isTold: !isOnly && side === (own ?? after),
    };
    this.last = { ...one, end: this.words.at };
    if (isGauge(one.left)) this.gauge = one.left;
    const isKnown = this.rules.some((rule) => says(rule, made));
    if (!isKnown) this.rules.push(made);
    return made;
  }

  private sideOf(one: Comparison, saying: Saying, isFilter: boolean): Side {
    const { own, after, isOnly, isDenied, isAlso } = saying;
    const isApart = isFilter && !this.joint; // "…, sell above 70, high volume only"
    // "Sell when …, unless …"
    const isSaid = isDenied && !this.joint ? this.side : undefined;
    const side =
      one.side ?? after ?? own ?? isSaid ?? (isOnly || isDenied || isApart ? 'buy' : (this.side ?? 'buy'));
    const isGuessed = !own && !after && !isAlso && !isDenied && this.joint !== 'or';
    const isOther = (rule: Rule) =>
      rule.side === side && this.lengthOf(rule.clause) === this.lengthOf(this.clause) && excludes(rule, one);
    return isGuessed && this.rules.some(isOther) ? 'sell' : side;
  }

  /** Who buys above a channel is above its middle already. */
  private isPast(one: Comparison, side: Side): boolean {
    const isAbove = one.condition === '>' && side === 'sell';
    return isAbove && this.rules.some((rule) => rule.side === 'buy' && isAboveUpper(rule, one));
  }

  /** "When either is above 70": the same of the last two indicators. */
  private ofBoth([one]: readonly Comparison[], pair: Word): Comparison[] {
    const before = this.rules.at(-1);
    if (!one) return this.words.take('cross') ? this.reversed() : []; // "when either flips"
    if (pair.is === 'both' && typeof before?.right === 'object')
      return [before.left, before.right].map((left) => ({ ...one, left })); // "the 5 above the 13, and both above the 62"
    const isAsBefore = this.rules.some(
      ({ left, right }) => left.alias === one.left.alias && right === one.right,
    );
    if (isAsBefore) return this.reversed(); // "when either falls below again"
    const measured = this.rules.filter(({ left, right }) => isGauge(left) && typeof right === 'number');
    const names = [...new Set(measured.map(({ left }) => left.alias))].slice(/^a/i.test(pair.text) ? 0 : -2); // "any of them"
    if (names.length < 2) return [one]; // "sell them when they are overbought"
    return names.map((name) =>
      likewise(this.words, measured.find(({ left }) => left.alias === name)!.left, one),
    );
  }

  /** "When either flips", "the other way round": the opposite of what it buys by. */
  private reversed(crossed?: Rule): Comparison[] {
    if (crossed?.condition.startsWith('crossed'))
      return [compare(crossed.left, turned(crossed.condition), crossed.right)];
    const reasons = this.rules.filter(({ side, isFilter }) => side === 'buy' && !isFilter);
    const [one, other] = reasons;
    const isPair = reasons.length === 2 && (partnerOf(one!.left) || undefined)?.alias === other!.left.alias;
    return reasons.map(({ left, right, condition }, place) => ({
      left,
      right: isPair ? reasons[1 - place]!.right : right, // "Aroon up above 70 and Aroon down below 30"
      condition: turned(condition),
      isEither: !isPair,
    }));
  }

  /** "A 1:2 risk reward", "twice the stop" */
  private ratio(): true | undefined {
    const said = this.words.take('reward')?.text;
    const numbers = said?.match(/\d+(?:\.\d+)?/g)?.map(Number) ?? [2];
    if (said) this.reward = { said, times: Math.max(...numbers) }; // of "1:2" and "1.5:1", too
    return said ? true : undefined;
  }

  /** "A 2% stop", "take profit at 6%"; one "per day" or of "2 ATR" is another thing. */
  private exit(): boolean | undefined {
    const { words } = this;
    const start = words.at;
    const isRated = !!words.take('rate');
    if (isRated && /candle|chart|time/i.test(words.gap)) return undefined; // "daily chart with a 7% stop"
    const isNone = !!words.take('not', 'remove');
    // "Sell at +10%", "sell when it is 5% down"
    const verb = words.take('side_sell');
    const isList = verb && words.gap.includes(':'); // "Exit: a 2% stop, RSI above 70"
    const isSale = verb ?? (this.side === 'sell' || words.deed === 'sell');
    if (isSale) words.whole(() => readValue(words)?.alias === PRICE.alias);
    const ahead = words.take('at', 'raise', 'way_up', 'way_down');
    words.whole(() => words.take('way_above', 'way_atLeast', 'way_atMost') && words.isNext('percent')); // "falls by more than 2%"
    const before = words.take('percent');
    const change = ahead ?? words.take('way_up', 'way_down');
    const entry = words.take('entry')?.text; // "2% below entry"
    const isSigned = /^[-+]/.test(before?.text ?? '');
    const isLoss =
      before?.text.startsWith('-') || change?.is === 'down' || /^(?:below|under)/i.test(entry ?? '');
    const isChange = verb ? change : change?.kind === 'way' || isSigned || entry;
    const sold = isSale && before && isChange && (isLoss ? 'stop' : 'target');
    const isPeak = words.take('exit_peak');
    // "Buy when it is 20% below its high"
    const isEntry = !isSale && /\b(?:buys?|enters?)\b/i.test(words.clause);
    if (isPeak && isEntry) return false;
    let kind = (isPeak ? 'trailing' : (words.take('exit')?.is ?? sold)) as Exit | undefined;
    if (!kind) return undefined;
    // "Coins that gained 10% today", "half of it at 5% profit"
    if (
      (!isSale && /^(?:lost|gained)$/i.test(words.last)) ||
      /\b(?:half|third|quarter)\b/i.test(words.since(this.begin))
    )
      return false;
    if (words.isAfter('exit_even')) return false;
    if (isNone || words.take('remove', 'off')) {
      if (before || (words.isNext('percent') && !words.isThen('exit'))) return undefined; // "no stop of 5%, 3%"
      if (!words.isOver && !words.isNext('word')) return undefined;
      this.exits[kind] = false;
      return true;
    }
    if (kind === 'trailing') words.take('exit_stop'); // "trail the stop by 7%"
    // "Stop and target 3% each", "a stop and a target of 2% and 5%"
    const other = words.whole(() => {
      const also =
        ahead?.kind !== 'raise' && words.take('joint_and') && words.take('exit_stop', 'exit_target');
      return also && also.is !== kind && !(before && (words.isNext('percent') || !words.isOver)) && also;
    })?.is as Exit | undefined;
    let isAt = false;
    while (words.take('at', 'way', 'not', ...(ahead?.kind === 'raise' ? [] : ['by' as const]))) isAt = true;
    const old = words.take('from') ? words.take('percent') : undefined; // "from 5% to 6%"
    const line = (isAt || !before) && kind !== 'trailing' ? words.whole(() => readLine(words)) : undefined;
    if (!line && isAt && !before && words.isNext('value')) return false; // "a stop below the cloud"
    if (line) {
      const rule = compare(PRICE, kind === 'stop' ? '<' : '>', line);
      this.rules.push({
        ...rule,
        side: 'sell',
        joint: 'or',
        isFilter: false,
        isDenied: false,
        said: words.since(start),
      });
      return true;
    }
    const number = before ? undefined : words.take('number'); // "TP1 3%"
    const after = before ?? words.take('percent') ?? old ?? number;
    if (isRated || words.take('rate') || (after === number && number && /^atr/i.test(words.next)))
      return false;
    words.take('entry');
    words.whole(() => words.take('way') && words.isOver); // "a stop 7% below"
    if (words.isNext('way', 'thing')) return false;
    if (/\bmove\b/i.test(words.gap)) return false; // "at 3% profit move the stop to …"
    // "If it loses 3% from its peak"
    if (
      after &&
      words.whole(() => words.take('exit_peak', 'exit_trailing') && !words.isNext('percent', 'number'))
    ) {
      kind = 'trailing';
    }
    const isShare = after === number && /^(?:-0?\.|0?\.[0-2])/.test(after?.text ?? ''); // "stoploss -0.10"
    const percent = after ? Math.abs(after.numbers[0]!) * (isShare ? 100 : 1) : 0;
    const isPossible = after
      ? percent > 0 && percent < (kind === 'target' ? 1000 : 100)
      : kind === 'trailing';
    if (isPossible && kind in this.exits && this.exits[kind] !== 0) return false;
    if (!isPossible || (after === number && number && !words.isOver && !words.isNext('value')))
      return undefined;
    if (!words.gap.trim() && /^(?:profit|gain)s?$/i.test(words.next) && before !== after) words.take(); // "take 3% profit"
    const isLater = /\b(?:after|once|starts|begins)\b/i.test(words.gap);
    const from = isLater && words.whole(() => (words.take('at'), words.take('percent')));
    // "Move the stop to 1% after 3% profit", "trail it by 3% once it is in profit"
    if (from ? kind !== 'trailing' : isLater && words.isNext('exit_target')) return false;
    this.exits[kind] = percent;
    if (other) {
      const own = words.whole(
        () => words.take('joint_and') && !words.isThen('exit') && words.take('percent'),
      );
      this.exits[other] = own?.numbers[0] ?? percent;
    }
    if (from) {
      words.take('exit');
      this.exits.trailingFrom = from.numbers[0]!;
    }
    // "…, if it is 5% down"
    const isOr = words.isNext('joint_or') || words.isThen('joint_or');
    // "Take profit at 5% or when …", but not "… or stop at 3%, price above the EMA"
    if (isSale ? isList || isOr || this.rules.length : isOr && !words.isThen('exit', 'percent'))
      this.side = 'sell';
    this.joint = undefined;
    return true;
  }

  /** "More than 60% win rate", "a Sharpe ratio above 1.5" */
  private goal(): true | undefined {
    const { words } = this;
    words.take('way');
    const before = words.take('percent', 'number');
    const kind = words.take('goal')?.is as Goal | undefined;
    words.take('at', 'way');
    const wanted = (before ?? words.take('percent', 'number'))?.numbers[0];
    if (!kind || !wanted) return undefined;
    this.goals[kind] = wanted;
    return true;
  }

  /** "Without RSI or MACD", "remove the volume filter", "turn the EMA off", "no trades on weekends" */
  private denial(): true | undefined {
    const { words } = this;
    const start = words.at;
    const verb = words.take('not', 'remove', 'instead');
    const phrase = words.take('phrase');
    const [left = '', , right] = (phrase && PHRASES[phrase.is]) ?? [];
    const things = [phrase ? plain(typeof right === 'string' ? right : left) : readValue(words)];
    const isPrice = /^(?:dc_|close|open|min|max)/.test(things[0]?.alias ?? ''); // "it has made no new low"
    // Of "RSI, MACD or volume" all are meant, and of "RSI, MACD" the first.
    while (
      things.at(-1) &&
      things.length < 9 &&
      !isPrice &&
      words.take('joint_or', 'joint_and', ...(words.isListing ? ['joint' as const] : []))
    )
      things.push(readValue(words));
    // Which length "EMA 12 instead of EMA 10" changes, nobody here can tell.
    if (verb?.kind === 'instead' && things[0]?.inputs.length) {
      this.denied.push(words.since(start));
      return true;
    }
    if (things[0] && !isPrice && (verb ?? words.take('off'))) {
      this.unwanted.push(...things.filter((thing) => thing !== undefined));
      return true;
    }
    if (!verb || verb.kind === 'remove') return undefined;
    while (
      !words.isAtEnd &&
      !words.isThen('exit') &&
      !words.gap.includes(':') &&
      !words.isNext('timeframe', 'days', 'count', 'joint_comma') &&
      !(words.isNext('joint_and') && words.isThen('value', 'way', 'cross', 'side'))
    )
      words.take();
    this.denied.push(words.since(start));
    return true;
  }

  /** Computes an indicator as it is told, also where it was named before. */
  private fit(topic: Value): true | undefined {
    const family = familyOf(topic);
    if (isAverage(topic) || !isComputable(topic)) return undefined;
    const fitted = <V extends Value | number>(value: V) =>
      typeof value === 'object' && familyOf(value) === family && !value.inputs.length
        ? { ...value, inputs: topic.inputs }
        : value;
    this.words.inputs.set(family, topic.inputs);
    this.gauge &&= fitted(this.gauge);
    for (const rule of this.rules)
      Object.assign(rule, { left: fitted(rule.left), right: fitted(rule.right) });
    return true;
  }

  /** Candles, days and the number of strategies. */
  private setting(): boolean | undefined {
    const { words } = this;
    // "RSI below 30, length 10"
    const inputs = words.next.startsWith('(') ? undefined : words.take('inputs')?.numbers;
    const topic = inputs && lastOf(words, (one) => one.alias !== PRICE.alias);
    if (inputs) return topic && this.fit({ ...topic, inputs });
    const token = words.take('days', 'timeframe', 'count', 'rate');
    if (!token) return undefined;
    const said = token.text.toLowerCase();
    const [number] = token.numbers;
    const days = (number ?? 1) * DAYS[/(day|week|month|year)s?$/.exec(said)?.[1] ?? 'day']!;
    const sign = signOf(token);
    if (token.kind === 'count') this.count ??= number ?? COUNTS.indexOf(said) + 1;
    else if (token.kind === 'days' && days >= 7) this.days = Math.min(365, days);
    else if (token.kind === 'days' || !sign) return undefined;
    else this.timed.push({ sign, clause: this.clause });
    return true;
  }

  /** What no rule was made of: a name, or what can't be compared as it is written. */
  private naming(): boolean | undefined {
    const { words } = this;
    const isTouched = words.isAfter('at', 'word'); // "touches the 50 EMA", from above or from below
    // Of "the 20 and 50 EMA" the first number is a length.
    const amount = words.isThen('joint_and')
      ? undefined
      : words.take('percent', 'number', 'thing', 'multiple');
    const isAmount = amount !== undefined;
    if (isAmount && words.isParted) return undefined; // "put in 100 dollars whenever …"
    const start = words.at;
    const named = readValue(words);
    if (!named && !isAmount) return undefined;
    // "2x ATR profit", "1.5 times its average volume"
    if (isAmount && named && amount.kind === 'multiple') return false;
    const isPart = words.isNext('word') && (isAmount || named?.inputs.length === 1); // "the 50 EMA bounce"
    if (named && (isTouched || isPart) && isAverage(named)) return false;
    const name = named ? words.since(start) : '';
    const end = words.at;
    while (words.take('word', 'timeframe'));
    // "2% below the band", "the slope of the EMA is positive"
    if (words.take('between')) return false;
    if (
      words.isNext('way', 'extreme', 'off', 'multiple') || // "15% off its 30 day high", "volume is 3x the normal"
      ((isAmount || (named && isGauge(named))) && words.isNext('at')) ||
      (words.take('cross') && !words.isOver && !words.isNext('phrase'))
    )
      return false;
    if (!named || GENERAL.test(name)) return undefined;
    words.at = end;
    if (isGauge(named)) this.gauge = named;
    // Its usual rules don't go with those that were written.
    const value = { ...named, said: name, isCrossing: !!words.take('cross') };
    if (!this.rules.some((rule) => rule.side === 'buy' && isOf(rule, value))) this.named.push(value);
    else if (value.inputs.length) this.fit(named);
    return true;
  }
}

/** Averages of days are made of daily candles, and "down 5% in a day" can be seen each hour. */
function candlesFor(unit: number, change?: Value): string {
  const span = (change?.inputs[0] ?? 0) * unit;
  const usual = unit > 7 * DAY ? DAY : unit;
  const time = !change ? usual : span < 7 * DAY ? Math.max(5 * MINUTE, span / 24) : DAY;
  return SIGNS.findLast((sign) => TIMEFRAMES[sign]! <= time)!;
}

/** "4h", "two hours", "hourly" */
function signOf({ kind, text, numbers: [number] }: Word): string | undefined {
  const said = text.toLowerCase();
  const spelled = COUNTS.findIndex((word) => said.startsWith(word));
  const unit = /[mhdw]/.exec(said.slice(COUNTS[spelled]?.length))?.[0];
  return kind === 'rate' ? RATES[said] : `${number ?? spelled + 1}${unit}`;
}

/** Whether the first one is above the upper line of a channel, and the second one about its middle. */
const isAboveUpper = ({ condition, right }: Comparison, { right: middle }: Comparison) =>
  typeof right === 'object' &&
  typeof middle === 'object' &&
  /upper/.test(right.alias) &&
  /^bbands$|middle/.test(middle.alias) &&
  /^>|above/.test(condition);

/** Whether a rule tells how an indicator is to be used; "an EMA cross above the 200 EMA" is about two things. */
const isOf = ({ left, right }: Comparison, value: Value & { isCrossing: boolean }) =>
  left.alias === value.alias ||
  (typeof right === 'object' && !value.isCrossing && familyOf(right) === familyOf(value));

/** "Golden cross", and "an uptrend": which averages are meant may be told elsewhere. */
const isCross = ({ isBare, left, right }: Comparison) =>
  isBare && (left.alias === 'sma_slow' || (typeof right === 'object' && right.alias === 'ema_trend'));

const isWithAverage = ({ right }: Comparison) => typeof right === 'object' && isAverage(right);

const sharesLine = (rule: Comparison, { left, right }: Comparison) =>
  [left, right].some((line) => isDeepStrictEqual(line, rule.right));

const says = (one: Rule, other: Rule) =>
  one.side === other.side &&
  one.condition === other.condition &&
  isDeepStrictEqual([one.left, one.right], [other.left, other.right]);

/** "Oversold, so below 25" */
const isLooser = (rule: Comparison, one: Comparison) =>
  (rule.isGuessed || rule.left.alias === one.left.alias) &&
  typeof rule.right === 'number' &&
  typeof one.right === 'number' &&
  isLow(rule) === isLow(one);

const isLow = ({ condition }: Comparison) => /<|below/.test(condition);

/** Of a way out, where that was the way in. */
export const turned = (condition: Operator): Operator => {
  const isBelow = isLow({ condition } as Comparison);
  if (condition.startsWith('crossed')) return isBelow ? 'crossed_above' : 'crossed_below';
  return isBelow ? '>' : '<';
};

/** Whether two levels of an indicator, one to be above and one to be below, leave room between them. */
const overlaps = (one: Comparison, other: Comparison) =>
  one.left.alias === other.left.alias &&
  typeof one.right === 'number' &&
  typeof other.right === 'number' &&
  isLow(one) !== isLow(other) &&
  !excludes(one, other);

/** "Wait for the RSI to fall below 25, then buy as it crosses 30" */
const reachesPast = ({ right }: Comparison, rule: Comparison) =>
  typeof right === 'number' &&
  typeof rule.right === 'number' &&
  (isLow(rule) ? right >= rule.right : right <= rule.right);

/** "RSI below 30, above 70" can't mean both at once, nor can "crosses above the EMA, crosses below it". */
function excludes(one: Comparison, other: Comparison): boolean {
  const isCrossing = ({ condition }: Comparison) => condition.startsWith('crossed');
  const isSame = (left: Value, right: Value) =>
    left.alias === right.alias &&
    (!left.inputs.length || !right.inputs.length || isDeepStrictEqual(left.inputs, right.inputs));
  if (!isSame(one.left, other.left) || isLow(one) === isLow(other)) return false;
  if (isCrossing(other))
    return isCrossing(one) || (isLow(other) && isDeepStrictEqual(one.right, other.right));
  if (typeof one.right === 'object' && typeof other.right === 'object') {
    const [low, high] = isLow(one) ? [one.right, other.right] : [other.right, one.right];
    // Nothing is below a channel and above it.
    return (
      isSame(low, high) || (/lower/.test(low.alias) && low.alias.replace('lower', 'upper') === high.alias)
    );
  }
  return isLow(one) ? one.right <= other.right : other.right <= one.right;
}

/** By what people trade an indicator of which they name nothing but itself. */
export function usualRules(value: Value): Comparison[] {
  const both = (left: Value, buys: Operator, low: Value | number, sells: Operator, high = low) => [
    compare(left, buys, low, 'buy'),
    compare(left, sells, high, 'sell'),
  ];
  const extremes = EXTREMES[value.alias];
  const partner = partnerOf(value);
  if (extremes) return both(value, '<', extremes[0], '>', extremes[1]);
  if (partner) return both(value, 'crossed_above', partner, 'crossed_below');
  return isLine(value) && value.alias !== CLOUD ? both(PRICE, 'crossed_above', value, 'crossed_below') : [];
}

/** What nobody has read of a text, clause by clause, from its first word on that says something. */
export function leftIn(rest: string, saysNothing: (word: string) => boolean): string[] {
  return rest.split(/[;,:!?()•"“”\n]|\.(?!\d)|\b(?:and|or|but|with)\b/i).flatMap((clause) => {
    const words = clause.split(/\s+/).filter((word) => /[\p{L}\d%]/u.test(word));
    const first = words.findIndex((word) => !saysNothing(word.toLowerCase()));
    const left = ` ${words.slice(first).join(' ')}`;
    const said = left.replace(/(?: (?:an?|the|for|at|on|in|of|to|by|when|if|after|every))+$/i, '').trim();
    return first < 0 || !said ? [] : [said];
  });
}
