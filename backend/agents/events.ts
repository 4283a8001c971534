/*
 * Watches stored records, finished trades of bots and the market's stress index, and reports what
 * is news through `raise`. Record hooks compare each record before and after a write, and small
 * rules for each path decide whether the difference is an event. Each event has a name made of
 * service and event, plain data and a sentence for the user. `EVENT_TYPES` describes the same
 * names and data fields, so a change to one side needs the same change on the other.
 */
import type { BacktestResults, RunStatus } from '../../src/records/run.ts';
import { HOUR } from '../../src/records/time.ts';
import type { EventType } from '../../src/records/trigger.ts';
import type { Backend, Context } from '../core/backend.ts';
import { unescapeMarkup } from '../core/markup.ts';
import type { Path, Records } from '../core/records.ts';
import { signed } from '../core/words.ts';
import { round } from '../world/engine/report.ts';
import { stress } from '../world/mood.ts';

/**
 * Flat on purpose of comparison: each value is plain. A figure may be undefined, such as the
 * profit of a backtest that ended without a report.
 */
export type EventData = Record<string, string | number | boolean | undefined>;
/**
 * An event with its data, and in words for those who read of it. Without an account it concerns all of them; some are
 * about a trader.
 */
type Raise = (name: string, data: EventData, told: string, userId?: string, traderId?: string) => void;

/**
 * These three describe a field by its type and meaning: `number('Amount put in')` gives `{ type:
 * 'number', description: 'Amount put in' }`.
 */
const text = (description: string) => ({ type: 'string', description });
const number = (description: string) => ({ type: 'number', description });
const flag = (description: string) => ({ type: 'boolean', description });

/**
 * Shared by both events of trades; `tellTrade` fills the same three fields in `known`.
 */
const trade = {
  pair: text('Trading pair'),
  trader: text('Name of the trader'),
  dryRun: flag('Paper trading'),
};
const run = { strategy: text('Name of the strategy'), status: text('How the run ended') };

/** The kinds of events that agents' designer offers, each with the data by which triggers can tell one from another. */
export const EVENT_TYPES: readonly Omit<EventType, '_id'>[] = (
  [
    ['trades', 'opened', { ...trade, stake: number('Amount put in') }],
    ['trades', 'closed', { ...trade, profit: number('Profit in percent') }],
    ['traders', 'started', { name: text('Name of the trader'), dryRun: flag('Paper trading') }],
    ['traders', 'stopped', { name: text('Name of the trader'), failed: flag('Stopped by an error') }],
    ['strategies', 'created', { name: text('Name of the strategy') }],
    ['strategies', 'patched', { name: text('Name of the strategy'), running: flag('In use by a trader') }],
    ['strategies/backtest', 'finished', { ...run, profit: number('Profit in percent') }],
    ['strategies/hyperopt', 'finished', { ...run, epochs: number('Epochs that were run') }],
    ['exchanges', 'connected', { name: text('Name of the account'), which: text('The exchange') }],
    ['exchanges', 'disconnected', { name: text('Name of the account'), reason: text('What went wrong') }],
    ['market', 'stress', { score: number('Stress index from 1 to 100'), band: text('Its name') }],
    ['messages', 'created', { title: text('Title of the message'), read: flag('Read already') }],
  ] as const
).map(([service, event, example]) => ({ service, event, example, enabled: true }));

