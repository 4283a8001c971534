import type { Operator } from '../../src/records/strategy.ts';
import { INDICATORS, isInput } from '../world/indicators.ts';
import {
  CHANNELS,
  COUNTS,
  EXTREMES,
  PARTNERS,
  PHRASES,
  tokensIn,
  valueCalled,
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
  /** In percent; false for none at all. A trailing stop without a distance is 0. */
  exits: Partial<Record<Exit, number | false>>;
  timeframes: string[];
  days?: number;
  count?: number;
  goals: Partial<Record<Goal, number>>;
  /** Indicators without a comparison. */
  named: (Value & { said: string })[];
  /** Indicators that aren't wanted. */
  unwanted: Value[];
  /** What else isn't wanted, and rules that can't be made, in their own words. */
  denied: string[];
  unread: string[];
  /** The text without all that; each gap is a semicolon. */
  rest: string;
}

const WAYS: Readonly<Record<string, Operator>> = {
  above: '>', up: '>', below: '<', down: '<', atLeast: '>=', atMost: '<=',
}; // prettier-ignore
const OPPOSITE: Partial<Record<Operator, Operator>> = { '<': '>=', '>': '<=', '<=': '>', '>=': '<' };
const DAYS: Readonly<Record<string, number>> = { day: 1, week: 7, month: 30, year: 365 };
const RATES: Readonly<Record<string, string>> = { hourly: '1h', daily: '1d', weekly: '1w' };

/** What says little without a comparison. */
const GENERAL = /^(?:price|close|open|volume|average|high|low|signal|signal line|band|momentum|atr)s?$/i;

const records = new Map(INDICATORS.map((indicator) => [indicator.alias, indicator]));
const plain = (alias: string): Value => ({ alias, inputs: [] });
const PRICE = plain('close');

const isAverage = ({ alias }: Value) =>
  records.get(alias)?.['group'] === 'Moving averages' && records.get(alias)!.optInputs!.length === 1;
/** Whether it moves with the price, so that both can be compared. */
export function isLine(value: Value): boolean {
  const { alias } = value;
  const isOfPrice = /band$|^(?:bbands|close|open|sar|supertrend|max|min|ha_\w+|ichimoku\w+|chandelier\w+)$/;
  return (
    CHANNELS.includes(alias) || isOfPrice.test(alias) || records.get(alias)?.['group'] === 'Moving averages'
  );
}
/** Whether a number says the same of it for all coins. */
const isGauge = (value: Value) =>
  records.has(value.alias) && !isLine(value) && !Object.values(PARTNERS).includes(value.alias);

const compare = (left: Value, condition: Operator, right: Value | number, side?: Side): Comparison => ({
  left, condition, right, ...(side && { side }),
}); // prettier-ignore
const crossing = (condition: Operator) => (condition.startsWith('>') ? 'crossed_above' : 'crossed_below');
const partnerOf = ({ alias, inputs }: Value): Value | undefined =>
  PARTNERS[alias] === undefined ? undefined : { alias: PARTNERS[alias]!, inputs };

/** With what a value is compared: "its average" is that of the volume where the volume is compared. */
function comparable(left: Value, right: Value): Value | undefined {
  if (isLine(left) && isLine(right)) return right;
  const partner = partnerOf(left);
  if (partner && /_[es]ma$/.test(partner.alias) && isAverage(right))
    return { ...partner, inputs: right.inputs };
  return partner?.alias === right.alias || PARTNERS[right.alias] === left.alias ? right : undefined;
}

/** By what people trade an indicator of which they name nothing but itself. */
export function usualRules(value: Value): (Comparison & { side: Side })[] {
  const both = (left: Value, buys: Operator, low: Value | number, sells: Operator, high = low) => [
    { left, condition: buys, right: low, side: 'buy' as const },
    { left, condition: sells, right: high, side: 'sell' as const },
  ];
  const extremes = EXTREMES[value.alias];
  const partner = partnerOf(value);
  if (extremes) return both(value, '<', extremes[0], '>', extremes[1]);
  if (partner) return both(value, 'crossed_above', partner, 'crossed_below');
  return records.has(value.alias) && isLine(value)
    ? both(PRICE, 'crossed_above', value, 'crossed_below')
    : [];
}

