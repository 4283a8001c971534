import type { ExchangeAccount } from './exchange';
import type { Indicator } from './strategy';

export interface TraderPod {
  pod?: { State?: { Running?: boolean; Status?: string }; taskArn?: string };
}

/** The trading engine's settings, by its own names. */
export interface TraderSettings {
  stake_currency: string;
  stake_amount: string | number;
  dry_run: boolean;
  dry_run_wallet: number;
  /** -1 for no limit. */
  max_open_trades: number;
  /** In percent. */
  tradable_balance_ratio: number;
  handling: 'VolumePairList' | 'StaticPairList';
  plugins: {
    number_assets: number;
    refresh_period: number;
    sortByPerformance: boolean;
    ignoreLowValue: boolean;
    removeRecentlyListed: boolean;
    removeRecentlyListedDays: number;
  };
  cancel_open_orders_on_exit: boolean;
  fiat_display_currency: string;
  unfilledtimeout: { entry: number; exit: number };
  order_types: {
    entry: 'limit' | 'market';
    exit: 'limit' | 'market';
    stoploss: 'limit' | 'market';
    stoploss_on_exchange: boolean;
  };
  entry_pricing: TraderPricing;
  exit_pricing: TraderPricing;
}

export interface TraderPricing {
  price_side: 'ask' | 'bid' | 'same' | 'other';
  price_last_balance: number;
  use_order_book: boolean;
  order_book_top: number;
}

export interface WalletCurrency {
  currency?: string;
  symbol?: string;
  free: number;
  used: number;
  total: number;
  est_stake: number;
}

export interface Wallet {
  /** In the fiat currency that `symbol` names. */
  value: number;
  symbol: string;
  stake: string;
  /** In the stake currency. */
  total: number;
  currencies: WalletCurrency[];
  /** What the bot began with, in the fiat currency. */
  starting_capital_fiat?: number;
  updatedAt?: string;
  [field: string]: unknown;
}

export interface TraderPerformance {
  profit_closed_percent: number;
  profit_closed_percent_mean: number;
  profit_closed_fiat: number;
  profit_all_percent: number;
  profit_all_fiat: number;
  winning_trades: number;
  losing_trades: number;
  trade_count: number;
  closed_trade_count: number;
  trading_volume: number;
  /** What was paid for all closed trades, in the stake currency, and how long they took together. */
  closed_stake_amount?: number;
  closed_duration_s?: number;
  /** The largest loss since the balance was at its highest, as a fraction of that. */
  max_drawdown?: number;
  /** What has been won for each unit lost; missing where nothing was. */
  profit_factor?: number;
  avg_duration: string;
  best_pair: string;
  best_rate: number;
  latest_trade_humanized: string;
  profit_all_percent_mean?: number;
  winrate?: number;
}

export interface Trade {
  trade_id: number;
  pair: string;
  open_rate: number;
  close_rate?: number;
  current_rate?: number;
  /** Milliseconds. */
  open_timestamp: number;
  close_timestamp?: number;
  open_date?: string;
  close_date?: string;
  stake_amount: number | string;
  amount?: number;
  amount_requested?: number;
  amount_precision?: number;
  price_precision?: number;
  open_trade_value?: number;
  profit_pct?: number;
  profit_fiat?: number;
  close_profit_pct?: number;
  close_profit_abs?: number;
  exit_reason?: string;
  trade_duration_s?: number;
  stop_loss_abs?: number;
  stop_loss_pct?: number;
  stoploss_current_dist_pct?: number;
  leverage?: number;
  timeframe?: string;
  /** Present while an exit has been requested and not yet filled. */
  close_rate_requested?: number;
  strategy?: string;
  exchange?: string;
}

export interface DailyProfit {
  date: string;
  abs_profit: number;
  rel_profit: number;
  fiat_value: number;
  trade_count: number;
  starting_balance?: number;
}

export interface PairLock {
  id: number;
  pair: string;
  lock_time: string;
  lock_end_time: string;
  lock_end_timestamp: number;
  reason: string;
}

/** The pairs that a trader may trade, must not trade, and leaves alone for a while. */
export interface TraderFilters {
  whitelist?: string[];
  blacklist?: string[];
  locks?: { locks: PairLock[] };
  last?: string;
}

export interface TraderWarning {
  level: 'CRITICAL' | 'ERROR' | 'WARNING';
  message: string;
  count: number;
  firstSeen: string;
  lastSeen: string;
  resolved: boolean;
  resolvedAt?: string;
}

