/** The states of a research session, in the order in which an undisturbed one passes them. */
export type ResearchStatus =
  | 'initializing'
  | 'analyzing'
  | 'generating'
  | 'backtesting'
  | 'comparing'
  | 'waiting'
  | 'completed'
  | 'failed';

export type ResearchStrategyStatus =
  'pending' | 'generated' | 'validated' | 'backtesting' | 'completed' | 'failed';

/** How a strategy did in a backtest, as the report of a research session tells it; rates in percent. */
export interface ResearchMetrics {
  totalReturn?: number;
  sharpeRatio?: number;
  maxDrawdown?: number;
  winRate?: number;
  profitFactor?: number;
  calmarRatio?: number;
  tradeCount?: number;
  totalVolume?: number;
  /** As the engine writes it. */
  holdingAvg?: string;
  stakeCurrency?: string;
  stakeAmount?: number;
  startingBalance?: number;
  finalBalance?: number;
  backtestDays?: number;
  tradesPerDay?: number;
  wins?: number;
  losses?: number;
  winningDays?: number;
  losingDays?: number;
  drawDays?: number;
  timeframe?: string;
}

/** One generated strategy; the strategy itself, its runs and its history are records of their own. */
export interface ResearchStrategy {
  strategyId: string;
  name: string;
  description?: string;
  timeframe?: string;
  indicators?: string[];
  status: ResearchStrategyStatus;
  progress?: number;
  /** Of its newest run. */
  backtestId?: string;
  metrics?: ResearchMetrics;
  equityCurve?: number[];
  /** The settings that its user has spelled out; refining leaves them alone. */
  written?: string[];
}

export interface ResearchOptions {
  strategyCount: number;
  /** Up to now. */
  days: number;
  maxRounds: number;
  /** In percent. */
  minReturnPct: number;
  /** Joined with commas. */
  timeframe?: string;
  stakeCurrency?: string;
  stakeAmount?: number;
  dryRunWallet?: number;
  maxOpenTrades?: number;
}

export interface ResearchSession {
  _id: string;
  traderId: string;
  exchangeId: string;
  prompt: string;
  options?: ResearchOptions;
  status: ResearchStatus;
  currentStep?: string;
  strategies: ResearchStrategy[];
  pendingQuestion?: string;
  /** What the user might say next. */
  suggestions?: string[];
  comparison?: { bestStrategyId?: string; rankings?: { strategyId: string; rank: number }[] };
  report?: unknown;
  error?: string;
  createdAt: string;
  updatedAt: string;
}

/** What a change of a session is announced with: the fields that have changed, and what the agent has said. */
export interface ResearchSessionEvent extends Partial<ResearchSession> {
  _id: string;
  thinking?: string;
  conclusion?: string;
  chatResponse?: string;
}
