import type { RuleCondition, RuleNode } from '../../src/records/strategy.ts';
import { MINUTE } from '../../src/records/time.ts';
import { when, type StrategyPlan } from '../strategies/strategies.ts';
import { TIMEFRAMES } from '../world/market.ts';

type Style = 'dips' | 'trends' | 'breakouts' | 'momentum';

/** A reason to buy, and when it is over. */
interface Signal {
  name: string;
  /** How people ask for it. */
  words: RegExp;
  style: Style;
  description: string;
  buy: RuleNode[];
  sell: RuleNode;
  /** The weaker form, in which another signal is confirmed by this one. */
  confirms: RuleCondition;
}

// prettier-ignore
const SIGNALS: readonly Signal[] = [
  {
    name: 'RSI dip', words: /\brsi\b(?<!stoch\w* rsi)/i, style: 'dips', description: 'Buys when the RSI says that a coin was sold too fast, and sells once it has recovered.',
    buy: [when('rsi', '<', 30)], sell: when('rsi', '>', 58), confirms: when('rsi', '<', 50),
  },
  {
    name: 'Bollinger dip', words: /bollinger|\bbb\b|mean.reversion/i, style: 'dips', description: 'Buys below the lower Bollinger Band and sells when the price is back in the middle.',
    buy: [when('close', '<', 'bb_lowerband')], sell: when('close', '>', 'bbands'), confirms: when('close', '<', 'bbands'),
  },
  {
    name: 'Stochastic RSI swing', words: /stoch\w*.rsi/i, style: 'dips', description: 'Buys when the Stochastic RSI is at its bottom and sells near its top.',
    buy: [when('stochrsi', '<', 8)], sell: when('stochrsi', '>', 85), confirms: when('stochrsi', '<', 40),
  },
  {
    name: 'Money flow dip', words: /money.flow|\bmfi\b|volume/i, style: 'dips', description: 'Buys when money has left a coin faster than usual, and sells when it has come back.',
    buy: [when('mfi', '<', 18)], sell: when('mfi', '>', 60), confirms: when('mfi', '<', 50),
  },
  {
    name: 'Snapback', words: /z.?score|revers|divergence|grid|range|sideways/i, style: 'dips', description: 'Buys far below the average price and sells at the average: for markets that go sideways.',
    buy: [when('zscore', '<', -2.3)], sell: when('zscore', '>', 0), confirms: when('zscore', '<', 0),
  },
  {
    name: 'Keltner pullback', words: /keltner|pull.?back/i, style: 'dips', description: 'Waits until the price has fallen to the lower edge of its channel, and sells at the average.',
    buy: [when('low', '<', 'kc_lowerband')], sell: when('close', '>', 'ema'), confirms: when('close', '<', 'ema'),
  },
  {
    name: 'EMA cross', words: /\bema\b|moving average|crossover/i, style: 'trends', description: 'Buys when a quick average crosses above a slow one, and sells when it crosses back.',
    buy: [when('ema_fast', 'crossed_above', 'ema_slow')], sell: when('ema_fast', 'crossed_below', 'ema_slow'), confirms: when('ema_fast', '>', 'ema_slow'),
  },
  {
    name: 'Supertrend ride', words: /supertrend/i, style: 'trends', description: 'Stays in the market as long as the price is above its Supertrend line.',
    buy: [when('close', 'crossed_above', 'supertrend')], sell: when('close', 'crossed_below', 'supertrend'), confirms: when('close', '>', 'supertrend'),
  },
  {
    name: 'Young trend', words: /\badx\b/i, style: 'trends', description: 'Enters when buyers lead and a trend has just become strong enough to be one.',
    buy: [when('adx', 'crossed_above', 22), when('plus_di', '>', 'minus_di')], sell: when('plus_di', 'crossed_below', 'minus_di'), confirms: when('adx', '>', 22),
  },
  {
    name: 'Trend with ATR stop', words: /\batr\b/i, style: 'trends', description: 'Buys above the slow average and leaves when the price falls by three average moves from its high.',
    buy: [when('close', 'crossed_above', 'ema_slow')], sell: when('close', '<', 'chandelier_long'), confirms: when('close', '>', 'chandelier_long'),
  },
  {
    name: 'MACD turn', words: /\bmacd\b/i, style: 'momentum', description: 'Buys when the MACD crosses above its signal and sells when it crosses back.',
    buy: [when('macd', 'crossed_above', 'macd_signal')], sell: when('macd', 'crossed_below', 'macd_signal'), confirms: when('macd', '>', 'macd_signal'),
  },
  {
    name: 'Volume lead', words: /volume|\bobv\b/i, style: 'momentum', description: 'Volume often moves first: buys when the On Balance Volume breaks above its average.',
    buy: [when('obv', 'crossed_above', 'obv_ema')], sell: when('obv', 'crossed_below', 'obv_ema'), confirms: when('obv', '>', 'obv_ema'),
  },
  {
    name: 'CCI burst', words: /\bcci\b/i, style: 'momentum', description: 'Enters when the CCI shows an unusually strong rise, and leaves when the price is back at its average.',
    buy: [when('cci', 'crossed_above', 100)], sell: when('cci', '<', 0), confirms: when('cci', '>', 0),
  },
  {
    name: 'New high', words: /donchian|new high|price action/i, style: 'breakouts', description: 'Buys a new high of its channel and leaves when the price is back in the middle.',
    buy: [when('close', '>', 'dc_upperband')], sell: when('close', '<', 'dc_middleband'), confirms: when('close', '>', 'dc_middleband'),
  },
  {
    name: 'Band breakout', words: /squeeze|volatil/i, style: 'breakouts', description: 'Buys when the price leaves its Bollinger Bands upwards, and stays until it is back in the middle.',
    buy: [when('close', 'crossed_above', 'bb_upperband')], sell: when('close', 'crossed_below', 'bbands'), confirms: when('close', '>', 'bbands'),
  },
];

