/*
 * Turns a list of compact plans into the complete strategy templates that people can start from.
 * The rules of each plan are written with the small helpers when, all and any, which replace
 * indicator names by ids while the module loads. seedTemplates then goes through the plans, and
 * valuesOf fills each one up: it collects the indicators that the rules use, applies the plan's
 * own parameters, works out how many candles are needed before the start, and takes the rest from
 * the blank values. Ids come from the position in the list, and dates from the plan's age and
 * revision.
 */
import type {
  IndicatorInput,
  Operator,
  Protection,
  RoiStep,
  RuleCondition,
  RuleGroup,
  RuleNode,
  StrategyTemplate,
  Trailing,
} from '../../src/strategies/strategy.record.ts';
import { indicatorsIn } from '../services/strategies/rules.ts';
import { blankValues, type StrategyValues } from '../services/strategies/values.ts';
import { indicatorOf, INDICATORS } from '../simulation/indicators.ts';

/** A template with everything that a strategy takes over from it. */
export type StoredTemplate = Omit<StrategyTemplate, 'values'> & { values: StrategyValues };

/**
 * Read by position in seedTemplates, so the order here and in the destructuring there must stay
 * the same. A swap of two entries would still compile, as all five are numbers.
 */
type Metrics = [profit: number, winRate: number, trades: number, sharpe: number, drawdown: number];

/**
 * The short form in which a template is written down. What is left out gets its default in
 * valuesOf or seedTemplates. As an example for roi, [[0, 6], [720, 3], [2880, 1.5]] is content
 * with 6 percent at once, with 3 percent after twelve hours and with 1.5 percent after two days.
 */
interface Plan {
  name: string;
  type: string;
  /**
   * The length of a candle. The minutes in roi don't scale with it: 720 minutes are 6 candles at
   * '2h' but 24 at '30m', so a new interval calls for new roi steps too.
   */
  interval: string;
  /**
   * A negative fraction: -0.08 gives a trade up at a loss of 8 percent. The trailing values are
   * fractions as well, while the profits in roi are in percent, so 6 there corresponds to 0.06
   * here.
   */
  stoploss: number;
  /** Minutes since the entry, and the profit in percent that is enough from then on. */
  roi: [minutes: number, profit: number][];
  /** The stop's distance from the highest price, and the profit from which on it follows. */
  trailing?: [distance: number, from: number];
  /**
   * valuesOf takes 3 if this is left out.
   */
  openTrades?: number;
  /** Parameters that differ from the usual ones, by indicator. */
  inputs?: Record<string, Record<string, number>>;
  /**
   * These texts repeat numbers from the rules, such as the 40 of the RSI plan or the 10 days of
   * the Donchian exit. Nothing ties them together in code, so a change to a rule needs a look at
   * its text.
   */
  description: string;
  /**
   * Both groups hold indicator ids, not names, because `when` has already resolved them. They go
   * into the values as they are.
   */
  buy: RuleGroup;
  sell: RuleGroup;
  /**
   * If it is left out, the template has no `source` key at all, rather than one that is undefined.
   */
  source?: 'official' | 'community';
  /** Profit, win rate and drawdown as fractions. */
  metrics?: Metrics;
  /**
   * Has to be one of the keys of SCORES. The type is a plain string, so the compiler doesn't
   * notice a level that has no score.
   */
  confidence: string;
  /** Days since the last revision. */
  age: number;
  /**
   * Counts as 1 if left out. It also decides how long ago the template was created: 40 days for
   * each revision before the last change.
   */
  revision?: number;
  /**
   * Ends up reversed as `public`. A hidden template is still returned with the others, so whoever
   * lists them has to look at that flag.
   */
  hidden?: boolean;
}

/**
 * Names that stand for a column of the candle itself. They stay as they are in a rule, while every
 * other name is looked up as an indicator. This constant and the arrow functions below must stay
 * above PLANS, whose rules call them as soon as the module loads.
 */
const CANDLE = new Set(['open', 'high', 'low', 'close', 'volume']);
/**
 * Gives the id by which a rule refers to an indicator. valuesOf depends on this, since it compares
 * the ids found in the rules with those in INDICATORS.
 */
