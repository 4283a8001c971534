/*
 * Cuts a text about trading into tokens, each with its kind, its numbers and its place. On
 * loading, everyday names and the names of the indicators are gathered into one map from name to
 * alias, and the same names become a part of the large pattern SIGNS. tokensIn runs that pattern
 * over a text, and valueCalled tells which alias the words of a value token mean. Order decides in
 * both: the first alias given for a name keeps it, and the first kind that fits takes the words.
 * The other tables supply defaults and words to ignore.
 */
import type { Operator } from '../../src/records/strategy.ts';
import { INDICATORS } from '../world/indicators.ts';

/** What people call the values that rules compare, beside the names of the indicators. */
const EVERYDAY: Readonly<Record<string, string>> = {
  close: 'price, close, closing price',
  volume: 'volume',
  ema: 'ma, average, moving average, exponential moving average',
  sma: 'simple moving average',
  bbands: 'bollinger, bb, middle band, mid band',
  bb_upperband: 'upper band, top band, upper bb, bb upper',
  bb_lowerband: 'lower band, bottom band, lower bb, bb lower',
  macd_signal: 'signal, signal line',
  stoch: 'stochastic, stoch, stoch %k, stochastic oscillator',
  stoch_d: '%d',
  stochrsi: 'stochastic rsi, stoch rsi',
  mfi: 'money flow, money flow index',
  plus_di: 'plus di, di plus, di+',
  minus_di: 'minus di, di minus, di-',
  obv: 'on balance volume',
  atr: 'average true range',
  sar: 'psar',
};

/** What a line is compared with where only its direction is told: "the MACD crosses down". */
export const PARTNERS: Readonly<Record<string, string>> = {
  macd: 'macd_signal',
  stoch: 'stoch_d',
  stochf: 'stochf_d',
  stochrsi: 'stochrsi_d',
  plus_di: 'minus_di',
  volume: 'volume_sma',
  obv: 'obv_ema',
  kst: 'kst_signal',
  vortex_plus: 'vortex_minus',
  aroon: 'aroon_down',
};

/** Where people say "oversold" and "overbought"; a number without "above" or "below" means the nearer side. */
export const EXTREMES: Readonly<Record<string, readonly [low: number, high: number]>> = {
  rsi: [30, 70],
  stoch: [20, 80],
  stochf: [20, 80],
  stochrsi: [20, 80],
  mfi: [20, 80],
  willr: [-80, -20],
  cci: [-100, 100],
  zscore: [-2, 2],
};

/** Rules that people say in words. */
export const PHRASES = {
  highVolume: ['volume', '>', 'volume_sma'],
  lowVolume: ['volume', '<', 'volume_sma'],
  rising: ['close', '>', 'ema_trend'],
  falling: ['close', '<', 'ema_trend'],
  trending: ['adx', '>', 20],
} as const satisfies Record<string, readonly [left: string, condition: Operator, right: string | number]>;

/**
 * The keys are kinds of tokens as well, so a token's kind leads straight to its comparison: "at
 * least" has the kind atLeast and gives ">=".
 */
export const WAYS = { above: '>', up: '>', below: '<', down: '<', atLeast: '>=', atMost: '<=' } as const;

/**
 * Makes one key of "Stoch %K", "stoch-%k" and "stoch%k". A sign at the end has no word character
 * after it and stays, which keeps "di+" and "di-" apart.
 */
const squeezed = (name: string) => name.toLowerCase().replace(/(?<=[\w%])[\s-]+(?=[\w%])/g, '');

/** "Upper Band, Bollinger Bands" is also called "Bollinger upper band" and "upper Bollinger". */
function namesOf(name: string): string[] {
  // A name with a comma gives eight: the whole line or its first word, with the whole family or
  // its first word, in either order. Repeats, as from a line of one word, do no harm, because the
  // loop below takes each name once.
  const [line = '', family] = name.split(', ');
  if (!family) return [name];
  return [line, line.split(' ')[0]!].flatMap((one) =>
    [family, family.split(' ')[0]!].flatMap((all) => [`${one} ${all}`, `${all} ${one}`]),
  );
}

