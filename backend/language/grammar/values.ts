import { DAY, HOUR } from '../../../src/records/time.ts';
import { INDICATORS, isInput } from '../../world/indicators.ts';
import { CHANNELS, CLOUD, CLOUD_LINES, PARTNERS, valueCalled } from './vocabulary.ts';
import type { Word, Words } from './words.ts';

/** The price, the volume or an indicator. */
export interface Value {
  alias: string;
  /** Its parameters in their usual order, as far as they are given. */
  inputs: readonly number[];
  /** Where its length is told as a time: "the 50 day average" has 50 of 24 hours. */
  unit?: number;
}

const records = new Map(INDICATORS.map((indicator) => [indicator.alias, indicator]));

export const plain = (alias: string): Value => ({ alias, inputs: [] });
export const PRICE = plain('close');

const inputsOf = (alias: string) =>
  records.get(CHANNELS.includes(alias) ? `${alias}_upperband` : alias)?.optInputs ?? [];

const LINES = /band$|^(?:bbands|close|open|sar|supertrend|max|min|ha_\w+|ichimoku\w+|chandelier\w+)$/;
const isOfAverages = (alias: string) => records.get(alias)?.['group'] === 'Moving averages';
export const isAverage = ({ alias }: Value) => isOfAverages(alias) && inputsOf(alias).length === 1;
/** Whether it moves with the price, so that both can be compared. */
export const isLine = ({ alias }: Value) =>
  isOfAverages(alias) || CHANNELS.includes(alias) || LINES.test(alias) || alias === CLOUD;
/** Whether a number says the same of it for all coins. */
export const isGauge = (value: Value) =>
  records.has(value.alias) && !isLine(value) && !/_[es]ma$/.test(value.alias);

/** Whether it can be computed with its inputs. */
export function isComputable({ alias, inputs }: Value): boolean {
  const known = inputsOf(alias);
  const most = isOfAverages(alias) ? 4 : known.length && known.length + 1;
  return (
    inputs.length <= most &&
    inputs.every((input, place) => isInput(known[place]?.name ?? 'timeperiod', input))
  );
}

/** What it is compared with where only its direction is told. */
export function partnerOf({ alias, inputs }: Value): Value | 0 | undefined {
  const partner = PARTNERS[alias];
  return partner ? { alias: partner, inputs } : (partner as 0 | undefined);
}

/** Of which it is the partner: "crosses above its signal line" */
export function ownerOf(line: Value): Value | undefined {
  const alias = Object.keys(PARTNERS).find((one) => PARTNERS[one] === line.alias);
  return alias && !isLine(line) ? { ...line, alias } : undefined;
}

/** All lines for which a value stands: "the 20 and 50 EMA" are two. */
export function linesOf(value: Value): Value[] {
  if (value.alias === CLOUD) return CLOUD_LINES.map(plain);
  return isAverage(value) && value.inputs.length > 1
    ? value.inputs.map((length) => ({ ...value, inputs: [length] }))
    : [value];
}

/** The second one as the first can be compared with it: "its average" is that of the volume where the volume is. */
export function comparable(left: Value, right: Value): Value | undefined {
  // Of "the bands above the price" nobody knows which line is meant.
  if ((left.alias === right.alias && !right.inputs.length) || CHANNELS.includes(left.alias)) return undefined;
  if (CHANNELS.includes(right.alias) && familyOf(left) === right.alias) return undefined; // "a high over the Donchian channel"
  if (isLine(left) && isLine(right)) return right;

  const partner = partnerOf(left) || undefined;
  if (partner && /_[es]ma$/.test(partner.alias) && isAverage(right))
    return { ...right, alias: partner.alias };
  return partner?.alias === right.alias || PARTNERS[right.alias] === left.alias ? right : undefined;
}

const UNITS: Readonly<Record<string, number>> = { hour: HOUR, day: DAY, week: 7 * DAY, month: 30 * DAY };