const reference = (name: string) => (CANDLE.has(name) ? name : indicatorOf(name)._id);

/**
 * Builds one comparison. The type of `other` decides what the left side is compared with:
 * when('rsi', 'crossed_above', 40) compares with the number 40, and when('close', '>',
 * 'ema_trend') with the current id of that indicator. A number given as a string would therefore
 * be looked up as an indicator name.
 */
function when(name: string, condition: Operator, other: number | string): RuleCondition {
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
 * Groups can stand inside groups. The momentum breakout uses this: a new high and more volume are
 * both required, and on top of them either an ADX over 25 or a ROC over 4.
 */
const all = (...conditions: RuleNode[]): RuleGroup => ({ logic: 'AND', conditions });
/**
 * With a single condition, this means the same as `all`. The difference only matters once a second
 * condition is added, so several sell rules use it with one.
 */
const any = (...conditions: RuleNode[]): RuleGroup => ({ logic: 'OR', conditions });

// prettier-ignore
const PLANS: Plan[] = [
  {
    name: 'RSI dip buyer', type: 'Mean reversion', interval: '2h', source: 'official', confidence: 'verified', age: 6, revision: 4,
    description: 'Buys short setbacks in a rising market: the RSI comes back from below 40 while the price is still above its long average. Sells into strength.',
    stoploss: -0.08, roi: [[0, 6], [720, 3], [2880, 1.5]],
    buy: all(when('rsi', 'crossed_above', 40), when('close', '>', 'ema_trend')),
    sell: any(when('rsi', '>', 72)),
    metrics: [0.184, 0.68, 214, 1.62, -0.071],
  },
  {
    name: 'EMA cross with trend filter', type: 'Trend following', interval: '2h', source: 'official', confidence: 'verified', age: 19, revision: 6,
    description: 'Buys when a quick average crosses above a slow one, but only above the 200-candle average. Many small losses, some large gains.',
    stoploss: -0.1, roi: [[0, 20], [2880, 10], [10080, 4]], trailing: [0.025, 0.05],
    buy: all(when('ema_fast', 'crossed_above', 'ema_slow'), when('close', '>', 'ema_trend')),
    sell: all(when('ema_fast', 'crossed_below', 'ema_slow')),
    metrics: [0.267, 0.43, 168, 1.48, -0.094],
  },
  {
    name: 'Bollinger mean reversion', type: 'Mean reversion', interval: '30m', source: 'official', confidence: 'high', age: 33, revision: 3,
    description: 'Buys when the price returns into the Bollinger Bands from below, and sells when it has come back to the middle. Made for markets without a trend.',
    stoploss: -0.05, roi: [[0, 4], [240, 2], [720, 0.8]],
    buy: all(when('close', 'crossed_above', 'bb_lowerband'), when('rsi', '<', 45), when('adx', '<', 30)),
    sell: all(when('close', '>', 'bbands')),
    metrics: [0.112, 0.71, 486, 1.21, -0.083],
  },
  {
    name: 'MACD trend rider', type: 'Trend following', interval: '6h', source: 'official', confidence: 'high', age: 41, revision: 2,
    description: 'Follows trends of some weeks: the MACD crosses above its signal while the price is above its slow average, and holds until it crosses back.',
    stoploss: -0.12, roi: [[0, 30], [10080, 12], [30240, 5]], trailing: [0.04, 0.08],
    buy: all(when('macd', 'crossed_above', 'macd_signal'), when('close', '>', 'ema_slow')),
    sell: all(when('macd', 'crossed_below', 'macd_signal')),
    metrics: [0.231, 0.46, 92, 1.37, -0.108],
  },
  {
    name: 'Supertrend follower', type: 'Trend following', interval: '6h', source: 'official', confidence: 'verified', age: 12, revision: 5,
    description: 'In the market as long as the price is above its Supertrend line, out of it below. Few trades, long holding times, little to decide.',
    stoploss: -0.14, roi: [[0, 60], [20160, 25]],
    buy: all(when('close', 'crossed_above', 'supertrend')),
    sell: all(when('close', 'crossed_below', 'supertrend')),
    metrics: [0.318, 0.41, 61, 1.55, -0.127],
  },
  {
    name: 'Donchian breakout', type: 'Breakout', interval: '1d', source: 'official', confidence: 'verified', age: 75, revision: 2,
    description: 'The classic of trend followers: buys a new high of 20 days and leaves at a new low of 10. Most trades lose a little, a few pay for all of them.',
    stoploss: -0.18, roi: [[0, 100], [86400, 40]], inputs: { dc_lowerband: { timeperiod: 10 } },
    buy: all(when('close', '>', 'dc_upperband')),
    sell: all(when('close', '<', 'dc_lowerband')),
    metrics: [0.402, 0.38, 47, 1.29, -0.161],
  },
  {
    name: 'Ichimoku cloud', type: 'Trend following', interval: '12h', source: 'official', confidence: 'high', age: 58, revision: 2,
    description: 'Buys above the cloud when the quick line crosses the slow one, and stays until the price closes below the slow line. Calm, for large coins.',
    stoploss: -0.15, roi: [[0, 50], [40320, 20]],
    buy: all(when('ichimoku_tenkan', 'crossed_above', 'ichimoku_kijun'), when('close', '>', 'ichimoku_span_a'), when('close', '>', 'ichimoku_span_b')),
    sell: all(when('close', '<', 'ichimoku_kijun')),
    metrics: [0.196, 0.49, 39, 1.18, -0.112],
  },
  {
    name: 'ADX trend starter', type: 'Trend following', interval: '2h', source: 'official', confidence: 'medium', age: 27, revision: 1,
    description: 'Enters young trends: buyers lead, and the trend has just become strong enough to be one.',
    stoploss: -0.09, roi: [[0, 15], [2880, 6], [8640, 2]], trailing: [0.025, 0.05],
    buy: all(when('adx', 'crossed_above', 22), when('plus_di', '>', 'minus_di'), when('close', '>', 'ema_slow')),
    sell: all(when('plus_di', 'crossed_below', 'minus_di')),
    metrics: [0.143, 0.44, 151, 0.98, -0.119],
  },
  {
    name: 'Squeeze breakout', type: 'Breakout', interval: '2h', source: 'official', confidence: 'high', age: 9, revision: 3,
    description: 'Quiet markets rarely stay quiet: buys when the price leaves narrow Bollinger Bands upwards with more volume than usual.',
    stoploss: -0.06, roi: [[0, 12], [720, 5], [2880, 2]], trailing: [0.02, 0.04],
    buy: all(when('close', 'crossed_above', 'bb_upperband'), when('bb_width', '<', 6), when('volume', '>', 'volume_sma')),
    sell: any(when('close', 'crossed_below', 'bbands')),
    metrics: [0.208, 0.47, 133, 1.33, -0.079],
  },
  {
    name: 'Keltner pullback', type: 'Mean reversion', interval: '2h', source: 'official', confidence: 'medium', age: 66, revision: 1,
    description: 'Waits in a rising market until the price has fallen to the lower edge of its channel, and sells at the upper one.',
    stoploss: -0.07, roi: [[0, 7], [720, 3.5], [2880, 1.5]],
    buy: all(when('low', '<', 'kc_lowerband'), when('close', '>', 'ema_trend')),
    sell: any(when('close', '>', 'kc_upperband')),
    metrics: [0.127, 0.64, 98, 1.14, -0.068],
  },
  {
    name: 'Stochastic RSI swing', type: 'Momentum', interval: '30m', source: 'community', confidence: 'medium', age: 15, revision: 2,
    description: 'Takes the swings within a trend: enters when the Stochastic RSI turns up from the bottom, leaves when it turns down at the top.',
    stoploss: -0.05, roi: [[0, 4], [300, 2], [900, 0.8]],
    buy: all(when('stochrsi', 'crossed_above', 'stochrsi_d'), when('stochrsi', '<', 25), when('close', '>', 'ema_trend')),
    sell: all(when('stochrsi', 'crossed_below', 'stochrsi_d'), when('stochrsi', '>', 80)),
    metrics: [0.089, 0.59, 612, 0.87, -0.104],
  },
  {
    name: 'Money flow dip', type: 'Volume', interval: '2h', source: 'community', confidence: 'medium', age: 48, revision: 1,
    description: 'Buys when money begins to flow in again after strong selling. Looks at volume, not only at prices.',
    stoploss: -0.08, roi: [[0, 6], [960, 3], [2880, 1.2]],
    buy: all(when('mfi', 'crossed_above', 25), when('cmf', '>', -0.25)),
    sell: any(when('mfi', '>', 80)),
    metrics: [0.074, 0.61, 119, 0.79, -0.098],
  },
  {
    name: 'Volume climber', type: 'Volume', interval: '30m', source: 'official', confidence: 'medium', age: 37, revision: 2,
    description: 'Volume often moves first: buys when the On Balance Volume breaks above its average while the price is above what most have paid.',
    stoploss: -0.05, roi: [[0, 5], [300, 2.5], [900, 1]],
    buy: all(when('obv', 'crossed_above', 'obv_ema'), when('close', '>', 'vwap'), when('adx', '>', 20)),
    sell: all(when('obv', 'crossed_below', 'obv_ema')),
    metrics: [0.096, 0.45, 374, 0.91, -0.088],
  },
  {
    name: 'Momentum breakout', type: 'Breakout', interval: '2h', source: 'official', confidence: 'high', age: 3, revision: 7,
    description: 'Enters strong moves that come with more volume than usual, and secures gains early.',
    stoploss: -0.08, roi: [[0, 8], [360, 4], [1440, 2], [4320, 0.5]], trailing: [0.02, 0.035], openTrades: 6,
    buy: all(when('close', '>', 'dc_upperband'), when('volume', '>', 'volume_sma'), any(when('adx', '>', 25), when('roc', '>', 4))),
    sell: any(when('rsi', '>', 82), when('close', 'crossed_below', 'ema')),
    metrics: [0.246, 0.52, 203, 1.51, -0.086],
  },
  {
    name: 'Fast EMA scalper', type: 'Scalping', interval: '5m', source: 'official', confidence: 'high', age: 5, revision: 4,
    description: 'Follows very short trends with two quick averages and a tight trailing stop. Fees matter here: use pairs with high volume.',
    stoploss: -0.025, roi: [[0, 1.8], [45, 1], [120, 0.5]], trailing: [0.005, 0.01], openTrades: 5,
    buy: all(when('ema_fast', 'crossed_above', 'ema'), when('close', '>', 'ema_trend'), when('volume', '>', 'volume_sma')),
    sell: all(when('ema_fast', 'crossed_below', 'ema')),
    metrics: [0.162, 0.57, 1843, 1.26, -0.092],
  },
  {
    name: 'Stochastic scalper', type: 'Scalping', interval: '5m', source: 'official', confidence: 'medium', age: 22, revision: 2,
    description: 'Many small trades on short setbacks in a rising market. It only pays on accounts with low fees.',
    stoploss: -0.02, roi: [[0, 1.4], [30, 0.9], [90, 0.5]], openTrades: 4,
    buy: all(when('stoch', 'crossed_above', 20), when('close', '>', 'ema_trend')),
    sell: any(when('stoch', '>', 85)),
    metrics: [0.058, 0.63, 2417, 0.68, -0.117],
  },
  {
    name: 'Oversold bounce', type: 'Mean reversion', interval: '5m', source: 'community', confidence: 'medium', age: 11, revision: 1,
    description: 'Catches the first recovery after a steep fall. Bold: some falls go on, so the stop-loss is part of the plan.',
    stoploss: -0.03, roi: [[0, 2], [60, 1.2], [180, 0.6]], openTrades: 3,
    buy: all(when('zscore', '<', -2.2), when('rsi', '<', 30)),
    sell: any(when('zscore', '>', 0)),
    metrics: [-0.034, 0.55, 731, -0.21, -0.156],
  },
  {
    name: 'VWAP reclaim', type: 'Scalping', interval: '5m', confidence: 'medium', age: 84, revision: 1,
    description: 'Buys when the price climbs back above what traders have paid on average over the last hours, with momentum behind it.',
    stoploss: -0.03, roi: [[0, 2.2], [60, 1.2], [240, 0.6]], inputs: { vwap: { timeperiod: 48 } },
    buy: all(when('close', 'crossed_above', 'vwap'), when('macd_hist', '>', 0)),
    sell: all(when('close', 'crossed_below', 'vwap')),
    metrics: [0.041, 0.48, 1266, 0.52, -0.124],
  },
  {
    name: 'One-minute range breaker', type: 'Breakout', interval: '1m', source: 'community', confidence: 'low', age: 2, revision: 1,
    description: 'Buys when the price leaves the range of the last hour. Very many trades, and the highest risk of all templates: try it with play money first.',
    stoploss: -0.015, roi: [[0, 1.2], [15, 0.7], [45, 0.4]], openTrades: 3, inputs: { dc_upperband: { timeperiod: 60 } },
    buy: all(when('close', '>', 'dc_upperband'), when('volume', '>', 'volume_sma'), when('adx', '>', 25)),
    sell: any(when('close', 'crossed_below', 'ema')),
    metrics: [-0.118, 0.44, 5208, -0.83, -0.214],
  },
  {
    name: 'Heikin-Ashi runner', type: 'Trend following', interval: '30m', source: 'community', confidence: 'medium', age: 52, revision: 1,
    description: 'Smoothed candles hide small moves against the trend: buys when they turn green above the average, sells when they turn red.',
    stoploss: -0.05, roi: [[0, 6], [600, 3], [1440, 1]],
    buy: all(when('ha_close', 'crossed_above', 'ha_open'), when('close', '>', 'ema_slow'), when('chop', '<', 50)),
    sell: all(when('ha_close', 'crossed_below', 'ha_open')),
    metrics: [0.067, 0.42, 540, 0.74, -0.095],
  },
  {
    name: 'CCI swing', type: 'Momentum', interval: '6h', source: 'official', confidence: 'medium', age: 63, revision: 2,
    description: 'Enters when the CCI leaves its lower extreme, and holds until it falls back from the upper one.',
    stoploss: -0.11, roi: [[0, 16], [5760, 8], [17280, 3]],
    buy: all(when('cci', 'crossed_above', -100), when('linearreg_slope', '>', -0.4)),
    sell: all(when('cci', 'crossed_below', 100)),
    metrics: [0.149, 0.56, 84, 1.07, -0.109],
  },
  {
    name: 'Parabolic trail', type: 'Trend following', interval: '12h', confidence: 'medium', age: 97, revision: 1,
    description: 'Buys when the Parabolic SAR changes to the buyers’ side in a market with a trend, and follows it until it changes back.',
    stoploss: -0.13, roi: [[0, 35], [20160, 15]],
    buy: all(when('close', 'crossed_above', 'sar'), when('adx', '>', 20)),
    sell: all(when('close', 'crossed_below', 'sar')),
    metrics: [0.134, 0.45, 72, 0.94, -0.132],
  },
  {
    name: 'Hammer at support', type: 'Candle patterns', interval: '12h', source: 'community', confidence: 'medium', age: 30, revision: 2,
    description: 'Looks for a hammer near the lowest prices of the last weeks: a sign that buyers have taken over.',
    stoploss: -0.09, roi: [[0, 14], [8640, 6], [25920, 2]],
    buy: all(when('cdlhammer', '==', 100), when('price_position', '<', 35)),
    sell: any(when('cdlshootingstar', '==', -100), when('rsi', '>', 72)),
    metrics: [0.102, 0.58, 43, 0.88, -0.077],
  },
  {
    name: 'Golden cross', type: 'Trend following', interval: '1d', source: 'official', confidence: 'high', age: 110, revision: 1,
    description: 'Holds a coin while its 50-day average is above the 200-day one. Rarely trades and needs patience.',
    stoploss: -0.22, roi: [[0, 200]],
    buy: all(when('sma_slow', 'crossed_above', 'sma_trend')),
    sell: all(when('sma_slow', 'crossed_below', 'sma_trend')),
    metrics: [0.374, 0.53, 17, 1.02, -0.193],
  },
  {
    name: 'Weekly accumulation', type: 'Long term', interval: '1w', source: 'official', confidence: 'new', age: 1, revision: 1,
    description: 'Buys when the Coppock Curve turns positive after a long fall, and then waits for months. Too new and too slow to have figures yet.',
    stoploss: -0.35, roi: [[0, 150], [201600, 60]],
    buy: all(when('coppock', 'crossed_above', 0)),
    sell: all(when('rsi', '>', 75)),
  },
  {
    name: 'Vortex reversal', type: 'Trend following', interval: '6h', source: 'official', confidence: 'low', age: 4, revision: 1, hidden: true,
    description: 'Being tried out: enters when upward movement takes over from downward movement.',
    stoploss: -0.1, roi: [[0, 18], [8640, 6]],
    buy: all(when('vortex_plus', 'crossed_above', 'vortex_minus')),
    sell: all(when('vortex_plus', 'crossed_below', 'vortex_minus')),
    metrics: [0.021, 0.42, 77, 0.31, -0.141],
  },
];

/**
 * Turns the level of a plan into the number shown beside it. A new level needs an entry here, or
 * its templates get an undefined score.
 */
const SCORES: Record<string, number> = { verified: 0.94, high: 0.81, medium: 0.62, low: 0.35, new: 0.2 };

/** The same four for every template: people switch them on and off, and can't add any. */
const PROTECTIONS: Protection[] = [
  {
    enabled: true,
    type: 'stoplossGuard',
    method: 'StoplossGuard',
    stop_duration_candles: 6,
    lookback_period_candles: 24,
    trade_limit: 4,
    only_per_pair: false,
  },
  {
    enabled: true,
    type: 'maxDrawdown',
    method: 'MaxDrawdown',
    stop_duration_candles: 12,
    lookback_period_candles: 48,
    trade_limit: 20,
    max_allowed_drawdown: 0.2,
  },
  {
    enabled: false,
    type: 'lowProfitPairs',
    method: 'LowProfitPairs',
    stop_duration_candles: 60,
    lookback_period_candles: 360,
    trade_limit: 2,
    required_profit: 2,
  },
  { enabled: true, type: 'coolDownPeriod', method: 'CooldownPeriod', stop_duration_candles: 2 },
];

/**
 * For [0.025, 0.05], the stop begins to follow at a profit of 5 percent and then stays 2.5 percent
 * below the highest price. The last flag makes it wait for that profit; until then the ordinary
 * stop-loss applies. In every plan `from` is larger than `distance`, so the stop is already above
 * the entry price when it begins to follow: here at 1.05 * 0.975, about 1.024 times the entry.
 */
function trailingOf([distance, from]: NonNullable<Plan['trailing']>): Trailing {
  return {
    trailing_stop: true,
    trailing_stop_positive: distance,
    trailing_stop_positive_offset: from,
    trailing_only_offset_is_reached: true,
  };
}

/**
 * The upper limit for startup_candle_count, however long the periods of the indicators are.
 */
const LONGEST_START = 200;

/**
 * Completes a plan to the full set of values that a strategy takes over. The result shares objects
 * with this module: the protections are the same array in every template, and the rules are the
 * very groups from PLANS. Whoever wants to change them for one strategy has to copy them first, or
 * the change shows up in other templates or in the next call.
 */
function valuesOf(plan: Plan): StrategyValues {
  // The defaults apply only to what is undefined. `trailing` has none, because its absence is what
  // selects the blank setting further down.
  const { interval, stoploss, roi, trailing, openTrades = 3, inputs = {}, buy, sell } = plan;
  // The ids from both rules together, so an indicator that appears only in the sell rule is
  // included as well.
  const used = new Set(indicatorsIn(buy, sell));
  // Going through INDICATORS, and not through the rules, keeps the order of that list and adds an
  // indicator once even if several conditions name it. Ids without an entry there drop out. Both
  // the indicator and its inputs are copied, so that a plan's own parameters don't leak into the
  // shared list and from there into other templates.
  const indicators = INDICATORS.filter(({ _id }) => used.has(_id)).map((indicator) => ({
    ...indicator,
    optInputs: indicator.optInputs?.map((input): IndicatorInput => {
      // Looks for the plan's number by alias and then by input name. The Donchian plan sets
      // `timeperiod` to 10 for dc_lowerband only, so dc_upperband keeps its default. Because of
      // `??`, a 0 in the plan would count as a value. An entry for an indicator that the rules
      // don't use has no effect.
      return { ...input, defaultValue: inputs[indicator.alias]?.[input.name] ?? input.defaultValue };
    }),
  }));
  // Adds up all the inputs of an indicator, as a rough measure of the candles it needs before its
  // first value: inputs of 12, 26 and 9 count as 47, and no inputs as 0. It runs after the plan's
  // own parameters are in place, so a longer period also leads to a longer start. Every default
  // has to read as a number, since a single NaN would pass through Math.max and Math.min into
  // startup_candle_count.
  const periods = indicators.map(({ optInputs = [] }) =>
    optInputs.reduce((sum, { defaultValue }) => sum + Number(defaultValue), 0),
  );
  // Comes first in the result, so that the plan's values replace the blank ones and only the rest
  // remains. Its startup_candle_count is also the least that a template gets, up to the limit.
  // With a blank count of 30, for example, sums of 14 and 60 would give 60, a sum of 14 alone
  // would give 30, and a sum of 250 would be cut to 200.
  const blank = blankValues();
  return {
    ...blank,
    interval,
    stoploss,
    minimal_roi: roi.map(([minutes, profit]): RoiStep => ({ minutes, profit })),
    max_open_trades: openTrades,
    startup_candle_count: Math.min(LONGEST_START, Math.max(blank.startup_candle_count, ...periods)),
    trailing: trailing ? trailingOf(trailing) : blank.trailing,
    protections: PROTECTIONS,
    indicators,
    buywhen: buy,
    sellwhen: sell,
  };
}

const DAY = 24 * 60 * 60 * 1000;

/** What the service offers to start from, for careful and for bold people. The figures are examples. */
export function seedTemplates(): StoredTemplate[] {
  // Counts from the moment of the call, so the templates keep the same age whenever they are
  // created. The RSI dip buyer, with age 6 and revision 4, was updated 6 days ago and created 6 +
  // 40 * 4 = 166 days ago. Creation therefore lies before the last update for any positive
  // revision.
  const daysAgo = (days: number) => new Date(Date.now() - days * DAY).toISOString();
  // The place in the list determines the id: the first plan ends in 01 and the tenth in 0a, filled
  // up with zeros to 24 characters in all. A new plan belongs at the end, and an old one is better
  // hidden than removed, because otherwise the ids of all later plans shift and point to different
  // templates.
  return PLANS.map((plan, index) => {
    const { name, description, type, revision = 1, source, metrics, confidence, age } = plan;
    // Without metrics, as for the weekly accumulation, all five are undefined. `origin` is then
    // left out completely, and the confidence reports 0 trades.
    const [totalProfit, winRate, totalTrades, sharpeRatio, maxDrawdown] = metrics ?? [];
    return {
      _id: `7e3a1f${(index + 1).toString(16).padStart(18, '0')}`,
      name,
      description,
      type,
      revision,
      public: !plan.hidden,
      ...(source && { source }),
      values: valuesOf(plan),
      ...(metrics && {
        origin: { metrics: { totalProfit, winRate, totalTrades, sharpeRatio, maxDrawdown } },
      }),
      confidence: {
        level: confidence,
        score: SCORES[confidence],
        source: 'backtest',
        totalTrades: totalTrades ?? 0,
      },
      createdAt: daysAgo(age + 40 * revision),
      updatedAt: daysAgo(age),
    };
  });
}
