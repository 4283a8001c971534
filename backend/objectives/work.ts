/*
 * Answers a task of an objective with a short text made from the user's records, or from market
 * figures, as they stand at the time of the call. doWork lets workOf find the kind of work and
 * hands the task to the entry of WORKS for that kind, which gives back a state and a text. The
 * functions only read, so applying the outcome to the task is left to the caller.
 */
import type { ObjectiveTask, TaskState } from '../../src/records/objective.ts';
import type { Backend } from '../core/backend.ts';
import { listed, signed } from '../core/words.ts';
import { gain, movers, stress } from '../world/mood.ts';

/** What agents can do: they read and report. */
export type Work = 'results' | 'strategies' | 'risk' | 'market' | 'decision';

interface Outcome {
  state: TaskState;
  text: string;
}

const done = (text: string): Outcome => ({ state: 'completed', text });
const failed = (text: string): Outcome => ({ state: 'failed', text });
const MOST_ROWS = 5;
/**
 * Ends the failures that a user can mend by adding a record, since the work reads the records
 * afresh when it is done again.
 */
const AGAIN = 'Then move this task back to "Created", and I will look again.';

/** Which agent does what, by what it says of itself. */
export const SPECIALISTS: Record<Work, RegExp> = {
  results: /manager/i,
  strategies: /strateg/i,
  risk: /risk/i,
  market: /market/i,
  decision: /manager/i,
};

/** The kind of work that a task of the user's own is about, if agents can do it. */
export function workOf({ context, title }: ObjectiveTask): Work | undefined {
  // The order counts, because the first pattern that fits wins: "Compare the risk of each
  // strategy" fits two of them and becomes risk.
  const kinds = Object.entries({
    risk: /\b(risk|stop.?loss|drawdown)/i,
    strategies: /\bstrateg/i,
    results: /\b(trader|bot|result|profit|performance)/i,
    market: /\b(market|price|bitcoin|btc|trend)/i,
  });
  // A kind named in the context goes before the title. No pattern above leads to "decision", so
  // that kind can only come this way.
  const given = context?.['work'] as Work | undefined;
  return given ?? (kinds.find(([, words]) => words.test(title))?.[0] as Work | undefined);
}

/** Does the work on the user's records as they are now. */
export function doWork(backend: Backend, userId: string, task: ObjectiveTask): Outcome {
  const work = workOf(task);
  if (!work) {
    const text =
      'I can read your traders, strategies, risks and the market. This task needs you: please have a look.';
    return { state: 'in_review', text };
  }
  return WORKS[work](backend, userId, task);
}

const WORKS: Record<Work, (backend: Backend, userId: string, task: ObjectiveTask) => Outcome> = {
  results(backend, userId) {
    const traders = [...backend.records('traders').all(userId)];
    if (!traders.length)
      return failed(`You have no trader yet whose results I could read. Add one first. ${AGAIN}`);
    // Traders without a closed trade drop out before sorting, so no profit is read that has
    // nothing behind it. Profits of 3, -1 and 7 come out as 7, 3, -1.
    const rows = traders
      .flatMap(({ name, dry_run, performance }) =>
        performance?.closed_trade_count
          ? [{ name, dry: dry_run, profit: performance.profit_closed_percent }]
          : [],
      )
      .sort((a, b) => b.profit - a.profit)
      .map(({ name, dry, profit }) => `${name}: ${signed(profit)}${dry ? ' (simulated money)' : ''}`);
    if (!rows.length) return done('Your traders have not closed a trade yet, so there is nothing to judge.');
    return done(`Profit of closed trades:\n${points(rows)}`);
  },

  strategies(backend, userId) {
    const strategies = [...backend.records('strategies').all(userId)];
    if (!strategies.length)
      return failed(`You have no strategy yet that I could compare. Make one from a template. ${AGAIN}`);
    // A strategy without a backtest counts as -Infinity and lands below even the worst loss. A
    // tested profit of 0 still shows as a result, because only undefined reads as not tested.
    const rows = strategies
      .map(({ name, last }) => ({ name, profit: last?.backtest?.totalProfit }))
      .sort((a, b) => (b.profit ?? -Infinity) - (a.profit ?? -Infinity))
      .map(({ name, profit }) => `${name}: ${profit === undefined ? 'not tested yet' : signed(profit)}`);
    return done(`Results of the last backtests:\n${points(rows)}`);
  },

  risk(backend, userId) {
    const running = [...backend.records('traders').all(userId)].filter((trader) => trader.running);
    if (!running.length) return done('None of your traders is running, so nothing is at risk at the moment.');
    // Stops are negative fractions, and a missing one counts as -1, the loss of the whole stake.
    // So -0.08, none and -0.2 are listed as none, -0.2, -0.08.
    const rows = running
      .map(({ name, strategyId }) => ({
        name,
        stop: backend.records('strategies').one(strategyId)?.stoploss,
      }))
      .sort((a, b) => (a.stop ?? -1) - (b.stop ?? -1))
      .map(
        ({ name, stop }) => `${name}: ${stop ? `closes a trade at ${signed(100 * stop)}` : 'no stop loss'}`,
      );
    return done(`What a single trade may lose, the most first:\n${points(rows)}`);
  },

  market() {
    // One moment serves for every figure, so that the index, the gains and the strongest coin fit
    // together. The text relies on movers giving at least one coin.
    const time = Date.now();
    const { score, band } = stress(time);
    const [strongest] = movers(time);
    const coins = ['BTC', 'ETH'].map((coin) => `${coin}: ${signed(100 * gain(coin, time, 1))} in a day`);
    return done(
      `The stress index stands at ${score} of 100 (${band}).\n${points(coins)}\nThe strongest of the large coins is ${strongest!.coin} with ${signed(100 * strongest!.gained)}.`,
    );
  },

  decision(backend, userId, { dependencies = [] }) {
    // Looks up each earlier task among those of this user, and passes over the ones that are gone
    // or have no summary in words.
    const found = dependencies.flatMap((id) => {
      const before = backend.records('tasks').one(id, userId);
      const summary = before?.output?.['summary'];
      return before && typeof summary === 'string' ? [`${before.title}\n${summary}`] : [];
    });
    const text = ['This is what we have found:', ...found, 'What do you want to do about it?'].join('\n\n');
    // The choice is the user's, so the task waits in review instead of being completed.
    return { state: 'in_review', text };
  },
};

function points(rows: readonly string[]): string {
  return listed(rows, { most: MOST_ROWS });
}
