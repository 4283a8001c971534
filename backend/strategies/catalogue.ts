/*
 * Holds the ready-made strategies in a short notation and expands them into complete records. The
 * rule helpers turn names into indicator ids while the module loads; seedTemplates later runs
 * through the plans, and valuesOf fills in what a plan leaves out from the blank values, the fixed
 * protections and the indicator list. The indicators that a strategy carries are worked out from
 * its rules, not listed by hand. Figures come from a JSON file by template name and decide the
 * confidence level.
 */
import {
  blankValues,
  CANDLE_FIELDS,
  type IndicatorInput,
  type Operator,
  type Protection,
  type ProtectionType,
  type RoiStep,
  type RuleCondition,
  type RuleGroup,
  type RuleNode,
  type StrategyTemplate,
  type StrategyValues,
  type Trailing,
} from '../../src/records/strategy.ts';
import { DAY } from '../../src/records/time.ts';
import { indicatorOf, INDICATORS } from '../world/indicators.ts';
import { indicatorsIn } from './rules.ts';
import figures from './template-figures.json' with { type: 'json' };

/** A template with everything that a strategy takes over from it. */
export type StoredTemplate = Omit<StrategyTemplate, 'values'> & { values: StrategyValues };

/**
 * Both origin and its metrics may be absent in a template, hence the two steps to reach the type
 * inside.
 */
type Metrics = NonNullable<NonNullable<StrategyTemplate['origin']>['metrics']>;

/** A strategy as people think of it. */
export interface StrategyPlan {
  interval: string;
  /**
   * A negative ratio, unlike the percentages in roi: -0.08 is a loss of 8%, while a roi profit of
   * 6 means 6%.
   */
  stoploss: number;
  /** Minutes since the entry, and the profit in percent that is enough from then on. */
  roi: [minutes: number, profit: number][];
  /** The stop's distance from the highest price, and the profit from which on it follows. */
  trailing?: [distance: number, from: number];
  /**
   * Counts as 3 when left out.
   */
  openTrades?: number;
  /** Parameters that differ from the usual ones, by indicator. */
  inputs?: Record<string, Record<string, number>>;
  /**
   * Together with sell, this also decides which indicators the strategy gets, so a rule needs no
   * second entry elsewhere.
   */
  buy: RuleGroup;
  sell: RuleGroup;
}

/**
 * Adds what a template shows to people. The name is also the key to the figures, so the two have
 * to be changed together.
 */
interface Plan extends StrategyPlan {
  name: string;
  type: string;
  /** Two lines of a narrow card: the warning first, if there is one. */
  description: string;
  /**
   * When absent, the template has no source field at all, rather than an undefined one.
   */
  source?: 'official' | 'community';
  /** Days since the last revision. */
  age: number;
  /**
   * Counts as 1 when left out. It also moves the creation date back, by 40 days for each revision.
   */
  revision?: number;
  /**
   * The template is still produced, but with public set to false.
   */
  hidden?: boolean;
}

/**
 * Fields of a candle, such as close, stand for themselves; other names become the id of their
 * indicator. Object.hasOwn keeps inherited names such as toString from passing as candle fields.
 * This and the helpers below have to stand above PLANS, which calls them while the module loads.
 */
const reference = (name: string) => (Object.hasOwn(CANDLE_FIELDS, name) ? name : indicatorOf(name)._id);

/**
 * Builds one comparison, and the type of the last argument decides its right side. when('rsi',
 * '<', 36) compares the RSI's id with the number 36, while when('close', '>', 'ema_trend')
 * compares the candle field close with the id of ema_trend. A number written as a string would
 * therefore be looked up as a name.
 */
export function when(name: string, condition: Operator, other: number | string): RuleCondition {
  return {
    indicator: reference(name),
    condition,
    compare_to:
      typeof other === 'number'
        ? { type: 'number', value: other }
        : { type: 'indicator', value: reference(other) },
  };
}
/**
 * Takes groups as well as conditions, so rules can be nested: "Momentum breakout" puts an OR group
 * of adx and roc inside its AND group.
 */
