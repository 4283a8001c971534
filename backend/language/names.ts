import { COIN_NAMES, COINS } from '../world/market.ts';

/** Stands where a name or a time was. */
export const IT = 'it';

/**
 * The records that a text names, and the text without their names, which may hold words such as "day" or "trend".
 * Longer names come first: copies are called like the first one, and a number.
 */
export function takeNames<T extends { name: string }>(
  text: string,
  records: Iterable<T>,
): { named: T[]; rest: string } {
  let rest = text;
  const small = text.toLowerCase();
  const taken = new Set<string>();
  const named = [...records]
    .filter(({ name }) => name.trim() && small.includes(name.trim().toLowerCase()))
    .sort((a, b) => b.name.length - a.name.length)
    .filter(({ name }) => {
      const signs = name.trim().replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&');
      const asWord = new RegExp(`(?<![\\p{L}\\d])${signs}(?![\\p{L}\\d])`, 'giu');
      const before = rest;
      rest = rest.replace(asWord, IT);
      if (rest !== before) taken.add(name.trim().toLowerCase());
      return taken.has(name.trim().toLowerCase()); // several may be called the same
    });
  return { named, rest };
}

/** Signs and names of coins that mean something else in small letters. */
const OTHER_WORDS =
  /^(?:algo|apt|arb|atom|avalanche|bat|comp|cosmos|dash|dot|etc|flow|hype|injective|iota|link|mana|near|op|optimism|rune|sand|stellar|theta|ton|uni|vet)$/i;

/** What else may follow a coin after "buy" or "down on". */
const AFTER_BUY =
  /\b(?:buy|bought|sell|sold|hold|own|trade|on|with) ([a-z]{2,9})(?= ?(?:$|[?!.,]|(?:now|today|or|and|coins?|tokens?)\b))/gi;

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
    OTHER_WORDS.test(name)
      ? asWritten.includes(` ${name} `) || bought.has(name.toLowerCase())
      : inSmall.includes(` ${name.toLowerCase()} `);
  return Object.keys(COINS).filter((coin) => isNamed(coin) || isNamed(COIN_NAMES[coin] ?? coin));
}

/** Whether a name is that of a coin: who asks about prices means the coin. */
export function isCoin(name: string): boolean {
  const coins = coinsIn(`${name} ${name.toUpperCase()}`); // "Link" is none by itself, and LINK is one
  return coins.some((coin) => wordsOf(coin).includes(name.trim().toLowerCase()));
}

/** All by which people call a coin. */
export function wordsOf(coin: string): string[] {
  return `${coin} ${coin}USDT ${coin}USD ${COIN_NAMES[coin] ?? ''}`.toLowerCase().split(' ');
}