/** What else can be asked of a moment to buy. */
export const FILTERS = {
  trend: { text: 'in a rising market', condition: when('close', '>', 'ema_trend') },
  strength: { text: 'in a clear trend', condition: when('adx', '>', 20) },
  volume: { text: 'on high volume', condition: when('volume', '>', 'volume_sma') },
} as const;

const STYLES: Readonly<Record<Style, RegExp>> = {
  dips: /revers|\bdips?\b|oversold|pull.?back|sideways|range|grid|bounce|scalp|\bbear|often|small gains/i,
  trends: /trend|swing|follow|carry|long.term|seldom|large gains|confirmation/i,
  breakouts: /break.?out|volatil/i,
  momentum: /momentum|confluence|multi.indicator|scalp/i,
};

/** Goals that tell nothing about the rules, and are enough to begin with all the same. */
const GOALS = /win rate|sharpe|conservative|low drawdown|safe|profitable|you choose|anything|surprise/i;

/** What one strategy or more of them have to be like, as far as words tell. */
export interface Wish {
  signals: readonly Signal[];
  /** Whether each strategy has to use several of them. */
  together: boolean;
  timeframes: readonly string[];
  count: number | undefined;
}

interface Manner {
  /** Small losses before large gains. */
  careful: boolean;
  /** Many small gains before a few large ones. */
  winsOften: boolean;
}

/** What a prompt asks for. */
export interface Wishes extends Wish, Manner {
  /** Where it lists separate strategies: what it says of each. */
  each: readonly Wish[];
  /** Over how many days it wants the tests, when it says so. */
  days: number | undefined;
  /** Whether nothing in it tells what to look for. */
  vague: boolean;
}

const NUMBERS = ['one', 'two', 'three', 'four', 'five', 'six', 'seven', 'eight', 'nine', 'ten'];
const COUNT = new RegExp(
  `\\b(\\d{1,2}|${NUMBERS.join('|')})\\s+(?:more\\b|(?:[\\w-]+\\s+){0,2}strateg)`,
  'i',
);
/** How lists of separate strategies begin each of them: "one with …", "an … strategy" or "a strategy with …, another with …". */
const ITEM = `${NUMBERS.join('|')}|another|(?<=(?:[:,;]|and) )[1-9]`; // "EMA 9 with" begins none
const LISTED = [
  `\\b(${ITEM}|other)\\s+(?:more\\s+)?(?:strategy\\s+)?(?=(?:with|using|for|that|on|based)\\b)`,
  `\\b(${ITEM}|an?)\\s+(?=(?:[\\w-]+\\s+){0,3}strategy\\b)`,
  '\\b(an?|another|(?<=and )one|(?:an?|the)\\s+(?:first|second|third|fourth|fifth|last|other))\\s+(?:strategy\\s+)?(?=(?:with|using|for|that|on|based)\\b)',
].map((begin) => new RegExp(begin, 'i'));

export function wishesOf(text: string): Wishes {
  const whole = wishOf(text);
  const [common, ...listed] = LISTED.map((begin) => text.split(begin)).find(({ length }) => length > 3) ?? [];
  const each = listed.flatMap((words, place) => {
    if (place % 2 === 0) return []; // how many of them
    const { timeframes, ...wish } = wishOf(`${common}${words}`);
    const count = numberIn(listed[place - 1]) ?? 1;
    return { ...wish, timeframes: timeframes.length ? timeframes : whole.timeframes, count };
  });
  const isOpen = whole.signals === SIGNALS && !whole.timeframes.length;
  return {
    ...whole,
    each: each.length ? each : oneFor(text, whole),
    days: daysIn(text),
    careful: /conservative|tight|low drawdown|safe|careful|low.risk|\bbear/i.test(text),
    winsOften: /win.?rate|often|small gains|scalp/i.test(text),
    vague: isOpen && !GOALS.test(text),
  };
}