const all = (...conditions: RuleNode[]): RuleGroup => ({ logic: 'AND', conditions });
/**
 * With a single condition this means the same as an AND group; several plans use it that way for
 * their sell rule.
 */
const any = (...conditions: RuleNode[]): RuleGroup => ({ logic: 'OR', conditions });

// prettier-ignore
const PLANS: Plan[] = [
  {
    name: 'RSI dip buyer', type: 'Mean reversion', interval: '30m', source: 'official', age: 6, revision: 4,
    description: 'Buys setbacks in a rising market when the RSI is low, and sells once it has recovered.',
    stoploss: -0.08, roi: [[0, 6], [720, 3], [2880, 1]],
    buy: all(when('rsi', '<', 36), when('close', '>', 'ema_trend')),
    sell: any(when('close', '>', 'ema')),
  },
  {
    name: 'EMA cross with trend filter', type: 'Trend following', interval: '2h', source: 'official', age: 19, revision: 6,
    description: 'Follows crossing averages in an uptrend: many small losses, some large gains.',
    stoploss: -0.1, roi: [[0, 40], [10080, 15]],
    buy: all(when('ema_fast', 'crossed_above', 'ema_slow'), when('close', '>', 'ema_trend')),
    sell: all(when('ema_fast', 'crossed_below', 'ema_slow')),
  },
  {
    name: 'Bollinger mean reversion', type: 'Mean reversion', interval: '30m', source: 'official', age: 33, revision: 3,
    description: 'Loses in markets with a strong trend. Buys oversold coins below wide Bollinger Bands.',
    stoploss: -0.05, roi: [[0, 4], [240, 2], [720, 0.8]],
    buy: all(when('close', '<', 'bb_lowerband'), when('rsi', '<', 35), when('bb_width', '>', 3)),
    sell: all(when('close', '>', 'bbands')),
  },
  {
    name: 'MACD trend rider', type: 'Trend following', interval: '6h', source: 'official', age: 41, revision: 2,
    description: 'Follows trends of some weeks, until the MACD falls below its signal again.',
    stoploss: -0.12, roi: [[0, 30], [10080, 12], [30240, 5]], trailing: [0.04, 0.08],
    buy: all(when('macd', 'crossed_above', 'macd_signal'), when('close', '>', 'ema_slow')),
    sell: all(when('macd', 'crossed_below', 'macd_signal')),
  },
  {
    name: 'Supertrend follower', type: 'Trend following', interval: '6h', source: 'official', age: 12, revision: 5,
    description: 'In the market while the price is above its Supertrend line. Few trades, and long ones.',
    stoploss: -0.14, roi: [[0, 60], [20160, 25]],
    buy: all(when('close', 'crossed_above', 'supertrend')),
    sell: all(when('close', 'crossed_below', 'supertrend')),
  },
  {
    name: 'Donchian breakout', type: 'Breakout', interval: '1d', source: 'official', age: 75, revision: 2,
    description: 'Buys a new high of 20 days, sells at a new low of 10. A few trades pay for all others.',
    stoploss: -0.18, roi: [[0, 100], [86400, 40]], inputs: { dc_lowerband: { timeperiod: 10 } },
    buy: all(when('close', '>', 'dc_upperband')),
    sell: all(when('close', '<', 'dc_lowerband')),
  },
  {
    name: 'Ichimoku cloud', type: 'Trend following', interval: '12h', source: 'official', age: 58, revision: 2,
    description: 'Buys above the cloud, and stays until a close below the slow line. For large coins.',
    stoploss: -0.15, roi: [[0, 50], [40320, 20]],
    buy: all(when('ichimoku_tenkan', 'crossed_above', 'ichimoku_kijun'), when('close', '>', 'ichimoku_span_a'), when('close', '>', 'ichimoku_span_b')),
    sell: all(when('close', '<', 'ichimoku_kijun')),
  },
  {
    name: 'ADX trend starter', type: 'Trend following', interval: '2h', source: 'official', age: 27, revision: 1,
    description: 'Enters young trends: buyers lead, and the trend has just become strong enough to be one.',
    stoploss: -0.09, roi: [[0, 15], [2880, 6], [8640, 2]], trailing: [0.025, 0.05],
    buy: all(when('adx', 'crossed_above', 22), when('plus_di', '>', 'minus_di'), when('close', '>', 'ema_slow')),
    sell: all(when('plus_di', 'crossed_below', 'minus_di')),
  },
  {
    name: 'Squeeze breakout', type: 'Breakout', interval: '2h', source: 'official', age: 9, revision: 3,
    description: 'Buys when the price leaves a quiet market upwards with more volume than usual.',
    stoploss: -0.06, roi: [[0, 25], [2880, 10]],
    buy: all(when('close', 'crossed_above', 'bb_upperband'), when('bb_width', '<', 6), when('volume', '>', 'volume_sma')),
    sell: any(when('close', 'crossed_below', 'bbands')),
  },
  {
    name: 'Keltner pullback', type: 'Mean reversion', interval: '30m', source: 'official', age: 66, revision: 1,
    description: 'Buys at the lower edge of the channel in a rising market, and sells at the average.',
    stoploss: -0.07, roi: [[0, 7], [720, 3.5], [2880, 1.5]],
    buy: all(when('low', '<', 'kc_lowerband'), when('close', '>', 'ema_trend')),
    sell: any(when('close', '>', 'ema')),
  },
  {
    name: 'Stochastic RSI swing', type: 'Momentum', interval: '30m', source: 'community', age: 15, revision: 2,
    description: 'Buys below the Bollinger Bands at a low Stochastic RSI, and sells at a high one.',
    stoploss: -0.05, roi: [[0, 4], [300, 2], [900, 0.8]],
    buy: all(when('stochrsi', '<', 10), when('close', '<', 'bb_lowerband'), when('bb_width', '>', 3)),
    sell: any(when('stochrsi', '>', 80)),
  },
  {
    name: 'Money flow dip', type: 'Volume', interval: '30m', source: 'community', age: 48, revision: 1,
    description: 'Buys when money has left a coin in a rising market, and sells at the average price.',
    stoploss: -0.08, roi: [[0, 6], [960, 3], [2880, 1.2]],
    buy: all(when('mfi', '<', 25), when('close', '<', 'bb_lowerband'), when('close', '>', 'ema_trend')),
    sell: any(when('close', '>', 'ema')),
  },
  {
    name: 'Volume climber', type: 'Volume', interval: '6h', source: 'official', age: 37, revision: 2,
    description: 'Buys when the On Balance Volume breaks above its average: volume often moves first.',
    stoploss: -0.1, roi: [[0, 25], [10080, 10]],
    buy: all(when('obv', 'crossed_above', 'obv_ema'), when('close', '>', 'vwap'), when('adx', '>', 20)),
    sell: all(when('obv', 'crossed_below', 'obv_ema')),
  },
  {
    name: 'Momentum breakout', type: 'Breakout', interval: '2h', source: 'official', age: 3, revision: 7,
    description: 'Enters strong moves with unusual volume, and secures gains with a trailing stop.',
    stoploss: -0.08, roi: [[0, 20], [2880, 10], [10080, 4]], trailing: [0.03, 0.06], openTrades: 6,
    buy: all(when('close', '>', 'dc_upperband'), when('volume', '>', 'volume_sma'), any(when('adx', '>', 25), when('roc', '>', 4))),
    sell: any(when('close', 'crossed_below', 'ema_slow')),
  },
  {
    name: 'Uptrend scalper', type: 'Scalping', interval: '5m', source: 'official', age: 5, revision: 4,
    description: 'Buys short drops in restless hours of a rising market, and waits in quiet ones.',
    stoploss: -0.025, roi: [[0, 1.8], [45, 1], [120, 0.5]], openTrades: 5,
    buy: all(when('bb_percent', '<', -10), when('bb_width', '>', 1.5), when('ema_slow', '>', 'ema_trend')),
    sell: any(when('close', '>', 'ema')),
  },
  {
    name: 'Stochastic scalper', type: 'Scalping', interval: '5m', source: 'official', age: 22, revision: 2,
    description: 'Very many trades: it only pays with low fees. Buys at the bottom of a range.',
    stoploss: -0.02, roi: [[0, 1.4], [30, 0.9], [90, 0.5]], openTrades: 4,
    buy: all(when('stoch', '<', 10), when('close', '<', 'bb_lowerband'), when('bb_width', '>', 1.5)),
    sell: any(when('stoch', '>', 70)),
  },
  {
    name: 'Oversold bounce', type: 'Mean reversion', interval: '5m', source: 'community', age: 91, revision: 1,
    description: 'Bold: many falls go on, and fees eat small gains. Buys right after a steep fall.',
    stoploss: -0.03, roi: [[0, 2], [60, 1.2], [180, 0.6]], openTrades: 3,
    buy: all(when('zscore', '<', -2.2), when('rsi', '<', 25)),
    sell: any(when('zscore', '>', 0)),
  },
  {
    name: 'VWAP discount', type: 'Mean reversion', interval: '5m', age: 84, revision: 1,
    description: 'Buys far below the average price paid, and sells as soon as the price is back there.',
    stoploss: -0.03, roi: [[0, 2.2], [60, 1.2], [240, 0.6]],
    buy: all(when('cci', '<', -200), when('close', '<', 'vwap'), when('bb_width', '>', 1.5)),
    sell: any(when('close', '>', 'vwap')),
  },
  {
    name: 'One-minute snapback', type: 'Scalping', interval: '1m', source: 'community', age: 104, revision: 1,
    description: 'The highest risk of all, and fees eat most of it: try it with play money first.',
    stoploss: -0.015, roi: [[0, 1.2], [15, 0.7], [45, 0.4]], openTrades: 3, inputs: { zscore: { timeperiod: 120 } },
    buy: all(when('zscore', '<', -3), when('bb_width', '>', 1)),
    sell: any(when('zscore', '>', 0)),
  },
  {
    name: 'Heikin-Ashi runner', type: 'Trend following', interval: '6h', source: 'community', age: 52, revision: 1,
    description: 'Buys when smoothed candles turn green above the average, and sells when they turn red.',
    stoploss: -0.1, roi: [[0, 25], [10080, 10]],
    buy: all(when('ha_close', 'crossed_above', 'ha_open'), when('close', '>', 'ema_slow'), when('chop', '<', 50)),
    sell: all(when('ha_close', 'crossed_below', 'ha_open')),
  },
  {
    name: 'CCI momentum', type: 'Momentum', interval: '6h', source: 'official', age: 2, revision: 2,
    description: 'Enters at an unusually strong rise, and leaves when the price is back at its average.',
    stoploss: -0.11, roi: [[0, 40], [10080, 15]],
    buy: all(when('cci', 'crossed_above', 100)),
    sell: any(when('cci', '<', 0)),
  },
  {
    name: 'Parabolic trail', type: 'Trend following', interval: '12h', age: 97, revision: 1,
    description: 'Buys when the Parabolic SAR turns to the buyers’ side, and sells when it turns back.',
    stoploss: -0.13, roi: [[0, 35], [20160, 15]],
    buy: all(when('close', 'crossed_above', 'sar'), when('adx', '>', 20)),
    sell: all(when('close', 'crossed_below', 'sar')),
  },
  {
    name: 'Hammer at support', type: 'Candle patterns', interval: '30m', source: 'community', age: 30, revision: 2,
    description: 'Buys when a hammer at the lower Bollinger Band shows that buyers are back.',
    stoploss: -0.06, roi: [[0, 5], [720, 2]],
    buy: all(when('cdlhammer', '==', 100), when('low', '<', 'bb_lowerband'), when('close', '>', 'ema_trend')),
    sell: any(when('close', '>', 'ema')),
  },
  {
    name: 'Golden cross', type: 'Trend following', interval: '2h', source: 'official', age: 110, revision: 1,
    description: 'Holds a coin while its 50-candle average is above the 200-candle one. Rarely trades.',
    stoploss: -0.15, roi: [[0, 100]],
    buy: all(when('sma_slow', 'crossed_above', 'sma_trend')),
    sell: all(when('sma_slow', 'crossed_below', 'sma_trend')),
  },
  {
    name: 'Weekly accumulation', type: 'Long term', interval: '1w', source: 'official', age: 118, revision: 1,
    description: 'Too slow to have figures yet. Buys near the year’s lowest prices and waits for months.',
    stoploss: -0.4, roi: [[0, 150], [201600, 60]], inputs: { price_position: { timeperiod: 52 } },
    buy: all(when('price_position', '<', 20), when('close', '>', 'prev_close')),
    sell: all(when('price_position', '>', 65)),
  },
  {
    name: 'Vortex reversal', type: 'Trend following', interval: '6h', source: 'official', age: 4, revision: 1, hidden: true,
    description: 'Being tried out: enters when upward movement takes over from downward movement.',
    stoploss: -0.1, roi: [[0, 18], [8640, 6]],
    buy: all(when('vortex_plus', 'crossed_above', 'vortex_minus')),
    sell: all(when('vortex_plus', 'crossed_below', 'vortex_minus')),
  },
];

