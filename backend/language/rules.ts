import type { Operator } from '../../src/records/strategy.ts';
import { INDICATORS, isInput } from '../world/indicators.ts';
import { TIMEFRAMES } from '../world/market.ts';
import {
  COUNTS,
  EXTREMES,
  PARTNERS,
  PHRASES,
  tokensIn,
  valueCalled,
  WAYS,
  type Kind,
  type Token,
} from './vocabulary.ts';

export type Side = 'buy' | 'sell';

/** The price, the volume or an indicator. */
export interface Value {
  alias: string;
  /** Its parameters in their usual order, as far as they are given. */
  inputs: readonly number[];
}

interface Comparison {
  left: Value;
  condition: Operator;
  right: Value | number;
  side?: Side;
}

export interface Rule extends Comparison {
  side: Side;
  /** How it goes with the one before it. A comma binds less than "or", and that less than "and". */
  joint: 'and' | 'or' | 'comma';
  /** Whether it tells only when not to trade. */
  isFilter: boolean;
  /** As it was written. */
  said: string;
}

export type Exit = 'stop' | 'target' | 'trailing';
export type Goal = 'winRate' | 'sharpeRatio' | 'profitFactor' | 'maxDrawdown';

/** What a text says of strategies. */
export interface Reading {
  rules: Rule[];
  /** In percent; a trailing stop without a distance is 0. */
  exits: Partial<Record<Exit, number>>;
  timeframes: string[];
  days?: number;
  count?: number;
  goals: Partial<Record<Goal, number>>;
  /** Indicators without a comparison. */
  named: (Value & { said: string })[];
  /** What is to be taken away. */
  removed: (Exit | Value)[];
  /** What isn't wanted, in its own words. */
  denied: string[];
  /** Rules that can't be made, in their own words. */
  unread: string[];
  /** The text without all that but the names; each gap is a semicolon. */
  rest: string;
}

const EXITS = ['trailing', 'target', 'stop'] as const;
const GOALS = ['winRate', 'sharpeRatio', 'profitFactor', 'maxDrawdown'] as const;
const SPOKEN = Object.keys(PHRASES) as (keyof typeof PHRASES)[];
const DIRECTIONS = Object.keys(WAYS) as (keyof typeof WAYS)[];
const OPPOSITE: Partial<Record<Operator, Operator>> = { '<': '>=', '>': '<=', '<=': '>', '>=': '<' };
const DAYS: Readonly<Record<string, number>> = { day: 1, week: 7, month: 30, year: 365 };
const RATES: Readonly<Record<string, string>> = { hourly: '1h', daily: '1d', weekly: '1w' };

const records = new Map(INDICATORS.map((indicator) => [indicator.alias, indicator]));
const plain = (alias: string): Value => ({ alias, inputs: [] });
const PRICE = plain('close');

/** Whether it moves with the price, so that both can be compared. */
export function isLine({ alias }: Value): boolean {
  const isBand = /(?:band|bands)$|^(?:sar|supertrend|max|min|ha_\w+|ichimoku\w+|chandelier\w+)$/.test(alias);
  return isBand || records.get(alias)?.['group'] === 'Moving averages';
}

const isAverage = (value: Value) => isLine(value) && records.get(value.alias)!.optInputs!.length === 1;
/** Whether a number says the same of it for all coins. */
const isGauge = (value: Value) =>
  records.has(value.alias) && !isLine(value) && !Object.values(PARTNERS).includes(value.alias);

/** With what a value is compared: "its average" is that of the volume where the volume is compared. */
function comparable(left: Value, right: Value): Value | undefined {
  const partner = PARTNERS[left.alias];
  if (
    (left === PRICE || left.alias === 'close' || isLine(left)) &&
    (right.alias === 'close' || isLine(right))
  )
    return right;
  const isItsAverage = /_(?:sma|ema)$/.test(partner ?? '') && /^[es]ma$/.test(right.alias);
  if (isItsAverage) return { alias: partner!, inputs: right.inputs };
  return partner === right.alias || PARTNERS[right.alias] === left.alias ? right : undefined;
}