/**
 * From squeezed name to alias; filled once on loading, and only read after that.
 */
const called = new Map<string, string>();
const spoken: string[] = [];
// Everyday names come first, so that they keep their meaning where an indicator has the same name.
for (const [alias, names] of [
  ...Object.entries(EVERYDAY).map(([one, others]) => [one, others.split(', ')] as const),
  ...INDICATORS.map(({ alias: one, name }) => [one, namesOf(name)] as const),
])
  for (const name of names) {
    // This has to be asked before the name is set in the next line, or no name would ever reach
    // the pattern.
    if (!called.has(squeezed(name))) spoken.push(name);
    called.set(squeezed(name), called.get(squeezed(name)) ?? alias);
  }

/** Which value a name means, in the plural, too. */
export function valueCalled(name: string): string {
  // The whole name is tried first, since some end in "s" themselves, such as "di plus"; then the
  // last letter goes, so that "averages" finds "average". It is meant for the text of value
  // tokens: an unknown name gives undefined, whatever the type says.
  return called.get(squeezed(name)) ?? called.get(squeezed(name).slice(0, -1))!;
}

/**
 * Longest first, because a pattern takes the first alternative that fits, and "signal" would
 * otherwise leave the "line" of "signal line" behind. Gaps become optional, to accept the same
 * spellings that squeezed treats as equal.
 */
const VALUES = spoken
  .sort((a, b) => b.length - a.length)
  .map((name) => name.replace(/[+*.()/]/g, '\\$&').replace(/[\s-](?=[\w%])/g, '[\\s-]?'))
  .join('|');
/**
 * Longer forms stand before plain digits, or "1,000" would end after the 1. A comma before groups
 * of three digits separates thousands; before a single digit it is a decimal comma, as in "2,5".
 */
const NUMBER = '(?:\\d+(?:,\\d{3})+(?!\\d)|\\d+\\.\\d+|\\d+,\\d(?![\\d,])|\\d+|\\.\\d+)';
/**
 * A hyphen after a digit is no minus: "10-20" gives 10 and 20, while "-80" stays negative.
 */
const SIGNED = new RegExp(`(?:(?<!\\d)-)?${NUMBER}`, 'g');
const UNIT = '(?:m|mins?|minutes?|h|hrs?|hours?|d|days?|w|weeks?)';
/**
 * Takes "15m", "4 hours" and also "h4". With two digits at most, "200 days" is no length of a
 * candle.
 */
const LENGTH = `(?:\\d{1,2}[ -]?${UNIT}|[mhd]\\d{1,2})(?![\\p{L}\\d])`;
/**
 * After these words a number is an amount of something and not a level to compare a value with.
 */
const THING =
  '(?:x|days?|weeks?|months?|years?|hours?|minutes?|mins?|trades?|coins?|pairs?|dollars?|usdt?|euros?|times|candles|bars|positions?|open)';
/**
 * A word's number is its place plus one: "three" stands at 2. The pattern for counts starts from
 * "two", and takes "one" only ahead of a single "strategy".
 */
export const COUNTS = 'one two three four five six seven eight nine ten'.split(' ');

