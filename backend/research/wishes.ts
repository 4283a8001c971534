import { DAYS_IN, numberIn, NUMBERS } from '../world/hearing.ts';
import { TIMEFRAMES } from '../world/market.ts';
import { isMeasured, SIGNALS, type Manner, type Signal, type Style } from './ideas.ts';
import { GOALS } from './remarks.ts';
import { plain, readSpelled, type Spelled } from './spelled.ts';

const STYLES: Readonly<Record<Style, RegExp>> = {
  dips: /revers|\bdips?\b|oversold|pull.?back|sideways|range|grid|bounce|scalp|\bbear|often|small gains/i,
  trends: /trend|swing|follow|carry|long.term|seldom|large gains|confirmation/i,
  breakouts: /break.?out|volatil/i,
  momentum: /momentum|confluence|multi.indicator|scalp/i,
};

const KINDS = [...SIGNALS.map(({ words }) => words), ...Object.values(STYLES)];

/** Goals that tell nothing about the rules, and are enough to begin with all the same. */
const LOOSE_GOALS = /win rate|sharpe|conservative|low drawdown|safe|profitable|you choose|anything|surprise/i;

/** What one strategy or more of them have to be like, as far as words tell. */
export interface Wish {
  signals: readonly Signal[];
  /** Whether each strategy has to use several of them. */
  together: boolean;
  timeframes: readonly string[];
  count: number | undefined;
  /** What it says in numbers: that is made as written. */
  spelled: Spelled;
}

/** What a prompt asks for. */
export interface Wishes extends Wish, Manner {
  /** Where it lists separate strategies: what it says of each. */
  each: readonly Wish[];
  /** Over how many days it wants the tests, when it says so. */
  days: number | undefined;
  /** Whether nothing in it tells what to look for. */
  vague: boolean;
  /** All that it does want, in its own words. */
  text: string;
  /** What it doesn't want, where that names no kind of strategy that can be left out, and numbers that changed nothing. */
  unheard: readonly string[];
}

/** Not "EMA 50 strategy" or "4 hour strategy". */
const COUNT = new RegExp(
  `\\b(?<!\\b(?:rsi|[es]?ma|adx|atr|cci|mfi) )(\\d{1,2}|${NUMBERS.join('|')}) (?!min|hour|day|week|month)(?:more\\b|(?:[\\w-]{1,30} ){0,2}strateg)`,
  'i',
);
/** How lists of separate strategies begin each of them: "one with …", "an … strategy" or "a strategy with …, another with …". */
const ITEM = `${NUMBERS.join('|')}|another|(?<=(?:[:,;]|and) )[1-9]`; // "EMA 9 with" begins none
const LISTED = [
  `\\b(${ITEM}|other) (?:more )?(?:strategy )?(?=(?:with|using|for|that|on|based)\\b)`,
  `\\b(${ITEM}|an?) (?=(?:[\\w-]{1,30} ){0,3}strategy\\b)`,
  '\\b(an?|another|(?<=and )one|(?:an?|the) (?:first|second|third|fourth|fifth|last|other)) (?:strategy )?(?=(?:with|using|for|that|on|based)\\b)',
].map((begin) => new RegExp(begin, 'i'));

export function wishesOf(prompt: string): Wishes {
  const whole = prompt.replace(/^[ \t]{0,9}\d{1,2}[.)]\s/gm, ', ').replace(/\s{1,99}/g, ' '); // a numbered list
  const denied = whole.match(DENIED) ?? [];
  const text = whole.replace(DENIED, ' ');
  const wish = wishOf(text, denied);
  const each = eachOf(text, wish.count);
  const parts = each.length ? each.map(({ words }) => words) : [text];
  return {
    ...wish,
    each: each.map(({ words, ...own }) => ({ ...wishOf(words, denied), ...own })),
    days: daysIn(text),
    careful: /conservative|tight|low drawdown|safe|careful|low.risk|\bbear/i.test(text),
    winsOften: /win.?rate|often|small gains|scalp/i.test(text),
    vague: !wish.isNamed && !wish.timeframes.length && !LOOSE_GOALS.test(text),
    text,
    unheard: [
      ...denied.filter((part) => !KINDS.some((words) => words.test(part))),
      ...new Set(parts.flatMap(unreadIn)),
    ],
  };
}

/** "Without RSI", "don't use MACD", in other languages too. */
const DENIED =
  /\b(?:without|except|avoid|not?|never|do(?:es)?n['’]?t|isn['’]?t|instead of|rather than|ohne|kein[a-z]{0,2}|nicht|sans|sin|senza)\b(?! only| more| less) ?(?:on |with |for )?[^.;:]{1,99}?(?=[.;:]|,(?![\w ]{1,30},? n?or )|\b(?:but|with|using|over|(?:on|for) (?:the )?\d)\b|$)/gi;

