/*
 * Works out statistics from a list of closed trades: win rate, averages, streaks, and breakdowns
 * by exit reason, pair and stop loss. Every profit figure rests on the same per-trade percentage,
 * and one rule decides what a win is, so the parts agree with each other. The input is left
 * unsorted and unchanged, and an empty list gives zeros and empty collections, not NaN.
 */
import { addend, numberOf } from '../../core/figures';
import type { PairPerformance, StopLossEffectiveness, TradeInsights } from '../dashboard.record';
import { sum } from '../../records/ratios';
import type { Trade } from '../../records/trader';

const STOP_LOSSES = new Set(['stop_loss', 'stoploss', 'stop-loss']);

/** What the closed trades teach. */
export function calculateAdvancedInsights(trades: readonly Trade[]): TradeInsights {
  const results = trades.map(resultOf);
  const [wins, losses] = [results.filter(isWin), results.filter((result) => !isWin(result))];
  const [avgWinAmount, avgLossAmount] = [mean(wins), mean(losses)];
  // Durations of 0 are dropped like missing ones, so this list can be shorter than the trades and
  // its places don't match theirs.
  const durationsInSeconds = trades.flatMap(({ trade_duration_s }) => numberOf(trade_duration_s) || []);
  return {
    exitReasons: exitReasonsOf(trades),
    averageDuration: trades.length ? sum(durationsInSeconds) / trades.length : 0,
    totalClosedTrades: trades.length,
    durationsInSeconds,
    winRate: share(wins.length, trades.length),
    avgWinAmount,
    avgLossAmount,
    riskRewardRatio: avgLossAmount ? Math.abs(avgWinAmount / avgLossAmount) : 0,
    ...streaksOf(trades),
    pairPerformance: pairsOf(trades),
    stopLossEffectiveness: stopLossesOf(trades),
  };
}

/**
 * Shares are of all trades, also those without a reason, so they can add up to less than 100: two
 * of four trades with one reason give 50, whatever the others lack.
 */
function exitReasonsOf(trades: readonly Trade[]): TradeInsights['exitReasons'] {
  const counts = new Map<string, number>();
  for (const { exit_reason: reason } of trades) {
    if (reason) counts.set(reason, (counts.get(reason) ?? 0) + 1);
  }
  return Object.fromEntries(
    [...counts].map(([reason, count]) => [reason, { count, percentage: share(count, trades.length) }]),
  );
}

/** The longest runs of wins and of losses, in the order in which the trades ended. */
function streaksOf(
  trades: readonly Trade[],
): Pick<TradeInsights, 'consecutiveWinStreak' | 'consecutiveLossStreak'> {
  const longest = { consecutiveWinStreak: 0, consecutiveLossStreak: 0 };
  let [run, winning] = [0, false];
  // Sorts a copy, as the caller's list is read-only; trades without a closing time come first.
  for (const trade of trades.toSorted((a, b) => (a.close_timestamp ?? 0) - (b.close_timestamp ?? 0))) {
    const wins = isWin(resultOf(trade));
    // Wins and losses share one counter, which starts again at 1 when the kind changes. Win, win,
    // loss, win counts 1, 2, 1, 1 and leaves a longest win streak of 2 and a loss streak of 1. The
    // first trade gets 1 either way, since the run starts at 0.
    run = wins === winning ? run + 1 : 1;
    winning = wins;
    const kind = wins ? 'consecutiveWinStreak' : 'consecutiveLossStreak';
    longest[kind] = Math.max(longest[kind], run);
  }
  return longest;
}

function pairsOf(trades: readonly Trade[]): PairPerformance[] {
  const byPair = Map.groupBy(trades, ({ pair }) => pair || 'Unknown');
  return [...byPair]
    .map(([pair, own]) => {
      const results = own.map(resultOf);
      return {
        pair,
        trades: own.length,
        winRate: share(results.filter(isWin).length, own.length),
        avgProfit: mean(results),
        totalProfit: sum(results),
      };
    })
    .sort((a, b) => b.totalProfit - a.totalProfit);
}

function stopLossesOf(trades: readonly Trade[]): StopLossEffectiveness {
  // The whole reason must match, in lower case: 'trailing_stop_loss' counts among the others.
  const stopped = trades.filter(({ exit_reason }) => STOP_LOSSES.has(exit_reason ?? ''));
  const others = trades.filter(({ exit_reason }) => !STOP_LOSSES.has(exit_reason ?? ''));
  return {
    stopLossTrades: stopped.length,
    avgStopLossProfit: mean(stopped.map(resultOf)),
    otherExitAvgProfit: mean(others.map(resultOf)),
  };
}

function resultOf({ close_profit_pct }: Trade): number {
  return addend(close_profit_pct);
}

/** A trade that came to nothing counts with the losing ones. */
function isWin(result: number): boolean {
  return result > 0;
}

function mean(values: readonly number[]): number {
  return values.length ? sum(values) / values.length : 0;
}

/**
 * In percent: 1 of 4 gives 25. A whole of 0 gives 0, where dividing would give NaN.
 */
function share(part: number, whole: number): number {
  return whole ? (100 * part) / whole : 0;
}
