import { COINS } from '../world/market.ts';
import { coinsIn, isCoin, IT, takeNames, wordsOf } from './names.ts';
import { NUMBERS, periodsIn, type Period } from './times.ts';

/** Whether something in it is denied: "don't", "without", "no trade". */
export function isNegated(text: string): boolean {
  return /\b(?:not?|never|none|nothing|neither|nor|without|cannot|avoid|(?:do|does|did|is|are|was|were|ca|wo|has|have|should|would|could)n['’`´]?t)\b/i.test(
    text,
  );
}

/** What the words of questions are about. */
const MATTERS = {
  results:
    'profit profits profitable loss losses lose loses losing lost earn earned earns earning earnings gain gains gained make makes made making pnl return returns result results perform performs performed performing performance win wins won winning winner winners loser losers winrate rate income roi percent',
  manner: 'well fine badly poorly up down compare compared',
  quality: 'good bad better best worse worst poor strong weak enough top',
  dealing: 'buy buys buying sell sells selling',
  trades: 'trade trades traded trading order orders deal deals position positions',
  newest: 'newest latest last recent bought sold closed history',
  reasons: 'why will should first waiting',
  times: 'when long until day days week weeks month months year years',
  lasting: 'yet still already',
  holdings:
    'open hold holds holding held own owns run runs running active stop stopped off paused working idle',
  size: 'big bigger biggest large larger largest small smaller smallest greatest max maximum',
  falls: 'drawdown drawdowns',
  drops: 'fall falls fell fallen falling drop drops dropped crash crashed',
  risk: 'risk risks risky riskiest danger dangerous safe safest exposure stress stressed',
  worth: 'balance balances wallet wallets equity capital',
  value: 'worth value',
  all: 'portfolio account total overall money health healthy summary summarize summarise overview status',
  traders: 'trader traders bot bots',
  kinds: 'real simulated live dry paper',
  rules:
    'stoploss target targets trailing candle candles timeframe timeframes interval rule rules indicator indicators settings follow follows',
  strategies: 'strategy strategies',
  tests: 'backtest backtests test',
  market:
    'market markets price prices coin coins altcoin altcoins token tokens crypto cryptos trend trends trending move moves moved moving',
  mood: 'mood fear greed greedy sentiment bullish bearish rsi overbought oversold',
} as const;
export type Matter = keyof typeof MATTERS;
const ALL = Object.keys(MATTERS) as Matter[];

/** They only hold a question together. Words that turn it into another one, such as "per" or "will", are none of them. */
const LINKS = new Set(
  `a an the this that these those it its they them their there here i im me my mine we us our you u ur your he she
  is isnt are arent was wasnt were werent be been being am do dont does doesnt did didnt doing done has hasnt have
  havent having had hadnt cant cannot right of in on at to from for with by about during within into over far as if
  or and but also too only just so then than what whats which wich who whose how hows much many would use uses using
  used please pls plz thanks thank thx great help hi hello hey ok okay rn yes no not none never nothing neither anything
  something any all every each both some one ones ever everything vs versus tell show give list explain describe say know want need like
  see look get check let lets go goes going gone went now currently current moment actually really exactly
  more most less least high higher highest low lower lowest report figures numbers again happen
  happens happened together nice cool wow omg lol little lil lot think thing scared worried change changes changed usd usdt usdc dollar dollars`.split(
    /\s+/,
  ),
);

const OWN =
  /\b(?:my|mine|our|am i|are we|have i)\b|\b(?:i|we)(?: (?:have|had|hold|held|own|los[et]|ma[dk]e|earn|gain)|(?:['’]?m|['’]re) (?:up|down|in|losing|making|holding)\b)|\b(?:does|do) (?:it|they) have\b/i;

/** What somebody wants done, at the beginning of a text and after polite words. */
const ORDER =
  /^\W{0,9}(?:(?:please|pls|plz|hey|hi|ok|yes|now|just|then|and|i (?:want|need) (?:you )?to|how (?:do|can) i|you (?:should|must)|let['’]?s|don['’`´]?t|do not|never)[\s,]{1,9}){0,5}(?:stop|start|pause|resume|restart|buy|sell|close|exit|create|build|design|write|delete|remove|add|set|increase|decrease|reduce|raise|switch|turn|withdraw|deposit|send|transfer|enable|disable|optimi[sz]e|improve|fix|alert|warn|notify|remind|watch|cancel|make (?:an?|me|it|sure|the|my|new)|change (?:an?|it|the|my)|look for|find (?:an?|me|new|better)|reset|copy|put|invest|kill|shut|halt|liquidate|cash out|get (?:me out|rid)|tell me (?:if|when) .{1,40} (?:drops|falls|rises|hits|reaches|goes))\b(?!.(?:loss|rules?|signals?)\b)/i;
/** The same in the middle, as in "Alpha stop", unless somebody asks whether it did. To "did you sell it?", the answer is no. */
const ORDER_WITHIN =
  /\b(?:please|you (?:should|must)|would like to) (?:stop|pause|sell|close)\b|^\W*(?:(?:and|but|so) )?(?:did|have) (?:yo)?u\b(?! (?:any|see|know|heard?)\b)|^(?!.*\b(?:did|do|does|is|has|will|would|should|when|why|how|what|wh?ich|if|until)\b).*\b(?:stop|pause|resume|sell (?:all|it|them|everything|now))\b/i;

export interface Heard<T> {
  /** The records that it names. */
  named: T[];
  period: Period | undefined;
  coins: string[];
  isNegated: boolean;
  /** Whether it is about what its writer has, or has made. */
  isOwn: boolean;
  /** Whether it wants something done, and whether any part of it does. */
  isOrder: boolean;
  hasOrder: boolean;
  /** What else it says, word by word, with what that may be about. */
  words: { word: string; matters: Matter[] }[];
}

/** How people go on with a talk: "and yesterday?", "why?", "what about Alpha?" */
const FOLLOWS = /^\W{0,9}(?:(?:and|ok|okay|so|but|then|or)\b|why\W{0,9}$|(?:what|how) about\b)/i;
/** "What does it hold?", but not "is it safe to invest?" */
const OF_ONE = /\b(?:its?(?! (?:all|(?:an? )?\w{1,20} (?:time )?(?:to|if))\b)|(?:is|was) that|that one)\b/i;
/** "Compare them", "which is best?": then one alone was not meant. */
const OF_SEVERAL = /\b(?:they|them|their|compare|wh?ich|all|both|each)\b/i;
/** What tells one trade from the others. */
const OF_TRADES: readonly Matter[] = ['trades', 'holdings', 'size', 'quality', 'results'];
/** People go back no further. */
const MOST_BEFORE = 5;
/** Who writes more asks nothing that figures could answer. */
const LONGEST = 1000;

/**
 * Takes a question apart, so that its answer can say what it answers, and what not. What it leaves out may have been said
 * in the questions before it.
 */
export function hear<T extends { name: string }>(
  text: string,
  records: Iterable<T>,
  before: readonly string[] = [],
  zone = 'UTC',
): Heard<T> {
  const known = [...records];
  let last: Heard<T> | undefined;
  for (const earlier of before.slice(-MOST_BEFORE)) {
    const alone = hearAlone(earlier, known, zone);
    const heard = goingOn(earlier, alone, known, last);
    const words = heard.words.filter(({ matters }) => matters.length);
    if (heard === alone && isBare(heard) && !heard.period && !heard.isOwn) continue; // "Thanks"
    // Nobody comes back to what got no answer, nor to what was said before another question.
    if (heard.named.length || words.length === heard.words.length) last = { ...heard, words };
    else if (heard === alone) last = undefined;
  }
  return goingOn(text, hearAlone(text, known, zone), known, last);
}

function isBare({ named, coins, words }: Heard<unknown>): boolean {
  return !named.length && !coins.length && !words.length;
}

/** What a text means after the last one, where it speaks of that. */
function goingOn<T>(text: string, heard: Heard<T>, known: readonly T[], last?: Heard<T>): Heard<T> {
  if (!last) return heard;
  const follows = FOLLOWS.test(text) || (!!heard.period && isBare(heard) && !/\bhow\b/i.test(text)); // "Today?"
  const isOfOne = OF_ONE.test(text);
  const isOfSeveral = !isOfOne && OF_SEVERAL.test(text);
  // "And how are all my traders?" speaks of no single one any more.
  const isNew = heard.isOwn || isAbout(heard, 'traders', 'all', 'market', 'strategies');
  if (isOfSeveral && follows && isBare(heard)) return { ...last, named: [] }; // "And all of them?"
  const goesOn = isOfSeveral ? last.named.length + last.coins.length !== 1 : follows;
  if (!isOfOne && (isNew || !goesOn)) return heard;

  const isOther = ({ word }: { word: string }) => /^others?$/i.test(word);
  const hasOthers = last.named.length > 0 && heard.words.some(isOther);
  const named = hasOthers ? known.filter((one) => !last.named.includes(one)) : heard.named;
  const own = hasOthers ? heard.words.filter((one) => !isOther(one)) : heard.words;
  const isSilent = !named.length && !heard.coins.length;
  const refers = isOfOne || isOfSeveral;
  if (isSilent && !own.length && !heard.period && !refers) return heard; // "Ok"
  // "And Alpha?" after a price is another matter; after "what did I make with BTC?" it isn't.
  const isApart = named.length > 0 && !last.named.length && isOfMarket(last);
  const staysWith = isSilent || refers || last.coins.length > 0;
  const subject = {
    named: (named.length ? isOfOne && /\bthan\b/i.test(text) : staysWith) ? [...last.named, ...named] : named,
    coins: heard.coins.length || isApart ? heard.coins : last.coins,
  };
  // "And this week?" asks the same of another time, and "and what does it hold?" something else. After "my worst trade
  // today?", "when did I buy it?" means that one.
  const isWhy = ({ word }: { word: string }) => /^why$/i.test(word);
  const isSame = follows && !isApart && own.every(isWhy);
  const isOfTrade = isOfOne && !last.named.length && isAbout(last, 'trades', 'holdings', 'size');
  if (!isSame && !isOfTrade) return { ...heard, ...subject, words: own };
  const isKept = (matter: Matter) => isSame || OF_TRADES.includes(matter);
  const kept = last.words.filter((one) => !isWhy(one) && one.matters.some(isKept));
  const { period = last.period, isNegated } = heard;
  return { ...(isSame ? last : heard), ...subject, period, isNegated, words: [...own, ...kept] };
}

function hearAlone<T extends { name: string }>(text: string, records: readonly T[], zone: string): Heard<T> {
  if (text.length > LONGEST) {
    const words = text.split(' ', 9).map((word) => ({ word, matters: [] }));
    return { ...hearAlone('', records, zone), words };
  }
  // "Which bot …" doesn't name a trader that is called Bot.
  const known = records.filter(({ name }) => !isCommon(name) || text.includes(name.trim()));
  const { named, rest: asWritten } = takeNames(text.replace(/\s{1,99}/g, ' '), known);
  const rest = spelledOut(asWritten);
  const periods = periodsIn(rest, zone);
  const [period, ...more] = periods;
  const coins = coinsIn(rest);
  const coinWords = new Set(coins.flatMap(wordsOf));
  const others = periods.reduce((left, { said }) => left.replace(said, IT), rest).replace(/['’`´]s\b/gi, ''); // "today's profit"
  const short = takeNames(others, known.flatMap(shortNamesOf));
  const words = (short.rest.match(/[\p{L}\d][\p{L}\p{M}\d'’`´]*/gu) ?? [])
    .map((word) => ({ word, plain: word.toLowerCase().replace(/['’`´](?:re|m|d|ll|ve)?$|['’`´]/g, '') }))
    .filter(({ plain }) => !LINKS.has(plain) && !coinWords.has(plain))
    .map(({ word, plain }) => ({ word, matters: mattersOf(plain) }));
  const meant = new Set([...named, ...short.named.map(({ one }) => one)]);
  return {
    named: known.filter((one) => meant.has(one)),
    period,
    coins,
    isNegated: isNegated(rest),
    isOwn: OWN.test(rest),
    isOrder: ORDER.test(rest),
    hasOrder: hasOrder(rest),
    words: [...words, ...more.map(({ said }) => ({ word: said, matters: [] }))],
  };
}

/** Nobody types the whole of "Kraken, for more bitcoin": its first, its last or its last two words say enough. */
function shortNamesOf<T extends { name: string }>(one: T): { name: string; one: T }[] {
  const words = one.name.match(/[\p{L}\d]+/gu) ?? [];
  return [words.slice(0, 1), words.slice(-1), words.slice(-2)]
    .filter((some) => some.some((word) => word.length > 2 && !isCommon(word) && !isCoin(word)))
    .map((some) => ({ name: some.join(' '), one }));
}

function hasOrder(text: string): boolean {
  return text.split(/[.!?,;:]/).some((part) => ORDER.test(part) || ORDER_WITHIN.test(part));
}

/** What a text asks besides what it wants done. */
export function questionsIn(text: string): string {
  const parts = text.slice(0, LONGEST).split(/(?<=[.!?,;])|\band\b/);
  const asks = /\?$|\b(?:how|what|which|why|did|is|are|am)\b/i;
  return parts.filter((one) => asks.test(one) && !hasOrder(spelledOut(one))).join('');
}

export function isAbout({ words }: Heard<unknown>, ...wanted: readonly Matter[]): boolean {
  return words.some(({ matters }) => matters.some((matter) => wanted.includes(matter)));
}

/** Whether the prices of coins answer it: neither what somebody has of them, nor what traders have made with them. */
export function isOfMarket(heard: Heard<unknown>): boolean {
  if (heard.isOwn && !isAbout(heard, 'dealing')) return false; // "Should I sell my coins?" wants to know of them
  return heard.coins.length > 0 || (!heard.named.length && isAbout(heard, 'market', 'mood'));
}

/** The words to which an answer about these matters has none, and the time where it isn't of that. */
export function unansweredOf(
  { words, period }: Heard<unknown>,
  answered: readonly Matter[],
  isOf: (period: Period) => boolean = () => true,
): string[] {
  const others = words.filter(({ matters }) => !matters.some((matter) => answered.includes(matter)));
  return [...others.map(({ word }) => word), ...(period && !isOf(period) ? [period.said] : [])];
}

/** What nobody can read from figures, as the end of "I can't tell …". */
const BEYOND: readonly [words: RegExp, what: string][] = [
  [/^(?:why|reasons?|cause)$/i, 'why'],
  [/^(?:will|can|could|tomorrow|next|soon|future|predict|forecast|expect)$/i, 'what will come'],
  [/^(?:should|shall|recommend|advice|worry)$/i, 'what you should do'],
];

const NOT_UNDERSTOOD = "I don't understand this, and have changed nothing.";

/** Says in a sentence what an answer leaves out. The words hold no markup. */
export function admitted(words: readonly string[]): string {
  if (isTooMuch(words)) return NOT_UNDERSTOOD;
  const beyond = BEYOND.filter(([known]) => words.some((word) => known.test(word)));
  const others = new Set(words.filter((word) => !beyond.some(([known]) => known.test(word))));
  const quoted = Array.from(others, (word) => `"${word.slice(0, 30)}"`);
  return [
    ...(beyond.length ? [`I can't tell ${EITHER.format(beyond.map(([, what]) => what))}.`] : []),
    ...(quoted.length ? [`I can't say anything about ${EITHER.format(quoted)}.`] : []),
  ].join(' ');
}

/** The same where there is nothing to tell in place of it: then it is of no use to name single words. */
export function refused(words: readonly string[]): string {
  const telling = words.filter((word) => word in COINS || BEYOND.some(([known]) => known.test(word)));
  return (!words.length || telling.length) && !isTooMuch(words) ? admitted(telling) : NOT_UNDERSTOOD;
}

/** The same before figures that are known all the same, so that nobody takes them for the answer. */
export function besides(words: readonly string[], answer: string): string {
  const gap = admitted(words);
  return gap ? `${gap} So this is not your answer, only what I do know:\n\n${answer}` : answer;
}

const EITHER = new Intl.ListFormat('en-GB', { type: 'disjunction' });

/** Whether so much was not understood that no figure could be the answer; most often, it is another language. */
export function isTooMuch(words: readonly string[]): boolean {
  return words.length > 4;
}

function mattersOf(word: string): Matter[] {
  return ALL.filter((matter) => ` ${MATTERS[matter]} `.includes(` ${word} `));
}

function isCommon(name: string): boolean {
  const word = name.trim().toLowerCase();
  return LINKS.has(word) || mattersOf(word).length > 0;
}

/** What traders write for short, in more words. */
function spelledOut(text: string): string {
  return text
    .replace(/\bstop[- ]?loss(?:es)?\b|\bsl\b/gi, 'stoploss')
    .replace(/(?<=(?:\b(?:its|the|an?|what|which|trailing)|['’`´]s) )stop\b/gi, 'stoploss')
    .replace(/\b(?:take[- ]?profits?|tp|profit[- ]?targets?)\b/gi, 'target')
    .replace(/(?<=\bdid (?:\w{1,30} ){0,5})buy\b/gi, 'bought')
    .replace(/(?<=\bdid (?:\w{1,30} ){0,5})sell\b/gi, 'sold')
    .replace(/(?<=\b(?:when|how) (?:do|does) (?:\w{1,30} ){1,3})(?:buy|sell|trade)\b/gi, 'rules')
    .replace(/\b(?:coins?|tokens?|cryptos?) (?=(?:do|does) \w{1,30} (?:have|hold)\b)/gi, 'holding ')
    .replace(/\b(?:can|could|might) (?:i|we|you|they|it) lose\b/gi, 'risk')
    .replace(/\b(?:can|could|would|will) (?:yo)?u\b|\bcan i (?:ask|do)\b|\bgood (?:morning|evening)\b/gi, '')
    .replace(/\bhow many (?=(?:bots?|traders?)\b)/gi, 'status ')
    .replace(/\bdry[ -]runs?\b/gi, 'simulated')
    .replace(/(?<=\b(?:last|latest|newest) )\d (?=trades\b)/gi, '')
    .replace(/\bsince midnight\b/gi, 'today')
    .replace(/(?<=day an? \w{3,9}) day\b(?! to)/gi, '') // "Was Tuesday a good day?"
    .replace(/\bytd\b|\byear to date\b/gi, 'since january 1')
    .replace(/\by(?:est|day)\b/gi, 'yesterday')
    .replace(/(?<=\b(?:in|for) )20\d\d\b/gi, 'january 1 $& to december 31 $&')
    .replace(/\b(?:between|from) (.{3,20}?) (?:and|to)\b/gi, '$1 to')
    .replace(/\bdaily\b|\b(week|month|year)ly\b/gi, (_all, unit = 'day') => `past ${unit}`)
    .replace(/\b(?:my|the)(?: last| past)? (?=(?:hour|day|week|month|year)\b(?! before))/gi, 'past ')
    .replace(BACK, 'past ');
}

/** Before "30 days" and "24h", which go back from now, too. */
const BACK = new RegExp(
  `(?<!\\b(?:last|past) )\\b(?=(?:\\d{1,4}|${NUMBERS.join('|')}) ?(?:[hdw]|(?:minute|hour|day|week|month|year)s?)\\b(?! ago| before))`,
  'gi',
);
