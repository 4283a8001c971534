import type { ExchangeAccount } from '../../src/records/exchange.ts';
import type { StrategySummary } from '../../src/records/strategy.ts';
import type { Trader } from '../../src/records/trader.ts';
import type { Records } from '../core/records.ts';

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
 * What the strategy has earned in one of its user's traders, also when that follows another one by now; nothing before
 * the first trade has ended. Real money comes before simulated, then whoever runs, then the newest: news of the others
 * must not change whose figures these are.
 */
export function liveSummary(
  strategyId: string,
  traders: readonly Records['traders'][],
): StrategySummary | undefined {
  const [best] = traders
    .flatMap((trader) => (trader.results ?? []).map((result) => ({ trader, result })))
    .filter(({ result }) => result.strategyId === strategyId)
    .sort(
      (a, b) =>
        Number(a.result.dry_run) - Number(b.result.dry_run) ||
        Number(!!b.trader.running) - Number(!!a.trader.running) ||
        String(b.trader.createdAt).localeCompare(String(a.trader.createdAt)) ||
        b.result.updatedAt.localeCompare(a.result.updatedAt),
    );
  if (!best) return undefined;
  const { totalProfit, totalTrades, winRate, maxDrawdown, updatedAt, dry_run } = best.result;
  return { totalProfit, totalTrades, winRate, maxDrawdown, updatedAt, dry_run };
}