/** How far a template's figures can be trusted to be more than luck: what they need at least for each level. */
const CONFIDENCE = [
  { level: 'verified', score: 0.94, sharpeRatio: 1.5, totalTrades: 100 },
  { level: 'high', score: 0.81, sharpeRatio: 0.75, totalTrades: 50 },
  { level: 'medium', score: 0.62, sharpeRatio: 0, totalTrades: 20 },
  { level: 'low', score: 0.35, sharpeRatio: -Infinity, totalTrades: 0 },
];

/**
 * Picks the first level whose two minimums are both met, so the levels have to stay ordered from
 * strictest to loosest. A Sharpe ratio of 1.6 with 80 trades misses "verified", which needs 100
 * trades, and ends as "high" with a score of 0.81.
 */
function confidenceIn(metrics: Metrics | undefined): StrategyTemplate['confidence'] {
  // Without any figures a template is "new" at 0.2, which is below the 0.35 of "low".
  if (!metrics) return { level: 'new', score: 0.2, source: 'backtest', totalTrades: 0 };
  // A missing figure counts as 0. Without a trade count the result is thus "low", however good the
  // ratio.
  const { totalTrades = 0, sharpeRatio = 0 } = metrics;
  // The last level asks for -Infinity and 0 trades, so a negative ratio finds a match too. The
  // non-null assertion depends on that entry.
  const { level, score } = CONFIDENCE.find(
    (least) => sharpeRatio >= least.sharpeRatio && totalTrades >= least.totalTrades,
  )!;
  // Passes on the score of the level, not one worked out from the figures, so templates of the
  // same level have equal scores.
  return { level, score, source: 'backtest', totalTrades };
}

