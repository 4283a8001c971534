/*
 * Sets up the trading bots on the backend: it registers their collections, hands these as one
 * shared set of records to the parts that trade, take commands and keep time series, and ties
 * changes made elsewhere to the bots. A write to a trader is checked by `accept`, and `present`
 * adds what the trader belongs to. Changes of currency or time zone, patched exchange accounts and
 * deployed strategies all end in a patch or a report of the traders concerned. The setup runs in a
 * fixed order and opens trading last.
 */
import { setImmediate as nextTurn } from 'node:timers/promises';
import errors from '@feathersjs/errors';
import type { Backend, Context } from '../core/backend.ts';
import { refuse } from '../core/reading.ts';
import type { Call, Data } from '../core/rights.ts';
import { whenChoiceChanges } from '../accounts/accounts.ts';
import type { StoredExchange } from '../exchanges/exchanges.ts';
import { strategyAction } from '../strategies/strategies.ts';
import { Bots, strategyBehind, type Pod, type StoredTrader } from './bots/bots.ts';
import type { KnownTrader } from './facts.ts';
import { wholeSince } from './bots/books.ts';
import type { LedgerTrade } from './bots/ledger.ts';
import { keepQuiet, podCommands } from './commands.ts';
import type { KeptEvent } from './events.ts';
import { Trading, type Webhook } from './trading.ts';
import { protectWhatBotsUse, refuseWhileInvested } from './in-use.ts';
import { readChoices } from './reading.ts';
import { seedTraders } from './seed.ts';
import { timeSeries } from './series.ts';
import { isAnotherGame, refuseUnready } from './start.ts';
import { traderWrites } from './writes.ts';

export { answerTo, money, portraits, READS_ONLY } from './answers.ts';
export { factsOf, timeOf, type KnownTrader } from './facts.ts';
export { assess, compared, sharedCoins, weakestOf, type Assessment } from './assessment.ts';
export type { Pod, StoredTrader } from './bots/bots.ts';
export { inBuyingOrder, isWorthBuying } from './bots/pairs.ts';
export { settingsOf } from './bots/settings.ts';
export { tellState } from './events.ts';

/**
 * Types only: merging into `Records` lets `backend.records('traders')` and its like know what they
 * hold. Nothing of it exists at run time.
 */
declare module '../core/records.ts' {
  interface Records {
    trades: LedgerTrade;
    'traders/pods': Pod;
    'traders/pods/events': KeptEvent;
    'traders/pods/webhooks': Webhook;
    traders: StoredTrader;
  }
}

/** A user's traders, with what their bots know: whether they are paused, and the strategy that they follow. */
export function tradersOf(backend: Backend, userId: string): KnownTrader[] {
  const pods = backend.records('traders/pods');
  return [...backend.records('traders').all(userId)].map((trader) => {
    const pod = pods.one(trader._id);
    const follows = strategyBehind(backend, trader);
    // A trader without a pod counts as not paused, and `follows` is left out altogether when no
    // strategy is found.
    return { ...trader, paused: !!pod?.paused, ...(follows && { follows }) };
  });
}

/**
 * The trading bots, the pods in which they run, and what they trade. The server's own code makes a bot with
 * `create({ userId, name, exchangeId, strategyId, … })`; `running: true` starts it at once.
 */
