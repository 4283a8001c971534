import { COIN_NAMES, COINS } from './market.ts';

/** What texts of users say, as far as rules can tell: all that answer in words read them with these. */

/** Stands where a name was. */
const IT = 'it';

/**
 * The records that a text names, and the text without their names, which may hold words such as "day" or "trend".
 * Longer names come first: copies are called like the first one, and a number.
 */
export function takeNames<T extends { name: string }>(
  text: string,
  records: Iterable<T>,
): { named: T[]; rest: string } {
  let rest = text;
  const named = [...records]
    .filter(({ name }) => name.trim())
    .sort((a, b) => b.name.length - a.name.length)
    .filter(({ name }) => {
      const signs = name.trim().replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&');
      const asWord = new RegExp(`(?<![\\p{L}\\d])${signs}(?![\\p{L}\\d])`, 'giu');
      const before = rest;
      rest = rest.replace(asWord, IT);
      return rest !== before;
    });
  return { named, rest };
}

/** Whether something in it is denied: "don't", "without", "no trade". */
export function isNegated(text: string): boolean {
  return /\b(?:not?|never|none|nothing|neither|nor|without|cannot|avoid|(?:do|does|did|is|are|was|were|ca|wo|has|have|should|would|could)n['’`´]?t)\b/i.test(
    text,
  );
}

export interface Period {
  /** As it stands in the text. */
  said: string;
  /** How many days back from now it goes, without an end for "since it began"; missing where it ended earlier. */
  days?: number;
}

const UNITS = { hour: 1 / 24, day: 1, week: 7, month: 30, year: 365 };
const NUMBERS = [
  'one',
  'two',
  'three',
  'four',
  'five',
  'six',
  'seven',
  'eight',
  'nine',
  'ten',
  'eleven',
  'twelve',
];

const BACK = new RegExp(
  `\\b(?:(?:over|during|within|in|past|last|previous)\\s(?:the\\s)?(?:past\\s|last\\s)?(?:(\\d{1,4}|an?|${NUMBERS.join('|')})\\s)?|(?:this|my|the)\\s)(hour|day|week|month|year)s?\\b`,
  'i',
);
const WHOLE =
  /\b(?:since (?:it|they|i|we|he|she) (?:began|started)|since the (?:start|beginning)|all[ -]time|ever|overall|in total|altogether|so far)\b/i;
const MONTHS = 'january|february|march|april|may|june|july|august|september|october|november|december';
const EARLIER = new RegExp(
  `\\byesterday\\b|\\blast night\\b|\\b(?:in|since|of|during|last) (?:${MONTHS}|20\\d\\d)\\b|\\b(?:on|since|last) (?:mon|tues|wednes|thurs|fri|satur|sun)day\\b`,
  'i',
);

/** The time that a text speaks of: "today", "this week", "the last 30 days", "since it began". Names are to be taken out first. */
export function periodIn(text: string): Period | undefined {
  const plain = text.replace(/\s{1,99}/g, ' ');
  const earlier = EARLIER.exec(plain);
  if (earlier) return { said: earlier[0] };
  const today = /\btoday\b|\b24 ?h(?:ours)?\b/i.exec(plain);
  if (today) return { said: today[0], days: 1 };
  const back = BACK.exec(plain);
  if (back) {
    const [said, count = '', unit] = back;
    const number = NUMBERS.indexOf(count.toLowerCase()) + 1 || Number(count) || 1;
    return { said, days: number * UNITS[unit!.toLowerCase() as keyof typeof UNITS] };
  }
  const whole = WHOLE.exec(plain);
  return whole ? { said: whole[0], days: Infinity } : undefined;
}

/** Signs and names of coins that mean something else in small letters. */
const OTHER_WORDS = new Set(
  'algo apt arb atom avalanche bat comp cosmos dash dot etc flow hype injective iota link mana near op optimism rune sand stellar theta ton uni vet'.split(
    ' ',
  ),
);

/** What else may follow a coin after "buy". */
const AFTER_BUY =
  /\b(?:buy|sell|hold|own|trade) ([a-z]{2,9})(?= ?(?:$|[?!.,]|(?:now|today|or|and|coins?|tokens?)\b))/gi;

/** By their signs or names, in small letters too, unless those are words that people use of other things. */
export function coinsIn(text: string): string[] {
  const words =
    text
      .replace(/(?<=\b[a-z]{3,5})usd[tc]?\b/gi, ' ') // BTCUSDT
      .replace(/(^|[.!?:])(\s{0,9})Near\b/g, '$1$2near') // such a word, at the beginning of a sentence
      .match(/[\p{L}\d]+/gu) ?? [];
  const asWritten = ` ${words.join(' ')} `;
  const inSmall = asWritten.toLowerCase();
  const bought = new Set(Array.from(text.matchAll(AFTER_BUY), ([, word]) => word!.toLowerCase()));
  const isNamed = (name: string) =>
    OTHER_WORDS.has(name.toLowerCase())
      ? asWritten.includes(` ${name} `) || bought.has(name.toLowerCase())
      : inSmall.includes(` ${name.toLowerCase()} `);
  return Object.keys(COINS).filter((coin) => isNamed(coin) || isNamed(COIN_NAMES[coin] ?? coin));
}
