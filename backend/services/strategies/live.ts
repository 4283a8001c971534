import type { ExchangeAccount } from '../../../src/exchanges/exchange.record.ts';
import type { StrategySummary } from '../../../src/strategies/strategy.record.ts';
import type { DailyProfit, Trader } from '../../../src/traders/trader.record.ts';

/** What a strategy tells of a trader that uses it: enough to choose one and to start a run with it. */
export function embedded(trader: Trader, account: Partial<ExchangeAccount> = {}): Trader {
  const { _id, name, exchangeId, strategyId, running, which, updatedAt } = trader;
  const exchange = { name: account.name, which: account.which, avatar: account.avatar };
  const { stake_currency, stake_amount, max_open_trades, dry_run, dry_run_wallet } = trader;
  return {
    ...{ _id, name, exchangeId, strategyId, running, which, updatedAt, exchange },
    ...{ stake_currency, stake_amount, max_open_trades, dry_run, dry_run_wallet },
  } as Trader;
}

/** How the strategy does in the trader that was heard of last; nothing before the first trade. */
export function liveSummary(traders: readonly Trader[]): StrategySummary | undefined {
  const [trader] = traders
    .filter(({ performance }) => performance?.trade_count)
    .sort((a, b) => String(b.updatedAt).localeCompare(String(a.updatedAt)));
  if (!trader) return undefined;
  const { profit_all_percent, trade_count, winning_trades, losing_trades } = trader.performance!;
  const closed = winning_trades + losing_trades;
  return {
    totalProfit: profit_all_percent,
    totalTrades: trade_count,
    winRate: closed ? (100 * winning_trades) / closed : 0,
    maxDrawdown: deepestFall(trader.daily?.data ?? []),
    updatedAt: trader.updatedAt!,
  };
}

/** In percent, from the highest balance of the days that are known. */
function deepestFall(days: readonly DailyProfit[]): number {
  let [profit, top, deepest] = [0, 0, 0];
  for (const { rel_profit } of [...days].sort((a, b) => a.date.localeCompare(b.date))) {
    profit += rel_profit;
    top = Math.max(top, profit);
    deepest = Math.max(deepest, top - profit);
  }
  return 100 * deepest;
}