/**
 * Reads a text from left to right, each rule whole or not at all. What nobody has read is left over, so that answers
 * can quote it.
 */
export function readRules(text: string): Reading {
  const tokens = tokensIn(text);
  const found: Reading = {
    rules: [],
    exits: {},
    timeframes: [],
    goals: {},
    named: [],
    removed: [],
    denied: [],
    unread: [],
    rest: '',
  };
  let at = 0;
  let side: Side | undefined;
  let joint: Rule['joint'] | undefined;
  /** What a number belongs to that stands alone: "sell above 70". */
  let gauge: Value | undefined;
  let last: Comparison | undefined;

  const peek = (...kinds: Kind[]) => at < tokens.length && kinds.includes(tokens[at]!.kind);
  const take = <K extends Kind>(...kinds: K[]) =>
    peek(...kinds) ? (tokens[at++] as Token & { kind: K }) : undefined;
  function whole<T>(parse: () => T | undefined): T | undefined {
    const start = at;
    const result = parse();
    if (result === undefined) at = start;
    return result;
  }

  const value = () =>
    whole((): Value | undefined => {
      const before = take('number', 'list');
      const second = before && whole(() => take('and') && take('number')); // "the 20 and 50 EMA"
      const name = take('value');
      if (!name) return undefined;
      const alias = valueCalled(name.text);
      const after = before ?? take('inputs') ?? whole(() => lengthOf(alias, take('number', 'count', 'list')));
      const inputs = [...(after?.numbers ?? []), ...(second?.numbers ?? [])];
      const known = records.get(alias)?.optInputs ?? [];
      const isValid = inputs.every((input, place) => isInput(known[place]?.name ?? 'timeperiod', input));
      const isTooMuch = inputs.length > (known.length ? known.length + 1 : 0);
      return isValid && !isTooMuch ? { alias, inputs } : undefined;
    });

  /** "RSI 14 below 30" tells a length, and "sell at RSI 75" a level. */
  function lengthOf(alias: string, number: Token | undefined): Token | undefined {
    const [first = 0, second = 0] = number?.numbers ?? [];
    const isShort = first > 0 && (first <= 14 || first === 21);
    const isBefore = peek('cross', 'at', 'between', 'number', 'list', 'above', 'below', 'atLeast', 'atMost');
    const isLength = isLine(plain(alias)) || (isShort && second < 50) || isBefore;
    return isLength && records.has(alias) ? number : undefined;
  }

  function comparisons(own: Side | undefined, isDenied: boolean): Comparison[] | undefined {
    const phrase = take(...SPOKEN);
    if (phrase) {
      const [left, condition, right] = PHRASES[phrase.kind];
      return [{ left: plain(left), condition, right: typeof right === 'number' ? right : plain(right) }];
    }
    let isAt = !!take('at');
    const named = value();
    const measured = [named ?? gauge].find((one) => one && isGauge(one));
    const isTurned = !!take('not');
    if (measured && take('between')) {
      const [low, high] = [take('number'), take('and') && take('number')];
      return low && high && [rule(measured, '<', high.numbers[0]!), rule(measured, '>', low.numbers[0]!)];
    }
    const extreme = take('oversold', 'overbought');
    if (extreme) {
      const left = measured && measured.alias in EXTREMES ? measured : plain('rsi');
      const [low, high] = EXTREMES[left.alias]!;
      const [condition, right] = extreme.kind === 'oversold' ? (['<', low] as const) : (['>', high] as const);
      return [rule(left, isTurned ? OPPOSITE[condition]! : condition, right)];
    }

    let isCrossing = false;
    let way: keyof typeof WAYS | undefined;
    for (let word; (word = take('cross', ...DIRECTIONS));)
      if (word.kind === 'cross') isCrossing = true;
      else way = word.kind;
    isAt = !!take('at') || isAt;
    const line = named && measured ? undefined : whole(() => [value()].find((one) => one && isLine(one)));
    const isSaid = named ?? way ?? own;
    const number =
      line || !measured || !isSaid
        ? undefined
        : take('number', 'list', ...(way ? (['percent'] as const) : []));
    const other = line ?? (number ? undefined : value());
    way ??= take('up', 'down')?.kind; // "crosses 30 from below", "30 or lower"
    if (!number && !other && !way && !(isCrossing && !named))
      return named && !isDenied ? alone(named, isAt && (own ?? side ?? 'buy')) : undefined;

    // "Supertrend turns up" is about the price.
    if (named && isLine(named) && !isAverage(named) && !other && way)
      return [rule(PRICE, isCrossing ? crossing(WAYS[way]) : WAYS[way], named)];
    const left = number ? measured! : (named ?? (other ? PRICE : last?.left));
    if (!left) return undefined;
    if (number?.kind === 'list')
      return way || isCrossing
        ? undefined
        : [
            { ...rule(left, '<', number.numbers[0]!), side: 'buy' },
            { ...rule(left, '>', number.numbers[1]!), side: 'sell' },
          ];
    const partner = PARTNERS[left.alias];
    const right =
      number?.numbers[0] ??
      (other
        ? comparable(left, other)
        : named
          ? partner && { alias: partner, inputs: left.inputs }
          : last?.right);
    if (right === undefined || right === '') return undefined;
    const middle = (EXTREMES[left.alias] ?? [0, 0]).reduce((sum, one) => sum + one / 2, 0);
    const isLow =
      isCrossing || right === middle || typeof right !== 'number' ? own === 'sell' : right < middle;
    const condition = way ? WAYS[way] : isLow ? '<' : '>';
    if (isCrossing) return isTurned ? undefined : [rule(left, crossing(condition), right)];
    const lengths =
      typeof right === 'object' && isAverage(right) && right.inputs.length > 1 ? right.inputs : [];
    const others = lengths.map((length) => ({ ...(right as Value), inputs: [length] }));
    return (others.length ? others : [right]).map((one) =>
      rule(left, isTurned ? OPPOSITE[condition]! : condition, one),
    );
  }

  /** Of a line by itself: "sell at the upper band", "with the 200 EMA", "EMA 9/21". */
  function alone(line: Value, touching: Side | false): Comparison[] | undefined {
    if (!isLine(line)) return undefined;
    if (touching) {
      const isLow = /lower/.test(line.alias) || (touching === 'buy' && !/upper/.test(line.alias));
      return [rule(PRICE, isLow ? '<' : '>', line)];
    }
    if (!isAverage(line) || !line.inputs.length) return undefined;
    const next = whole(() => {
      const other = take('and', 'comma') && (value() ?? take('number'));
      return other && 'numbers' in other
        ? other.numbers
        : other?.alias === line.alias
          ? other.inputs
          : undefined;
    });
    const lengths = [...line.inputs, ...(next ?? [])].sort((a, b) => a - b);
    if (lengths.length > 2) return undefined;
    take('cross');
    const [fast, slow] = lengths.map((length) => ({ alias: line.alias, inputs: [length] }));
    return slow
      ? [
          { ...rule(fast!, 'crossed_above', slow), side: 'buy' },
          { ...rule(fast!, 'crossed_below', slow), side: 'sell' },
        ]
      : [rule(PRICE, '>', fast!)];
  }

  const rule = (left: Value, condition: Operator, right: Value | number): Comparison => ({
    left,
    condition,
    right,
  });
  const crossing = (condition: Operator) => (condition.startsWith('>') ? 'crossed_above' : 'crossed_below');

  function trading(): true | undefined {
    return whole(() => {
      const start = at;
      const isDenied = !!take('not');
      const own = take('buy', 'sell')?.kind;
      const isSpoken = peek(...SPOKEN);
      const compared = comparisons(own, isDenied);
      if (!compared || (isDenied && !compared.every(({ condition }) => OPPOSITE[condition])))
        return undefined;
      // "RSI below 30: buy"
      const after = whole(() => {
        if (!own) take('comma');
        const verb = take('buy', 'sell')?.kind;
        return at === tokens.length || peek('and', 'or', 'comma') ? verb : undefined;
      });
      const before = found.rules.at(-1);
      // "RSI < 30 buy RSI > 70 sell"
      if (own && after && before) before.side = own;
      const said = text.slice(tokens[start]!.from, tokens[at - 1]!.to);
      const isOnly = /\bonly\b/i.test(text.slice(tokens[Math.max(0, start - 1)]!.from, tokens[at - 1]!.to));
      for (const one of compared) {
        const condition = isDenied ? OPPOSITE[one.condition]! : one.condition;
        const isFilter = isDenied || isSpoken || one.left.alias === 'volume';
        const isAgain =
          own && own === side && !isFilter && !isOnly && found.rules.some((rule) => rule.side === own);
        const usual = one.side ?? after ?? own ?? side ?? 'buy';
        // "Drops below 30 and then crosses back above 30" is the crossing alone.
        const isBefore = (rule: Rule) =>
          rule.side === usual &&
          rule.left.alias === one.left.alias &&
          rule.right === one.right &&
          /^[<>]/.test(rule.condition);
        if (typeof one.right === 'number' && condition.startsWith('crossed'))
          found.rules = found.rules.filter((rule) => !isBefore(rule));
        found.rules.push({
          ...one,
          condition,
          // "RSI below 30, above 70" can't mean both at once.
          side: !own && !after && excludes({ ...one, side: usual }) ? 'sell' : usual,
          joint: isAgain ? 'or' : isFilter ? 'comma' : (joint ?? 'comma'),
          isFilter,
          said,
        });
        joint = 'and';
        last = one;
        if (isGauge(one.left)) gauge = one.left;
      }
      joint = undefined;
      if (!compared[0]!.side) side = found.rules.at(-1)!.side;
      found.named = found.named.filter(({ alias }) => !compared.some(({ left }) => left.alias === alias));
      return true;
    });
  }

  function excludes({ left, condition, right, side: own }: Comparison): boolean {
    return found.rules.some(
      (one) =>
        joint !== 'or' &&
        one.side === own &&
        one.left.alias === left.alias &&
        typeof right === 'number' &&
        ((one.condition === '<' && condition === '>' && Number(one.right) <= right) ||
          (one.condition === '>' && condition === '<' && Number(one.right) >= right)),
    );
  }

  /** "A 2% stop", "take profit at 6%"; one "per day" is another thing, and stays unread. */
  function exit(): boolean | undefined {
    return whole(() => {
      const isRated = !!take('rate');
      take('sell');
      take('at', 'raise');
      const before = take('percent');
      const kind = take(...EXITS)?.kind;
      if (!kind) return undefined;
      take('at');
      if (take('from')) take('percent');
      const isAlone = (place: number) => {
        const next = tokens[place]?.kind;
        return !next || ['comma', 'and', 'timeframe', 'days', ...EXITS].includes(next);
      };
      const after = before ? undefined : (take('percent') ?? (isAlone(at + 1) ? take('number') : undefined));
      const percent = (before ?? after)?.numbers[0] ?? (kind === 'trailing' ? 0 : -1);
      if (isRated || take('rate')) return false;
      if (percent < 0 || percent >= (kind === 'target' ? 1000 : 100) || kind in found.exits) return undefined;
      if (!percent && (before ?? after)) return undefined;
      found.exits[kind] = percent;
      return true;
    });
  }

  function goal(): true | undefined {
    return whole(() => {
      take(...DIRECTIONS);
      const before = take('percent', 'number');
      const kind = take(...GOALS)?.kind;
      take('at');
      take(...DIRECTIONS);
      const wanted = (before ?? take('percent', 'number'))?.numbers[0];
      if (!kind || !wanted) return undefined;
      found.goals[kind] = wanted;
      return true;
    });
  }

  function removal(): true | undefined {
    return whole(() => {
      const isFirst = take('remove');
      const thing = take(...EXITS, ...SPOKEN)?.kind ?? value();
      if (!thing || !(take('remove') ?? isFirst)) return undefined;
      const phrase = typeof thing === 'string' && thing in PHRASES && PHRASES[thing as keyof typeof PHRASES];
      found.removed.push(phrase ? plain(phrase[2] === 20 ? phrase[0] : phrase[2]) : (thing as Exit | Value));
      return true;
    });
  }

  /** "Without RSI or MACD", "no trades on weekends" */
  function denial(): true | undefined {
    const start = at;
    if (!take('not')) return undefined;
    if (value()) {
      while (whole(() => (take('or', 'and') ?? (isListed() ? take('comma') : undefined)) && value()));
    } else while (at < tokens.length && !peek('comma', 'timeframe', 'days', 'count')) at++;
    found.denied.push(text.slice(tokens[start]!.from, tokens[at - 1]!.to));
    return true;
  }

  /** Whether an "or" is still to come in a list of names. */
  function isListed(): boolean {
    const end = tokens.findIndex(({ kind }, place) => place > at && kind !== 'value' && kind !== 'comma');
    return end > 0 && ['or', 'and'].includes(tokens[end]!.kind);
  }

  function setting(): true | undefined {
    const token = take('days', 'timeframe', 'count', 'rate');
    if (!token) return undefined;
    const said = token.text.toLowerCase();
    if (token.kind === 'days') {
      const [, unit = ''] = /(day|week|month|year)s?$/.exec(said)!;
      const days = (token.numbers[0] ?? 1) * DAYS[unit]!;
      if (days < 7) return undefined;
      found.days = Math.min(365, days);
    } else if (token.kind === 'count') found.count ??= token.numbers[0] ?? COUNTS.indexOf(said) + 1;
    else {
      const sign = RATES[said] ?? `${token.numbers[0]}${/[mhdw]/.exec(said)?.[0]}`;
      if (!Object.hasOwn(TIMEFRAMES, sign)) return undefined;
      if (!found.timeframes.includes(sign)) found.timeframes.push(sign);
    }
    return true;
  }

  let end = 0;
  const leave = (start: number) => {
    const { from } = tokens[start]!;
    found.unread.push(text.slice(from, tokens[at - 1]!.to));
    found.rest += `${text.slice(end, from)};`;
    end = tokens[at - 1]!.to;
  };
  while (at < tokens.length) {
    const start = at;
    const isRead = goal() ?? removal() ?? exit() ?? trading() ?? denial() ?? setting();
    if (isRead) {
      found.rest += `${text.slice(end, tokens[start]!.from)};`;
      end = tokens[at - 1]!.to;
    } else if (isRead === false) leave(start);
    else {
      at = start;
      const named = value();
      const isCompared = named && whole(() => (take('not'), take('cross', ...DIRECTIONS)));
      while (isCompared && take('cross', 'at', ...DIRECTIONS));
      // "The RSI crosses its average" can't be compared.
      if (isCompared && (value() ?? take('number', 'percent'))) leave(start);
      else if (named) {
        found.named.push({ ...named, said: text.slice(tokens[start]!.from, tokens[at - 1]!.to) });
        gauge = isGauge(named) ? named : gauge;
        const name = tokens.slice(start, at).find(({ kind }) => kind === 'value')!;
        if (at - start === 1) continue;
        found.rest += `${text.slice(end, tokens[start]!.from)}${name.text};`;
        end = tokens[at - 1]!.to;
      } else {
        const { kind } = tokens[at++]!;
        if (kind === 'buy' || kind === 'sell') side = kind;
        const isJoint = kind === 'and' || kind === 'or' || kind === 'comma';
        if (isJoint && (!joint || joint === 'and' || kind === 'or')) joint = kind;
      }
    }
  }
  found.rest += text.slice(end);
  return found;
}

/** What nobody has read of a text, clause by clause, from its first word on that says something. */
export function leftIn(rest: string, saysNothing: (word: string) => boolean): string[] {
  return rest.split(/[;,:!?()"“”\n]|\.(?!\d)|\b(?:and|or|but|with)\b/i).flatMap((clause) => {
    const words = clause.split(/\s+/).filter((word) => /[\p{L}\d%]/u.test(word));
    const first = words.findIndex((word) => !saysNothing(word.toLowerCase()));
    const said = words.slice(first).join(' ');
    return first < 0 ? [] : [said.replace(/(?: (?:an?|the|for|at|on|in|of|to|by|when|if))+$/i, '')];
  });
}