/** The same for every template: people switch them on and off, and can't add any. */
const PROTECTIONS: Record<ProtectionType, Omit<Protection, 'type'>> = {
  stoplossGuard: {
    enabled: true,
    method: 'StoplossGuard',
    stop_duration_candles: 6,
    lookback_period_candles: 24,
    trade_limit: 4,
    only_per_pair: false,
  },
  maxDrawdown: {
    enabled: true,
    method: 'MaxDrawdown',
    stop_duration_candles: 12,
    lookback_period_candles: 48,
    trade_limit: 20,
    max_allowed_drawdown: 0.2,
  },
  lowProfitPairs: {
    enabled: false,
    method: 'LowProfitPairs',
    stop_duration_candles: 60,
    lookback_period_candles: 360,
    trade_limit: 2,
    required_profit: 2,
  },
  coolDownPeriod: { enabled: true, method: 'CooldownPeriod', stop_duration_candles: 2 },
};

/**
 * Both numbers are ratios, and their order matters: [0.04, 0.08] gives a stop 4% below the highest
 * price that starts to follow at a profit of 8%. The last switch is what makes the stop wait for
 * that profit.
 */
export function trailingOf([distance, from]: NonNullable<StrategyPlan['trailing']>): Trailing {
  return {
    trailing_stop: true,
    trailing_stop_positive: distance,
    trailing_stop_positive_offset: from,
    trailing_only_offset_is_reached: true,
  };
}

