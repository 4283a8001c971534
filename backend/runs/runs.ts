/*
 * Takes requests for backtests and hyperopts, has them computed in the background and keeps
 * strategies, messages and lists in step with the outcome. A create call is checked by request(),
 * stored, supplied with missing candles and handed to a RunLife, which is given jobFor to get the
 * job and ended to deal with the end. Both kinds go through offer() and differ in their line, in
 * the form of a single record and in whether strategies show them. The functions inside runs()
 * share the two services and a map of the demo accounts whose past is computed or being computed.
 * What clients get is shaped in hooks, so the records keep the full results.
 */
import errors from '@feathersjs/errors';
import { pairText, type ExchangeAccount } from '../../src/records/exchange.ts';
import { isUnderWay, type BacktestResults } from '../../src/records/run.ts';
import type { Strategy, StrategySummary } from '../../src/records/strategy.ts';
import { DAY } from '../../src/records/time.ts';
import type { Backend, Context, KeptService } from '../core/backend.ts';
import { refuse } from '../core/reading.ts';
import type { Account, Data, GuardedParams } from '../core/rights.ts';
import { counted, signed } from '../core/words.ts';
import { sendMessage, type NewMessage } from '../messages/messages.ts';
import { strategyAction } from '../strategies/strategies.ts';
import { RunError } from '../world/engine/apart.ts';
import { withMissing } from './candles.ts';
import { firstCandles } from './first-candles.ts';
import { endOf, RunLife } from './life.ts';
import { Line, lineOfTests } from './line.ts';
import { preflight } from './preflight.ts';
import { asTested, jobOf, readRequest, wishOf, type Kind, type Run, type RunParts } from './requests.ts';
import { pastRuns } from './seed.ts';

export { pairsToStore } from './candles.ts';
export { lineOfTests } from './line.ts';
export { jobOf, readRequest, stakeCurrencyOf, type Run } from './requests.ts';

declare module '../core/records.ts' {
  interface Records {
    'strategies/backtest': Run;
    'strategies/hyperopt': Run;
  }
}

/** Of one account and kind; all of them are computed one day, whether anybody still waits for them or not. */
const MOST_UNDER_WAY = 50;

