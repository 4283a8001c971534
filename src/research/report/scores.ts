import type { BacktestResults } from '../../records/run';
import { returnOf } from '../rating';

export interface Score {
  label: string;
  hint: string;
  /** From 0 to 100; half where it can't be formed. */
  value: number;
}

const AXES = [
  { label: 'Return', hint: 'Profit % normalised over a 50% range' },
  { label: 'Win Rate', hint: 'Percentage of trades that closed in profit' },
  { label: 'Risk Control', hint: 'Inverse of max drawdown — higher is safer' },
  { label: 'Consistency', hint: 'Profit factor (gross profit ÷ gross loss) normalised to 0–3' },
  { label: 'Efficiency', hint: 'Sharpe ratio normalised to 0–3' },
];

/** How a run did on five axes. */
export function scoresOf(results: BacktestResults = {}): Score[] {
  const { total_trades: trades, wins = 0, max_drawdown, max_drawdown_pct, profit_factor, sharpe } = results;
  const gained = returnOf(results);
  const fall = max_drawdown ?? (max_drawdown_pct === undefined ? undefined : max_drawdown_pct / 100);
  const values = [
    gained === undefined ? undefined : gained * 2,
    trades ? (100 * wins) / trades : undefined,
    fall === undefined ? undefined : 100 * (1 - fall),
    profit_factor === undefined ? undefined : (100 * profit_factor) / 3,
    sharpe === undefined ? undefined : (100 * sharpe) / 3,
  ];
  return AXES.map((axis, place) => ({
    ...axis,
    value: Math.round(Math.min(100, Math.max(0, values[place] ?? 50))),
  }));
}
