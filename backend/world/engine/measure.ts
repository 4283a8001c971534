import type { BacktestResults } from '../../../src/records/run.ts';
import type { StrategyValues } from '../../../src/records/strategy.ts';
import { DAY } from '../../../src/records/time.ts';
import { compute } from './job.ts';
import { USUAL_FEE } from './stakes.ts';

/** How a strategy does with 1000 USDT on the days before a fixed one: what is measured so can be compared. */
export function measure(strategy: StrategyValues, pairs: string[], days: number): BacktestResults {
  const to = Date.UTC(2026, 11, 1);
  const [report] = compute({
    strategy,
    pairs,
    stakeCurrency: 'USDT',
    timeframe: strategy.interval,
    warmUp: strategy.startup_candle_count,
    from: to - days * DAY,
    to,
    wallet: 1000,
    stake: 950 / strategy.max_open_trades,
    maxOpenTrades: strategy.max_open_trades,
    fee: USUAL_FEE,
    stacking: false,
    protections: true,
  }) as Iterable<BacktestResults>;
  return report!;
}
