import errors from '@feathersjs/errors';
import type { NextFunction } from '@feathersjs/feathers';
import type { Backend, Context } from '../core/backend.ts';
import type { Call, Data } from '../core/rights.ts';
import { whenCurrencyChanges } from '../accounts/accounts.ts';
import { sendMessage } from '../messages/messages.ts';
import { strategyAction } from '../strategies/strategies.ts';
import { Bots, type Pod, type StoredTrader } from './bots.ts';
import type { LedgerTrade } from './bots/ledger.ts';
import { RISKS } from './bots/settings.ts';
import { keepQuiet, podCommands } from './commands.ts';
import type { KeptEvent } from './events.ts';
import { QUIETLY, TradingFloor, type Webhook } from './floor.ts';
import { protectWhatBotsUse, refuseWhileInvested } from './in-use.ts';
import { readChoices } from './reading.ts';
import { seedTraders } from './seed.ts';
import { timeSeries } from './series.ts';
import { begin, isAnotherGame, needsCapital } from './start.ts';
import { newWarnings } from './warnings.ts';

export type { StoredTrader } from './bots.ts';
export { tellState } from './events.ts';

declare module '../core/records.ts' {
  interface Records {
    trades: LedgerTrade;
    'traders/pods': Pod;
    'traders/pods/events': KeptEvent;
    'traders/pods/webhooks': Webhook;
    traders: StoredTrader;
  }
}

/**
 * The trading bots, the pods in which they run, and what they trade. The server's own code makes a bot with
 * `create({ userId, name, exchangeId, strategyId, … })`; `running: true` starts it at once.
 */
