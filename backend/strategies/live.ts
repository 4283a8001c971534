import type { ExchangeAccount } from '../../src/records/exchange.ts';
import { deepestFall } from '../../src/records/ratios.ts';
import type { StrategySummary } from '../../src/records/strategy.ts';
import { isSimulated, type Trade, type Trader } from '../../src/records/trader.ts';

/** What a strategy tells of a trader that uses it: enough to choose one and to start a run with it. */
export function embedded(trader: Trader, account: Partial<ExchangeAccount> = {}): Trader {
  const { _id, name, exchangeId, strategyId, running, which, updatedAt } = trader;
  const exchange = { name: account.name, which: account.which, avatar: account.avatar };
  const { stake_currency, stake_amount, max_open_trades, dry_run, dry_run_wallet } = trader;
  return {
    _id,
    name,
    exchangeId,
    strategyId,
    running,
    which,
    updatedAt,
    exchange,
    stake_currency,
    stake_amount,
    max_open_trades,
    dry_run,
    dry_run_wallet,
  } as Trader;
}

/**
 * How the strategy does in one of its traders; nothing before the first trade. Real money comes before simulated,
 * then whoever runs, then the newest: news of the others must not change whose figures these are.
 */
export function liveSummary(traders: readonly Trader[]): StrategySummary | undefined {
  const [trader] = traders
    .filter(({ performance }) => performance?.trade_count)
    .sort(
      (a, b) =>
        Number(isSimulated(a)) - Number(isSimulated(b)) ||
        Number(!!b.running) - Number(!!a.running) ||
        String(b.createdAt).localeCompare(String(a.createdAt)),
    );
  if (!trader) return undefined;
  const { profit_all_percent, trade_count, winning_trades, losing_trades } = trader.performance!;
  const closed = winning_trades + losing_trades;
  return {
    totalProfit: profit_all_percent,
    totalTrades: trade_count,
    winRate: closed ? (100 * winning_trades) / closed : 0,
    maxDrawdown: fallOf(trader),
    updatedAt: trader.updatedAt!,
    dry_run: isSimulated(trader),
  };
}

/** In percent of the highest balance before, as far back as the trader lists its trades. */
function fallOf(trader: Trader): number {
  const closed = [...((trader.trades?.closed ?? []) as Trade[])];
  const results = closed
    .sort((a, b) => a.close_timestamp! - b.close_timestamp!)
    .map(({ close_profit_abs = 0 }) => close_profit_abs);
  const listed = results.reduce((sum, result) => sum + result, 0);
  const { profit_closed = listed } = (trader.performance ?? {}) as { profit_closed?: number };
  const before = Number(trader.wallet?.['starting_capital'] ?? 0) + profit_closed - listed;
  return 100 * deepestFall(before, results).ratio;
}