/** Backtests and hyperopts: who may ask for them, and what their records tell. */
export function runs(backend: Backend): void {
  // Holds the promise and not a mere flag, so calls that come during the computation wait for the
  // same one. Entries stay as long as the server runs.
  const pasts = new Map<string, Promise<void>>();

  // Takes the ids of a request as well as those of a stored run. The owner goes into each lookup,
  // so an id of somebody else's record finds nothing; callers have to deal with missing parts.
  function partsOf(ids: Data | Run, owner: string): Partial<RunParts> {
    const { strategyId, exchangeId, traderId } = ids as Partial<Run>;
    return {
      strategy: backend.records('strategies').one(strategyId, owner),
      exchange: backend.records('exchanges').one(exchangeId, owner),
      trader: backend.records('traders').one(traderId, owner),
    };
  }

  // Each refusal throws, so nothing is recorded for a request that fails here, and the lines below
  // a check can rely on it.
  function request(kind: Kind, userId: string, data: Data): Partial<Run> {
    const { strategy, exchange, trader } = partsOf(data, userId);
    if (!strategy) {
      const reason = data['strategyId'] ? 'This strategy has been deleted.' : 'A run needs a strategy.';
      refuse(`${reason} Please choose one of your strategies`);
    }
    if (!exchange) refuse('Please choose one of your exchange accounts');
    // A trader is optional: an empty id passes, but an id that finds none is refused rather than
    // silently ignored.
    if (data['traderId'] && !trader) refuse('Please choose one of your traders');
    // Counted per account and kind: with 49 under way one more is taken, with 50 it is refused,
    // however many runs of the other kind there are.
    if ([...services[kind].all(userId)].filter(isUnderWay).length >= MOST_UNDER_WAY)
      throw new errors.TooManyRequests(
        `${MOST_UNDER_WAY} of your runs are still under way. Please wait until one has ended, or stop one.`,
      );
    backend.quotas.refuseNew(userId);
    return readRequest(kind, data, { strategy, exchange, trader });
  }

  // The parts are looked up anew, since they may have been deleted while the run waited. Nobody's
  // call is open by then, so the reason is thrown as a RunError for the run and not as a refusal.
  function jobFor(run: Run) {
    if (!backend.quotas.hasRoom(run.userId)) throw new RunError(backend.quotas.reason(run.userId)); // for a report
    const { strategy, exchange, trader } = partsOf(run, run.userId);
    if (!strategy) throw new RunError('The strategy was deleted before the run began');
    if (!exchange) throw new RunError('The exchange account was deleted before the run began');
    return jobOf(run, { strategy, exchange, trader });
  }

  /** Exchanges give the candles that are missing. */
  async function fetchMissing(run: Run): Promise<void> {
    const { strategy, exchange, trader } = partsOf(run, run.userId);
    // Nothing is reported here; jobFor looks for the same parts later and gives the reason.
    if (!strategy || !exchange) return;
    const { downloaded } = withMissing(exchange, wishOf(run, { strategy, trader }));
    // Compares identity, not content: when the same object comes back there is nothing to add, and
    // the account is spared a patch.
    if (downloaded !== exchange.downloaded)
      await backend.records('exchanges').patch(exchange._id, { downloaded });
  }

  async function ended(kind: Kind, run: Run): Promise<void> {
    const { results } = run;
    // A search has the report of its best attempt nested under results_metrics, a backtest's
    // results are the report itself. A failed run may have neither, which messageOn has to allow
    // for.
    const report = results && 'results_metrics' in results ? results.results_metrics : results;
    if (kind === 'backtest') await showLatest(run);
    // Who researches is told about the strategies, not about each of their tests.
    if (run.researchId) return;
    await sendMessage(backend, run.userId, kind, messageOn(kind, run, report as BacktestResults));
  }

  /** A strategy tells how its latest backtest went, of those that there are. */
  async function showLatest({ strategyId, userId }: Run): Promise<void> {
    const strategy = backend.records('strategies').one(strategyId, userId);
    if (!strategy) return;
    const succeeded = { strategyId, status: 'SUCCEEDED', $sort: { createdAt: -1 } } as const;
    // The order is by when runs were asked for. A backtest that ends late therefore does not push
    // aside the figure of one that was asked for after it.
    const [latest] = services.backtest.where(succeeded, userId);
    // Stays undefined when no successful test is left, and the patch below then clears the old
    // figure.
    const backtest = latest && summaryOf(latest.results as BacktestResults, latest.updatedAt);
    const last = { ...strategy.last, backtest };
    // A new figure is no change of the strategy: its date stays.
    await backend.records('strategies').patch(strategy._id, { last, updatedAt: strategy.updatedAt });
  }

  /** What a demo account has behind it takes a moment to compute, in which its calls wait. */
  function past(owner: string): Promise<void> {
    const known = pasts.get(owner);
    if (known) return known;
    // The error is logged and swallowed here, so the calls that wait go on without a past instead
    // of failing with it.
    const begun = rememberPast(owner).catch((error: Error) =>
      backend.settings.log(`the past runs of ${owner} failed: ${error.stack}`),
    );
    // Stored before anything is awaited, otherwise two calls at once would both begin and fill in
    // the runs twice.
    pasts.set(owner, begun);
    return begun;
  }

  async function rememberPast(owner: string): Promise<void> {
    const { backtest, hyperopt } = services;
    // An account that has any run is left as it is. This keeps a restart, after which the map is
    // empty, from adding a second past.
    if (
      !backend.records('users').one(owner)?.['demo'] ||
      [...backtest.all(owner), ...hyperopt.all(owner)].length
    )
      return;
    const runs = await pastRuns(
      [...backend.records('strategies').all(owner)],
      [...backend.records('exchanges').all(owner)],
      [...backend.records('traders').all(owner)],
      backend.settings.pastDays,
    );
    // Stands between the long computation and the first write, so that nothing is filled in after
    // the end.
    await backend.clock.wait(0); // for ever, once the server has stopped
    backtest.fill(() => runs.backtest, owner);
    hyperopt.fill(() => runs.hyperopt, owner);
    // One run for each strategy is enough, whichever it is: showLatest takes from it the strategy
    // and the owner, and looks up the newest success itself.
    const tested = new Map(runs.backtest.map((run) => [run.strategyId, run]));
    for (const run of tested.values()) await showLatest(run);
    backend.app.emit('pastRuns', owner);
  }

  async function waitForPast({ params }: Context): Promise<void> {
    const { account } = params as GuardedParams;
    // Calls from within the server have no provider and go on at once, as do calls without an
    // account.
    if (params.provider && account) await past(account._id);
  }

  function offer(kind: Kind): KeptService<Run> {
    const service = backend.collection(`strategies/${kind}`, {
      readers: 'owner',
      writes: { create: 'accounts', patch: 'accounts', remove: 'accounts' },
      whole: true,
      hidden: ['tested'], // the record itself shows it as its strategy
      grown: ['results', 'tested'],
      // A patch is not merged as it was sent: cancel() turns it into the fields of a stopped run
      // or refuses it.
      accept: (data, { account, method, current }) =>
        (method === 'create' ? request(kind, account!._id, data) : cancel(data, current)) as Data,
    });
    // Backtests join the line that lineOfTests gives for this backend, searches get one of their
    // own.
    const line = kind === 'backtest' ? lineOfTests(backend) : new Line();
    const life = new RunLife(backend, service, { kind, line, jobFor, ended: (run) => ended(kind, run) });
    service.hooks({
      before: { all: [waitForPast], find: [meanAllStrategies] },
      after: {
        create: [
          async ({ result }: Context) => {
            // Candles come first because the job is made from the account. The run begins even if
            // fetching fails, so it does not stay SUBMITTED for ever; the error still reaches the
            // caller. The life is not awaited, so the call answers while the run goes on.
            try {
              await fetchMissing(result as Run);
            } finally {
              void life.begin(result as Run);
            }
          },
        ],
        find: [lightenList],
        get: [embed],
        ...(kind === 'backtest' && { remove: [forget] }),
      },
    });
    // At this point no run has been begun by this server, so those under way were cut off when the
    // last one ended. Each is either begun again or failed with a reason.
    for (const run of service.all()) {
      if (!isUnderWay(run)) continue;
      backend.interrupted.takeUp(run._id, {
        goOn: () => void life.begin(run),
        giveUp: (reason) => void life.fail(run._id, new RunError(reason)),
      });
    }
    return service;

    async function forget({ result }: Context): Promise<void> {
      // Removing by query gives a list, removing by id a single run; flat() makes both a list. A
      // strategy with several removed runs is brought up to date once.
      const removed = new Map([result as Run | Run[]].flat().map((run) => [run.strategyId, run]));
      for (const run of removed.values()) await showLatest(run);
    }

    function embed(context: Context): void {
      // Callers within the server get the record as it is stored.
      if (!context.params.provider) return;
      const run = context.result as Run;
      const { strategy: present, exchange } = partsOf(run, run.userId);
      const { strategyId: _id, strategyName = '' } = run;
      // A deleted strategy is replaced by its id and the name that the run kept, and asTested then
      // adds the rules with which the run was asked for.
      const strategy = asTested(present ?? ({ _id, name: strategyName } as Strategy), run);
      const shown = kind === 'backtest' ? { strategy } : shortForms(strategy, exchange);
      context.result = { ...run, ...shown, strategyName: strategy.name };
    }
  }

  // The functions above read this constant, which has no value until both offers have returned.
  // Nothing that offer() calls directly may therefore use it; hooks and callbacks come later.
  const services = { backtest: offer('backtest'), hyperopt: offer('hyperopt') };
  preflight(backend, partsOf);
  firstCandles(backend);
  // Not awaited, so signing in is not held up; the calls that follow wait in waitForPast.
  backend.app.on('login', (result) => void past((result as { user: Account }).user._id));
  // Ready before somebody asks for them, one account after the other.
  backend.app.on('ready', async () => {
    // A copy of the users is walked, because other work can change the records during the awaits.
    for (const { _id, demo } of [...backend.records('users').all()]) if (demo) await past(_id);
  });

  strategyAction(backend, 'hyperopt', async ({ _id: strategyId, userId, name }) => {
    // If several traders use the strategy, the first one found gives the account and the settings.
    const trader = [...backend.records('traders').all(userId)].find((one) => one.strategyId === strategyId);
    if (!trader) refuse(`No trader uses "${name}" yet`);
    const { _id: traderId, exchangeId } = trader;
    const end = Date.now();
    const asked = { strategyId, traderId, exchangeId, start: end - 30 * DAY, end };
    // request() is called here directly, so this way of asking meets the same refusals and the
    // same limit as a client's call. The owner has to be added by hand.
    return services.hyperopt.create({ ...request('hyperopt', userId, asked), userId });
  });
}

