import type { BacktestResults } from '../../src/records/run.ts';
import { NO_TEMPLATE } from '../../src/records/strategy.ts';
import type { Backend } from '../core/backend.ts';
import type { Run } from '../runs/runs.ts';
import type { StoredSession } from './session.ts';
import { metricsOf } from './trials.ts';

const PROMPT = 'Find swing trading strategies with low drawdown';
const MOST = 3;

/**
 * What a demo account has asked for before, with the strategies that came of it and their tests: as it stands before
 * the researcher compares them.
 */
export function pastSession(backend: Backend, userId: string): Partial<StoredSession> | undefined {
  const tests = testsOfResearched(backend, userId).slice(0, MOST);
  const [first] = tests;
  if (!first) return undefined;
  const { exchangeId, traderId, overrides, createdAt } = first;
  const timeframes = new Set(tests.map((test) => test.overrides.interval));
  return {
    userId,
    prompt: PROMPT,
    exchangeId,
    traderId,
    createdAt,
    options: {
      strategyCount: MOST,
      days: (first.results as BacktestResults).backtest_days!,
      maxRounds: 1,
      minReturnPct: 1,
      timeframe: [...timeframes].join(','),
      // With the same money, later tests can be compared.
      stakeCurrency: overrides.stake_currency,
      stakeAmount: overrides.stake_amount,
      dryRunWallet: overrides.dry_run_wallet,
      maxOpenTrades: overrides.max_open_trades,
    },
    strategies: tests.map(({ _id: backtestId, strategyId, results }) => {
      const { name } = backend.records('strategies').one(strategyId)!;
      const metrics = metricsOf(results as BacktestResults);
      return { strategyId, name, status: 'completed', progress: 100, backtestId, metrics };
    }),
  };
}

/** The newest test of each strategy that research has made. */
function testsOfResearched(backend: Backend, userId: string): Run[] {
  return backend
    .records('strategies')
    .where({ templateId: NO_TEMPLATE }, userId)
    .flatMap(({ _id: strategyId }) =>
      backend
        .records('strategies/backtest')
        .where({ strategyId, status: 'SUCCEEDED', $sort: { createdAt: -1 } })
        .slice(0, 1),
    );
}
