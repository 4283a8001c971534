/*
 * Answers whether a backtest could run with the stored candles, and on request fills the gaps.
 * Both service methods rest on check, which resolves the records, works out the pairs that the run
 * would trade and measures how much of the time range each one covers. It returns the status for
 * the user together with the pairs and interval to download. find passes on the status alone;
 * create downloads what is missing, then checks again, so that its answer describes the account as
 * it is afterwards.
 */
import { wholeDays } from '../../src/records/calendar.ts';
import type { Backend } from '../core/backend.ts';
import type { Account, Data, GuardedParams } from '../core/rights.ts';
import { withCandles } from '../exchanges/exchanges.ts';
import { RunError } from '../world/engine/apart.ts';
import { hasRules, NO_BUY_RULES } from '../world/engine/rules.ts';
import {
  candlesWithin,
  lengthOf,
  overlap,
  pairsToStore,
  rangesFor,
  refuseAmount,
  sourceFor,
  withMissing,
  type TimeRange,
} from './candles.ts';
import type { RunParts } from './requests.ts';

interface Issue {
  severity: 'error' | 'warning';
  type: string;
  message: string;
  pair?: string;
}

interface Status {
  ready: boolean;
  issues: Issue[];
  dataStatus?: { pairs: { pair: string; hasData: boolean; candleCount: number }[] };
  message: string;
}

/** What a check has found, and what a download would have to bring. */
interface Findings {
  status: Status;
  /**
   * No pairs here means that there is nothing to download, as after a refusal.
   */
  missing: { pairs: string[]; timeframe: string } & TimeRange;
}

const PATH = 'strategies/backtest/preflight';
/** The newest candles may be some hours old without anybody minding. */
const ENOUGH = 0.95;
const DEFAULT_PAIRS = 12;
/**
 * Waiting time for each pair, counted for at most six: 3 pairs take 2700, 6 or more take 5400.
 */
const DOWNLOAD = 900;

/** Tells whether a backtest has all it needs, and downloads the candles that it lacks. */
export function preflight(backend: Backend, partsOf: (ids: Data, owner: string) => Partial<RunParts>): void {
  function check(request: Data, caller: Account): Findings {
    const { strategy, exchange, trader } = partsOf(request, caller._id);
    const [start, end] = [String(request['start']), String(request['end'])];
    const range = wholeDays({ start, end });
    // Coverage is measured up to now, or a range that ends today would seem incomplete for its
    // remaining hours.
    const wish = { ...range, to: Math.min(range.to, Date.now()) };
    // A refusal stops the check at its first obstacle. Its empty list of pairs keeps create from
    // downloading anything.
    const refuse = (type: string, message: string): Findings => ({
      status: { ready: false, issues: [{ severity: 'error', type, message }], message },
      missing: { ...wish, pairs: [], timeframe: '' },
    });
    if (!strategy) return refuse('strategy', 'Please choose one of your strategies');
    if (!exchange) return refuse('exchange', 'Please choose a trader with an exchange account');
    // Negated as a whole because an unreadable date parses to NaN, for which each comparison is
    // false; such a range is refused too.
    if (!(Date.parse(start) <= Date.parse(end) && wish.from < wish.to))
      return refuse('time_range', 'The time range needs a start that lies before its end, and in the past');
    if (!hasRules(strategy.buywhen)) return refuse('rules', NO_BUY_RULES);

    const { interval: timeframe } = strategy;
    const currency = trader?.stake_currency ?? 'USDT';
    const run = { ...wish, timeframe, currency, trader };
    const ranges = rangesFor(exchange, run);
    // With usable candles, the pairs are those that the run would trade once the listed but
    // missing ones were added; withMissing returns an account for this and saves nothing. Without
    // any, a default choice is made.
    const wanted = ranges.size
      ? [...rangesFor(withMissing(exchange, run), run).keys()]
      : pairsToStore(backend, exchange, { currency, most: DEFAULT_PAIRS });
    try {
      refuseAmount(wish, timeframe, wanted.length);
    } catch (error) {
      // Just a RunError has words meant for the user; whatever else goes wrong is passed on.
      if (error instanceof RunError) return refuse('amount', error.message);
      throw error;
    }
    const pairs = wanted.map((pair) => {
      // A wanted pair without stored candles gets an empty list, and the zeros below keep its
      // maximum from becoming -Infinity.
      const stored = (ranges.get(pair) ?? []).map((range) => overlap(range, wish));
      // The longest single stretch counts, not the sum: two ranges that cover 50 and 40 of 100
      // days make 50, since a run takes one range for each pair.
      const covered = Math.max(0, ...stored.map(lengthOf));
      const candleCount = Math.max(0, ...stored.map((range) => candlesWithin(range, timeframe)));
      return { pair, covered, candleCount };
    });
    // Of 100 days, 95 in one stretch are enough and 94 are not.
    const incomplete = pairs.filter(({ covered }) => covered < ENOUGH * (wish.to - wish.from));
    const issues = incomplete.map(({ pair, candleCount }): Issue => {
      // A stretch too short for one whole candle counts as none at all, which is an error and not
      // a warning.
      if (!candleCount) {
        const message = `No ${timeframe} candles of ${pair} are stored for this time range`;
        return { severity: 'error', type: 'missing_data', message, pair };
      }
      const message = `The ${timeframe} candles of ${pair} don't cover the whole time range`;
      return { severity: 'warning', type: 'incomplete_data', message, pair };
    });
    return {
      status: {
        ready: !issues.length,
        issues,
        dataStatus: {
          pairs: pairs.map(({ pair, candleCount }) => ({ pair, hasData: candleCount > 0, candleCount })),
        },
        message: issues.length
          ? `${issues.length} of ${pairs.length} pairs lack candles`
          : `All ${pairs.length} pairs have their candles`,
      },
      // In the candles that there are: longer ones of some pairs would keep a run from all others.
      missing: {
        ...range,
        timeframe: sourceFor(exchange, run) || timeframe,
        pairs: incomplete.map(({ pair }) => pair),
      },
    };
  }

  const service = {
    find: async ({ query, account }: GuardedParams) => check(query ?? {}, account!).status,
    async create(request: Data, { account }: GuardedParams) {
      const { status: before, missing } = check(request, account!);
      // What remains in range is from and to, with the end as requested and not cut off at the
      // present.
      const { pairs, timeframe, ...range } = missing;
      if (pairs.length) {
        await backend.clock.wait(DOWNLOAD * Math.min(pairs.length, 6));
        const { exchange } = partsOf(request, account!._id); // as it is by now, if it is still there
        const wish = { pairs, timeframes: [timeframe], ...range };
        const downloaded = exchange && withCandles(exchange.downloaded, wish);
        if (exchange) await backend.records('exchanges').patch(exchange._id, { downloaded });
      }
      const { status } = check(request, account!);
      // Compares numbers of issues, not the issues themselves: 5 before and 2 after make 3 fixed.
      const fixedIssues = before.issues.length - status.issues.length;
      return { ...status, fixedIssues, remainingIssues: status.issues.length };
    },
  };
  backend.app.use(PATH, service as never, { methods: ['find', 'create'] });
}
