/*
 * Orders the reasons for exits by name and picks the best and the worst pairs. The pairs must come
 * sorted from best to worst, since both functions only cut and filter.
 */
import type { PairPerformance, TradeInsights } from '../dashboard.record';

export function exitShares({ exitReasons }: TradeInsights) {
  return Object.entries(exitReasons)
    .map(([reason, share]) => ({ reason, ...share }))
    .sort((a, b) => (a.reason < b.reason ? -1 : 1));
}

export function bestPairs(pairs: readonly PairPerformance[]): PairPerformance[] {
  return pairs.slice(0, 10).filter(({ avgProfit }) => avgProfit > 0);
}

/** The worst first. */
export function worstPairs(pairs: readonly PairPerformance[]): PairPerformance[] {
  // `slice` has made a copy, so `reverse` leaves the caller's list alone.
  return pairs
    .slice(-15)
    .reverse()
    .filter(({ avgProfit }) => avgProfit < 0);
}