/**
 * Upper bound for the startup candles, applied last, so it also wins over a larger minimum from
 * the blank values.
 */
const LONGEST_START = 200;

/**
 * Turns a plan into the full set of values. What the plan doesn't mention comes from the blank
 * values, which are spread first so that the fields after them win. The rule groups are passed on
 * as they are and not copied, so values made from the same plan share them, and changing them in
 * place would change the plan too.
 */
export function valuesOf(plan: StrategyPlan): StrategyValues {
  const { interval, stoploss, roi, trailing, openTrades = 3, inputs = {}, buy, sell } = plan;
  // A set, because the same indicator may occur in several conditions and on both sides.
  const used = new Set(indicatorsIn(buy, sell));
  // Filters the full list instead of looking up each used id. The result therefore follows the
  // order of INDICATORS, holds each entry of it at most once, and leaves out whatever in the set
  // is not an indicator's id.
  const indicators = INDICATORS.filter(({ _id }) => used.has(_id)).map((indicator) => ({
    ...indicator,
    optInputs: indicator.optInputs?.map((input): IndicatorInput => {
      // Overrides are found by the indicator's alias and then by the input's name; with
      // dc_lowerband and timeperiod set to 10, only that default changes. The spread makes a new
      // input, since INDICATORS is shared by all strategies. An override for an indicator that no
      // rule uses has no effect.
      return { ...input, defaultValue: inputs[indicator.alias]?.[input.name] ?? input.defaultValue };
    }),
  }));
  // Estimates how many candles each indicator needs before its first value by adding up its
  // inputs: inputs of 12, 26 and 9 make 47. Indicators without inputs count as 0. The sum uses the
  // overridden defaults, so a longer period in the plan also lengthens the start.
  const periods = indicators.map(({ optInputs = [] }) =>
    optInputs.reduce((sum, { defaultValue }) => sum + Number(defaultValue), 0),
  );
  // Fetched once, as it serves both as the base and as the source of two fallbacks below: the
  // least number of startup candles and the trailing settings.
  const blank = blankValues();
  // The startup count is the largest of the blank minimum and the sums, cut off at 200: a sum of
  // 250 gives 200, and without any indicators the blank minimum stays. The protections are spread
  // into new objects, so that strategies don't share the entries of the constant.
  return {
    ...blank,
    interval,
    stoploss,
    minimal_roi: roi.map(([minutes, profit]): RoiStep => ({ minutes, profit })),
    max_open_trades: openTrades,
    startup_candle_count: Math.min(LONGEST_START, Math.max(blank.startup_candle_count, ...periods)),
    trailing: trailing ? trailingOf(trailing) : blank.trailing,
    protections: Object.entries(PROTECTIONS).map(([type, values]) => ({
      type: type as ProtectionType,
      ...values,
    })),
    indicators,
    buywhen: buy,
    sellwhen: sell,
  };
}

