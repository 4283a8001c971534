import { spelled } from './spelling.ts';
import { LINKS, NUMBER, NUMBERS, WORDS } from './vocabulary.ts';

/** What a word is, such as "way_above". */
type Sign = keyof typeof NUMBERS | keyof typeof WORDS;
/** The same without what it is exactly: "way". */
type Kind = Sign extends infer S ? (S extends `${infer First}_${string}` ? First : S) : never;

export interface Word {
  kind: Kind;
  /** Of several words of that kind, which it is: "above". */
  is: string;
  text: string;
  numbers: readonly number[];
  from: number;
  to: number;
}

const SIGNED = new RegExp(`(?:(?<!\\d)-)?${NUMBER}`, 'g');
const SIGNS = new RegExp(
  [
    ...Object.entries(NUMBERS).map(([sign, source]) => `(?<${sign}>(?<![\\d.])(?:${source}))`),
    // Digits may touch words, and letters don't: "EMA9".
    ...Object.entries(WORDS).map(
      ([sign, source]) => `(?<${sign}>(?<!\\p{L}(?=\\p{L}))(?:${source})(?!(?<=\\p{L})\\p{L}))`,
    ),
  ].join('|'),
  'giu',
);

function wordsIn(text: string): Word[] {
  return Array.from(text.matchAll(SIGNS), ({ 0: said, index: from, groups = {} }) => {
    const sign = Object.keys(groups).find((one) => groups[one] !== undefined)!;
    const [kind, is = ''] = sign.split('_');
    const numbers = Array.from(said.replace(/zero/i, '0').matchAll(SIGNED), ([number]) =>
      Number(number.replace(/,(?=\d{3})/g, '').replace(',', '.')),
    );
    return { kind: kind as Kind, is, text: said, numbers, from, to: from + said.length };
  }).filter(({ kind, text: said }) => kind !== 'verb' && (kind !== 'word' || !LINKS.has(said.toLowerCase())));
}

const isOne = (word: Word | undefined, signs: readonly (Kind | Sign)[]) =>
  word !== undefined && signs.some((sign) => sign === word.kind || sign === `${word.kind}_${word.is}`);

/** Where a rule can end, or another thing begins. */
const ENDS = 'joint side exit percent timeframe days rate count remove not'.split(' ') as Kind[];
const MOST_IN_A_CLAUSE = 12;
/** Who speaks of "the upper band" means a channel that was named not long before. */
const MOST_REMEMBERED = 60;

/** A text that is read word by word. */
export class Words {
  readonly text: string;
  private readonly all: readonly Word[];
  at = 0;
  /** What was read at which place. */
  readonly values = new Map<number, { alias: string; inputs: readonly number[] }>();
  /** Of "Bollinger Bands (20, 2.5)", for "the lower band". */
  readonly inputs = new Map<string, readonly number[]>();
  /** In which time lengths are told, in milliseconds. */
  unit: number | undefined;

  constructor(text: string) {
    this.text = spelled(text);
    this.all = wordsIn(this.text);
  }

  get isAtEnd(): boolean {
    return this.at === this.all.length;
  }

  isNext(...signs: (Kind | Sign)[]): boolean {
    return isOne(this.all[this.at], signs);
  }

  /** Whether a rule can end here. */
  get isOver(): boolean {
    return this.isAtEnd || this.isParted || this.isNext(...ENDS);
  }

  /** Whether something begins here on which the last depends: "turns up if …". */
  get isParted(): boolean {
    return /[:(]|\b(?:if|when(?:ever)?|while|once|as long as)\b/i.test(this.gap);
  }

  /** Whether such a word comes after the next one: a percentage before "stop" is that of a stop. */
  isThen(...signs: (Kind | Sign)[]): boolean {
    return isOne(this.all[this.at + 1], signs);
  }

  /** What is to be done where that stands at the end: "crosses back: sell", "+6% = sell" */
  get deed(): string | undefined {
    const rest = this.all.slice(this.at, this.at + MOST_IN_A_CLAUSE);
    const [first, ...after] = rest.slice(
      rest.findIndex((word) => !isOne(word, ['value', 'way', 'number', 'percent', 'at', 'by', 'cross'])),
    );
    const [verb, next] = first?.is === 'comma' ? after : [first, ...after];
    return verb?.kind === 'side' && (!next || next.kind === 'joint') ? verb.is : undefined;
  }

  /** What comes of a condition: "when the RSI is over 75, it's too hot and I sell" */
  get consequence(): string | undefined {
    const rest = this.all.slice(this.at);
    const isEnd = (word: Word) =>
      isOne(word, ['side', 'reverse']) || (word.kind === 'joint' && /[.;!?\n]/.test(word.text));
    const [verb, next] = rest.slice(rest.findIndex(isEnd));
    const isParted = /\b(?:if|when|once|while)\b/i.test(this.text.slice(rest[0]?.from, verb?.from));
    return verb?.kind === 'side' && (!next || next.kind === 'joint') && !isParted ? verb.is : undefined;
  }

  /** Whether an "or" is still to come in a list of names. */
  get isListing(): boolean {
    return (
      this.all.slice(this.at).find(({ kind, is }) => kind !== 'value' && is !== 'comma')?.kind === 'joint'
    );
  }

  /** The next word, if it is one of those. */
  take(...signs: (Kind | Sign)[]): Word | undefined {
    return !signs.length || this.isNext(...signs) ? this.all[this.at++] : undefined;
  }

  /** Takes all that is parsed, or nothing where that fails. */
  whole<T>(parse: () => T): Exclude<T, undefined | false> | undefined {
    const start = this.at;
    const result = parse();
    if (result) return result as Exclude<T, undefined | false>;
    this.at = start;
    return undefined;
  }

  /** Where the words from that one up to here stand in the text. */
  placeSince(start: number): [from: number, to: number] {
    return [this.all[start]!.from, this.all[this.at - 1]!.to];
  }

  /** What was said last of that kind, the newest first. */
  said(kind: Kind): string[] {
    const before = this.among(Math.max(0, this.at - MOST_REMEMBERED), kind).reverse();
    return before.map(({ text }) => text);
  }

  /** Those of some kinds from that word up to here. */
  among(start: number, ...kinds: Kind[]): Word[] {
    return this.all.slice(start, this.at).filter(({ kind }) => kinds.includes(kind));
  }

  isAfter(...signs: (Kind | Sign)[]): boolean {
    return isOne(this.all[this.at - 1], signs);
  }

  get last(): string {
    return this.all[this.at - 1]?.text ?? '';
  }

  get next(): string {
    return this.all[this.at]?.text ?? '';
  }

  /** All from the last comma to the next one. */
  get clause(): string {
    const at = this.all[this.at]?.from ?? this.text.length;
    const [before = ''] = /[^.,;]*$/.exec(this.text.slice(0, at)) ?? [];
    return before + this.text.slice(at).split(/[.,;]/)[0]!;
  }

  /** What stands between the last word and the next one. */
  get gap(): string {
    return this.text.slice(this.all[this.at - 1]?.to ?? 0, this.all[this.at]?.from);
  }

  since(start: number): string {
    return this.text.slice(...this.placeSince(start));
  }

  /** The same with what stands before it and is no word for rules. */
  around(start: number): string {
    return this.text.slice(this.all[start - 1]?.to ?? 0, this.all[this.at - 1]!.to);
  }
}
