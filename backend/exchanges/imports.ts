/*
 * Copies the transactions, ledger entries and deposits of an account into collections of their
 * own, by jobs that fetch the history part by part. A created or patched job goes to start, which
 * sets a timer for work; work fetches one part, stores the entries that are new, patches the job
 * and sets the next timer until no part is left. The set of working ids, shared by both, keeps a
 * job to one timer at a time. Job and account are read anew at each step, so a pause or removal
 * takes effect at the next one. At startup the seeded accounts get their records first, then
 * completed or failed jobs to match.
 */
import errors from '@feathersjs/errors';
import type { SyncJob } from '../../src/records/exchange.ts';
import { DAY } from '../../src/records/time.ts';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { refuse } from '../core/reading.ts';
import type { Call, Data } from '../core/rights.ts';
import { ownAccount, type StoredExchange } from './account.ts';
import { dayAt, ordersOf, tradedPairs, type Entry } from './history.ts';
import { marketOf } from './marketplaces.ts';

type Kind = 'transactions' | 'ledger' | 'deposits';

interface Job extends Stored, Omit<SyncJob, keyof Stored> {
  userId: string;
  fetchedCount: number;
  /** How many parts of the history are fetched. */
  done: number;
}

interface Imported extends Stored, Entry {
  userId: string;
  exchangeId: string;
}

/** What is fetched at once: the trades of one pair, or all entries of some weeks. */
interface Part {
  /**
   * Set for transactions only; without it, entries of all symbols count.
   */
  symbol?: string;
  from: number;
  /**
   * Not included itself, so an entry on the border of two stretches belongs to the later one
   * alone.
   */
  to: number;
}

/** How far an account's history goes back behind the day on which it was added here. */
const BEFORE = 120 * DAY;
const STRETCHES = 10;
/**
 * Clock time for one of ten parts. With other numbers of parts the steps shrink or grow, so that a
 * whole import takes about 25,000 either way.
 */
const STEP = 2500;
const ACTIVE = ['pending', 'running'];
/** What a user may make of a job, and of which ones. */
const WISHES: Partial<Record<string, string[]>> = {
  paused: ACTIVE,
  pending: ['paused'],
  cancelled: [...ACTIVE, 'paused'],
};

declare module '../core/records.ts' {
  interface Records extends Record<`exchanges/${Kind}`, Imported>, Record<`exchanges/${Kind}/sync`, Job> {}
}

/** Copies of what the exchanges know of an account, and the jobs that fetch them. */
export function imports(backend: Backend): void {
  for (const kind of ['transactions', 'ledger', 'deposits'] as const) importsOf(kind, backend);
}

