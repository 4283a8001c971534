import type { Trader } from './trader';

export type Logic = 'AND' | 'OR';
export type Operator = '>' | '>=' | '<' | '<=' | '==' | '!=' | 'crossed_above' | 'crossed_below';

export interface RuleOperand {
  type: 'number' | 'indicator';
  /** A number, or a candle alias or the id of an indicator. */
  value: number | string;
}

export interface RuleCondition {
  /** A candle alias ("open", "high", "low", "close", "volume") or the id of one of the strategy's indicators. */
  indicator: string;
  condition: Operator;
  compare_to: RuleOperand;
}

export interface RuleGroup {
  logic: Logic;
  conditions: RuleNode[];
}

export type RuleNode = RuleGroup | RuleCondition;

export interface IndicatorInput {
  name: string;
  displayName?: string;
  defaultValue: number | string;
  /** "integer_range" marks a whole number. */
  type: string;
}

/** A range that hyperopt runs search. */
export interface HyperoptRange {
  min: number;
  max: number;
  default: number;
  [field: string]: unknown;
}

/** The parts of a candle that rules may name beside indicators. */
export const CANDLE_FIELDS: Readonly<Record<string, string>> = {
  open: 'Open',
  high: 'High',
  low: 'Low',
  close: 'Close',
  volume: 'Volume',
};

/** One entry of the indicator catalogue; a strategy holds its own copies. */
export interface Indicator {
  _id: string;
  name: string;
  alias: string;
  description?: string;
  optInputs?: IndicatorInput[];
  hyperopt?: HyperoptRange[] | null;
  [field: string]: unknown;
}

/** A take-profit step: the percentage to reach once that many minutes have passed. */
export interface RoiStep {
  minutes: number;
  profit: number;
}

export type ProtectionType = 'lowProfitPairs' | 'stoplossGuard' | 'maxDrawdown' | 'coolDownPeriod';

export interface Protection {
  enabled: boolean;
  type: ProtectionType;
  method?: string;
  stop_duration_candles: number;
  stop_duration_in_seconds?: number;
  lookback_period_candles?: number;
  trade_limit?: number;
  only_per_pair?: boolean;
  /** In percent, as people type it. */
  required_profit?: number | null;
  /** A ratio. */
  max_allowed_drawdown?: number;
}

/** How protections are called wherever people read of them. */
export const PROTECTION_TITLES: Readonly<Record<ProtectionType, string>> = {
  lowProfitPairs: 'Lock Low Profit Pairs',
  stoplossGuard: 'Stoploss Guard',
  maxDrawdown: 'Max Drawdown',
  coolDownPeriod: 'Cooldown Period',
};

type ProtectionLimit = Exclude<keyof Protection, 'enabled' | 'type' | 'method' | 'only_per_pair'>;

/** The numbers that protections go by. Those with a unit, which may be empty, can be typed in the settings. */
export const PROTECTION_LIMITS: Readonly<Record<ProtectionLimit, { label: string; unit?: string }>> = {
  lookback_period_candles: { label: 'Lookback', unit: 'candles' },
  trade_limit: { label: 'Trades', unit: '' },
  required_profit: { label: 'Profit', unit: '%' },
  max_allowed_drawdown: { label: 'Drawdown' },
  stop_duration_candles: { label: 'Duration', unit: 'candles' },
  stop_duration_in_seconds: { label: 'Duration', unit: 'mins' },
};

export interface Trailing {
  trailing_stop: boolean;
  trailing_stop_positive: number;
  trailing_stop_positive_offset: number;
  trailing_only_offset_is_reached: boolean;
}

export type OrderType = 'Limit' | 'Market';

export interface OrderTypes {
  entry: OrderType;
  exit: OrderType;
  emergency_exit: OrderType;
  force_entry: OrderType;
  force_exit: OrderType;
  stoploss: OrderType;
  stoploss_on_exchange: boolean;
}

export type TimeInForce = 'GTC' | 'FOK' | 'IOC';

/** How a strategy did last, live or in a backtest; profits and rates in percent. */
export interface StrategySummary {
  totalProfit: number;
  totalTrades: number;
  winRate: number;
  maxDrawdown: number;
  updatedAt: string;
  /** Made with simulated money, by a trader. */
  dry_run?: boolean;
}