/**
 * Reads a text from left to right, each rule whole or not at all. What nobody has read is left over, so that answers
 * can quote it. Numbers that stand alone belong to what the text is about.
 */
export function readRules(text: string, about?: Value): Reading {
  const tokens = tokensIn(text);
  const found: Reading = {
    rules: [], exits: {}, timeframes: [], goals: {}, named: [], unwanted: [], denied: [], unread: [], rest: '',
  }; // prettier-ignore
  let at = 0;
  let side: Side | undefined;
  let joint: Rule['joint'] | undefined;
  /** What a number belongs to that stands alone: "sell above 70". */
  let gauge = about;
  let last: (Comparison & { end: number }) | undefined;
  /** How many rules there were at the last candle length. */
  let timed = 0;

  const isNext = (...kinds: Kind[]) => at < tokens.length && kinds.includes(tokens[at]!.kind);
  const isOver = () =>
    at === tokens.length ||
    isNext('joint', 'side', 'exit', 'percent', 'timeframe', 'days', 'rate', 'count', 'remove');
  const take = (...kinds: Kind[]) => (isNext(...kinds) ? tokens[at++] : undefined);
  const takeOne = (kind: Kind, ...is: string[]) =>
    isNext(kind) && is.includes(tokens[at]!.is) ? tokens[at++] : undefined;
  function whole<T>(parse: () => T | undefined): T | undefined {
    const start = at;
    const result = parse();
    if (result === undefined) at = start;
    return result;
  }
  const said = (start: number) => text.slice(tokens[start]!.from, tokens[at - 1]!.to);

  function value(): Value | undefined {
    return whole(() => {
      const before = take('number', 'list');
      const second = before && whole(() => takeOne('joint', 'and') && take('number')); // "the 20 and 50 EMA"
      const name = take('value');
      if (!name) return undefined;
      const alias = valueCalled(name.text);
      const after = before ?? take('inputs') ?? whole(() => lengthOf(alias, take('number', 'count', 'list')));
      const first = after?.text.includes(',')
        ? after.text.match(/[\d.]+/g)!.map(Number)
        : (after?.numbers ?? []);
      const inputs = [...first, ...(second?.numbers ?? [])];
      const known = records.get(CHANNELS.includes(alias) ? `${alias}_upperband` : alias)?.optInputs ?? [];
      const isValid = inputs.every((input, place) => isInput(known[place]?.name ?? 'timeperiod', input));
      return isValid && inputs.length <= (known.length && known.length + 1) ? { alias, inputs } : undefined;
    });
  }

  /** "RSI 14 below 30" tells a length, and "sell at RSI 75" a level. */
  function lengthOf(alias: string, number: Token | undefined): Token | undefined {
    const [first = 0, second = 0] = number?.numbers ?? [];
    const isShort = first > 0 && (first <= 14 || first === 21) && second < 50;
    const isBefore =
      isNext('cross', 'at', 'between') || (isNext('way') && !['up', 'down'].includes(tokens[at]!.is));
    return isLine(plain(alias)) || isShort || isBefore ? number : undefined;
  }

  function comparisons(own: Side | undefined, isDenied: boolean): Comparison[] | undefined {
    const phrase = take('phrase');
    if (phrase) {
      const [left, condition, right] = PHRASES[phrase.is]!;
      const isExit = condition === 'crossed_below';
      return [
        compare(
          plain(left),
          condition,
          typeof right === 'string' ? plain(right) : right,
          isExit ? 'sell' : undefined,
        ),
      ];
    }
    let isAt = !!take('at');
    let way = takeOne('way', 'up', 'down')?.is; // "a bullish MACD crossover"
    // "Price > EMA 50 > EMA 200"
    const chained =
      last?.end === at && typeof last.right === 'object' && isLine(last.right) && isNext('way')
        ? last.right
        : undefined;
    const named = value() ?? (own ? undefined : chained);
    const measured = [named ?? gauge].find((one) => one && isGauge(one));
    const isTurned = !!take('not');
    if (measured && take('between')) {
      const [low, high] = [take('number'), takeOne('joint', 'and') && take('number')];
      return (
        low && high && [compare(measured, '<', high.numbers[0]!), compare(measured, '>', low.numbers[0]!)]
      );
    }

    let isCrossing = false;
    for (let next; (next = take('cross') ?? takeOne('way', ...sameAs(way)));)
      if (next.kind === 'cross') isCrossing = true;
      else way = next.is;
    const made = (left: Value, condition: Operator, right: Value | number) => {
      if (isTurned && isCrossing) return undefined;
      const turned = isTurned ? OPPOSITE[condition]! : condition;
      return [compare(left, isCrossing ? crossing(turned) : turned, channelled(right, turned))];
    };
    const extreme = take('extreme');
    if (extreme) {
      const isLow = ['low', 'negative'].includes(extreme.is);
      const isFar = ['low', 'high'].includes(extreme.is);
      const left = isFar ? [named ?? gauge ?? plain('rsi')].find(({ alias }) => alias in EXTREMES) : measured;
      return left && made(left, isLow ? '<' : '>', isFar ? EXTREMES[left.alias]![isLow ? 0 : 1] : 0);
    }

    isAt = !!take('at') || isAt;
    const line = named && measured ? undefined : whole(() => [value()].find((one) => one && isLine(one)));
    const number =
      !line && measured && (named ?? way ?? own)
        ? (take('number', 'list') ?? (way && take('percent')))
        : undefined;
    const second = named && isAverage(named) && named.inputs.length ? take('number') : undefined; // "EMA 9 above 21"
    const other = line ?? (number ? undefined : second ? { ...named!, inputs: second.numbers } : value());
    way ??= takeOne('way', 'up', 'down')?.is; // "crosses 30 from below", "30 or lower"
    if (number) {
      const [first = 0, second = named && !way && take('number')?.numbers[0]] = number.numbers;
      if (second) return [compare(measured!, '<', first, 'buy'), compare(measured!, '>', second, 'sell')]; // "RSI 30/70"
      const [low, high] = EXTREMES[measured!.alias] ?? [0, 0];
      if (!way && !isCrossing && !isOver()) return undefined; // "drops 10 points"
      const isLow = isCrossing || 2 * first === low + high ? own === 'sell' : 2 * first < low + high;
      return made(measured!, way ? WAYS[way]! : isLow ? '<' : '>', first);
    }
    if (other) {
      const left = named ?? PRICE;
      const right = comparable(left, other);
      if (!right) return undefined;
      if (!way && !isCrossing) return isAt ? touching(right, own) : undefined;
      const condition = way ? WAYS[way]! : own === 'sell' ? '<' : '>';
      const lengths =
        isAverage(right) && right.inputs.length > 1 ? right.inputs.map((one) => [one]) : [right.inputs];
      return lengths.flatMap((inputs) => made(left, condition, { ...right, inputs }) ?? []);
    }
    if (isCrossing && named && CHANNELS.includes(named.alias)) way ??= own === 'sell' ? 'down' : 'up'; // "Keltner breakout"
    if (!way && (named || !isCrossing || !own))
      return named && !isDenied ? alone(named, isAt, own) : undefined;
    if (way && !isOver() && !(isCrossing && isNext('way'))) return undefined;
    // "MACD crosses up", "Supertrend turns green", "sell when it is below"
    if (named && isLine(named) && !isAverage(named)) return made(PRICE, WAYS[way!]!, named);
    const [left, right] = named ? [named, partnerOf(named)] : [last?.left, last?.right];
    if (!left || right === undefined) return undefined;
    return made(left, way ? WAYS[way]! : last!.condition.includes('above') ? '<' : '>', right);
  }

  /** "Crosses up over" says one thing, and "crosses up under 20" two. */
  const sameAs = (way: string | undefined) =>
    Object.keys(WAYS).filter((other) => !way || WAYS[other]![0] === WAYS[way]![0]);

  /** "Above the Keltner channel" is above its upper line. */
  function channelled(right: Value | number, condition: Operator): Value | number {
    if (typeof right === 'number' || !CHANNELS.includes(right.alias)) return right;
    return { ...right, alias: `${right.alias}_${condition.startsWith('<') ? 'lower' : 'upper'}band` };
  }

  function touching(line: Value, own: Side = side ?? 'buy'): Comparison[] {
    const isLow = /lower/.test(line.alias) || (own === 'buy' && !/upper/.test(line.alias));
    return [compare(PRICE, isLow ? '<' : '>', channelled(line, isLow ? '<' : '>'))];
  }

  /** Of a line by itself: "sell at the upper band", "with the 200 EMA", "EMA 9/21", "a 20 day high". */
  function alone(line: Value, isAt: boolean, own: Side | undefined): Comparison[] | undefined {
    if (!isLine(line) || line.alias === PRICE.alias) return undefined;
    if (isAt) return touching(line, own);
    if (!isAverage(line))
      return line.inputs.length === 1 && /^dc_/.test(line.alias) ? touching(line) : undefined;
    if (!line.inputs.length || isNext('word')) return undefined;
    const next = whole(() => {
      take('joint');
      const other = value() ?? take('number');
      return (
        other && ('numbers' in other ? other.numbers : other.alias === line.alias ? other.inputs : undefined)
      );
    });
    const [fast, slow, ...more] = [...line.inputs, ...(next ?? [])]
      .sort((a, b) => a - b)
      .map((length) => ({ alias: line.alias, inputs: [length] }));
    take('cross');
    if (more.length) return undefined;
    return slow
      ? [compare(fast!, 'crossed_above', slow, 'buy'), compare(fast!, 'crossed_below', slow, 'sell')]
      : [compare(PRICE, '>', fast!)];
  }

  function trading(): boolean | undefined {
    return whole(() => {
      const start = at;
      if (take('short')) return comparisons(undefined, false) && false;
      const isDenied = !!take('not');
      const own = take('side')?.is as Side | undefined;
      const isSpoken = isNext('phrase');
      if (isDenied && isSpoken && /(?:filter|rule)s?$/i.test(tokens[at]!.text)) return undefined;
      const compared = comparisons(own, isDenied);
      if (!compared?.length || (isDenied && !compared.every(({ condition }) => OPPOSITE[condition])))
        return undefined;
      // "RSI below 30: buy"
      const after = whole(() => {
        if (!own) takeOne('joint', 'comma');
        const verb = take('side')?.is as Side | undefined;
        return isOver() && !(verb === 'sell' && isNext('percent', 'exit')) ? verb : undefined;
      });
      if (own && after && found.rules.length) found.rules.at(-1)!.side = own; // "RSI < 30 buy RSI > 70 sell"
      if (isNext('thing', 'number') || (isNext('percent') && tokens[at + 1]?.kind !== 'exit')) return false;
      const isOnly = /\bonly\b/i.test(text.slice(tokens[start - 1]?.to ?? 0, tokens[at - 1]!.to));
      for (const one of compared) {
        const isCrossing = one.condition.startsWith('crossed');
        const isFilter = isDenied || (isSpoken && !isCrossing) || one.left.alias === 'volume';
        const usual = one.side ?? after ?? own ?? side ?? 'buy';
        const before = found.rules.filter((rule) => rule.side === usual);
        const levels = before.filter(
          ({ left, right }) =>
            left.alias === one.left.alias && typeof right === 'number' && typeof one.right === 'number',
        );
        // "Drops below 30 and then crosses back above 30" is the crossing alone.
        const isPassed = (rule: Rule) => isCrossing && levels.includes(rule) && rule.right === one.right;
        found.rules = found.rules.filter((rule) => !isPassed(rule));
        // "RSI below 30, above 70" can't mean both at once.
        const isOther = levels.some(
          ({ condition, right }) =>
            condition === '<' && one.condition === '>' && Number(right) <= Number(one.right),
        );
        const isAgain = own === side && !!own && !isFilter && !isOnly && before.length > 0;
        found.rules.push({
          ...one,
          condition: isDenied ? OPPOSITE[one.condition]! : one.condition,
          side: isOther && !own && !after && joint !== 'or' ? 'sell' : usual,
          joint: isAgain ? 'or' : isFilter ? 'comma' : (joint ?? 'comma'),
          isFilter,
          said: said(start),
        });
        joint = 'and';
        last = { ...one, end: at };
        if (isGauge(one.left)) gauge = one.left;
      }
      joint = undefined;
      if (!compared[0]!.side) side = found.rules.at(-1)!.side;
      if (!found.rules.at(-1)!.isFilter)
        found.named = found.named.filter(({ alias }) => !compared.some(({ left }) => left.alias === alias));
      return true;
    });
  }

  /** "A 2% stop", "take profit at 6%"; one "per day" or of "2 ATR" is another thing, and stays unread. */
  function exit(): boolean | undefined {
    return whole(() => {
      const start = at;
      const isRated = !!take('rate');
      const isNone = !!take('not', 'remove');
      const isSale = takeOne('side', 'sell') && take('at');
      take('at', 'raise');
      const before = take('percent');
      const kind = (take('exit')?.is ??
        (isSale && before && (before.text.startsWith('-') ? 'stop' : 'target'))) as Exit | undefined;
      if (!kind) return undefined;
      if (isNone || take('remove', 'off')) {
        found.exits[kind] = false;
        return kind !== 'stop' && isOver() ? true : undefined;
      }
      const isAt = take('at', 'way');
      if (take('from')) take('percent');
      const line = isAt && kind !== 'trailing' && whole(() => [value()].find((one) => one && isLine(one)));
      if (line) return sellsAt(line, kind === 'stop' ? '<' : '>', start);
      const number = before ? undefined : take('number'); // "TP1 3%"
      const after = before ? undefined : (take('percent') ?? number);
      if (isRated || take('rate') || (after?.kind === 'number' && take('value'))) return false;
      take('entry'); // "2% below entry"
      if (isNext('way', 'thing')) return false;
      const percent = Math.abs((before ?? after)?.numbers[0] ?? (kind === 'trailing' ? 0 : NaN));
      const isValid = percent < (kind === 'target' ? 1000 : 100) && (percent > 0 || !(before ?? after));
      if (!isValid || kind in found.exits || (after?.kind === 'number' && !isOver())) return undefined;
      found.exits[kind] = percent;
      return true;
    });
  }

  /** "Stop below the lower band", "take profit at the upper one" */
  function sellsAt(line: Value, condition: Operator, start: number): true {
    const one = { ...compare(PRICE, condition, channelled(line, condition)), side: 'sell' as const };
    found.rules.push({ ...one, joint: 'or', isFilter: false, said: said(start) });
    return true;
  }

  function goal(): true | undefined {
    return whole(() => {
      take('way');
      const before = take('percent', 'number');
      const kind = take('goal')?.is as Goal | undefined;
      take('at');
      take('way');
      const wanted = (before ?? take('percent', 'number'))?.numbers[0];
      if (!kind || !wanted) return undefined;
      found.goals[kind] = wanted;
      return true;
    });
  }

  /** "Without RSI or MACD", "remove the volume filter", "turn the EMA off", "no trades on weekends" */
  function denial(): true | undefined {
    return whole(() => {
      const start = at;
      const verb = take('not', 'remove');
      // Of "RSI, MACD or volume" all are meant, and of "RSI, MACD" the first.
      const isListed = () =>
        tokens.slice(at).find(({ kind, is }) => kind !== 'value' && is !== 'comma')?.kind === 'joint';
      const phrase = take('phrase');
      const [left = '', , right] = (phrase && PHRASES[phrase.is]) ?? [];
      const things = [phrase ? plain(typeof right === 'string' ? right : left) : value()];
      while (things.at(-1) && (takeOne('joint', 'or', 'and') ?? (isListed() && take('joint'))))
        things.push(value());
      if (things[0] && (verb ?? take('off'))) {
        found.unwanted.push(...things.filter((thing) => thing !== undefined));
        return true;
      }
      if (verb?.kind !== 'not') return undefined;
      while (at < tokens.length && !isNext('timeframe', 'days', 'count') && tokens[at]!.is !== 'comma') at++;
      found.denied.push(said(start));
      return true;
    });
  }

  function setting(): true | undefined {
    const token = take('days', 'timeframe', 'count', 'rate');
    if (!token) return undefined;
    const { kind, numbers: [number] } = token; // prettier-ignore
    const words = token.text.toLowerCase();
    const days = (number ?? 1) * DAYS[/(day|week|month|year)s?$/.exec(words)?.[1] ?? 'day']!;
    const sign = kind === 'rate' ? RATES[words] : `${number}${/[mhdw]/.exec(words)?.[0]}`;
    if (kind === 'count') found.count ??= number ?? COUNTS.indexOf(words) + 1;
    else if (kind === 'days' && days >= 7) found.days = Math.min(365, days);
    else if (kind === 'days' || !sign) return undefined;
    else if (!found.timeframes.includes(sign)) {
      // "RSI below 30 on 1h and above 50 on 4h" would need both at once.
      const own = found.timeframes.length ? found.rules.splice(timed) : [];
      found.unread.push(...own.map((rule) => rule.said));
      if (!own.length) found.timeframes.push(sign);
      timed = found.rules.length;
    }
    return true;
  }

  /** What no rule was made of: a name, or what can't be compared as it is written. */
  function naming(): boolean | undefined {
    const start = at;
    const isAmount = !!take('percent', 'number', 'thing');
    const named = value();
    const name = tokens[at - 1];
    if (!named && !isAmount) return undefined;
    while (take('word', 'timeframe'));
    if (take('between') && (value() ?? true)) return false;
    // "2% below the band", "the slope of the EMA is positive"
    if (isNext('way', 'extreme') || (isAmount && isNext('at')) || (take('cross') && !isOver())) return false;
    if (!named || GENERAL.test(name!.text)) return undefined;
    at = tokens.indexOf(name!) + 1;
    if (isGauge(named)) gauge = named;
    take('cross');
    found.named.push({ ...named, said: text.slice(tokens[start]!.from, name!.to) });
    return true;
  }

  let end = 0;
  let begun = 0;
  while (at < tokens.length) {
    const start = at;
    let isRead = goal() ?? exit() ?? trading() ?? denial() ?? setting();
    if (isRead === undefined) at = start;
    isRead ??= naming();
    if (isRead === undefined) {
      at = start;
      const { kind, is } = tokens[at++]!;
      if (kind === 'side') side = is as Side;
      if (kind !== 'joint') continue;
      if (!joint || joint === 'and' || is === 'or') joint = is as Rule['joint'];
      begun = at;
      continue;
    }
    if (!isRead) {
      // The whole clause, so that nobody builds something of its pieces.
      while (at < tokens.length && !isNext('joint', 'days', 'count', 'exit')) at++;
      found.unread.push(text.slice(tokens[begun]!.from, tokens[at - 1]!.to));
    }
    found.rest += `${text.slice(end, tokens[isRead ? start : begun]!.from)};`;
    end = tokens[at - 1]!.to;
    begun = at;
  }
  found.rest += text.slice(end);
  return found;
}

/** What nobody has read of a text, clause by clause, from its first word on that says something. */
export function leftIn(rest: string, saysNothing: (word: string) => boolean): string[] {
  return rest.split(/[;,:!?()"“”\n]|\.(?!\d)|\b(?:and|or|but|with)\b/i).flatMap((clause) => {
    const words = clause.split(/\s+/).filter((word) => /[\p{L}\d%]/u.test(word));
    const first = words.findIndex((word) => !saysNothing(word.toLowerCase()));
    const left = ` ${words.slice(first).join(' ')}`;
    const said = left.replace(/(?: (?:an?|the|for|at|on|in|of|to|by|when|if|after|every))+$/i, '').trim();
    return first < 0 || !said ? [] : [said];
  });
}
