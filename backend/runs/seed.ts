import type { ExchangeAccount } from '../../src/records/exchange.ts';
import type { HyperoptResults } from '../../src/records/run.ts';
import type { Strategy } from '../../src/records/strategy.ts';
import { DAY, HOUR } from '../../src/records/time.ts';
import type { Trader } from '../../src/records/trader.ts';
import type { Stored } from '../core/collection.ts';
import { newId } from '../core/ids.ts';
import { computeAllApart, RunError, type Answer } from '../world/engine/apart.ts';
import type { Job } from '../world/engine/job.ts';
import { TIMEFRAMES } from '../world/market.ts';
import { jobOf, readRequest, type Kind, type Run, type RunParts } from './requests.ts';

/** Half a year, as for the templates: over a month, a dozen lucky trades make any ratio look brilliant. */
const USUAL_DAYS = 180;

interface Plan {
  kind: Kind;
  parts: RunParts & { strategy: Stored };
  /** Days since the end of the tested range. */
  age: number;
  /** Hours from then to the request. */
  after: number;
  /** Whether only one trade may be open at a time. */
  single?: boolean;
  /** Whether its owner ended the search early. */
  stopped?: boolean;
}

/**
 * The runs that a demo account has behind it, oldest first. They are computed when the account is first
 * used, so that their reports fit the market and the strategies as they are, whenever that is.
 */
export async function pastRuns(
  strategies: (Strategy & Stored)[],
  exchanges: (ExchangeAccount & Stored)[],
  traders: (Trader & Stored)[],
  days = USUAL_DAYS,
): Promise<Record<Kind, Run[]>> {
  const plans = plansFor(strategies, exchanges, traders);
  const asked = plans.map((plan) => ({ plan, run: requestOf(plan, days) }));

  const jobs = asked.map(({ plan, run }) => {
    try {
      return jobOf(run, plan.parts);
    } catch (error) {
      if (error instanceof RunError) return error;
      throw error;
    }
  });
  const possible = jobs.filter((job): job is Job => !(job instanceof RunError));
  if (!possible.length) return { backtest: [], hyperopt: [] };
  // With the longest lead that any strategy needs, runs over the same range share their candles.
  const warmUp = Math.max(...possible.map((job) => job.warmUp));
  const answers = await computeAllApart(possible.map((job) => ({ ...job, warmUp })));
  const runs = asked.map(({ plan, run }, index): Run => {
    const job = jobs[index];
    const answer = job instanceof RunError ? { reason: job.message } : answers[possible.indexOf(job)];
    return finished(plan, run, answer);
  });
  const of = (kind: Kind) =>
    runs
      .filter((_, index) => plans[index].kind === kind)
      .sort((a, b) => a.createdAt.localeCompare(b.createdAt));
  return { backtest: of('backtest'), hyperopt: of('hyperopt') };
}

/** Which of the strategies with longer candles were searched, and whose search was ended early. */
const SEARCHED = [0, 2, 4, 6];
const STOPPED = 4;

/** Every tested strategy has a recent backtest; some have earlier ones to compare with, or a search. */
function plansFor(
  strategies: (Strategy & Stored)[],
  exchanges: (ExchangeAccount & Stored)[],
  traders: (Trader & Stored)[],
): Plan[] {
  const size = ({ downloaded }: ExchangeAccount) => Object.keys(downloaded?.pairs ?? {}).length;
  const [exchange, ...others] = exchanges.sort((a, b) => size(b) - size(a));
  const tested = strategies.filter(({ last }) => last?.backtest);
  if (!exchange || !tested.length) return [];
  const empty = others.find((account) => !size(account));
  // The first visitor waits for all these runs, and a search over so many short candles takes longest.
  const searched = tested.filter(({ interval }) => TIMEFRAMES[interval] >= HOUR / 2);
  return tested.flatMap((strategy, index): Plan[] => {
    const trader = traders.find(({ strategyId }) => strategyId === strategy._id) ?? traders[0];
    const parts = { strategy, exchange, trader };
    const recent: Plan = { kind: 'backtest', parts, age: 2, after: 4 + ((index * 7) % 40) };
    return [
      recent,
      ...(index % 2 || index > 12 ? [] : [{ ...recent, after: recent.after - 2, single: true }]),
      ...(index % 4 || index > 12 ? [] : [{ ...recent, age: 32 }]),
      ...(SEARCHED.includes(searched.indexOf(strategy))
        ? [{ ...recent, kind: 'hyperopt' as const, stopped: searched.indexOf(strategy) === STOPPED }]
        : []),
      ...(index === 1 && empty ? [{ ...recent, age: 9, parts: { ...parts, exchange: empty } }] : []),
    ];
  });
}

function requestOf({ kind, parts, age, after, single }: Plan, days: number): Run {
  const { strategy } = parts;
  const end = Math.floor(Date.now() / DAY) * DAY - age * DAY;
  const createdAt = new Date(end + after * HOUR).toISOString();
  // Daily candles are few.
  const tested = TIMEFRAMES[strategy.interval] < DAY ? days : (days * 5) / 3;
  const data = {
    start: end - tested * DAY,
    end: end - 1, // the last moment of its last day
    overrides: {
      max_open_trades: single ? 1 : strategy.max_open_trades > 0 ? strategy.max_open_trades : 5,
      interval: strategy.interval,
      dry_run_wallet: 1000,
      stake_currency: 'USDT',
      stake_amount: 100,
    },
    options: { protections: true, eps: false },
    epochs: 8,
  };
  const _id = newId(Date.parse(createdAt));
  return { ...readRequest(kind, data, parts), _id, userId: strategy.userId, createdAt } as Run;
}

function finished({ kind, stopped }: Plan, run: Run, answer: Answer): Run {
  const begun = Date.parse(run.createdAt) + 7000;
  const took = kind === 'backtest' ? 9 : stopped ? 18 : 50;
  const reached = 'reason' in answer ? 0 : stopped ? 36 : 100;
  const end = new Date(begun + took * 1000).toISOString();
  const times = {
    attempts: 1,
    startedAt: new Date(begun).toISOString(),
    stoppedAt: end,
    took,
    updatedAt: end,
  };
  const ended = { ...run, ...times, progress: reached };
  if ('reason' in answer) return { ...ended, status: 'FAILED', results: { error: answer.reason } };
  if (!stopped) return { ...ended, status: 'SUCCEEDED', results: answer.results.at(-1) };
  const epoch = ((run as { epochs?: number }).epochs! * reached) / 100;
  const results = (answer.results as HyperoptResults[]).findLast((one) => one.current_epoch! <= epoch);
  return { ...ended, status: 'FAILED', results: { ...results, error: 'Stopped on request' } };
}