/** Raises those events as they happen. */
export function watchEvents(backend: Backend, raise: Raise): void {
  // Used to look up names and use at the moment of an event, as trades and runs carry only ids of
  // these records.
  const traders = backend.records('traders');
  const strategies = backend.records('strategies');
  const isUsed = (strategyId: string, userId: string) =>
    traders.where({ strategyId, running: true }, userId).length > 0;

  /** What has been written stays written, whatever becomes of those who wait for it. */
  function guarded(path: Path, tell: () => void): void {
    // By now the write is complete. An error that escaped would make the caller believe it had
    // failed, so it is only logged. This catches what `tell` throws directly, not a promise that
    // fails later.
    try {
      tell();
    } catch (error) {
      backend.settings.log(`nobody was told of ${path}: ${(error as Error).stack}`);
    }
  }

  /** Tells each record as it is now and as it was before; one of them is missing when it begins or ends. */
  function watch<P extends Path>(path: P, tell: (now?: Records[P], before?: Records[P]) => void): void {
    const records = backend.records(path);
    const compare = async (context: Context, next: () => Promise<void>) => {
      // Must be read ahead of `next`, since a removed record can't be looked up afterwards. A new
      // record has no earlier state, so its id is taken from the result.
      const before = records.one(context.id as string | undefined);
      await next();
      guarded(path, () => tell(records.one(before?._id ?? context.result._id), before));
    };
    records.hooks({ around: { create: [compare], patch: [compare], remove: [compare] } });
  }

  // Bots write down all that a candle has brought at once, and tell with this what of it is news.
  backend.app.on('traded', (trade: Records['trades']) => guarded('trades', () => tellTrade(trade)));
  watch('traders', (now, before) => {
    // A missing record counts as stopped. Creating a stopped trader is therefore no event, while
    // removing a running one is told as a stop.
    if (Boolean(now?.running) === Boolean(before?.running)) return;
    // After a removal only `before` is left to take the name and owner from.
    const { _id, userId, name, dry_run: dryRun } = (now ?? before)!;
    if (now?.running)
      raise('traders.started', { name, dryRun }, `Your trader ${name} has started.`, userId, _id);
    else raise('traders.stopped', { name, failed: false }, `Your trader ${name} has stopped.`, userId);
  });
  watch('strategies', (now, before) => {
    // A new figure of how it does is no change of the strategy.
    if (!now || now.updatedAt === before?.updatedAt) return;
    const { _id, userId, name } = now;
    const told = (done: string) => `Your strategy ${name} was ${done}.`;
    // An earlier state means a change, none means a new strategy. Whether a trader runs it is
    // looked up now, as the strategy itself doesn't say.
    if (before) raise('strategies.patched', { name, running: isUsed(_id, userId) }, told('changed'), userId);
    else raise('strategies.created', { name }, told('made'), userId);
  });
  for (const path of ['strategies/backtest', 'strategies/hyperopt'] as const)
    watch(path, (now, before) => {
      // Told once, when `stoppedAt` first appears. Progress before that and later changes to a
      // stopped run pass silently.
      if (!now?.stoppedAt || before?.stoppedAt) return;
      // The strategy may have been removed while the run went on; the run's own copy of the name
      // then serves.
      const strategy = strategies.one(now.strategyId)?.name ?? now.strategyName;
      const report = now.results as BacktestResults | undefined;
      // The field `epochs` tells a search from a backtest, and each kind reports its own figure.
      const result = 'epochs' in now ? { epochs: now.epochs } : { profit: report?.profit_total_pct };
      const ends: Partial<Record<RunStatus, string>> = {
        SUCCEEDED: `has finished: ${signed(report?.profit_total_pct)}`,
        FAILED: 'has failed',
      };
      const kind = 'epochs' in now ? 'search' : 'backtest';
      // An end that is neither a success nor a failure is told as cancelled.
      const told = `The ${kind} of your strategy ${strategy} ${ends[now.status] ?? 'was cancelled'}.`;
      raise(`${path}.finished`, { strategy, status: now.status, ...result }, told, now.userId);
    });
  watch('exchanges', (now, before) => {
    // Removing an account is no event, nor is adding one that isn't connected: only a change of
    // the connection counts.
    if (!now || Boolean(now.connected) === Boolean(before?.connected)) return;
    const { userId, name, which } = now;
    if (now.connected)
      return raise('exchanges.connected', { name, which }, `Your account ${name} is connected.`, userId);
    const reason = 'The exchange refuses its API keys';
    const told = `Your account ${name} isn't connected any more. ${reason}.`;
    raise('exchanges.disconnected', { name, reason }, told, userId);
  });
  // Only new messages count, so marking one as read or removing it wakes nobody.
  watch('messages', (now, before) => {
    // Agents tell of their own work, too: that would wake them again and again.
    if (!now || before || now.link?.startsWith('/agents/')) return;
    // Stored titles are escaped. Here the title becomes plain text again, for the data as well as
    // for the sentence.
    const title = unescapeMarkup(now.title);
    raise('messages.created', { title, read: now.read }, `You have a new message: ${title}.`, now.userId);
  });

  // An open trade is told as bought and any other as sold, so this relies on being called once for
  // each of these moments.
  function tellTrade(trade: Records['trades']): void {
    const { traderId, userId, pair, dry_run: dryRun, stake_amount: stake, close_profit = 0 } = trade;
    const trader = traders.one(traderId)?.name;
    const known = { pair, trader, dryRun };
    const told = (done: string) =>
      `Your trader ${trader} has ${done} ${pair} with ${dryRun ? 'simulated' : 'real'} money`;
    if (trade.is_open)
      return raise('trades.opened', { ...known, stake }, `${told('bought')}.`, userId, traderId);
    // The stored profit is a fraction: 0.025 becomes 2.5 percent. A missing one counts as 0.
    const profit = 100 * close_profit;
    const end = `${told('sold')}: ${signed(profit)}.`;
    raise('trades.closed', { ...known, profit: round(profit) }, end, userId, traderId);
  }

  // Starts with the present band, so that a restart alone raises nothing.
  let last = stress(Date.now()).band;
  backend.clock.every(HOUR, () => {
    const { score, band } = stress(Date.now());
    // A score that moves within its band is no news. A band that is left and entered again between
    // two hourly looks goes unnoticed. Without a user id, the event concerns all accounts.
    if (band !== last)
      raise('market.stress', { score, band }, `The market's stress index is at ${score} of 100: ${band}.`);
    last = band;
  });
}