/** What texts are made of; where two kinds fit, the first one holds. */
const NUMBERS = {
  days: '(?:over|past|last|use|(?:back)?test\\p{L}{0,3}(?: \\p{L}+){0,2}) (?:(?:the|for|on|with|past|last) ){0,3}(?:(?:\\d{1,3}|an?) )?(?:day|week|month|year)s?(?!\\p{L})',
  timeframe: `${LENGTH}(?=[- ](?:\\p{L}+ )?(?:candle|chart|time ?frame|bar|interval|strateg))|(?<!(?<!\\p{L})(?:after|every|within|last|past|for|in|least|hold) )${LENGTH}`,
  count: `(?:\\d{1,2}|${COUNTS.slice(1).join('|')})(?= (?:more )?(?:[\\w-]+ ){0,3}(?:strategies|variations|ideas)(?!\\p{L}))|one(?= (?:more )?(?:[\\w-]+ ){0,2}strategy(?!\\p{L}))`,
  percent: `[-+]?(?:\\d+,\\d+|${NUMBER}) ?(?:%|(?:percent|per cent|pct|prozent)(?!\\p{L}))`,
  inputs: `\\( ?${NUMBER}(?: ?[,/] ?${NUMBER})* ?\\)`,
  list: '\\d+(?: ?/ ?\\d+)+|\\d+-\\d+|\\d+,\\d{2}(?:,\\d{1,2})*(?!\\d)',
  thing: `${NUMBER}(?:[ -]?${THING})(?!\\p{L})(?![ -](?:${VALUES})(?!\\p{L}))`,
  number: `(?:(?<![\\p{L}\\d])[-+])?${NUMBER}(?:[ -](?:day|period|candle|bar)s?(?!\\p{L}))?`,
};
/**
 * The order carries meaning. "<=" must be tried before "<", "profit factor" before "profit", and
 * "high volume" before the bare value "volume". "from below" is a direction because up comes
 * before from. Last stands word, which catches what no other kind wanted.
 */
const WORDS = {
  winRate: 'win[- ]?rates?|winning trades',
  sharpeRatio: 'sharpe(?: ratio)?',
  profitFactor: 'profit factor',
  maxDrawdown: '(?:max(?:imum)? )?draw[- ]?downs?',
  highVolume:
    '(?:high|strong|heavy|rising) volume|volume (?:is )?(?:high|strong|heavy|rising)|volume (?:spikes?|filters?|rules?)',
  lowVolume: '(?:low|weak|thin) volume|volume (?:is )?(?:low|weak|thin)',
  rising: 'rising markets?|markets? (?:is |are )?ris(?:es?|ing)|up-?trends?|trend (?:filters?|rules?)',
  falling: 'falling markets?|markets? (?:is |are )?fall(?:s|ing)?|down-?trends?',
  trending: '(?:clear|strong|stronger) trends?|adx filters?',
  trailing: 'trailing(?: stop(?:[- ]?loss)?)?',
  target: 'take[- ]?profits?|tp|(?:(?:profit|price) )?targets?|profits?|gains?',
  stop: 'stop(?:s? out|[- ]?loss(?:es)?)?|sl|(?:cut|max(?:imum)?) (?:the |my )?loss(?:es)?|loss(?:es)?',
  sell: 'sells?|selling|exits?|close (?:all |the |every |my )?(?:trades?|positions?)',
  value: `(?!closes)(?:${VALUES})s?`,
  atMost: '<=|≤|at most|(?:no|not) (?:more|higher) than',
  atLeast: '>=|≥|at least|(?:no|not) (?:less|lower) than',
  below: '<|below|under|beneath|(?:less|lower|smaller) than',
  above: '>|above|over|(?:more|greater|higher|bigger) than',
  up: 'up|upwards|bullish|from below|or (?:higher|more)',
  down: 'down|downwards|bearish|from above|or (?:lower|less)',
  cross: 'cross(?:es|ed|ing|over|overs)?|breaks?(?: out)?|breaking|back|turns?|flips?',
  at: '={1,2}|at|reach(?:es)?|hits?|touch(?:es)?',
  between: 'between',
  oversold: 'oversold',
  overbought: 'overbought',
  buy: 'buys?|buying|enters?|entry|entries|(?:go )?long(?=:? (?:when|if|at|above|below))',
  not: "not?|never|without|except|avoid|(?:do|does|is|are)(?:n['’`´]?t| not)|instead of|rather than|ohne|kein\\p{L}*|nicht|sans|sin|senza|pas",
  remove: 'remove|drop the|delete|disable|(?:turn |switch )?off|get rid of|take out',
  raise: 'raise|increase|lower|reduce|decrease',
  rate: '(?:dai|hour|week|month)ly|(?:per|an?|each|every) (?:hour|day|week|month|year)',
  from: 'from',
  or: 'or|\\|+',
  and: 'and|&+|\\+|plus',
  comma: '[,;.:!?\\n]|but|then|with|where',
  /** What may stand anywhere in a rule. */
  link: "an?|the|its?|it['’]s|price['’]s|this|that|is|are|be|gets?|goes|go|falls?|drops?|dips?|rises?|climbs?|moves?|stays?|closes|trades|when|whenever|if|once|as|soon|only|also|of|to|on|in|for|after|through|level|value|reading|line|candles?|each|other|again|use|using",
  word: "[\\p{L}\\d'’`´$€%]+",
};

