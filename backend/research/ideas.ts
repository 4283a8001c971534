import { isDeepStrictEqual } from 'node:util';
import type { RuleCondition, RuleNode, StrategyValues } from '../../src/records/strategy.ts';
import { MINUTE } from '../../src/records/time.ts';
import { valuesOf, when, type StrategyPlan } from '../strategies/strategies.ts';
import { indicatorOf } from '../world/indicators.ts';
import { TIMEFRAMES } from '../world/market.ts';
import { asWritten, levelsText, type Spelled } from './spelled.ts';
import type { Wish } from './wishes.ts';

export type Style = 'dips' | 'trends' | 'breakouts' | 'momentum';

/** A reason to buy, and when it is over. */
export interface Signal {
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
export const SIGNALS: readonly Signal[] = [
  {
    name: 'RSI dip', words: /\brsi\b(?<!(?:stoch\w*|momentum(?: \w+)?) rsi)(?! momentum)/i, style: 'dips', description: 'Buys when the RSI says that a coin was sold too fast, and sells once it has recovered.',
    buy: [when('rsi', '<', 30)], sell: when('rsi', '>', 58), confirms: when('rsi', '<', 50),
  },
  {
    name: 'RSI momentum', words: /\brsi momentum|momentum \w{0,9} ?rsi\b/i, style: 'momentum', description: 'Buys when the RSI shows that buyers take over, and sells when they lose the lead.',
    buy: [when('rsi', 'crossed_above', 55)], sell: when('rsi', '<', 45), confirms: when('rsi', '>', 50),
  },
  {
    name: 'Bollinger dip', words: /bollinger|\bbb\b|mean.reversion/i, style: 'dips', description: 'Buys below the lower Bollinger Band and sells when the price is back in the middle.',
    buy: [when('close', '<', 'bb_lowerband')], sell: when('close', '>', 'bbands'), confirms: when('close', '<', 'bbands'),
  },
  {
    name: 'Stochastic RSI swing', words: /stoch\w*.?rsi/i, style: 'dips', description: 'Buys when the Stochastic RSI is at its bottom and sells near its top.',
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

/** How strategies are to trade, whatever their rules. */
export interface Manner {
  /** Small losses before large gains. */
  careful: boolean;
  /** Many small gains before a few large ones. */
  winsOften: boolean;
}

export interface Idea {
  /** The same for variations of one thought. */
  signal: string;
  name: string;
  description: string;
  values: StrategyValues;
  /** Whether it is all that was asked for, and nothing else. */
  isExact: boolean;
}

/** What comes to mind first, the plainest of each thought before its variations. */
export function ideasFor(
  { signals, together, spelled }: Wish,
  timeframes: readonly string[],
  manner: Manner,
): Idea[] {
  // Signals that were asked for together may never come together: then each stands for itself.
  const companies = together ? [true, false] : [false];
  return [undefined, FILTERS.trend, FILTERS.volume, FILTERS.strength].flatMap((addition) =>
    companies.flatMap((joined) =>
      timeframes.flatMap((interval) =>
        signals.map((signal) => {
          const others = joined ? signals.filter((other) => other !== signal).slice(0, 2) : [];
          const exits = exitsFor(signal, interval, manner);
          const idea = ideaOf([signal, ...others], addition, { spelled, exits });
          return { ...idea, isExact: !addition && joined === together };
        }),
      ),
    ),
  );
}

function ideaOf(
  [signal, ...others]: [Signal, ...Signal[]],
  addition: { text: string; condition: RuleCondition } | undefined,
  { spelled, exits }: { spelled: Spelled; exits: Pick<StrategyPlan, 'interval' | 'stoploss' | 'roi'> },
): Omit<Idea, 'isExact'> {
  const names = [signal, ...others].map(({ name }) => name).join(' + ');
  const [buys, sells] = [levelsText(spelled, 'buy'), levelsText(spelled, 'sell')];
  const { ema_fast: fast, ema_slow: slow } = spelled.lengths ?? {};
  const description =
    buys || sells
      ? `Buys at ${buys || 'its signal'}, and sells at ${sells || 'its signal'}.`
      : signal.description;
  const values = valuesOf({
    buy: {
      logic: 'AND',
      conditions: [
        ...signal.buy,
        ...others.map(({ confirms }) => confirms),
        ...(addition ? [addition.condition] : []),
      ],
    },
    sell: { logic: 'OR', conditions: [signal.sell] },
    ...exits,
    ...(sells && { roi: [] }), // who says when to sell wants to wait for it
  });
  const written = { ...values, ...asWritten(values, spelled) };
  // A level of its own indicator takes the place of its own rule.
  const isReplaced = !written.buywhen.conditions.some((node) => isDeepStrictEqual(node, signal.buy[0]));
  const name = !buys ? names : isReplaced ? buys : `${names} at ${buys}`;
  return {
    signal: names,
    name: `${name}${fast && names.includes('EMA') ? ` ${fast}/${slow}` : ''}${addition ? ` ${addition.text}` : ''}`,
    description: `${description}${addition ? ` Only ${addition.text}.` : ''}`,
    values: written,
  };
}

/** Whether a level is given for the indicator by which it buys; a price above its EMA is no crossing of two. */
export function isMeasured({ buy: [first] }: Signal, { levels }: Pick<Spelled, 'levels'>): boolean {
  return levels.some(({ gauge, value }) => {
    const alias = typeof value === 'number' ? gauge : 'ema_fast';
    return (first as RuleCondition).indicator === indicatorOf(alias)._id;
  });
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
    stoploss: -Number((rounded(stop) / 100).toFixed(4)),
    roi: [
      [0, rounded(target)],
      [Math.round(minutes * 24), rounded(target / 2)],
      [Math.round(minutes * 96), rounded(target / 5)],
    ],
  };
}