/** A trading bot. A new one has neither account nor strategy, and nothing that the back end keeps. */
export interface Trader extends Partial<TraderSettings> {
  _id: string;
  name: string;
  exchangeId?: string;
  strategyId?: string;
  /** Of its candles, where it has one apart from its strategy's. */
  timeframe?: string;
  /** What the user wants; the pod tells what is so. */
  running?: boolean;
  userId?: string;
  /** Alias of the exchange. */
  which?: string;
  exchange?: Partial<ExchangeAccount>;
  strategy?: {
    _id?: string;
    name?: string;
    updatedAt?: string;
    interval?: string;
    indicators?: Pick<Indicator, 'alias' | 'name' | 'description'>[];
  };
  /** It runs and looks after what is open, but buys nothing new. */
  paused?: boolean;
  initial_state?: string;
  createdAt?: string;
  updatedAt?: string;

  'traders/pods'?: TraderPod;
  /** Use of processor and memory, in percent. */
  status?: { cpu?: number; ram?: number };
  healthy?: boolean;
  ping?: { ms?: number };
  wallet?: Wallet;
  performance?: TraderPerformance;
  /** Items may be JSON texts; closed trades may be the engine's answer around the list. */
  trades?: {
    open?: (Trade | string)[];
    closed?: (Trade | string)[] | { trades: (Trade | string)[] };
    last?: string;
  };
  daily?: { data?: DailyProfit[]; stake_currency?: string; fiat_display_currency?: string; last?: string };
  filters?: TraderFilters;
  warnings?: { messages?: TraderWarning[] };
  telegram?: { invite_link?: string };
}

export type PodAction =
  | 'start'
  | 'stop'
  | 'force_exit'
  | 'logs'
  | 'available_pairs'
  | 'performance'
  | 'profit'
  | 'balance'
  | 'status'
  | 'daily'
  | 'trades'
  | 'blacklist'
  | 'whitelist'
  | 'locks';

/** A command to a trader's pod, and the pod's answer once there is one. */
export interface PodApiRecord<Result = unknown> {
  _id: string;
  traderId: string;
  action: PodAction;
  options?: Record<string, unknown>;
  result: Result | null;
  createdAt: string;
  updatedAt?: string;
}

/** How a pair did: one row of the pod's answer to "performance". */
export interface PairPerformance {
  pair: string;
  profit_pct: number;
  count: number;
}

export interface TraderEvent {
  _id: string;
  traderId: string;
  event: string;
  /** May hold markup. */
  description?: string;
  createdAt: string;
  icon?: string;
  image?: string;
  linkedContent?: string;
  link?: string;
  useRouter?: boolean;
  extraContent?: string;
}

export interface PerformancePoint {
  timestamp: string;
  trade_count: number;
  profit_all_percent: number;
  profit_closed_percent: number;
  winning_trades: number;
  losing_trades: number;
}

export interface BalancePoint {
  timestamp: string;
  total: number;
  total_bot: number;
  value: number;
  value_bot: number;
  symbol?: string;
  stake?: string;
}

/** Whether there is a pod that runs, whatever the user has asked for since. */
export function isRunning(trader: Trader | undefined): boolean {
  const { State, taskArn } = trader?.['traders/pods']?.pod ?? {};
  return !!State?.Running || !!taskArn;
}

/** Whether no real money is at stake: a trader has to be told to use some. */
export function isSimulated(trader: Trader): boolean {
  return trader.dry_run ?? true;
}

/** Whether it stands still while real money of it is in open trades, which nobody looks after then. */
export function isLeftAlone(trader: Trader): boolean {
  return !trader.running && !isRunning(trader) && !isSimulated(trader) && openTradesOf(trader).length > 0;
}

/** The currency of a trader's figures: what it is told to report in holds from its next report on. */
export function reportedIn({ wallet, fiat_display_currency }: Partial<Trader>): string {
  return wallet?.symbol || fiat_display_currency || 'USD';
}

export function openTradesOf(trader: Trader | undefined): Trade[] {
  return readTrades(trader?.trades?.open);
}

export function closedTradesOf(trader: Trader | undefined): Trade[] {
  const closed = trader?.trades?.closed;
  return readTrades(Array.isArray(closed) ? closed : closed?.trades);
}

/** Engines deliver some trades as text, in which what is null is as good as missing. */
function readTrades(trades: readonly (Trade | string)[] = []): Trade[] {
  const read = (text: string) => JSON.parse(text, (_field, value: unknown) => value ?? undefined) as Trade;
  return trades.map((trade) => (typeof trade === 'string' ? read(trade) : trade));
}