export async function traders(backend: Backend): Promise<void> {
  const ledger = backend.collection('trades', { readers: 'owner' });
  const pods = backend.collection('traders/pods', {
    readers: 'owner',
    staff: true,
    hidden: ['strategy', 'tradedUntil', 'tradedBefore', 'brokenRules'],
  });
  const events = backend.collection('traders/pods/events', {
    readers: 'owner',
    staff: true,
    parent: 'traderId',
  });
  const webhooks = backend.collection('traders/pods/webhooks', { readers: 'owner' });
  const bots = new Bots(backend, ledger, pods);

  // `accept` and `present` are hoisted functions, so they can be passed here, but `accept` uses
  // `kept` and `trading`, which are set only below. A write that reached it before then would
  // throw.
  const kept = backend.collection('traders', {
    grown: ['trades'],
    readers: 'owner',
    staff: true,
    writes: { create: 'accounts', patch: 'accounts', remove: 'accounts' },
    inTurn: true,
    whole: true,
    accept,
    hidden: ['since', 'begun', 'funds', 'results'],
    present,
  });
  const records = { traders: kept, pods, ledger, events, webhooks, bots };
  const trading = new Trading(backend, records);
  const commands = podCommands(backend, records, trading);
  timeSeries(backend, records);

  // Seeding runs before the hook below is added, so what it does is not wrapped by `traderWrites`.
  await seedTraders(backend, records);
  kept.hooks({ around: traderWrites(backend, records, trading, commands) });
  // Lists and files say it where they lack older ones.
  const tellSince = async ({ params, result }: Context) => {
    const since = wholeSince(backend, params['account']?._id);
    // Only a page object can carry the extra field; a result that is a bare list goes out as it
    // is.
    if (since && !Array.isArray(result)) result.simulatedSince = new Date(since).toISOString();
  };
  ledger.hooks({ after: { find: [tellSince] } });
  for (const path of [kept, ledger, events, webhooks]) path.hooks({ before: { all: [keepQuiet] } });
  protectWhatBotsUse(backend);
  // Bots that report in the user's currency go on doing so.
  whenChoiceChanges(backend, 'displayCurrency', async (userId, to, from) => {
    // Only bots that still report in the old currency follow: on a change from EUR to USD, a bot
    // set to EUR is patched and one set to GBP stays as it is.
    for (const { _id } of kept.where({ fiat_display_currency: from }, userId)) {
      await nextTurn(); // others are answered in between, however many there are
      // The trader may have been removed during the turn given away above, so it is looked up
      // again.
      if (kept.one(_id)) await kept.patch(_id, { fiat_display_currency: to });
    }
  });
  // Their daily figures are of other days now, also where a bot stands still.
  whenChoiceChanges(backend, 'timezone', async (userId) => {
    // The copy keeps the loop steady while traders are added or removed between turns.
    for (const { _id } of [...kept.all(userId)]) {
      await nextTurn();
      await trading.report(_id);
    }
  });
  // Whoever has mended the keys of an account looks next whether its bots trade again.
  backend.records('exchanges').on('patched', ({ _id: exchangeId, userId, connected }: StoredExchange) => {
    const live = kept.where({ exchangeId, running: true, dry_run: false }, userId);
    // Bots whose `healthy` already equals the account's `connected` are passed over. When an
    // account goes to connected, those marked unhealthy report and the others do nothing. The
    // reports are not awaited.
    for (const { _id, healthy } of live) if (healthy !== connected) void trading.report(_id);
  });
  strategyAction(backend, 'deploy', async (strategy, { traderId }) => {
    const { _id: strategyId, userId } = strategy;
    // Both checks throw before the patch, so a refused deployment leaves the trader with its
    // former strategy. Looking the trader up with the strategy's `userId` makes another user's
    // trader count as not found.
    refuseUnready(strategy);
    if (!kept.one(String(traderId), userId)) throw new errors.NotFound('There is no such trader');
    await trading.catchUp(String(traderId));
    await kept.patch(String(traderId), { strategyId });
    return { strategyId, traderId };
  });
  // Comes last, once the collections, hooks and listeners that trading meets are in place.
  await trading.open();

  async function accept(sent: Data, call: Call<StoredTrader>): Promise<Data> {
    const { account, method } = call;
    if (call.current) await trading.catchUp(call.current._id);
    // Read afresh after catching up, which may have changed the record that came with the call. On
    // create there is no current trader.
    const current = kept.one(call.current?._id);
    const choices = readChoices(sent, current as unknown as Data);
    // Holds just the owner and what was sent, so a field that is not being changed stays undefined
    // here. For an existing trader the owner is its own user, whoever makes the call.
    const chosen = { userId: current?.userId ?? account!._id, ...choices } as StoredTrader;
    if (choices['exchangeId'] && !bots.accountOf(chosen))
      refuse('Please choose one of your exchange accounts');
    if (choices['strategyId'] && !bots.strategyOf(chosen)) refuse('Please choose one of your strategies');
    // With a trader on account A, sending B is a move; sending A again, or no account, is not.
    const moves = chosen.exchangeId !== undefined && chosen.exchangeId !== current?.exchangeId;
    // A running trader may still change to another strategy, which lets `deploy` patch it without
    // a stop.
    if (method === 'patch' && current?.running && (moves || chosen.strategyId === ''))
      throw new errors.Conflict(`"${current.name}" is running. Please stop it first.`);
    if (current && (choices['reset'] || moves || isAnotherGame(current, choices)))
      refuseWhileInvested(backend, current);
    return choices;
  }

  /** What the bot belongs to, which every answer and event shows beside it. */
  function present(trader: StoredTrader): object {
    const { _id, name, which, avatar, connected } = bots.accountOf(trader) ?? {};
    const strategy = bots.strategyOf(trader);
    const pod = pods.one(trader._id);
    // Spreading an undefined value adds nothing, so a trader without an account, strategy or pod
    // lacks those keys instead of showing them as null.
    return {
      ...(_id && { which, exchange: { _id, name, which, avatar, connected } }),
      ...(strategy && {
        strategy: {
          _id: strategy._id,
          name: strategy.name,
          updatedAt: strategy.updatedAt,
          interval: strategy.interval,
          configured: strategy.configured,
          indicators: strategy.indicators.map(({ alias, name, description }) => ({
            alias,
            name,
            description,
          })),
        },
      }),
      // The staff's console looks for the pod under its short name.
      ...(pod && {
        'traders/pods': { pod: pod.pod },
        pod: pod.pod,
        host: pod.host,
        paused: !!pod.paused,
      }),
    };
  }
}