/** All that is set in a strategy, and that templates bring. */
export interface StrategyValues {
  interval: string;
  /** A ratio: -0.1 closes a trade at a loss of 10 %. */
  stoploss: number;
  minimal_roi: RoiStep[];
  exit_sell_signal: boolean;
  exit_profit_only: boolean;
  exit_profit_offset: number | '';
  ignore_roi_if_entry_signal: boolean;
  /** -1 for no limit. */
  max_open_trades: number;
  startup_candle_count: number;
  can_short: boolean;
  trailing: Trailing;
  protections: Protection[];
  indicators: Indicator[];
  buywhen: RuleGroup;
  sellwhen: RuleGroup;
  order_types: OrderTypes;
  timeinforce: TimeInForce;
}

/** Of a strategy that nobody has set up yet. */
export function blankValues(): StrategyValues {
  return {
    interval: '2h',
    stoploss: -0.1,
    minimal_roi: [],
    exit_sell_signal: true,
    exit_profit_only: false,
    exit_profit_offset: '',
    ignore_roi_if_entry_signal: false,
    max_open_trades: -1,
    startup_candle_count: 30,
    can_short: false,
    trailing: {
      trailing_stop: false,
      trailing_stop_positive: 0,
      trailing_stop_positive_offset: 0,
      trailing_only_offset_is_reached: false,
    },
    protections: [],
    indicators: [],
    buywhen: { logic: 'AND', conditions: [] },
    sellwhen: { logic: 'AND', conditions: [] },
    order_types: {
      entry: 'Limit',
      exit: 'Limit',
      emergency_exit: 'Market',
      force_entry: 'Limit',
      force_exit: 'Market',
      stoploss: 'Market',
      stoploss_on_exchange: true,
    },
    timeinforce: 'GTC',
  };
}

type Chosen = 'interval' | 'stoploss';

/**
 * The values that a record holds, and the usual ones where it holds none. Only an interval and a stop-loss are never
 * filled in: what nobody has chosen must not look as if somebody had.
 */
export function valuesIn(
  record: Partial<StrategyValues>,
): Omit<StrategyValues, Chosen> & Partial<Pick<StrategyValues, Chosen>> {
  const usual = { ...blankValues(), interval: undefined, stoploss: undefined };
  const fields = Object.keys(usual) as (keyof StrategyValues)[];
  const values = Object.fromEntries(fields.map((field) => [field, record[field] ?? usual[field]]));
  return {
    ...(values as typeof usual),
    trailing: { ...usual.trailing, ...record.trailing },
    order_types: { ...usual.order_types, ...record.order_types },
  };
}

export interface Strategy extends StrategyValues {
  _id: string;
  name: string;
  /** The template it was made from; a strategy without one still has to choose. */
  templateId?: string;
  file?: { uri: string };
  code?: string;

  // Written by the back end alone.
  configured?: boolean;
  /** Whether traders run with it. */
  connected?: boolean;
  createdAt?: string;
  updatedAt?: string;
  traders?: Trader[];
  last?: { trader?: StrategySummary; backtest?: StrategySummary };
}

export interface StrategyTemplate {
  _id: string;
  name: string;
  description?: string;
  values: {
    interval: string;
    stoploss?: number;
    timeinforce?: TimeInForce;
    indicators?: Pick<Indicator, '_id' | 'alias' | 'name'>[];
  };
  timeinforce?: TimeInForce;
  /** How it did where it comes from; profit, win rate and drawdown as fractions. */
  origin?: {
    metrics?: {
      totalProfit?: number;
      winRate?: number;
      maxDrawdown?: number;
      totalTrades?: number;
      sharpeRatio?: number;
    };
  };
  source?: 'official' | 'community';
  type?: string;
  revision?: number;
  public?: boolean;
  confidence?: { level: string; score?: number; source?: string; totalTrades?: number };
  createdAt?: string;
  updatedAt?: string;
}

/** One change in the history of a strategy. */
export interface StrategyHistoryEntry {
  _id: string;
  strategyId: string;
  /** Who made it: "user", "manual", "agent", "auto_refine", "generation" or another word. */
  source: string;
  /** Of a research session. */
  round?: number;
  createdAt: string;
  context?: string;
  hypothesis?: string;
  changes?: { field: string; label?: string; from?: unknown; to?: unknown }[];
  /** How the strategy did before; return, drawdown and win rate in percent. */
  metricsBefore?: {
    totalReturn?: number;
    sharpeRatio?: number;
    maxDrawdown?: number;
    winRate?: number;
    tradeCount?: number;
  };
  tags?: string[];
}

/**
 * What strategies name whose rules come from elsewhere, such as research: without a template, they would be shown as
 * new and empty. Nobody is offered it, and there is nothing to take over from it.
 */
export const NO_TEMPLATE = '7e3a1f000000000000000000';
