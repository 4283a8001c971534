/*
 * Turns a backtest into five labelled scores: readReport extracts the figures, scoresFor rates
 * them, and the ratings are joined to their labels by position.
 */
import type { BacktestResults } from '../../records/run';
import { readReport } from '../../runs';
import { scoresFor } from '../rating';

export interface Score {
  label: string;
  hint: string;
  /** From 0 to 100; half where it can't be formed. */
  value: number;
}

/**
 * The order must match that of the scores from scoresFor, as nothing but the position links them.
 */
const AXES = [
  { label: 'Return', hint: 'Profit % normalised over a 50% range' },
  { label: 'Win Rate', hint: 'Percentage of trades that closed in profit' },
  { label: 'Risk Control', hint: 'Inverse of max drawdown — higher is safer' },
  { label: 'Consistency', hint: 'Profit factor (gross profit ÷ gross loss) normalised to 0–3' },
  { label: 'Efficiency', hint: 'Sharpe ratio normalised to 0–3' },
];

/** How a run did on five axes. */
export function scoresOf(results?: BacktestResults): Score[] {
  const { wins = 0, tradeCount, ...figures } = readReport(results);
  // In percent: 3 wins in 4 trades make 75. Without trades it stays undefined instead of dividing
  // by zero.
  const winRate = tradeCount ? (100 * wins) / tradeCount : undefined;
  const scores = scoresFor({ ...figures, winRate });
  // Only a missing score becomes 50; a score of 0 stays 0.
  return AXES.map((axis, place) => ({ ...axis, value: scores[place] ?? 50 }));
}
