import { isDeepStrictEqual } from 'node:util';
import { wholeDays } from '../../src/records/calendar.ts';
import { stakeFor } from '../../src/records/exchange.ts';
import type { ResearchMetrics } from '../../src/records/research.ts';
import type { BacktestResults } from '../../src/records/run.ts';
import type { Strategy, StrategyValues } from '../../src/records/strategy.ts';
import { DAY } from '../../src/records/time.ts';
import type { Backend } from '../core/backend.ts';
import { upToDate, withCandles } from '../exchanges/exchanges.ts';
import { jobOf, lineOfTests, pairsToStore, readRequest, type Run } from '../runs/runs.ts';
import { computeAllApart, RunError } from '../world/engine/apart.ts';
import type { Job } from '../world/engine/job.ts';
import { TIMEFRAMES } from '../world/market.ts';
import type { StoredSession } from './session.ts';

const MOST_PAIRS = 12;
/** Candles that one round of trials may read: some seconds of work for a thread. */
const BUDGET = 3_000_000;

/** How a strategy would have done, or why that can't be told. */
interface Trial {
  report?: BacktestResults;
  reason?: string;
}

/** Tests strategies on the days, with the money and at the account that a session was asked for. */
export class Trials {
  private readonly backend: Backend;

  constructor(backend: Backend) {
    this.backend = backend;
  }

  /** How many strategies can be tried at once, and still soon. */
  most({ options }: StoredSession, interval: string): number {
    const candles = ((options.days * DAY) / TIMEFRAMES[interval]) * MOST_PAIRS;
    return Math.max(4, Math.min(40, Math.floor(BUDGET / candles)));
  }

  /** Exchanges give the candles that an account has not stored yet. */
  async fetchCandles(session: StoredSession, timeframes: readonly string[]): Promise<void> {
    const { exchange } = this.partsOf(session);
    const now = Date.now();
    const from = now - (session.options.days + 1) * DAY;
    const currency = stakeFor(exchange, session.options.stakeCurrency);
    const pairs = pairsToStore(this.backend, exchange, { currency, most: MOST_PAIRS });
    const stored = upToDate(exchange.downloaded ?? {}).pairs!;
    const isStored = (timeframe: string, pair: string) =>
      stored[timeframe]?.some(
        (range) =>
          range.key === pair && Date.parse(range.from) <= from && Date.parse(range.to) > now - DAY / 4,
      );
    const missing = timeframes.filter((timeframe) => pairs.some((pair) => !isStored(timeframe, pair)));
    if (!missing.length) return;
    const downloaded = withCandles(exchange.downloaded, { pairs, timeframes: missing, from, to: Infinity });
    await this.backend.records('exchanges').patch(exchange._id, { downloaded });
  }

  /** How each would have done; nobody but the researcher sees these runs. They wait in line as all others do. */
  async tryOut(session: StoredSession, strategies: readonly StrategyValues[]): Promise<Trial[]> {
    const parts = this.partsOf(session);
    const jobs = strategies.map((values) => {
      const strategy = { _id: '', name: '', ...values };
      try {
        return jobOf(this.requestFor(session, strategy) as Run, { ...parts, strategy });
      } catch (error) {
        // One that can't be tested on these days doesn't hold up the others.
        if (error instanceof RunError) return error;
        throw error;
      }
    });
    const possible = jobs.filter((job): job is Job => !(job instanceof RunError));
    const isWanted = () => this.backend.records('strategies/research').one(session._id) !== undefined;
    const line = lineOfTests(this.backend);
    const place = line.join(session.userId);
    try {
      while (isWanted() && !line.admits(place)) await this.backend.clock.wait(500);
      const answers = isWanted() ? await computeAllApart(possible, isWanted) : [];
      return jobs.map((job) => {
        const answer = job instanceof RunError ? { reason: job.message } : answers[possible.indexOf(job)];
        return answer && 'results' in answer
          ? { report: answer.results.at(-1) as BacktestResults }
          : { ...answer };
      });
    } finally {
      line.leave(place);
    }
  }

