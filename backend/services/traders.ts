import errors from '@feathersjs/errors';
import type { NextFunction } from '@feathersjs/feathers';
import type { Backend, Context, KeptService } from '../core/backend.ts';
import type { Collection } from '../core/collection.ts';
import type { Account, Call, Data } from '../core/rights.ts';
import { seedTraders } from '../seed/traders.ts';
import type { LedgerTrade } from '../simulation/bots/ledger.ts';
import { settingsOf } from '../simulation/bots/settings.ts';
import type { SendMessage } from './messages.ts';
import { Bots, type Pod, type StoredTrader } from './traders/bots.ts';
import { podCommands, silently } from './traders/commands.ts';
import type { KeptEvent } from './traders/events.ts';
import { TradingFloor, type Webhook } from './traders/floor.ts';
import { readChoices } from './traders/reading.ts';
import { timeSeries } from './traders/series.ts';

export type { StoredTrader } from './traders/bots.ts';

/**
 * The trading bots, the pods in which they run, and what they trade. The server's own code makes a bot with
 * `create({ userId, name, exchangeId, strategyId, … })`; `running: true` starts it at once.
 */
export async function traders(
  backend: Backend,
  users: Collection<Account>,
  tell: SendMessage,
): Promise<KeptService<StoredTrader>> {
  const ledger = backend.collection<LedgerTrade>('trades', { readers: 'owner' });
  const pods = backend.collection<Pod>('traders/pods', { readers: 'owner', staff: true });
  const events = backend.collection<KeptEvent>('traders/pods/events', { readers: 'owner', staff: true });
  const webhooks = backend.collection<Webhook>('traders/pods/webhooks', { readers: 'owner' });
  const bots = new Bots(backend, ledger, pods);

  const kept = backend.collection<StoredTrader>('traders', {
    readers: 'owner',
    staff: true,
    writes: { create: 'accounts', patch: 'accounts', remove: 'accounts' },
    accept,
    present,
  });
  const floor = { traders: kept, pods, ledger, events, webhooks, bots, tell };
  const trading = new TradingFloor(backend, floor);
  const commands = podCommands(backend, floor, trading);
  timeSeries(backend, floor);

  const { exchanges: accounts, strategies } = backend.app.services;
  seedTraders({ ...floor, users: [...users.all()], accounts, strategies });
  kept.hooks({ around: { create: [complete], patch: [change], remove: [clearAway] } });
  for (const records of [events, webhooks]) records.hooks({ before: { remove: [silently] } });
  await trading.open();
  return kept;

  function accept(sent: Data, { account, method, current }: Call<StoredTrader>): Data {
    const choices = readChoices(sent, current as unknown as Data);
    const chosen = { userId: account!._id, ...choices } as StoredTrader;
    if (choices['exchangeId'] && !bots.accountOf(chosen))
      throw new errors.BadRequest('Please choose one of your exchange accounts');
    if (choices['strategyId'] && !bots.strategyOf(chosen))
      throw new errors.BadRequest('Please choose one of your strategies');
    const moves = chosen.exchangeId !== undefined && chosen.exchangeId !== current?.exchangeId;
    if (method === 'patch' && current?.running && (moves || chosen.strategyId === ''))
      throw new errors.Conflict(`"${current.name}" is running. Please stop it first.`);
    return choices;
  }

  /** The bot with what it belongs to, as every answer and event shows it. */
  function present(trader: StoredTrader): object {
    const { _id, name, which, avatar, connected } = bots.accountOf(trader) ?? {};
    const strategy = bots.strategyOf(trader);
    const pod = pods.one(trader._id);
    const { since, capital, ...shown } = trader;
    return {
      ...shown,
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
    const data: StoredTrader = { name: 'New trader', ...context.data };
    context.data = data.running ? { ...data, ...begin(data) } : data;
    await next();
    if (context.result.running) {
      await trading.startPod(context.result);
      await trading.report(context.result._id);
    }
  }

  /** Every write brings the figures up to date, so that they never contradict the settings beside them. */
  async function change(context: Context, next: NextFunction): Promise<void> {
    const before = kept.one(context.id as string, context.params['scope']);
    if (context.id === null) throw new errors.BadRequest('Traders are changed one at a time');
    if (!before) return next();
    const { reset, ...data } = context.data as Partial<StoredTrader> & { reset?: boolean };
    const starts = data.running === true && !pods.one(before._id);
    if (reset) Object.assign(data, await emptyBooks(before));
    let after: StoredTrader = { ...before, ...data };
    if (starts || needsCapital(after)) after = { ...after, ...begin(after) };
    if (starts) await trading.startPod(after);
    if (data.running === false) await trading.stopPod(after);

    const { since, capital, initial_state } = after;
    context.data = { ...data, since, capital, initial_state, ...bots.reportOf(after) };
    if (data.running === false) context.data.initial_state = 'stopped';
    await next();
  }

  /** Checks that a bot can trade, and gives it what it begins with. */
  function begin(trader: StoredTrader): Partial<StoredTrader> {
    const { name } = trader;
    const account = bots.accountOf(trader);
    const strategy = bots.strategyOf(trader);
    const settings = settingsOf(trader);
    const refuse = (reason: string) => {
      throw new errors.BadRequest(reason);
    };
    if (!account?.which) refuse(`Please choose an exchange account for "${name}" first`);
    if (!strategy) refuse(`Please choose a strategy for "${name}" first`);
    if (strategy!.configured === false) refuse(`The strategy "${strategy!.name}" is not set up yet`);
    if (!settings.dry_run && !account!.connected)
      refuse(`"${account!.name}" is not connected yet: add its API keys, or switch Dry-Run on`);
    if (!bots.pairsOf(trader, { ...bots.booksOf(trader), trades: [] }).length)
      refuse(`No pair at "${account!.name}" can be traded with ${settings.stake_currency}`);
    const since = trader.since ?? Date.now();
    if (!needsCapital(trader)) return { since, initial_state: 'running' };
    const amount = bots.unclaimed(trader);
    if (!amount) refuse(`There is no free ${settings.stake_currency} at "${account!.name}"`);
    return { since, initial_state: 'running', capital: { currency: settings.stake_currency, amount } };
  }

  function needsCapital(trader: StoredTrader): boolean {
    const { dry_run, stake_currency } = settingsOf(trader);
    return !!trader.running && !dry_run && trader.capital?.currency !== stake_currency;
  }

  /** The ledger keeps what has been traded: taxes are paid on it. What is still open goes. */
  async function emptyBooks(trader: StoredTrader): Promise<Partial<StoredTrader>> {
    await dropOpenTrades(trader);
    return { ...(trader.since && { since: Date.now() }), capital: undefined, warnings: undefined };
  }

  async function dropOpenTrades({ _id: traderId, userId }: StoredTrader): Promise<void> {
    await ledger.remove(null, { query: { traderId, is_open: true }, scope: userId });
  }

  async function clearAway({ id, params }: Context, next: NextFunction): Promise<void> {
    if (id === null) throw new errors.BadRequest('Traders are deleted one at a time');
    const trader = kept.one(id as string, params['scope']);
    await next();
    if (!trader) return;
    if (pods.one(trader._id)) await pods.remove(trader._id);
    await dropOpenTrades(trader);
    const own = { query: { traderId: trader._id }, scope: trader.userId };
    for (const records of [commands, events, webhooks]) await records.remove(null, own);
  }
}
