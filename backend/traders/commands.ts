/*
 * Turns a command for a running bot into a stored answer. A created record passes through run,
 * which finds trader and pod, lets the bot catch up, renews its figures where the answer is read
 * from them, and then calls the matching entry of ACTIONS. Some entries change the bot, others
 * read its record, books or events. After each create, a hook removes the answers that the new one
 * replaces, without an event.
 */
import errors from '@feathersjs/errors';
import type { PodAction, PodApiRecord } from '../../src/records/trader.ts';
import type { Backend, Context, KeptService } from '../core/backend.ts';
import { isRecord } from '../core/query.ts';
import { refuse } from '../core/reading.ts';
import type { Data } from '../core/rights.ts';
import type { Pod, StoredTrader } from './bots/bots.ts';
import { pairResults } from './bots/report.ts';
import { settingsOf } from './bots/settings.ts';
import { tellState } from './events.ts';
import { QUIETLY, type TradingRecords, type Trading } from './trading.ts';
import { refuseUnready } from './start.ts';

export type Command = PodApiRecord & { userId: string };

/** What is asked for with these also stands in the trader's record, where pages read it. */
const REPORTS = new Set<unknown>([
  'profit',
  'balance',
  'status',
  'trades',
  'daily',
  'whitelist',
  'blacklist',
  'locks',
] satisfies PodAction[]);
const LOG_LINES = 50;

/**
 * Merges the path into the shared Records interface, so that its name leads to the Command type.
 */
declare module '../core/records.ts' {
  interface Records {
    'traders/pods/api': Command;
  }
}

/**
 * Commands to the engines of running bots. Each is carried out and stored with its answer before the caller
 * hears of it, so that one event tells everybody.
 */
export function podCommands(
  backend: Backend,
  records: TradingRecords,
  trading: Trading,
): KeptService<Command> {
  const { traders, pods, bots, events } = records;

  const ACTIONS: Record<PodAction, (trader: StoredTrader, pod: Pod, options: Data) => unknown> = {
    start: async (trader, pod) => {
      const strategy = bots.followedBy(trader);
      // This comes before the pause is lifted: if it throws, the pod stays as it was.
      if (strategy) refuseUnready(strategy);
      await pause(pod, false);
      return { status: 'starting trader ...' };
    },
    stop: async (_trader, pod) => {
      await pause(pod, true);
      return { status: 'no more entries will occur from now: run start to resume' };
    },
    force_exit: async (trader, _pod, { tradeid }) => ({ result: await trading.forceExit(trader, tradeid) }),
    logs: ({ _id }) => {
      // Sorted oldest first and cut from the end, this gives the newest 50 events in the order
      // they happened.
      const lines = events.where({ traderId: _id, $sort: { createdAt: 1 } }).slice(-LOG_LINES);
      const logs = lines.map(({ createdAt, event, description = '' }) => {
        // Descriptions carry markup for pages, such as <b> around a price; a log line is plain
        // text.
        const text = `${event}: ${description.replace(/<[^>]*>/g, '')}`;
        return [
          createdAt.slice(0, 19).replace('T', ' '),
          Date.parse(createdAt),
          'engine.worker',
          'INFO',
          text,
        ];
      });
      return { log_count: logs.length, logs };
    },
    available_pairs: (trader) => {
      const { interval: timeframe } = bots.setupOf(trader).strategy;
      const pairs = Object.keys(bots.marketOf(trader)?.pairs ?? {});
      return { length: pairs.length, pairs, pair_interval: pairs.map((pair) => [pair, timeframe]) };
    },
    // Computed from the books at each call, not read from the trader's record, which is why
    // REPORTS doesn't list it.
    performance: (trader) => pairResults(bots.booksOf(trader).sums.pairs),
    profit: ({ performance }) => performance,
    balance: ({ wallet }) => wallet,
    status: ({ trades }) => trades!.open,
    trades: ({ trades, performance }) => {
      const closed = trades!.closed as unknown[];
      // The two counts can differ: the record lists only the newest trades of a busy bot, while
      // the total comes from its performance.
      return { trades: closed, trades_count: closed.length, total_trades: performance!.closed_trade_count };
    },
    daily: ({ daily }) => daily,
    whitelist: (trader) => pairList('whitelist', settingsOf(trader).handling, trader.filters?.whitelist),
    blacklist: ({ filters }) => pairList('blacklist', 'StaticPairList', filters?.blacklist),
    locks: ({ filters }) => ({ lock_count: filters!.locks!.locks.length, ...filters!.locks }),
  };

  /** Who comes back later sees in the bot's activity why it has bought nothing. */
  async function pause({ _id, paused = false }: Pod, on: boolean): Promise<void> {
    // A repeated start or stop ends here, so it adds no second event or message. A pod without the
    // field counts as not paused.
    if (paused === on) return;
    await pods.patch(_id, { paused: on });
    await trading.report(_id);
    await tellState(backend, _id, on ? 'paused' : 'resumed');
  }

  function pairList(name: 'whitelist' | 'blacklist', method: string, pairs: string[] = []) {
    return { method: [method], [name]: pairs, length: pairs.length };
  }

  async function run({ traderId, action, options }: Data, userId: string): Promise<Data> {
    const trader = traders.one(String(traderId), userId);
    if (!trader) throw new errors.NotFound('There is no such trader');
    // Own keys only: a name that every object inherits, such as "toString", is refused too.
    if (!Object.hasOwn(ACTIONS, String(action))) refuse(`Unknown command "${action}"`);
    const pod = pods.one(trader._id);
    if (!pod) throw new errors.Conflict(`"${trader.name}" is not running. Please start it first.`);
    await trading.catchUp(trader._id);
    if (REPORTS.has(action)) await trading.reportIfOld(trader._id);
    const given = isRecord(options) ? options : {};
    // Reads the trader again, because catching up and reporting may have written it since the
    // first look.
    const result = await ACTIONS[action as PodAction](traders.one(trader._id)!, pod, given);
    return { traderId, action, ...(isRecord(options) && { options }), result };
  }

  const commands = backend.collection('traders/pods/api', {
    readers: 'owner',
    writes: { create: 'accounts' },
    inTurn: true,
    accept: (sent, { account }) => run(sent, account!._id),
  });
  commands.hooks({
    before: { remove: [keepQuiet] },
    after: {
      create: [
        // Only the newest answer of a kind is ever asked for.
        async ({ result: { _id, traderId, action, userId } }: Context) => {
          // Options aren't compared: a force_exit of trade 2 also replaces the answer for trade 1
          // of the same trader.
          const former = { traderId, action, _id: { $ne: _id } };
          await commands.remove(null, { ...QUIETLY, query: former, scope: userId });
        },
      ],
    },
  });
  return commands;
}

/** Keeps back the event of a write that no page has to hear of. */
export function keepQuiet(context: Context): void {
  // Feathers emits no event for a call whose context.event is null; the write itself goes ahead.
  if (context.params['quietly']) context.event = null;
}