  /** A backtest as the user could have asked for it, in all lists of runs. */
  async begin(session: StoredSession, strategy: Strategy): Promise<string> {
    const { userId, _id: researchId } = session;
    const run = { ...this.requestFor(session, strategy), userId, researchId };
    return (await this.backend.records('strategies/backtest').create(run as Run))._id;
  }

  /** Whether a test now would be of other days, pairs or rules than that one. */
  isOutdated(session: StoredSession, strategy: Strategy, runId: string | undefined): boolean {
    const last = this.backend.records('strategies/backtest').one(runId);
    const next = this.requestFor(session, strategy) as Run;
    if (!last?.results || !isDeepStrictEqual(wholeDays(last), wholeDays(next))) return true;
    try {
      const { pairs } = jobOf(next, { ...this.partsOf(session), strategy });
      const { pairlist = [] } = last.results as BacktestResults;
      return !isDeepStrictEqual([last.tested, new Set(pairlist)], [next.tested, new Set(pairs)]);
    } catch (error) {
      if (error instanceof RunError) return true; // the test will tell the reason
      throw error;
    }
  }

  /** Looks after a run until it has ended; gives nothing if it was deleted. */
  async end(id: string, underWay: () => Promise<void>): Promise<Run | undefined> {
    const { clock } = this.backend;
    for (let looks = 1; ; looks++) {
      const run = this.backend.records('strategies/backtest').one(id);
      if (!run || run.stoppedAt) return run;
      await clock.wait(500);
      if (looks % 40 === 0) await underWay();
    }
  }

  private requestFor(session: StoredSession, strategy: Strategy): Partial<Run> {
    const { days, stakeCurrency, stakeAmount, dryRunWallet, maxOpenTrades } = session.options;
    const parts = this.partsOf(session);
    const currency = stakeFor(parts.exchange, stakeCurrency);
    const end = Date.now();
    const overrides = {
      interval: strategy.interval,
      stake_currency: currency,
      // Amounts in another currency would be wrong by far.
      ...(currency === stakeCurrency && { stake_amount: stakeAmount, dry_run_wallet: dryRunWallet }),
      max_open_trades: maxOpenTrades,
    };
    const asked = { start: end - days * DAY, end, overrides, options: { protections: false } };
    return readRequest('backtest', asked, { ...parts, strategy });
  }

  private partsOf({ userId, exchangeId, traderId }: StoredSession) {
    const exchange = this.backend.records('exchanges').one(exchangeId, userId);
    if (!exchange) throw new RunError('The exchange account of this research was deleted');
    return { exchange, trader: this.backend.records('traders').one(traderId, userId) };
  }
}

/** The figures of a report that lists show beside a strategy. */
export function metricsOf(report: BacktestResults): ResearchMetrics {
  const { total_trades: trades = 0, wins = 0 } = report;
  return {
    totalReturn: inPercent(report.profit_total),
    sharpeRatio: report.sharpe,
    maxDrawdown: inPercent(report.max_drawdown),
    ...(trades && { winRate: (100 * wins) / trades }),
    profitFactor: report.profit_factor,
    calmarRatio: report.calmar,
    tradeCount: trades,
    totalVolume: report.total_volume,
    holdingAvg: report.holding_avg,
    stakeCurrency: report.stake_currency,
    stakeAmount: report.stake_amount,
    startingBalance: report.starting_balance,
    finalBalance: report.final_balance,
    backtestDays: report.backtest_days,
    tradesPerDay: report.trades_per_day,
    wins,
    losses: report.losses,
    winningDays: report.winning_days,
    losingDays: report.losing_days,
    drawDays: report.draw_days,
    timeframe: report.timeframe,
  };
}

/** With small stakes, all that counts stands behind the second decimal. */
function inPercent(ratio: number | undefined): number | undefined {
  return ratio === undefined ? undefined : Number((100 * ratio).toFixed(6));
}