/** All that may be changed about a run is to stop it. */
function cancel(data: Data, run: Run | undefined): Partial<Run> {
  if (data['status'] !== 'FAILED') refuse('A run can only be stopped');
  if (!run) throw new errors.NotFound('There is no such run');
  if (!isUnderWay(run)) refuse('This run has ended already');
  // What a search had found so far stays beside the reason.
  const results = { ...run.results, error: 'Stopped on request' };
  return { status: 'FAILED', results, ...endOf(run, new Date().toISOString()) };
}

/**
 * Lists over all strategies tell the figures of each report; its rows stand in the lists of one strategy
 * and in the record itself, which alone has all trades. Five hundred runs would be megabytes otherwise.
 */
function lightenList(context: Context): void {
  const { provider, query } = context.params;
  if (!provider) return;
  // With profit_total_pct, trades and results_per_pair in a report, a list over all strategies
  // keeps the first, and a list of one strategy drops only the trades.
  const dropped = query?.strategyId ? ['trades'] : ['found'];
  const withoutRows = (report: object): object =>
    Object.fromEntries(
      Object.entries(report).flatMap(([name, value]) => {
        // The report of a search lies one level deeper and is thinned by the same rule.
        if (name === 'results_metrics') return [[name, withoutRows(value)]];
        const rows = !query?.strategyId && Array.isArray(value);
        return rows || dropped.includes(name) ? [] : [[name, value]];
      }),
    );
  // Runs without results pass through unchanged; the others are copied, so the runs that were
  // found keep their rows.
  const data = (context.result.data as Partial<Run>[]).map((run) =>
    run.results ? { ...run, results: withoutRows(run.results) } : run,
  );
  context.result = { ...context.result, data };
}