export async function traders(backend: Backend): Promise<void> {
  const ledger = backend.collection('trades', { readers: 'owner' });
  const pods = backend.collection('traders/pods', { readers: 'owner', staff: true });
  const events = backend.collection('traders/pods/events', {
    readers: 'owner',
    staff: true,
    parent: 'traderId',
  });
  const webhooks = backend.collection('traders/pods/webhooks', { readers: 'owner' });
  const bots = new Bots(backend, ledger, pods);

  const kept = backend.collection('traders', {
    grown: ['trades'],
    readers: 'owner',
    staff: true,
    writes: { create: 'accounts', patch: 'accounts', remove: 'accounts' },
    inTurn: true,
    whole: true,
    accept,
    hidden: ['since', 'capital', 'earlier'],
    present,
  });
  const floor = { traders: kept, pods, ledger, events, webhooks, bots };
  const trading = new TradingFloor(backend, floor);
  const commands = podCommands(backend, floor, trading);
  timeSeries(backend, floor);

  seedTraders(backend, floor);
  kept.hooks({
    around: { create: [complete], patch: [change], remove: [clearAway] },
  });
  for (const records of [kept, events, webhooks]) records.hooks({ before: { all: [keepQuiet] } });
  protectWhatBotsUse(backend);
  // Bots that report in the user's currency go on doing so.
  whenCurrencyChanges(backend, async (userId, to, from) => {
    for (const { _id } of kept.where({ fiat_display_currency: from }, userId)) {
      await kept.patch(_id, { fiat_display_currency: to });
    }
  });
  strategyAction(backend, 'deploy', async ({ _id: strategyId, userId, name, configured }, { traderId }) => {
    if (!configured) throw new errors.BadRequest(`"${name}" is not set up yet`);
    if (!kept.one(String(traderId), userId)) throw new errors.NotFound('There is no such trader');
    await kept.patch(String(traderId), { strategyId });
    return { strategyId, traderId };
  });
  await trading.open();

  function accept(sent: Data, { account, method, current }: Call<StoredTrader>): Data {
    const choices = readChoices(sent, current as unknown as Data);
    const chosen = { userId: current?.userId ?? account!._id, ...choices } as StoredTrader;
    if (choices['exchangeId'] && !bots.accountOf(chosen))
      throw new errors.BadRequest('Please choose one of your exchange accounts');
    if (choices['strategyId'] && !bots.strategyOf(chosen))
      throw new errors.BadRequest('Please choose one of your strategies');
    const moves = chosen.exchangeId !== undefined && chosen.exchangeId !== current?.exchangeId;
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
      ...(pod && { 'traders/pods': { pod: pod.pod }, pod: pod.pod, host: pod.host }),
    };
  }

  async function complete(context: Context, next: NextFunction): Promise<void> {
    const { reset, ...data } = context.data;
    const profile = String(backend.records('users').one(data.userId)?.['profile']);
    const trader: StoredTrader = { name: 'New trader', ...RISKS[profile], ...data };
    if (trader.exchangeId) trader.which = bots.accountOf(trader)?.which;
    context.data = trader.running ? { ...trader, ...beginning(trader) } : trader;
    await next();
    const { _id, running } = context.result;
    if (!running) return;
    await trading.startPod(context.result);
    await trading.report(_id);
    context.result = kept.one(_id);
  }

  /** Every write brings the figures up to date, so that they never contradict the settings beside them. */
  async function change(context: Context, next: NextFunction): Promise<void> {
    if (context.id === null) throw new errors.BadRequest('Traders are changed one at a time');
    const before = kept.one(context.id as string, context.params['scope']);
    if (!before) return next();
    const { reset, ...changes } = context.data as Partial<StoredTrader> & { reset?: boolean };
    const starts = changes.running === true && !pods.one(before._id);
    const trader = { ...before, ...changes };
    if (changes.exchangeId !== undefined) changes.which = bots.accountOf(trader)?.which;
    if (isAnotherGame(before, changes)) await trading.endAll(before);
    if (starts || needsCapital(trader)) Object.assign(changes, beginning(trader));
    if (reset) Object.assign(changes, await emptyBooks(before));
    if (starts) await trading.startPod(before);
    if (changes.running === false) {
      await trading.stopPod(before);
      changes.initial_state = 'stopped';
    }
    context.data = { ...changes, ...bots.reportOf({ ...before, ...changes }) };
    await next();
    await tellProblems(before, kept.one(before._id));
  }

  /** Whoever looks away hears of what keeps a bot from trading: once, however often it comes and goes in a day. */
  async function tellProblems(before: StoredTrader, after: StoredTrader | undefined): Promise<void> {
    if (!after) return;
    for (const { message } of newWarnings(before.warnings?.messages, after.warnings?.messages)) {
      await sendMessage(backend, after.userId, 'warning', {
        title: `${after.name} needs a look`,
        description: message,
        icon: 'heroicons_outline:exclamation-triangle',
        link: `/traders/${after._id}`,
      });
    }
  }

  function beginning(trader: StoredTrader): Partial<StoredTrader> {
    return begin(trader, bots, backend.records('users').one(trader.userId)?.['displayCurrency']);
  }

  /**
   * A bot begins anew with what it has. The ledger keeps what has been traded, since taxes are paid on it;
   * what is still open goes.
   */
  async function emptyBooks(trader: StoredTrader): Promise<Partial<StoredTrader>> {
    await dropOpenTrades(trader);
    const { since, capital, wallet, dry_run } = trader;
    const real = capital && dry_run === false && wallet?.stake === capital.currency;
    return {
      warnings: undefined,
      earlier: undefined,
      ...(since && { since: Date.now() }),
      ...(real && { capital: { ...capital, amount: wallet!.total } }),
    };
  }

  /** Never those with real money: it would be in no list any more, and nobody would look after it. */
  async function dropOpenTrades({ _id: traderId, userId }: StoredTrader): Promise<void> {
    await ledger.remove(null, { query: { traderId, is_open: true, dry_run: true }, scope: userId });
  }

  async function clearAway({ id, params }: Context, next: NextFunction): Promise<void> {
    if (id === null) throw new errors.BadRequest('Traders are deleted one at a time');
    const trader = kept.one(id as string, params['scope']);
    if (trader && params.provider) refuseWhileInvested(backend, trader);
    await next();
    if (!trader) return;
    if (pods.one(trader._id)) await pods.remove(trader._id);
    await dropOpenTrades(trader);
    const own = { ...QUIETLY, query: { traderId: trader._id }, scope: trader.userId };
    for (const records of [commands, events, webhooks]) await records.remove(null, own);
  }
}