export type Kind = keyof typeof NUMBERS | keyof typeof WORDS;

/**
 * Each kind becomes a named group, so keys must be valid group names and differ between both
 * tables. Numbers can't start in the middle of another number, and words can't start or end inside
 * a longer word. Signs may touch letters, though: "price<30" falls into three pieces.
 */
const SIGNS = new RegExp(
  [
    ...Object.entries(NUMBERS).map(([kind, source]) => `(?<${kind}>(?<![\\d.])(?:${source}))`),
    ...Object.entries(WORDS).map(
      ([kind, source]) => `(?<${kind}>(?<!\\p{L}(?=\\p{L}))(?:${source})(?!(?<=\\p{L})\\p{L}))`,
    ),
  ].join('|'),
  'giu',
);

/** A piece of a text, and where it stands there. */
export interface Token {
  kind: Kind;
  text: string;
  /**
   * In the order of the text: "1,000" gives 1000 and "2,5" gives 2.5. Numbers in words are not
   * among them, so a count of "three" has an empty list.
   */
  numbers: readonly number[];
  /**
   * Both places refer to the text given to tokensIn, and the end is exclusive: slicing from here
   * to there gives the token's own text.
   */
  from: number;
  to: number;
}

export function tokensIn(text: string): Token[] {
  // One alternative matches at a time, so the only group with a value names the kind. Link words
  // are matched first and dropped afterwards; left unmatched, they would turn up as plain words.
  // Neighbours in the result may therefore stand apart in the text.
  return Array.from(text.matchAll(SIGNS), ({ 0: said, index, groups = {} }) => ({
    kind: Object.keys(groups).find((kind) => groups[kind] !== undefined) as Kind,
    text: said,
    numbers: Array.from(said.matchAll(SIGNED), ([number]) =>
      Number(number.replace(/,(?=\d{3})/g, '').replace(',', '.')),
    ),
    from: index,
    to: index + said.length,
  })).filter(({ kind }) => kind !== 'link');
}

/**
 * Splits at any white space, so that the lists may run over several lines. Entries are single
 * words in lower case, and repeated ones count once.
 */
const set = (words: string) => new Set(words.split(/\s+/));

/** What changes nothing about a wish, whether it is there or not. */
export const FILLERS = set(
  `a an the it its that this one best strategy please pls plz can could would will you u i we want need like to my me for
  make makes made set give get let use using try put change adjust move add apply have test run switch turn do be should
  with at of on in from by and also too then now so just only when if candles candle chart timeframe rules rule buys
  price interval wait go back as possible ok okay hi hey hello yes thanks thank thx some bit little trade trades buy instead`,
);

/** What says nothing of a strategy that doesn't exist yet. */
export const FILLERS_OF_WISHES = set(
  `strategies strat strats idea ideas variation variations version versions rsi-based these those them they ones any more
  another further other new different same all each who which what whose where there here or but your our us love looking
  look find search create making build design generate develop write show uses is are has had does did goes running trading
  trader sell sells selling buying enter enters entry entries exit exits stop stops loss losses stop-loss stop-losses target
  targets profit profits gain gains signal signals indicator indicators setup setups system systems method bot bots algo
  charts timeframes time frame frames intervals market markets prices coin coins crypto pair pairs condition conditions
  filter filters based combining combined kind type simple basic good great well nice very really work works working
  perform performs performed worked must may keep following optimised optimized tuned specifically hybrid period periods
  dip dips day days per while action tests tested backtest bands band golden something tf dollar vs versus sondern high low crossover crossovers cross money flow`,
);
