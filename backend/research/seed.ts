import type { BacktestResults } from '../../src/records/run.ts';
import type { Backend } from '../core/backend.ts';
import { newId } from '../core/ids.ts';
import type { Run } from '../runs/runs.ts';
import type { StoredSession } from './research.ts';
import { metricsOf } from './trials.ts';
import { standingOf } from './words.ts';

const PROMPT = 'Find swing trading strategies with low drawdown';
const MOST = 3;

/** What a demo account has researched before, told from the tests that its strategies have had. */
export function pastSession(backend: Backend, userId: string): StoredSession | undefined {
  const tests = comparableTests(backend, userId).slice(0, MOST);
  const [first] = tests;
  if (!first) return undefined;
  const strategies = tests.flatMap(({ _id: backtestId, strategyId, results }) => {
    const strategy = backend.records('strategies').one(strategyId);
    if (!strategy) return [];
    const { name, templateId, interval: timeframe, indicators } = strategy;
    const { description } = backend.records('strategies/templates').one(templateId) ?? {};
    const shown = { strategyId, name, description, timeframe, indicators: indicators.map((one) => one.name) };
    const metrics = metricsOf(results as BacktestResults);
    return [{ ...shown, status: 'completed' as const, progress: 100, backtestId, metrics }];
  });
  const { exchangeId, traderId, overrides } = first;
  const options = {
    strategyCount: MOST,
    days: daysOf(first),
    maxRounds: 1,
    minReturnPct: 1,
    timeframe: [...new Set(strategies.map(({ timeframe }) => timeframe))].join(','),
    // With the same money, later tests can be compared.
    stakeCurrency: overrides.stake_currency,
    stakeAmount: overrides.stake_amount,
    dryRunWallet: overrides.dry_run_wallet,
    maxOpenTrades: overrides.max_open_trades,
  };
  const createdAt = first.createdAt;
  return {
    _id: newId(Date.parse(createdAt)),
    userId,
    prompt: PROMPT,
    exchangeId,
    traderId,
    options,
    status: 'completed',
    strategies,
    ...standingOf({ strategies }),
    talk: newId(),
    round: 1,
    answers: [],
    createdAt,
    updatedAt: createdAt,
  };
}

/** The newest tests of strategies that no trader uses, as far as they had the same days and money. */
function comparableTests(backend: Backend, userId: string): Run[] {
  const inUse = new Set([...backend.records('traders').all(userId)].map(({ strategyId }) => strategyId));
  const newest = new Map(
    backend
      .records('strategies/backtest')
      .where({ status: 'SUCCEEDED', $sort: { createdAt: 1 } }, userId)
      .filter(({ strategyId }) => !inUse.has(strategyId))
      .map((run) => [run.strategyId, run]),
  );
  const alike = Map.groupBy(newest.values(), (run) => `${daysOf(run)} ${run.overrides.max_open_trades}`);
  return [...alike.values()].sort((a, b) => b.length - a.length).at(0) ?? [];
}

function daysOf({ results }: Run): number {
  return (results as BacktestResults).backtest_days!;
}
