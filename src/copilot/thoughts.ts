/*
 * Turns the copilot's records into texts, icons and entries ready to be shown. The functions
 * change nothing they are given and share only constant tables. Flags become concerns in
 * raisedSignals, and overviewSummary takes the number of concerns from its caller instead of
 * counting flags itself. Decisions are first brought into one shape by decisionEntries, whose
 * confidence can then be sorted into a band. Fields may be missing in the records, so most steps
 * carry a fallback.
 */
import { addend } from '../core/figures';
import { formatDateIn } from '../core/timezone/format-date';
import {
  SIGNALS,
  type CopilotConcern,
  type CopilotDecision,
  type CopilotRecommendation,
  type CopilotSignals,
  type CopilotSnapshot,
  type KnowledgeEntry,
} from '../records/copilot';

/** What the page shows of the copilot's records. */

export interface CopilotRecommendationCard {
  _id?: string;
  icon: string;
  text: string;
  reasoning: string;
  awaitingApproval: boolean;
}

/**
 * One shape for decisions from both sources. `snapshotId` holds the decision's own id where a
 * recorded decision names no snapshot, so it does not always point to a snapshot.
 */
export interface CopilotDecisionEntry {
  _id?: string;
  action: string;
  confidence?: number;
  reasoning?: string;
  message?: string;
  snapshotId: string;
  snapshotType?: string;
  timestamp: string | Date;
}

/**
 * Keys have to match the action exactly; any other action gets the light bulb from
 * recommendationCard.
 */
const ACTION_ICONS: Readonly<Record<string, string>> = {
  alert: 'exclamation-triangle',
  pause: 'pause-circle',
  research: 'magnifying-glass',
  rebalance: 'scale',
  hold: 'hand-raised',
};

export function recommendationCard(advice: CopilotRecommendation): CopilotRecommendationCard {
  // An empty message counts as missing, and the reasoning takes its place; text and reasoning are
  // then the same.
  const { _id, action = '', message, reasoning = '', status } = advice;
  return {
    _id,
    icon: `heroicons_outline:${ACTION_ICONS[action] ?? 'light-bulb'}`,
    text: message || reasoning,
    reasoning,
    awaitingApproval: status === 'awaiting_approval',
  };
}

/**
 * Keyed by plain strings, so the compiler does not ask for completeness. Each name in SIGNALS
 * needs an entry, because raisedSignals reads the title without a fallback, unlike getSignalIcon.
 */
const SIGNAL_LOOKS: Readonly<Record<string, { title: string; icon: string }>> = {
  highDrawdown: { title: 'High Drawdown', icon: 'arrow-trending-down' },
  consecutiveLosses: { title: 'Consecutive Losses', icon: 'exclamation-triangle' },
  underperforming: { title: 'Underperforming', icon: 'chart-bar' },
  locksActive: { title: 'Locks Active', icon: 'lock-closed' },
  unhealthyTraders: { title: 'Unhealthy Traders', icon: 'heart' },
  capitalAtRisk: { title: 'Capital at Risk', icon: 'shield-exclamation' },
};

export function getSignalIcon(signal: string): string {
  return `heroicons_outline:${SIGNAL_LOOKS[signal]?.icon ?? 'exclamation-circle'}`;
}

/** The raised flags, as concerns. */
export function raisedSignals(signals: CopilotSignals | undefined): CopilotConcern[] {
  // Walking SIGNALS rather than the record fixes the order of the concerns and ignores unknown
  // keys. Without a record the result is empty.
  return SIGNALS.filter((signal) => signals?.[signal]).map((signal) => ({
    signal,
    title: SIGNAL_LOOKS[signal].title,
  }));
}

/** In markdown; empty while nothing is known of the account. */
export function overviewSummary(snapshot: CopilotSnapshot | undefined, concernCount: number): string {
  if (!snapshot?.account) return '';
  const { runningTraderCount = 0, traderCount = 0, totalPnlFiat, combinedDrawdownPct } = snapshot.account;
  const [profit, drawdown] = [addend(totalPnlFiat), addend(combinedDrawdownPct)];
  const running = `**${runningTraderCount}/${traderCount}**`;
  const pnl = `**$${profit.toFixed(2)}**`;
  // The checks run from here down and the first that holds decides, so their order is a ranking. A
  // PnL of exactly 0 without concerns still counts as healthy.
  if (!concernCount && profit >= 0)
    return `Everything looks healthy — ${running} traders running, PnL at ${pnl}. Nothing to worry about right now.`;
  // Strictly above 10: a drawdown of 10.0 moves on to the next check, and 12 is reported as
  // "12.0%".
  if (drawdown > 10)
    return `Drawdown is at **${drawdown.toFixed(1)}%** which is above my comfort zone. I'd focus on risk management before anything else.`;
  // Comes before the plain loss, so a streak is named even where PnL is negative too.
  if (snapshot.signals?.consecutiveLosses)
    return `Some traders are on a losing streak — worth investigating. ${running} traders active, PnL at ${pnl}.`;
  if (profit < 0)
    return `PnL is sitting at ${pnl} — keeping a close eye on it. ${running} traders are running.`;
  // With PnL at zero or above, only a count other than 0 leads here, so no wording for zero
  // concerns is needed.
  const concerns = concernCount === 1 ? 'concern' : 'concerns';
  return `${running} traders running with **${concernCount}** active ${concerns}. See my recommendations below.`;
}