/** "EMA 50", "the 200 day moving average", "MACD (8, 21, 5)" */
export function readValue(words: Words): Value | undefined {
  const start = words.at;
  const isAfterValue = words.isAfter('value', 'way', 'at', 'cross', 'joint');
  return words.whole(() => {
    const before = words.take('number', 'list');
    const second = before && words.whole(() => words.take('joint_and') && words.take('number')); // "the 20 and 50 EMA"
    const name = words.take('value');
    if (!name) return undefined;
    if (second && isAfterValue && words.isNext('way', 'cross')) return undefined; // "below 35 and the 20 SMA is above …"
    // "The Donchian midline"
    const part =
      CHANNELS.includes(valueCalled(name.text)) &&
      words.isNext('value') &&
      ['upper', 'middle', 'lower'].includes(valueCalled(words.next));
    if (part) return readValue(words);
    if (/^the (?:top|bottom)$/i.test(name.text) && !channelOf(words)) return undefined; // "catch the bottom"
    const called = valueCalled(name.text);
    const [pace] = /(?:fast|slow)$/.exec(called) ?? [];
    const average = pace && !words.isNext('number', 'inputs') && lastOf(words, isAverage);
    if (average) {
      const lengths = [...words.values.values()].flatMap((one) => (isAverage(one) ? one.inputs : []));
      if (new Set(lengths).size === 2)
        return { ...average, inputs: [Math[pace === 'fast' ? 'min' : 'max'](...lengths)] };
    }
    const alias = lineOf(called, words);
    // "RSI 30 MACD" isn't a MACD of 30 candles.
    const isOther = /^\d+$/.test(before?.text ?? '') && !isLine(plain(alias));
    if (isOther && isAfterValue) return undefined;
    const isMeant = /\b(?:the|its) $/i.test(words.text.slice(0, name.from)); // "back at the average"
    const after = before ?? words.take('inputs') ?? words.whole(() => lengthOf(alias, words));
    const given = after?.text.includes(',')
      ? after.text.match(/[\d.]+/g)!.map(Number)
      : (after?.numbers ?? []);
    const known = inputsOf(alias);
    const inputs = [...given, ...(second?.numbers ?? [])];
    const unit = /(?:\d[- ]|\blast )(hour|day|week|month)/i.exec(words.since(start))?.[1]?.toLowerCase();
    if (unit && !inputs.length) inputs.push(1); // "the high of the last month"
    // "Supertrend 10 3", "MACD 12, 26 and 9"
    const another = () => {
      if (!/[.;]/.test(words.next)) words.take('joint');
      return words.take('number');
    };
    for (
      let next;
      inputs.length && known.length > 1 && inputs.length <= known.length && (next = words.whole(another));
    )
      inputs.push(...next.numbers);
    if (!isComputable({ alias, inputs })) return undefined;
    if (alias === 'ema' && !/ma|average/i.test(name.text)) return { alias, inputs: [20] }; // the middle of a Keltner channel
    if (!inputs.length && isMeant && !/s$/i.test(name.text) && isAverage(plain(alias))) {
      const average = lastOf(words, (one) => isAverage(one) && one.inputs.length === 1);
      if (average?.alias === alias) return average;
    }
    const family = familyOf(plain(alias));
    const own = isOfAverages(alias) ? undefined : words.inputs.get(family);
    if (!inputs.length && own) return { alias, inputs: own.slice(0, known.length) };
    if (inputs.length) words.inputs.set(family, inputs);
    if (unit) words.unit ??= UNITS[unit];
    // A "14-day RSI" has 14 candles of any length.
    const isTimed = unit && (!isGauge(plain(alias)) || alias === 'roc');
    const kind = inputs.length && isAverage(plain(alias)) ? family : alias; // "the fast EMA (12)"
    const value = { alias: kind, inputs, ...(isTimed && { unit: UNITS[unit]! }) };
    // Who begins in the middle of "50 EMA" finds less of it.
    if (inputs.length || !words.values.has(words.at)) words.values.set(words.at, value);
    return value;
  });
}

/** The last such value that was read before. */
export function lastOf(words: Words, isSuch: (value: Value) => boolean): Value | undefined {
  const before = [...words.values].filter(([at, value]) => at <= words.at && isSuch(value));
  return before.sort(([a], [b]) => b - a)[0]?.[1];
}

/** The channel or the stochastic to which a line belongs. */
export const familyOf = ({ alias }: Value) => alias.split('_')[0]!.replace('bbands', 'bb');

/** What was spoken of, the last first. */
const familiesIn = (words: Words) => words.said('value').map((name) => familyOf(plain(valueCalled(name))));
export const channelOf = (words: Words) => familiesIn(words).find((one) => CHANNELS.includes(one));

/** Of "the upper band" and "%K" those of what was named before. */
export function lineOf(alias: string, words: Words): string {
  if (records.has(alias)) return alias;
  const before = familiesIn(words);
  const stochastic = before.find((one) => one.startsWith('stoch')) ?? 'stoch';
  const channel = /band/i.test(words.last) && before.includes('bb') ? 'bb' : (channelOf(words) ?? 'bb');
  const average = before.find((one) => /^[es]ma$/.test(one)) ?? 'sma';
  const lines: Readonly<Record<string, string>> = {
    flow: before.includes('cmf') ? 'cmf' : 'mfi',
    signal: `${before.find((one) => records.has(`${one}_signal`)) ?? 'macd'}_signal`,
    fast: average,
    slow: `${average}_slow`,
    k: stochastic,
    d: `${stochastic}_d`,
    band: channel,
    upper: `${channel}_upperband`,
    middle: { kc: 'ema', dc: 'dc_middleband' }[channel] ?? 'bbands',
    lower: `${channel}_lowerband`,
  };
  return lines[alias] ?? alias;
}

/** One that moves with the price. */
export function readLine(words: Words): Value | undefined {
  const value = readValue(words);
  return value && isLine(value) && value.alias !== CLOUD ? value : undefined;
}

/** "RSI 14 below 30" tells a length, and "sell at RSI 75" a level. */
function lengthOf(alias: string, words: Words): Word | undefined {
  // "The average of 20 days", "the high of the last 20 candles"
  const number = words.take(
    'number',
    'count',
    'list',
    ...(isGauge(plain(alias)) ? [] : (['thing', 'days'] as const)),
  );
  const [first = 0, second = 0] = number?.numbers ?? [];
  const isUsual = first === Number(inputsOf(alias)[0]?.defaultValue); // "CCI 20"
  const isShort = first > 0 && (first <= 14 || first === 21 || isUsual) && second < 50;
  const isBefore =
    first > 0 &&
    words.isNext('cross', 'at', 'between', 'way') &&
    !words.isNext('way_up', 'way_down', 'way_orLess', 'way_orMore');
  return isLine(plain(alias)) || isShort || isBefore ? number : undefined;
}
