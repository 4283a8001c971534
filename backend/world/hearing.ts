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
  const taken = new Set<string>();
  const named = [...records]
    .filter(({ name }) => name.trim())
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

export const DAYS_IN = { hour: 1 / 24, day: 1, week: 7, month: 30, year: 365 };
export const NUMBERS = 'one two three four five six seven eight nine ten eleven twelve'.split(' ');

/** Of a number in words or digits. */
export function numberIn(word = ''): number | undefined {
  return NUMBERS.indexOf(word.toLowerCase()) + 1 || Number(word) || undefined;
}

const BACK = new RegExp(
  `\\b(?:(?:over|during|within|in|past|last|previous)\\s(?:the\\s)?(?:past\\s|last\\s)?(?:(\\d{1,4}|an?|${NUMBERS.join('|')})\\s)?|(?:this|my|the)\\s)(hour|day|week|month|year)s?\\b`,
  'i',
);
const WHOLE =
  /\b(?:since (?:it|they|i|we|he|she) (?:began|started)|since the (?:start|beginning)|all[ -]time|ever|overall|in total|altogether|so far)\b/i;
const MONTHS = 'january|february|march|april|may|june|july|august|september|october|november|december';
const EARLIER = new RegExp(
  `\\byesterday\\b|\\blast night\\b|\\b(?:this )?(?:morning|afternoon|evening|noon|midnight)\\b|\\b(?:\\w{1,20} )?min(?:ute)?s?\\b|\\b(?:in|since|of|during|last|\\d{1,2}(?:st|nd|rd|th)?) (?:${MONTHS}|20\\d\\d)\\b|\\b(?:on|since|last) (?:mon|tues|wednes|thurs|fri|satur|sun)day\\b|\\bweekend\\b|\\b[\\w-]{1,20} (?:hour|day|week|month|year|quarter)s? ago\\b|\\b(?:\\w{1,20} )?quarter\\b|\\bytd\\b|\\byear to date\\b`,
  'i',
);