/** The recorded decisions or, without any, those that snapshots carry. */
export function decisionEntries(
  decisions: readonly CopilotDecision[],
  snapshots: readonly CopilotSnapshot[],
): CopilotDecisionEntry[] {
  // A single recorded decision hides all those from snapshots; the two sources are never mixed. A
  // decision without any date gets the time of this call, and so a new one on each call.
  if (decisions.length)
    return decisions.map(
      ({ _id, action, confidence, reasoning, message, snapshotId, source, decidedAt, createdAt }) => ({
        _id,
        action: (action || 'HOLD').toUpperCase(),
        confidence,
        reasoning,
        message,
        snapshotId: snapshotId ?? _id,
        snapshotType: source,
        timestamp: decidedAt ?? createdAt ?? new Date(),
      }),
    );
  // Snapshots without a decision vanish through the empty array. The decision is spread first, so
  // that the snapshot's id, type and time win over fields of the same name.
  return snapshots.flatMap(({ _id, type, timestamp, decision }) =>
    decision
      ? [
          {
            ...decision,
            action: (decision.action || 'HOLD').toUpperCase(),
            snapshotId: _id,
            snapshotType: type,
            timestamp,
          },
        ]
      : [],
  );
}

/**
 * The type below is derived from this list, so a new filter is added here alone. "all" is the one
 * filter that confidenceBand never returns.
 */
export const DECISION_FILTERS = ['all', 'accepted', 'pending', 'rejected'] as const;
export type DecisionFilter = (typeof DECISION_FILTERS)[number];

export interface ConfidenceBand {
  filter: DecisionFilter;
  look: string;
}

/**
 * The three bands are shared objects, handed out again on each call; callers must not change them.
 */
const SURE: ConfidenceBand = { filter: 'accepted', look: 'bg-profit-soft text-profit' };
const HALF_SURE: ConfidenceBand = { filter: 'pending', look: 'bg-warning-soft text-warning' };
const UNSURE: ConfidenceBand = { filter: 'rejected', look: 'bg-loss-soft text-loss' };

/** How sure the copilot was; the filters of decisions are named after it. */
export function confidenceBand(confidence: number | undefined): ConfidenceBand | undefined {
  // Unknown is not the same as unsure: undefined gets no band, while 0 is "rejected".
  if (confidence === undefined) return undefined;
  if (confidence >= 0.7) return SURE;
  // Both limits belong to the upper band: 0.7 is accepted, 0.69 and 0.4 are pending, 0.39 is
  // rejected.
  return confidence >= 0.4 ? HALF_SURE : UNSURE;
}

export function percentOf(confidence: number | undefined): string {
  // Rounding can outrun the band: 0.696 reads "70%" but is still pending. A missing confidence
  // reads "0%".
  return `${Math.round(100 * (confidence ?? 0))}%`;
}

export interface KnowledgeFilters {
  text: string;
  category: string;
  status: string;
  sentiment: string;
}

export function filterKnowledges(
  entries: readonly KnowledgeEntry[],
  { text, category, status, sentiment }: KnowledgeFilters,
): KnowledgeEntry[] {
  const wanted = text.toLowerCase();
  // "all" switches a filter off. With any other choice, an entry that lacks the value is dropped.
  const passes = (choice: string, value: string | undefined) => choice === 'all' || choice === value;
  // An entry has to pass all three choices and contain the text in at least one of its fields; a
  // missing field simply does not match. The order of the entries is kept.
  return entries.filter(
    (entry) =>
      passes(category, entry.category) &&
      passes(status, entry.status) &&
      passes(sentiment, entry.sentiment) &&
      [entry.title, entry.insight, entry.category].some((field) => field?.toLowerCase().includes(wanted)),
  );
}

/** "pair_behaviour" as "Pair Behaviour". */
export function categoryLabel(category: string): string {
  // Underscores go first, since the pattern finds the start of a word by the space before it.
  // Other letters stay as they are: "API_use" becomes "API Use".
  return category.replaceAll('_', ' ').replace(/(^|\s)\S/g, (letter) => letter.toUpperCase());
}

/** Such as "Mar 7, 09:05 — scheduled". */
export function snapshotLabel(
  { timestamp, type }: CopilotSnapshot,
  timezone: string,
  format = 'MMM d, HH:mm',
): string {
  // Missing parts are dropped before joining, so the dash appears only between two that are there.
  return [formatDateIn(timezone, timestamp, format), type].filter((part) => !!part).join(' — ');
}
