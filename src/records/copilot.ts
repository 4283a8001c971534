import type { ConversationMessage } from './agent';

/** The flags that the back end raises over an account, in the order in which they are listed. */
export const SIGNALS = [
  'highDrawdown',
  'consecutiveLosses',
  'underperforming',
  'locksActive',
  'unhealthyTraders',
  'capitalAtRisk',
] as const;

export type CopilotSignal = (typeof SIGNALS)[number];
export type CopilotSignals = Partial<Record<CopilotSignal, boolean>>;

/** How one trader stood at the time of a snapshot. */
export interface CopilotTraderState {
  traderId: string;
  traderName: string;
  exchange: string;
  stakeCurrency: string;
  running: boolean;
  /** Only an explicit false counts as unhealthy. */
  healthy?: boolean;
  dryRun: boolean;
  /** In the stake currency. */
  balance: { total: number };
  /** Profits are in US dollars. */
  pnl: { closedFiat: number };
  openTrades: { count: number; unrealizedPnl: number; pairs?: string[] };
  /** The rate is in percent. */
  winLoss: { winningTrades: number; losingTrades: number; totalTrades: number; winRate: number };
  /** The largest fall is in percent. Without a loss there is no factor. */
  drawdown: { maxDrawdown: number; profitFactor?: number };
  locks?: { activeLockCount: number; lockedPairs: { pair: string; until: string; reason: string }[] };
}

/** Amounts are in US dollars, whatever the traders report in. */
export interface SnapshotAccount {
  totalBalanceFiat?: number;
  totalPnlFiat?: number;
  /** In percent. */
  combinedDrawdownPct?: number;
  traderCount?: number;
  runningTraderCount?: number;
  /** How much of the two sums is money of dry runs, which doesn't exist. */
  simulated?: { balanceFiat: number; pnlFiat: number };
}

export interface SnapshotMarket {
  regime?: string;
  fearAndGreed?: { value?: number; classification?: string };
  global?: { btcDominance?: number; marketCap?: number; marketCapChange?: number };
}

export interface SnapshotDecision {
  action?: string;
  /** From 0 to 1. */
  confidence?: number;
  reasoning?: string;
  message?: string;
}

/** One assessment of a whole account. */
export interface CopilotSnapshot {
  _id: string;
  type: string;
  timestamp: string;
  account?: SnapshotAccount;
  market?: SnapshotMarket;
  signals?: CopilotSignals;
  decision?: SnapshotDecision;
  traders?: CopilotTraderState[];
}

/** What worries the copilot. Those that the page reads from a snapshot's signals have no more than two fields. */
export interface CopilotConcern {
  _id?: string;
  /** What in the account gave rise to it. */
  signal: string;
  title: string;
  description?: string;
  severity?: 'critical' | 'high' | 'medium' | 'low';
  status?: 'active' | 'resolved';
  createdAt?: string;
}

/** What the copilot proposes. */
export interface CopilotRecommendation {
  _id: string;
  action?: 'alert' | 'pause' | 'research' | 'rebalance' | 'hold';
  /** Whom it is about. */
  traderId?: string;
  message?: string;
  /** The message again, as the dashboard reads it. */
  text?: string;
  icon?: string;
  reasoning?: string;
  status: string;
  createdAt: string;
}

export interface CopilotDecision extends SnapshotDecision {
  _id: string;
  snapshotId?: string;
  /** The kind of snapshot that it came from. */
  source?: string;
  decidedAt?: string;
  createdAt?: string;
}

/** One bubble of the chat. */
export interface CopilotMessage {
  role: 'user' | 'assistant' | 'thinking' | 'error';
  text: string;
  ts?: Date;
}

/** The answer to a message that was sent. */
export interface SentMessage extends ConversationMessage {
  /** What the agent said while the request ran. */
  agentResponse?: { text?: string; type?: string };
}

/** What agents have learned from their work. */
export interface KnowledgeEntry {
  id: string | number;
  title?: string;
  insight: string;
  category: string;
  status: 'proposed' | 'approved' | 'rejected';
  sentiment?: 'positive' | 'negative' | 'neutral';
  /** From 0 to 1. */
  confidence: number;
  vote_count: number;
  contradictions?: unknown[];
  proposed_by?: string;
  updated_at?: string;
}

/** What the user's answer makes of a recommendation: only one that waits for approval is decided by it. */
export function statusOfAnswer(waits: boolean, agreed: boolean) {
  if (waits) return agreed ? 'approved' : 'rejected';
  return agreed ? 'acknowledged' : 'dismissed';
}