/** An empty strategy id asks for the runs of all strategies. */
function meanAllStrategies({ params }: Context): void {
  // Without this, the empty text would be compared with the ids of strategies.
  if (params.query?.strategyId !== '') return;
  const { strategyId, ...query } = params.query;
  params.query = query;
}

/** The forms in which the page of a search reads them; settings of the account, and no credentials. */
function shortForms(strategy: Strategy, exchange?: ExchangeAccount): object {
  const { name, interval: timeframe, stoploss, minimal_roi: steps = [] } = strategy;
  const { indicators, buywhen, sellwhen } = strategy;
  // Steps are kept in percent and shown as fractions: { minutes: 0, profit: 3 } becomes { 0: 0.03
  // }. Of two steps with the same minutes the later one wins. Number() also takes a profit that is
  // kept as text.
  const minimal_roi = Object.fromEntries(steps.map(({ minutes, profit }) => [minutes, Number(profit) / 100]));
  // The exchange is left out altogether when the account has been deleted. Its connection is
  // reduced to yes or no.
  return {
    strategy: { name, timeframe, stoploss, minimal_roi, indicators, buywhen, sellwhen },
    ...(exchange && {
      exchange: {
        name: exchange.name,
        logo: exchange.avatar,
        config: { exchange: exchange.which, connected: Boolean(exchange.connected) },
        whitelist: (exchange.whitelist ?? []).map(pairText),
      },
    }),
  };
}

/** In percent, as strategies show it. */
function summaryOf(report: BacktestResults, updatedAt: string): StrategySummary {
  return {
    totalProfit: report.profit_total_pct!,
    totalTrades: report.total_trades!,
    winRate: Math.round(report.winrate! * 1000) / 10,
    maxDrawdown: report.max_drawdown_pct!,
    updatedAt,
  };
}

function messageOn(kind: Kind, run: Run, report: BacktestResults): NewMessage {
  const link = `/optimization/${kind}/${run._id}`;
  const what = `${kind === 'backtest' ? 'Backtest' : 'Hyperopt'} of ${run.strategyName}`;
  // Has to come before the report is read, since a failed run need not have its figures. Without a
  // reason the description is empty.
  if (run.status === 'FAILED') {
    return { title: `${what} failed`, description: run.results?.error ?? '', link };
  }
  return {
    title: `${what} finished`,
    description: `${signed(report.profit_total_pct)} in ${counted(report.total_trades!, 'trade')}`,
    link,
  };
}
