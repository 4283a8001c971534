import type { NextFunction } from '@feathersjs/feathers';
import type { Backend, Context, KeptService } from '../core/backend.ts';
import { refuse } from '../core/reading.ts';
import { sendMessage } from '../messages/messages.ts';
import { emptied, taken, type StoredTrader } from './bots/bots.ts';
import { neededFor } from './bots/report.ts';
import { riskOf, settingsOf } from './bots/settings.ts';
import type { Command } from './commands.ts';
import { QUIETLY, type TradingRecords, type Trading } from './trading.ts';
import { refuseWhileInvested } from './in-use.ts';
import { RealMoney } from './real-money.ts';
import { begin, goesLive, isAnotherGame, refuseUnready } from './start.ts';
import { newWarnings } from './warnings.ts';

/** What decides how much money a bot can use. */
const STAKES = ['stake_amount', 'max_open_trades', 'tradable_balance_ratio'] satisfies (keyof StoredTrader)[];

const isLive = (trader: StoredTrader) => !settingsOf(trader).dry_run;

/** What else a write of a trader does: its pod starts or ends, and books and figures follow. */
export function traderWrites(
  backend: Backend,
  records: TradingRecords,
  trading: Trading,
  commands: KeptService<Command>,
) {
  const { traders: kept, pods, ledger, events, webhooks, bots } = records;
  const money = new RealMoney(backend, bots);

  return { create: [complete], patch: [change], remove: [clearAway] };

  async function complete(context: Context, next: NextFunction): Promise<void> {
    const { reset, ...data } = context.data;
    const profile = backend.records('users').one(data.userId)?.['profile'];
    // Said from the start: whoever reads of a bot must not take simulated money for real.
    const trader: StoredTrader = { name: 'New trader', dry_run: true, ...riskOf(profile), ...data };
    if (trader.exchangeId) trader.which = bots.accountOf(trader)?.which;
    context.data = trader.running ? { ...trader, ...beginning(trader) } : trader;
    await next();
    const { _id, running } = context.result;
    tellStrategies(undefined, context.result);
    if (!running) return;
    await trading.startPod(context.result);
    await trading.report(_id);
    await overtake(context.result);
    context.result = kept.one(_id);
  }

  /** Every write brings the figures up to date, so that they never contradict the settings beside them. */
  async function change(context: Context, next: NextFunction): Promise<void> {
    if (context.id === null) refuse('Traders are changed one at a time');
    const before = kept.one(context.id as string, context.params['scope']);
    if (!before) return next();
    const { reset, ...changes } = context.data as Partial<StoredTrader> & { reset?: boolean };
    const starts = changes.running === true && !pods.one(before._id);
    const isOther = isAnotherGame(before, changes);
    const outgrows = !reset && isTooSmall(before, changes);
    if (reset) Object.assign(changes, money.anew(before));
    if (outgrows) Object.assign(changes, emptied({ ...before, ...changes }));
    if (changes.exchangeId !== undefined && changes.exchangeId !== before.exchangeId) {
      changes.which = bots.accountOf({ ...before, ...changes })?.which;
      Object.assign(changes, money.withoutFunds({ ...before, ...changes }));
    }
    // Refuses what can't be, before anything is done for it.
    const begins = starts || goesLive(before, changes);
    const claims = !!pods.one(before._id) && isLive(before) && STAKES.some((field) => field in changes);
    if (begins) Object.assign(changes, beginning({ ...before, ...changes }));
    else if (claims) Object.assign(changes, money.fundsFor({ ...before, ...changes }));
    // A running bot follows another strategy at once, and as it is now.
    const isRunning = !!pods.one(before._id) && changes.running !== false;
    const turns = isRunning && (changes.strategyId ?? before.strategyId) !== before.strategyId;
    const strategy = turns ? bots.strategyOf({ ...before, ...changes }) : undefined;
    if (strategy) refuseUnready(strategy);
    if (isOther || outgrows) await trading.endAll(before);
    if (reset) {
      // The ledger keeps what has been traded, since taxes are paid on it.
      await dropOpenTrades(before);
      changes.warnings = undefined;
    }
    // Pages show what the engine has last told, also once it stands still: that was of other money, or of former books.
    if (reset || isOther || outgrows)
      await commands.remove(null, { query: { traderId: before._id }, scope: before.userId });
    const trader = { ...before, ...changes };
    if (starts) await trading.startPod(trader);
    if (changes.running === false) {
      await trading.stopPod(before);
      changes.initial_state = 'stopped';
    }
    if (strategy) await pods.patch(before._id, { strategy: taken(strategy) });
    if (strategy || isOther || reset) trading.beginAfresh(before._id);
    context.data = { ...changes, ...bots.reportOf({ ...before, ...changes }) };
    await next();
    const after = kept.one(before._id);
    if (after && (begins || claims)) await overtake(after);
    tellStrategies(before, after);
    await tellProblems(before, after);
  }

  /** No money stands in the books of two bots. */
  async function overtake(trader: StoredTrader): Promise<void> {
    for (const { _id, funds } of money.overtakenBy(trader)) await kept.patch(_id, { funds });
  }

  /** Each strategy says who trades with it, and what that has brought. */
  function tellStrategies(before: StoredTrader | undefined, after: StoredTrader | undefined): void {
    if (useOf(before) === useOf(after)) return;
    for (const id of new Set([before?.strategyId, after?.strategyId])) {
      const strategy = backend.records('strategies').one(id);
      if (strategy) backend.announce('strategies', strategy);
    }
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
    const displayCurrency = backend.records('users').one(trader.userId)?.['displayCurrency'];
    return begin(trader, { bots, money, displayCurrency });
  }

  /** Whether a bot turns to a simulated wallet that could not have paid for what has been traded with it. */
  function isTooSmall(before: StoredTrader, changes: Partial<StoredTrader>): boolean {
    const after = { ...before, ...changes };
    const isOther = isAnotherGame(before, changes) || after.dry_run_wallet !== before.dry_run_wallet;
    if (!isOther || !settingsOf(after).dry_run) return false;
    const books = bots.booksOf(after);
    return neededFor(books) > books.capital;
  }

  /** Never those with real money: it would be in no list any more, and nobody would look after it. */
  async function dropOpenTrades({ _id: traderId, userId }: StoredTrader): Promise<void> {
    await ledger.remove(null, { query: { traderId, is_open: true, dry_run: true }, scope: userId });
  }

  async function clearAway({ id, params }: Context, next: NextFunction): Promise<void> {
    if (id === null) refuse('Traders are deleted one at a time');
    const trader = kept.one(id as string, params['scope']);
    if (trader && params.provider) refuseWhileInvested(backend, trader);
    if (trader) await dropOpenTrades(trader); // first: nobody else could end them
    await next();
    if (!trader) return;
    bots.bookkeeping.remove(trader);
    tellStrategies(trader, undefined);
    if (pods.one(trader._id)) await pods.remove(trader._id);
    const own = { ...QUIETLY, query: { traderId: trader._id }, scope: trader.userId };
    for (const records of [commands, events, webhooks]) await records.remove(null, own);
  }
}

function useOf({ strategyId, name, running, exchangeId, results }: Partial<StoredTrader> = {}): string {
  return JSON.stringify([strategyId, name, running, exchangeId, results]);
}
