import { blankValues } from '../../src/records/strategy.ts';
import { leftIn, Reading, type Value } from '../language/rules.ts';
import { COUNTS, LINKS } from '../language/grammar/vocabulary.ts';
import { coinsIn } from '../language/names.ts';
import { buysBy, SIGNALS, signalsBy, type Manner, type Signal, type Style } from './ideas.ts';
import { BEYOND, GRANTED } from './remarks.ts';
import { tells, withRules } from './written.ts';

const STYLES: Readonly<Record<Style, RegExp>> = {
  dips: /revers|\bdips?\b|oversold|pull.?back|sideways|range|grid|bounce|scalp|\bbear|often|small gains/i,
  trends: /trend|swing(?! (?:low|high))|follow|carry|long.term|seldom|large gains|confirmation/i,
  breakouts: /breaks?.?out|volatil/i,
  momentum: /momentum|confluence|multi.indicator|scalp/i,
};
const KINDS = [...SIGNALS.flatMap(({ words }) => words ?? []), ...Object.values(STYLES)];

/** Goals that tell nothing about the rules, and are enough to begin with all the same. */
const LOOSE_GOALS = /win rate|sharpe|conservative|low drawdown|safe|profitable|you choose|anything|surprise/i;
const CAREFUL = /conservative|tight|low drawdown|safe|careful|low.risk|\bbear/i;
const WINS_OFTEN = /win.?rate|often|small gains|scalp/i;
const JOINED = /confluence|combin|multi.?indicator/i;
const SHORT_CANDLES = /short time ?frames?|scalp/i;
const LONG_CANDLES = /\bhourly\b|\bswing\b(?! (?:low|high))|carry/i;

/** All that is understood without being a rule, with the rest of the words that it is part of. */
const THEMES = new RegExp(
  `[\\w-]{0,20}(?:${[
    ...KINDS,
    LOOSE_GOALS,
    CAREFUL,
    WINS_OFTEN,
    JOINED,
    SHORT_CANDLES,
    LONG_CANDLES,
    ...BEYOND.map(([words]) => words),
  ]
    .map(({ source }) => source)
    .join('|')})[\\w-]{0,20}`,
  'gi',
);

/** What one strategy or more of them have to be like, as far as words tell. */
export interface Wish {
  signals: readonly Signal[];
  /** Whether each strategy has to use several of them. */
  together: boolean;
  timeframes: readonly string[];
  count: number | undefined;
  /** Its rules and numbers: those are made as written. */
  reading: Reading;
}

/** What a prompt asks for. */
export interface Wishes extends Wish, Manner {
  /** Where it lists separate strategies: what it says of each. */
  each: readonly Wish[];
  /** Over how many days it wants the tests, when it says so. */
  days: number | undefined;
  /** Whether nothing in it tells when to buy, or nothing that a rule can be made of. */
  vague: boolean;
  /** Whether it tells when to buy, but no rule can be made of that. */
  isLost: boolean;
  /** All that it does want, in its own words. */
  text: string;
  /** What went into no strategy, as it was written. */
  unheard: readonly string[];
}

/** Where a list of separate strategies begins each of them: "one with …", "an … strategy", "another using …". */
const ITEM = new RegExp(
  `(?<=^ |[,:;•] |\\band |^ \\w+ )(?!(?<=, )one that (?!buys|sells|trades|uses))(?=(?:${COUNTS.join('|')}|[1-9]|another|an?|(?:an?|the) \\w+) (?:more )?(?:[\\w-]{1,30} ){0,3}?(?:strategy|with|using|that|where|based|buys|buying)\\b)`,
  'i',
);
/** A session has no more strategies either. */
const MOST_LISTED = 20;

interface Item {
  words: string;
  count: number;
  timeframes: readonly string[];
}