function importsOf(kind: Kind, backend: Backend): void {
  const accounts = backend.records('exchanges');
  const path = `exchanges/${kind}` as const;
  const belongsTo = { path: 'exchanges', by: 'exchangeId' } as const;
  // They come by the hundred, and clients read them page by page.
  const records = backend.collection(path, { readers: 'owner', belongsTo, silent: true });
  const jobs = backend.collection(`${path}/sync`, {
    readers: 'owner',
    writes: { create: 'accounts', patch: 'accounts' },
    belongsTo,
    accept: acceptJob,
  });

  // Decides what is stored of a client's call. A new job is built from scratch and a patch is cut
  // down to its status, so progress can't be set from outside.
  function acceptJob({ exchangeId, status }: Data, { account, method, current }: Call<Job>): Data {
    if (method === 'create') {
      const { _id, connected } = ownAccount(backend, exchangeId, account!);
      if (!connected) refuse('The account is not connected yet');
      return { exchangeId: _id, status: 'pending', fetchedCount: 0, done: 0 };
    }
    if (!current) throw new errors.NotFound('There is no such job');
    // A status that is no key of WISHES, such as 'completed', gives undefined here and is refused
    // like a wrong change.
    if (!WISHES[String(status)]?.includes(current.status))
      refuse(`A job that is ${current.status} can't become ${String(status)}`);
    // The field done stays as it was, so a paused job that becomes pending goes on with the part
    // it had reached.
    return { status };
  }

  jobs.hooks({
    before: {
      create: [
        async (context: Context) => {
          const { exchangeId, userId } = context.data as Job;
          // Paused jobs don't count as active: beside one of them a new job can be created.
          const [active] = jobs.where({ exchangeId, status: { $in: ACTIVE } }, userId);
          // With a result set in a before hook, Feathers skips the create itself and answers with
          // this job.
          if (active) context.result = active;
        },
      ],
    },
  });

  /** What bots have done there with real money. */
  function doneByBots({ _id: exchangeId, userId }: StoredExchange, until: number): Entry[] {
    const trades = backend.records('trades').where({ exchangeId, dry_run: false }, userId);
    return trades
      .flatMap((trade): Entry[] => ordersOf(trade)[kind])
      .filter(({ timestamp }) => timestamp < until);
  }

  // The field done of a job is an index into this list, so the order must be the same at each
  // step. Symbols known only from bots therefore come after those of the market.
  function partsOf(account: StoredExchange, until: number, byBots: readonly Entry[] = []): Part[] {
    // Rounded down to midnight UTC, because historyOf goes on from here in whole days.
    const start = Math.floor((Date.parse(account.createdAt!) - BEFORE) / DAY) * DAY;
    if (kind === 'transactions') {
      const pairs = tradedPairs(marketOf(backend, account.which)!);
      const symbols = new Set([...pairs, ...byBots.map(({ symbol }) => symbol!)]);
      return [...symbols].map((symbol) => ({ symbol, from: start, to: until }));
    }
    // Rounded up to whole days: 550.5 days give stretches of 56 days, nine of them make 504, and
    // the tenth is cut off at until. As the history spans at least 120 days for an account that
    // exists by then, the last stretch never starts behind its end.
    const length = Math.ceil((until - start) / DAY / STRETCHES) * DAY;
    return Array.from({ length: STRETCHES }, (_, index) => {
      const from = start + index * length;
      return { from, to: Math.min(from + length, until) };
    });
  }

  function historyOf(
    { _id, userId, which, createdAt }: StoredExchange,
    { symbol, from, to }: Part,
    byBots: readonly Entry[] = [],
  ): Omit<Imported, '_id'>[] {
    const pairs = tradedPairs(marketOf(backend, which)!);
    const found = byBots.filter(({ timestamp }) => timestamp >= from);
    // Only the demo's users go on trading by hand: nobody else finds trades there that they know nothing of.
    const end = backend.records('users').one(userId)?.['demo'] ? to : Math.min(to, Date.parse(createdAt!));
    for (let day = from; day < end; day += DAY) {
      // The end of the id picks the history, so the same account finds the same entries at each
      // import.
      const past = dayAt(_id.slice(-12), pairs, day)[kind];
      // A day comes as a whole, so the entries behind the end are dropped on the last one.
      found.push(...past.filter(({ timestamp }) => timestamp < end));
    }
    // The upper limit is checked again for the orders of bots, which haven't been held against it
    // yet.
    return found
      .filter((entry) => entry.timestamp < to && (!symbol || entry.symbol === symbol))
      .map((entry) => ({ ...entry, exchangeId: _id, userId }));
  }

  // ---- Working off the jobs ----

  const working = new Set<string>();
  // With 50 pairs the next step comes after 25,000 / 50 = 500; the first step of a job uses the
  // default and waits 2500.
  const next = (id: string, parts = STRETCHES) =>
    backend.clock.after((STEP * STRETCHES) / parts, () => void work(id));
  const start = ({ _id, status }: Job) => {
    // Patches made by work itself arrive here too and must not set a second timer. A job paused
    // and resumed before its timer fires is still in the set, and simply goes on with that timer.
    if (!ACTIVE.includes(status) || working.has(_id)) return;
    working.add(_id);
    next(_id);
  };

  async function work(id: string): Promise<void> {
    const job = jobs.one(id);
    const account = accounts.one(job?.exchangeId);
    if (!job || !account || !ACTIVE.includes(job.status)) {
      working.delete(id); // paused, cancelled or deleted meanwhile
      return;
    }
    if (!backend.quotas.hasRoom(account.userId)) {
      working.delete(id);
      await jobs.patch(id, { status: 'failed', error: backend.quotas.reason(account.userId) });
      return;
    }
    // The end is fixed when the job is created, so the parts stay the same however long it is
    // paused.
    const until = Date.parse(job.createdAt!);
    const byBots = doneByBots(account, until);
    const parts = partsOf(account, until, byBots);
    const done = job.done + 1;
    // The number of finished parts is also the index of the next one.
    const found = historyOf(account, parts[job.done]!, byBots);
    // Read at each step, so that entries from the seed, an earlier job or an earlier part are not
    // stored again.
    const known = new Set(records.where({ exchangeId: account._id }, account.userId).map(({ key }) => key));
    for (const entry of found) if (!known.has(entry.key)) await records.create(entry);

    const finished = done === parts.length;
    if (finished) working.delete(id);
    // The count includes entries that were known already. Unless this was the last part, the id is
    // still in the set, so the event of this patch starts nothing.
    await jobs.patch(id, {
      status: finished ? 'completed' : 'running',
      done,
      fetchedCount: job.fetchedCount + found.length,
      ...(kind === 'transactions' && {
        totalSymbols: parts.length,
        processedSymbols: done,
        currentSymbol: parts[Math.min(done, parts.length - 1)]!.symbol!,
      }),
    });
    if (!finished) next(id, parts.length);
  }

  jobs.on('created', start);
  jobs.on('patched', start);

  // ---- What the demo accounts have imported ----

  const used = [...accounts.all()].filter(({ connected, downloaded }) => connected && downloaded);
  /** The one whose exchange was busy; a second try succeeds. */
  const refused = kind === 'ledger' ? used.find(({ which }) => which === 'kraken') : undefined;
  records.fill(() =>
    used.flatMap((account) => {
      // The first start and the last end span the whole history, which is fetched here in one go
      // and for all symbols.
      const parts = partsOf(account, Date.now() - DAY);
      return account === refused ? [] : historyOf(account, { from: parts[0]!.from, to: parts.at(-1)!.to });
    }),
  );
  // Has to follow the filling of the records, since fetchedCount is counted from them.
  jobs.fill(() =>
    used.map(({ _id: exchangeId, userId }) => ({
      userId,
      exchangeId,
      createdAt: new Date(Date.now() - DAY).toISOString(),
      fetchedCount: records.where({ exchangeId }, userId).length,
      done: STRETCHES,
      ...(exchangeId === refused?._id
        ? { status: 'failed', error: 'Kraken has had too many requests. Please try again.' }
        : { status: 'completed' }),
    })),
  );
  // Jobs that are still active at startup have no timer, as the set of working ids begins empty.
  // They are either started again or marked as failed.
  for (const job of jobs.where({ status: { $in: ACTIVE } })) {
    backend.interrupted.takeUp(job._id, {
      goOn: () => start(job),
      giveUp: (error) => void jobs.patch(job._id, { status: 'failed', error }),
    });
  }
}