/** The time that a text speaks of: "today", "this week", "the last 30 days", "since it began". Names are to be taken out first. */
export function periodIn(text: string): Period | undefined {
  const plain = text.replace(/\s{1,99}/g, ' ');
  const earlier = EARLIER.exec(plain);
  if (earlier) return { said: earlier[0] };
  const today = /\btoday\b|\b(?:(?:last|past) )?24 ?h(?:ours)?\b/i.exec(plain);
  if (today) return { said: today[0], days: 1 };
  const back = BACK.exec(plain);
  if (back) {
    const [said, count, unit] = back;
    return { said, days: (numberIn(count) ?? 1) * DAYS_IN[unit!.toLowerCase() as keyof typeof DAYS_IN] };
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

/** What the words of questions are about. */
const MATTERS = {
  results:
    'profit profits profitable loss losses lose loses losing lost earn earned earns earning earnings gain gains gained make makes made making pnl return returns result results perform performs performed performing performance win wins won winning winner winners loser losers winrate rate income roi percent',
  manner: 'well fine badly poorly',
  quality: 'good great bad better best worse worst poor strong weak enough top',
  dealing: 'buy buys buying sell sells selling',
  trades: 'trade trades traded trading bought sold order orders deal deals position positions',
  reasons: 'why when will first waiting',
  lasting: 'yet still already',
  holdings: 'open hold holds holding held own owns',
  states: 'run runs running active stopped paused working idle',
  size: 'big bigger biggest large larger largest small smaller smallest greatest max maximum',
  falls: 'drawdown drawdowns fall falls fell fallen drop drops dropped',
  risk: 'risk risks risky riskiest danger dangerous safe safest exposure stress stressed',
  worth: 'balance balances wallet wallets equity capital',
  value: 'worth value',
  all: 'portfolio account total overall money',
  health: 'health healthy summary summarize summarise overview status',
  traders: 'trader traders bot bots',
  kinds: 'real simulated live dry paper',
  strategies: 'strategy strategies backtest backtests indicator indicators test',
  market:
    'market markets price prices coin coins altcoin altcoins token tokens crypto cryptos trend trends trending',
  mood: 'mood fear greed greedy sentiment bullish bearish rsi overbought oversold',
} as const;
export type Matter = keyof typeof MATTERS;

/** They only hold a question together. Words that turn it into another one, such as "per" or "will", are none of them. */
const LINKS = new Set(
  `a an the this that these those it its they them their there here i im me my mine we us our you u ur your he she
  is isnt are arent was wasnt were werent be been being am do dont does doesnt did didnt doing done has hasnt have
  havent having had hadnt cant cannot right of in on at to from for with by about during within into as if
  or and but also too only just so then than what whats which wich who whose how hows much many please pls plz
  thanks thank thx hi hello hey ok okay yes no not none never nothing neither anything something any all every each
  both some one ones ever everything vs versus compared tell show give list explain describe say know want need like
  see look get check compare let lets go goes going gone went now currently current moment actually really exactly
  more most less least high higher highest low lower lowest up down today report figures numbers again happen
  happens happened change changes changed move moves moved usd usdt usdc dollar dollars`.split(/\s+/),
);

const OWN = /\b(?:my|mine|our)\b|\b(?:i|we) (?:have|had|hold|held|own|los[et]|ma[dk]e|earn|gain)/i;

/** What somebody wants done, at the beginning of a text and after polite words. */
const ORDER =
  /^\W{0,9}(?:(?:please|pls|plz|hey|hi|ok|now|just|then|and|i (?:want|need) (?:you )?to|you (?:should|must)|let['’]?s|don['’`´]?t|do not|never)[\s,]{1,9}){0,5}(?:stop|start|pause|resume|restart|buy|sell|close|exit|create|build|design|write|delete|remove|add|set|increase|decrease|reduce|raise|switch|turn|withdraw|deposit|send|transfer|enable|disable|optimi[sz]e|improve|fix|alert|warn|notify|remind|watch|cancel|make (?:an?|me|it|sure|the|my|new)|change (?:an?|it|the|my)|look for|find (?:an?|me|new|better)|reset|copy|put|invest)\b(?!.loss)/i;

export interface Heard<T> {
  /** The records that it names. */
  named: T[];
  period: Period | undefined;
  coins: string[];
  isNegated: boolean;
  /** Whether it is about what its writer has, or has made. */
  isOwn: boolean;
  /** Whether it wants something done. */
  isOrder: boolean;
  /** What else it says, word by word, with what that may be about. */
  words: { word: string; matters: Matter[] }[];
}

/** Takes a question apart, so that its answer can say what it answers, and what not. */
export function hear<T extends { name: string }>(text: string, records: Iterable<T>): Heard<T> {
  // "Which bot …" doesn't name a trader that is called Bot.
  const known = [...records].filter(({ name }) => !isCommon(name) || text.includes(name.trim()));
  const { named, rest: asWritten } = takeNames(text.replace(/\s{1,99}/g, ' '), known);
  const rest = spelledOut(asWritten);
  const [period, ...more] = periodsIn(rest);
  const coins = coinsIn(rest);
  const coinWords = new Set(coins.flatMap(wordsOf));
  const others = [period, ...more].reduce((left, one) => left.replace(one?.said ?? '', ','), rest);
  const words = (others.match(/[\p{L}\d][\p{L}\p{M}\d'’`´]*/gu) ?? [])
    .map((word) => ({ word, plain: word.toLowerCase().replace(/['’`´](?:s|re|m|d|ll|ve)?$|['’`´]/g, '') }))
    .filter(({ plain }) => !LINKS.has(plain) && !coinWords.has(plain))
    .map(({ word, plain }) => ({ word, matters: ALL.filter((matter) => WORDS[matter].has(plain)) }));
  return {
    named,
    period,
    coins,
    isNegated: isNegated(rest),
    isOwn: OWN.test(rest),
    isOrder: ORDER.test(rest),
    words: [...words, ...more.map(({ said }) => ({ word: said, matters: [] }))],
  };
}

export function isAbout({ words }: Heard<unknown>, ...wanted: readonly Matter[]): boolean {
  return words.some(({ matters }) => matters.some((matter) => wanted.includes(matter)));
}

/** Whether the prices of coins answer it: neither what somebody has of them, nor what traders have made with them. */
export function isOfMarket(heard: Heard<unknown>): boolean {
  if (heard.isOwn && !isAbout(heard, 'dealing')) return false; // "Should I sell my coins?" wants to know of them
  return heard.coins.length > 0 || (!heard.named.length && isAbout(heard, 'market', 'mood'));
}

/** The words to which an answer about these matters has none. */
export function unansweredOf({ words }: Heard<unknown>, answered: readonly Matter[]): string[] {
  return words
    .filter(({ matters }) => !matters.some((matter) => answered.includes(matter)))
    .map(({ word }) => word);
}

/** Says so, in a sentence. The words hold no markup. */
export function admitted(words: readonly string[]): string {
  if (isTooMuch(words)) return "I don't understand this, and have changed nothing.";
  const quoted = Array.from(new Set(words), (word) => `"${word.slice(0, LONGEST_WORD)}"`);
  return quoted.length
    ? `I only read figures, and have no answer to ${quoted.join(', ').replace(/, (?=[^,]*$)/, ' and ')}.`
    : '';
}

/** Whether so much was not understood that no figure could be the answer; most often, it is another language. */
export function isTooMuch(words: readonly string[]): boolean {
  return words.length > 4;
}

const LONGEST_WORD = 30;
const ALL = Object.keys(MATTERS) as Matter[];
const WORDS = Object.fromEntries(
  Object.entries(MATTERS).map(([matter, words]) => [matter, new Set(words.split(' '))]),
) as Record<Matter, Set<string>>;

function isCommon(name: string): boolean {
  const word = name.trim().toLowerCase();
  return LINKS.has(word) || ALL.some((matter) => WORDS[matter].has(word));
}

/** Whether a name is that of a coin: who asks about prices means the coin. */
export function isCoin(name: string): boolean {
  return coinsIn(name).some((coin) => wordsOf(coin).includes(name.trim().toLowerCase()));
}

/**
 * What traders write for short, in more words: "7d", "30 day" and "weekly" go back from now, too. How long an answer is
 * to be says nothing about what it is to tell.
 */
function spelledOut(text: string): string {
  const units: Record<string, string> = { h: 'hours', d: 'days', w: 'weeks', dai: 'day' };
  return text
    .replace(/\bin (?:an?|\w{1,9}) (?:short )?(?:sentence|word|line)s?\b/gi, '')
    .replace(/\b(?:can|could|might) (?:i|we|you|they|it) lose\b/gi, 'risk')
    .replace(/\b(?:can|could|would|will) you\b/gi, '')
    .replace(/\bdry[ -]runs?\b/gi, 'simulated')
    .replace(/\b(\d{1,4}) ?([hdw])\b/gi, (_all, count, unit) => `${count} ${units[unit.toLowerCase()]}`)
    .replace(/\b(dai|week|month|year)ly\b/gi, (_all, unit) => `last ${units[unit.toLowerCase()] ?? unit}`)
    .replace(
      /(?<!\b(?:last|past|previous|over|during|within|in|the) )\b(\d{1,4})[ -](hour|day|week|month|year)s?\b(?! ago)/gi,
      'last $1 $2s',
    );
}

/** The first one, and those that would change what is asked. Nobody who wants an answer names many. */
function periodsIn(text: string, most = 3): Period[] {
  const period = most ? periodIn(text) : undefined;
  return period ? [period, ...periodsIn(text.replace(period.said, ','), most - 1)] : [];
}

function wordsOf(coin: string): string[] {
  return [coin, `${coin}USDT`, `${coin}USD`, ...(COIN_NAMES[coin] ?? '').split(' ')].map((word) =>
    word.toLowerCase(),
  );
}