/** The lengths that indicators have anyway. */
const USUAL =
  /(?<=\b(?:macd|bands?|bb|supertrend|rsi|adx|atr|mfi|cci)[ (]{1,2})(?:12\W{1,5}26(?:\W{1,5}9)?|20(?:\W{1,5}2)?|10\W{1,5}3|14(?:\W{1,5}3)?)\b/g;
const NUMBERED =
  /(?<![\p{L}\d.])(?:(?!(?:and|or|but|with|for|an?)\b)\p{L}{1,20} )?[$€£]?\d{1,9}(?:[.,:/-]\d{1,9}){0,5}%?\p{L}{0,9}(?: (?!(?:and|or|but|with)\b)\p{L}{1,20}){0,3}/gu;

/** The numbers of a text that went into no rule, length, goal or count, each with the words around it. */
function unreadIn(text: string): string[] {
  const others = [COUNT, ...GOALS.map(({ words }) => words)].reduce(
    (left, words) => left.replace(words, ', '),
    text.replace(TEST_DAYS, (said) => (daysIn(said) ? ', ' : said)),
  );
  const rest = readSpelled(others).rest.replace(USUAL, ' ');
  const found = Array.from(rest.matchAll(NUMBERED), ([part]) => part);
  return found.filter((part) => !part.split(' ').some((word) => Object.hasOwn(TIMEFRAMES, word)));
}

/** A session has no more strategies either. */
const MOST_LISTED = 20;

interface Item {
  words: string;
  count: number;
  timeframes: string[];
}

/** The strategies that a text lists one by one, each with all that is said of it. */
function eachOf(text: string, wanted: number | undefined): Item[] {
  let [common = '', ...parts] =
    LISTED.map((begin) => text.split(begin)).find(({ length }) => length > 3) ?? [];
  if (!parts.length) {
    // "Three strategies: EMA crossover, RSI dips and breakouts" wants one of each.
    const [, before = '', list = text] = /^([^:]*): ((?:[^:.]|\.\d)+)/.exec(text) ?? [];
    const kinds = list.split(/ ?, ?(?:and )?| and /).filter((kind) => kind.trim());
    const isEachTimed = kinds.every((kind) => wishOf(kind).isNamed && timeframesIn(kind).length);
    if (kinds.length < 2 || !(isEachTimed || (before && kinds.length === wanted))) return [];
    common = before;
    parts = kinds.flatMap((kind) => ['one', kind]);
  }
  parts = parts.slice(0, 2 * MOST_LISTED);
  // A sentence after the list speaks of all.
  const [last = '', ...after] = parts.pop()!.split('. ');
  const forAll = [common, ...after].join('. ');
  const items = [...parts, last].flatMap((words, place, all) =>
    place % 2 ? [{ words, count: numberIn(all[place - 1]) ?? 1, timeframes: timeframesIn(words) }] : [],
  );
  // "An RSI strategy and a MACD strategy for the 1h chart" says it once, too.
  const isOnlyLast = items.slice(0, -1).every(({ timeframes }) => !timeframes.length);
  const said = timeframesIn(forAll);
  const usual = said.length || !isOnlyLast ? said : items.at(-1)!.timeframes;
  return items.map(({ words, count, timeframes }) => ({
    words: `${forAll} ${words}`,
    count,
    timeframes: timeframes.length ? timeframes : usual,
  }));
}

function wishOf(text: string, denied: readonly string[] = []): Wish & { isNamed: boolean } {
  const { spelled } = readSpelled(text);
  const known = SIGNALS.filter((signal) => !denied.some((part) => isOf(signal, part)));
  const named = known.filter(({ words }) => words.test(text));
  // What has a level is a condition of the others; by itself, it is a strategy.
  const others = named.filter((signal) => !isMeasured(signal, spelled));
  const buys = spelled.levels.filter(({ side }) => side === 'buy');
  const first = named.find((signal) => isMeasured(signal, { levels: buys })) ?? named[0];
  const asked = others.length || !first ? others : [first];
  const styled = known.filter(({ style }) => STYLES[style].test(text));
  const isJoined = /confluence|combin|multi.?indicator/i.test(text);
  return {
    signals: [asked, styled].find(({ length }) => length) ?? known,
    together: asked.length > 1 ? isJoined || /\band\b|with|confirm/i.test(text) : isJoined && !asked.length,
    timeframes: timeframesIn(text),
    count: numberIn(COUNT.exec(text)?.[1]),
    spelled,
    isNamed: asked.length + styled.length > 0,
  };
}

/** Whoever wants no RSI wants none of the strategies that go by it. */
function isOf({ words, name }: Signal, denied: string): boolean {
  const [sign] = /[A-Z]{3,}/.exec(name) ?? [];
  return words.test(denied) || (!!sign && new RegExp(`\\b${sign}\\b`, 'i').test(denied));
}

/** "Over 180 days", "the last 6 months", "test them for a year" … */
export const TEST_DAYS =
  /\b(?:over|past|last|use|test\w{0,3}(?: \w{1,30})? (?:for|on|with)) (?:the )?(?:past |last )?(?:(\d{1,3}|an?) )?(day|week|month|year)s?\b/i;

/** Shorter times tell of the trades, not of the tests. */
export function daysIn(text: string): number | undefined {
  const found = TEST_DAYS.exec(text.replace(/\s{1,99}/g, ' '));
  if (!found) return undefined;
  const [, count, unit] = found;
  const days = (Number(count) || 1) * DAYS_IN[unit.toLowerCase() as keyof typeof DAYS_IN];
  return days < 7 ? undefined : Math.min(365, days);
}

/** Those that the words name, by their sign or otherwise. */
function timeframesIn(text: string): string[] {
  const signs = (plain(text).match(/\b\d{1,2}[mhdw]\b/g) ?? []).filter((sign) =>
    Object.hasOwn(TIMEFRAMES, sign),
  );
  if (signs.length) return [...new Set(signs)];
  if (/short time ?frame|scalp/i.test(text)) return ['5m', '15m'];
  if (/\bhourly\b|swing|carry/i.test(text)) return ['1h'];
  return /\bdaily\b/i.test(text) ? ['1d'] : [];
}
