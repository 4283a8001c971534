import { deepestFall, resultsInTurn } from '../../src/records/ratios.ts';
import type { StrategySummary } from '../../src/records/strategy.ts';
import { round, type LedgerTrade } from './bots/ledger.ts';

/** What a bot trades with: simulated or real money of one currency, and what it began with. */
interface Game {
  dry_run: boolean;
  stake_currency: string;
  capital: number;
}

/** What a strategy has earned with a bot in one game. */
export type StrategyResult = StrategySummary & Game & { strategyId: string };

/**
 * Credits each strategy with the trades that it has made. What the bot began with in its former games is only known from
 * their own results.
 */
export function strategyResults(
  trades: readonly LedgerTrade[],
  present: Game,
  known: readonly StrategyResult[] = [],
): StrategyResult[] {
  const closed = trades
    .filter(({ is_open }) => !is_open)
    .sort((a, b) => a.close_timestamp! - b.close_timestamp!);
  const own = Map.groupBy(closed, (trade) =>
    [trade.strategyId, trade.dry_run, trade.stake_currency].join(' '),
  );
  return [...own.values()].flatMap((made) => {
    const { strategyId, dry_run, stake_currency } = made[0]!;
    const game = [present, ...known].find(
      (one) => one.dry_run === dry_run && one.stake_currency === stake_currency,
    );
    if (!game?.capital) return [];
    const { capital } = game;
    const profits = made.map(({ close_profit_abs }) => close_profit_abs);
    const results = resultsInTurn(
      made,
      ({ close_timestamp }) => close_timestamp,
      ({ close_profit_abs }) => close_profit_abs,
    );
    const percent = (part: number, whole: number) => round((100 * part) / whole, 2);
    return {
      strategyId,
      dry_run,
      stake_currency,
      capital,
      totalProfit: percent(
        profits.reduce((sum, profit) => sum + profit, 0),
        capital,
      ),
      totalTrades: made.length,
      winRate: percent(profits.filter((profit) => profit > 0).length, made.length),
      maxDrawdown: percent(deepestFall(capital, results).ratio, 1),
      updatedAt: made.at(-1)!.close_date!,
    };
  });
}
