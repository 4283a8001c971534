import type { ExchangeAccount } from './exchange';
import type { Strategy } from './strategy';

export type RunStatus =
  | 'SUBMITTED'
  | 'PENDING'
  | 'RUNNABLE'
  | 'STARTING'
  | 'RUNNING'
  | 'SUCCEEDED'
  | 'FAILED'
  | 'CANCELLED'
  | 'QUEUED'
  | 'COMPLETED'
  | 'ERROR';

const UNDER_WAY = ['SUBMITTED', 'PENDING', 'RUNNABLE', 'STARTING', 'RUNNING', 'QUEUED'];

/** Whether a run still has its report before it. */
export function isUnderWay({ status = '' }: { status?: string }): boolean {
  return UNDER_WAY.includes(status);
}

/** Engine settings that replace those of the trader for one run. */
export interface RunOverrides {
  max_open_trades?: number;
  interval?: string;
  dry_run_wallet?: number;
  stake_currency?: string;
  stake_amount?: number;
  /** In percent. */
  fee?: number;
  epochs?: number;
}

export interface RunOptions {
  protections?: boolean;
  /** Position stacking. */
  eps?: boolean;
}

export interface PairResult {
  /** The pair, or "TOTAL". */
  key: string;
  trades: number;
  wins: number;
  draws: number;
  losses: number;
  profit_mean_pct: number;
  profit_total_pct: number;
  profit_total_abs: number;
  winrate?: number;
  duration_avg?: string;
}

export interface ExitReasonResult extends Omit<PairResult, 'key' | 'profit_total_abs' | 'duration_avg'> {
  sell_reason?: string;
  exit_reason?: string;
  profit_sum_pct?: number;
  profit_total_abs?: number;
  count?: number;
}

/** The engine's report of a run, by its own names. Any field may be missing. */
export interface BacktestResults {
  /** Fraction: 0.05 is +5 %. */
  profit_total?: number;
  profit_total_pct?: number;
  profit_total_abs?: number;
  cagr?: number;
  sharpe?: number;
  sortino?: number;
  calmar?: number;
  profit_factor?: number;
  expectancy?: number;
  /** Fraction. */
  max_drawdown_account?: number;
  max_drawdown_pct?: number;
  /** Fraction. */
  max_drawdown?: number;
  max_drawdown_abs?: number;
  total_trades?: number;
  trades_count?: number;
  wins?: number;
  draws?: number;
  losses?: number;
  /** Fraction. */
  winrate?: number;
  total_volume?: number;
  holding_avg?: string;
  stake_currency?: string;
  stake_amount?: number;
  starting_balance?: number;
  final_balance?: number;
  max_open_trades?: number;
  /** A ratio, as in the strategy. */
  stoploss?: number;
  enable_protections?: boolean;
  timeframe?: string;
  timerange?: string;
  /** Milliseconds. */
  backtest_start_ts?: number;
  backtest_end_ts?: number;
  /** Seconds. */
  backtest_run_end_ts?: number;
  backtest_days?: number;
  trades_per_day?: number;
  winning_days?: number;
  draw_days?: number;
  losing_days?: number;
  daily_profit?: [day: string, profit: number][];
  results_per_pair?: PairResult[];
  best_pair?: PairResult;
  worst_pair?: PairResult;
  sell_reason_summary?: ExitReasonResult[];
  exit_reason_summary?: ExitReasonResult[];
  pairlist?: string[];
  locks?: { pair: string; lock_time: string; lock_end_time: string; reason: string; active: boolean }[];
  /** Why a failed run produced no report. */
  error?: string;
  total_return_pct?: number;
  pair_performance?: PairResult[];
  trades?: {
    pair: string;
    open_date: string;
    close_date: string;
    profit_ratio: number;
    profit_abs: number;
    trade_duration: number;
  }[];
}

interface Run {
  _id: string;
  traderId: string;
  exchangeId: string;
  strategyId: string;
  overrides: RunOverrides;
  options: RunOptions;
  start: string;
  end: string;
  jobId?: string;
  provider?: 'docker' | 'batch';
  status: RunStatus;
  /** 0 to 100. */
  progress?: number;
  attempts?: number;
  createdAt: string;
  updatedAt: string;
  startedAt?: string;
  stoppedAt?: string;
  /** Seconds. */
  took?: number;
  strategy?: Strategy;
  strategyName?: string;
}

export interface BacktestRun extends Run {
  results?: BacktestResults;
}

export interface HyperoptResults {
  loss?: number;
  current_epoch?: number;
  is_best?: boolean;
  is_initial_point?: boolean;
  is_random?: boolean;
  results_explanation?: string;
  results_metrics?: BacktestResults;
  /** The best parameters, by group. */
  params_details?: Partial<
    Record<
      'buy' | 'sell' | 'protection' | 'roi' | 'stoploss' | 'trailing' | 'max_open_trades',
      Record<string, unknown>
    >
  >;
  performance_summary?: {
    total_trades?: number;
    win_rate?: number;
    profit_loss_ratio?: number;
    average_profit?: number;
    max_drawdown?: number;
  };
  /** The strategy with the best parameters in it: what a save of it has to hold. */
  found?: Partial<Strategy>;
  error?: string;
}

export interface HyperoptRun extends Run {
  epochs: number;
  function: string;
  exchange?: ExchangeAccount;
  results?: HyperoptResults;
}