/** What the service offers to start from, for careful and for bold people. */
export function seedTemplates(): StoredTemplate[] {
  // Counted back from the moment of the call, so templates seeded later show the same ages with
  // later dates.
  const daysAgo = (days: number) => new Date(Date.now() - days * DAY).toISOString();
  return PLANS.map((plan, index) => {
    const { name, description, type, revision = 1, source, age } = plan;
    // The cast hides that a name may have no figures. The result is then undefined, origin is left
    // out and the confidence becomes "new".
    const metrics = (figures as Record<string, Metrics>)[name];
    // The id is a fixed prefix of 6 characters and the plan's place in hexadecimal, padded to 18,
    // which makes 24: the first plan ends in 1, the tenth in a. A plan inserted or moved in the
    // middle therefore shifts the ids of those after it; adding at the end keeps them. An age of 6
    // days at revision 4 gives an update 6 days ago and a creation 166 days ago, so creation comes
    // before the update.
    return {
      _id: `7e3a1f${(index + 1).toString(16).padStart(18, '0')}`,
      name,
      description,
      type,
      revision,
      public: !plan.hidden,
      ...(source && { source }),
      values: valuesOf(plan),
      ...(metrics && { origin: { metrics } }),
      confidence: confidenceIn(metrics),
      createdAt: daysAgo(age + 40 * revision),
      updatedAt: daysAgo(age),
    };
  });
}