/** "Three strategies: EMA crossover, RSI dips and breakouts" wants one of each. */
function oneFor(text: string, { count, timeframes }: Wish): Wish[] {
  const [, list = ''] = /:\s([^:.]+)/.exec(text) ?? [];
  const kinds = list.split(/\s*,\s*(?:and\s+)?|\s+and\s+/);
  if (kinds.length < 2 || kinds.length !== count) return [];
  return kinds.map((kind) => ({ ...wishOf(kind), timeframes, count: 1 }));
}

function wishOf(text: string): Wish {
  const named = SIGNALS.filter(({ words }) => words.test(text));
  const styled = SIGNALS.filter(({ style }) => STYLES[style].test(text));
  return {
    signals: named.length ? named : styled.length ? styled : SIGNALS,
    together: named.length > 1 && /\band\b|with|confluence|combin|confirm/i.test(text),
    timeframes: timeframesIn(text),
    count: numberIn(COUNT.exec(text)?.[1]),
  };
}

function numberIn(word = ''): number | undefined {
  return NUMBERS.indexOf(word.toLowerCase()) + 1 || Number(word) || undefined;
}

const PERIODS = { day: 1, week: 7, month: 30, year: 365 };

/**
 * "Over 180 days", "the last 6 months", "test them for a year" …; shorter times tell of the trades, not of the tests.
 */
export function daysIn(text: string): number | undefined {
  const found =
    /\b(?:over|past|last|use|test\w*(?: \w+)? (?:for|on|with))\s+(?:the\s+)?(?:past\s+|last\s+)?(?:(\d{1,3}|an?)\s+)?(day|week|month|year)s?\b/i.exec(
      text,
    );
  if (!found) return undefined;
  const [, count, unit] = found;
  const days = (Number(count) || 1) * PERIODS[unit.toLowerCase() as keyof typeof PERIODS];
  return days < 7 ? undefined : Math.min(365, days);
}

/** Those that the words name, by their sign or otherwise. */
export function timeframesIn(text: string): string[] {
  const signs = (text.toLowerCase().match(/\b\d{1,2}[mhdw]\b/g) ?? []).filter((sign) =>
    Object.hasOwn(TIMEFRAMES, sign),
  );
  if (signs.length) return [...new Set(signs)];
  if (/short time ?frame|scalp/i.test(text)) return ['5m', '15m'];
  if (/\bhourly\b|swing|carry/i.test(text)) return ['1h'];
  return /\bdaily\b/i.test(text) ? ['1d'] : [];
}

export interface Idea {
  /** The same for variations of one thought. */
  signal: string;
  name: string;
  description: string;
  plan: StrategyPlan;
}

/** What comes to mind first, the plainest of each thought before its variations. */
export function ideasFor({ signals, together }: Wish, timeframes: readonly string[], manner: Manner): Idea[] {
  // Signals that were asked for together may never come together: then each stands for itself.
  const companies = together ? [true, false] : [false];
  return [undefined, FILTERS.trend, FILTERS.volume, FILTERS.strength].flatMap((addition) =>
    companies.flatMap((joined) =>
      timeframes.flatMap((interval) =>
        signals.map((signal) => {
          const others = joined ? signals.filter((other) => other !== signal).slice(0, 2) : [];
          return ideaOf(signal, others, addition, { interval, manner });
        }),
      ),
    ),
  );
}

function ideaOf(
  signal: Signal,
  others: readonly Signal[],
  addition: { text: string; condition: RuleCondition } | undefined,
  { interval, manner }: { interval: string; manner: Manner },
): Idea {
  const conditions = [
    ...signal.buy,
    ...others.map(({ confirms }) => confirms),
    ...(addition ? [addition.condition] : []),
  ];
  const names = [signal, ...others].map(({ name }) => name).join(' + ');
  return {
    signal: names,
    name: `${names}${addition ? ` ${addition.text}` : ''}`,
    description: `${signal.description}${addition ? ` Only ${addition.text}.` : ''}`,
    plan: {
      buy: { logic: 'AND', conditions },
      sell: { logic: 'OR', conditions: [signal.sell] },
      ...exitsFor(signal, interval, manner),
    },
  };
}

/** Prices move further in longer candles, so stops and targets lie further away there. */
function exitsFor(
  { style }: Signal,
  interval: string,
  { careful, winsOften }: Manner,
): Pick<StrategyPlan, 'interval' | 'stoploss' | 'roi'> {
  const minutes = TIMEFRAMES[interval] / MINUTE;
  const move = 2.5 * (minutes / 5) ** 0.35; // in percent
  const stop = Math.min(30, careful ? move * 0.6 : move);
  const target = move * (winsOften ? 0.5 : style === 'dips' ? 1 : 3);
  const rounded = (value: number) => Math.max(0.3, Math.round(value * 10) / 10);
  return {
    interval,
    stoploss: -rounded(stop) / 100,
    roi: [
      [0, rounded(target)],
      [Math.round(minutes * 24), rounded(target / 2)],
      [Math.round(minutes * 96), rounded(target / 5)],
    ],
  };
}