/** Lists as sentences, also those that have lost their lines on the way. */
function unlisted(text: string): string {
  let next = 1;
  return text
    .replace(/\*\*/g, ' ')
    .replace(/(?<=ma(?: \d+)?) (?:vs\.?|versus) (?=(?:the )?(?:[es]?ma )?\d+(?!\/))/gi, ' and ') // "EMA 9 vs EMA 21"
    .replace(
      /(?<=^|[.,;:•] )(?:(?:the )?(?:first|second|third)(?: (?:one|strategy|bot))?(?::|,? (?=(?:buys?|uses?|with)\b))|(?:strategy \d|another strategy):)/gi,
      ', another strategy: ',
    )
    .replace(
      /(?<![<>=]|\b(?:above|below|over|under|at|than|to|is))(?:^|\s)\(?(?:(\d{1,2})[.)]|([a-h])\))\s/gi,
      (all, number, letter) => {
        const place = Number(number ?? Number.parseInt(letter, 18) - 9);
        if (![1, next].includes(place)) return all;
        next = place + 1;
        return ' • ';
      },
    )
    .replace(/(?:^|\n\s*|(?<!\d)\s)\*\s(?=\s*\p{L})/gu, ' • ')
    .replace(/(?:^|(?<!\b(?:[Ee]ntry|[Ee]xit|[Bb]uy|[Ss]ell|[Ss]top|[Tt]arget))\s)-\s(?=\s*\p{Lu})/gu, ' • ')
    .replace(/\s{1,99}/g, ' ');
}

export function wishesOf(prompt: string): Wishes {
  const text = unlisted(prompt);
  const wish = wishOf(text);
  const each = eachOf(text, wish.count).map(({ words, ...own }) => ({ ...wishOf(words), ...own }));
  const { denied, days, unread, named } = wish.reading;
  const unheard = [...new Set((each.length ? each : [wish]).flatMap(({ reading }) => unheardIn(reading)))];
  const isRule = unheard.some((part) => /\b(?:cross\w*|above|below|over|under|\d+%)/i.test(part));
  const buys = /\b(?:buy|enter|long)\b/i.test(text);
  const isWritten = tells(wish.reading, 'buy') || each.length > 0;
  // Whoever buys on a divergence buys on nothing else.
  const [divergence] = (buys && !isWritten && /(?:\w+ )?divergences?\b|\bhigher low\b/i.exec(text)) || [];
  if (divergence && !unheard.some((part) => part.includes(divergence))) unheard.push(divergence);
  const isUnbuilt = unread.length > 0 || ((isRule || !wish.isThemed) && unheard.length > 0 && buys);
  const isLost = divergence !== undefined || (isUnbuilt && !isWritten && !named.length);
  const wanted = denied.reduce((left, part) => left.replace(part, ' '), text);
  return {
    ...wish,
    each,
    days,
    careful: CAREFUL.test(wanted),
    winsOften: WINS_OFTEN.test(wanted),
    isLost,
    vague: isLost || (!wish.isNamed && !wish.timeframes.length && !LOOSE_GOALS.test(wanted)),
    text: wanted,
    unheard,
  };
}

function wishOf(text: string): Wish & { isNamed: boolean; isThemed: boolean } {
  const reading = new Reading(text);
  // A strategy has one indicator of most kinds, and can't go by two lengths of it.
  for (const rule of withRules(blankValues(), reading.rules).unfit) {
    reading.rules.splice(reading.rules.indexOf(rule), 1);
    reading.unread.push(rule.said);
  }
  const { rules, rest, named, unwanted, denied } = reading;
  // "Buy when the volume is twice as high and the candle is green": what is left of it tells when to buy.
  if (reading.saysBuy && !tells(reading, 'buy'))
    for (const rule of rules) if (rule.side === 'buy') rule.isFilter = rule.isDenied;
  const isWanted = (signal: Signal) =>
    !unwanted.some((value) => buysBy(signal, value)) && !denied.some((part) => signal.words?.test(part));
  const isStyled = ({ style }: Signal) => STYLES[style].test(rest);
  // "RSI momentum" and "Bollinger breakout" are other strategies than those by which most go.
  const firstBy = (value: Value) => {
    const all = signalsBy(value).filter(isWanted);
    return all.find(isStyled) ?? all[0] ?? [];
  };
  const known = SIGNALS.filter(isWanted);
  // "RSI: buy when …" names it, and is no rule.
  const isTold = rules.some((rule) => rule.side === 'buy' && rule.isTold);
  const byName = isTold ? [] : named.flatMap(firstBy);
  const hasEntry = tells(reading, 'buy');
  const asked =
    byName.length || hasEntry ? [...new Set(byName)] : known.filter(({ words }) => words?.test(rest));
  const styled = known.filter(isStyled);
  const compared = rules.flatMap(({ left, right }) => (typeof right === 'object' ? [left, right] : [left]));
  const ofRules = known.filter((signal) => compared.some((value) => buysBy(signal, value))).slice(0, 1);
  const isJoined = JOINED.test(rest);
  return {
    signals: hasEntry ? asked : ([asked, styled, ofRules].find(({ length }) => length) ?? known),
    together:
      asked.length > 1 ? isJoined || /\band\b|[+&]|with|confirm/i.test(text) : isJoined && !asked.length,
    timeframes: timeframesFor(reading),
    count: reading.count,
    reading,
    isNamed: rules.length + asked.length + styled.length > 0,
    isThemed: asked.length + styled.length > 0,
  };
}

