import type { StrategySummary } from '../../src/records/strategy.ts';
import { round } from '../world/engine/report.ts';
import type { Game } from './bots/books.ts';
import { deepestFall, type Sums } from './bots/sums.ts';

/** With what the bot began. */
type Played = Game & { capital: number };

/** What a strategy has earned with a bot in one game. */
export type StrategyResult = StrategySummary & Played & { strategyId: string };

/** Credits each strategy with what its own trades have brought in a game. */
export function strategyResults({ strategies }: Sums, game: Played): StrategyResult[] {
  const { capital } = game;
  if (!capital) return [];
  const percent = (part: number, whole: number) => round((100 * part) / whole, 2);
  return Object.entries(strategies).map(([strategyId, own]) => ({
    strategyId,
    ...game,
    totalProfit: percent(own.profit, capital),
    totalTrades: own.count,
    winRate: percent(own.wins, own.count),
    maxDrawdown: percent(deepestFall(own, capital), 1),
    updatedAt: new Date(own.ended).toISOString(),
  }));
}