function timeframesFor({ timeframes, rest }: Reading): readonly string[] {
  if (timeframes.length) return timeframes;
  return SHORT_CANDLES.test(rest) ? ['5m', '15m'] : LONG_CANDLES.test(rest) ? ['1h'] : [];
}

/** Coins are answered by themselves, and so is what no strategy here can be. */
function unheardIn({ rest, named, denied, unread }: Reading): string[] {
  const saysNothing = (word: string) => LINKS.has(word) || coinsIn(word).length > 0;
  return [
    ...unread,
    ...named.flatMap((value) => (signalsBy(value).length ? [] : value.said)),
    ...denied.filter(
      (part) => !GRANTED.test(part) && (/\d/.test(part) || !KINDS.some((words) => words.test(part))),
    ),
    ...leftIn(rest.replace(THEMES, ';'), saysNothing),
  ];
}

/** The strategies that a text lists one by one, each with all that is said of it. */
function eachOf(whole: string, wanted: number | undefined): Item[] {
  // "…, both with a 3% stop" speaks of all.
  const [text = '', ...ofAll] = whole.split(/[.,?!] (?=(?:both|all|each)\b)/i);
  const [opening = '', ...items] = ` ${text}`.split(ITEM);
  const versus = text.split(/ (?:vs\.?|versus|against(?! (?:me|it|us)\b)) /i);
  // "Three strategies: EMA crossover, RSI dips and breakouts" wants one of each.
  const [, before = '', list = text] = /^([^:]*): (.+)/.exec(text) ?? [];
  const points = list.split('•').slice(1);
  const isEachBought =
    points.length > 1 && points.every((point) => /\b(?:buys?|long|enter|entry)\b/i.test(point));
  const rows = points.length === wanted || isEachBought ? points : list.split(/, (?![^(]*\))(?:and )?| and /);
  const isKind = (part: string) => wishOf(part).isNamed;
  const wishes = rows.map(wishOf);
  const isEachTimed = wishes.every(({ timeframes, reading }) => timeframes.length && reading.named.length);
  const isCounted =
    before &&
    wanted !== 1 &&
    rows.filter(isKind).length === wanted &&
    !wishes.some(({ reading }) => tells(reading, 'sell') && !tells(reading, 'buy'));
  const [common, parts] =
    items.filter(isKind).length > 1
      ? [opening, items]
      : items.length === 1 && /^(?:another|an? second)\b/i.test(items[0]!) && isKind(opening)
        ? ['', [opening, ...items]]
        : versus.length > 1
          ? ['', versus]
          : [before, rows.length > 1 && (isEachTimed || isCounted || isEachBought) ? rows : []];
  // A sentence after the list speaks of all.
  const [last = '', ...after] = parts.at(-1)?.split(/[.?!] /) ?? [];
  const all = [...parts.slice(0, -1), last];
  const forAll = [common, ...all.filter((part) => !isKind(part)), ...after, ...ofAll].join('. ');
  const kinds = all.filter(isKind).slice(0, MOST_LISTED);
  const own = kinds.map((part) => wishOf(part).timeframes);
  // "An RSI strategy and a MACD strategy for the 1h chart" says it once, too.
  const isOnlyLast = own.slice(0, -1).every(({ length }) => !length);
  const said = wishOf(forAll).timeframes;
  const usual = said.length || !isOnlyLast ? said : (own.at(-1) ?? []);
  return kinds.map((part, place) => {
    const [number = ''] = part.toLowerCase().split(' ');
    const count = Number(number) || COUNTS.indexOf(number) + 1 || 1;
    return { words: `${part}. ${forAll}`, count, timeframes: own[place]!.length ? own[place]! : usual };
  });
}
