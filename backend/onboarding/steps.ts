/*
 * Turns the choices of a newcomer into accounts, a strategy, simulated traders and settings. The
 * caller runs a step when its field was sent, and merges what the step returns into the status
 * that the next one receives as made. Accounts and traders are picked by ids from that status or
 * from the user's own records, so a step can be repeated. A choice that can't be used is refused
 * by throwing, which keeps the caller from storing the step as done.
 */
import type { Backend } from '../core/backend.ts';
import { refuse } from '../core/reading.ts';
import type { Data } from '../core/rights.ts';
import { marketplaceOf, openAccount } from '../exchanges/exchanges.ts';
import { FIAT_CURRENCIES } from '../world/market.ts';
import { presetNotifications } from './presets.ts';

/** What the first steps have made so far. */
export interface Made {
  /**
   * The accounts of the latest choice. Each run replaces the list, and compares it with the former
   * one to find what was dropped.
   */
  exchanges?: string[];
  strategy?: string;
  /**
   * Unlike the exchanges these add up, so a later run keeps the traders started before.
   */
  traders?: string[];
}

export interface Step {
  /**
   * The name of the step in the stored progress. It can differ from the field: "strategy" is
   * chosen by "templateId".
   */
  key: string;
  /** The field under which the choice comes. */
  field: string;
  /** Does what was chosen, and gives what it has made. */
  run(choice: unknown, userId: string, made: Made): Promise<Made>;
}

/** What the last page before the start promises. */
const FIRST_TRADER = {
  dry_run: true,
  dry_run_wallet: 1,
  stake_currency: 'BTC',
  stake_amount: '0.0025',
  handling: 'VolumePairList',
} as const;

/**
 * The first steps in their order. A step that comes again, because of a second click, a lost answer or a new
 * beginning, goes on with what is there already instead of making it twice.
 */
export function firstSteps(backend: Backend): Step[] {
  const users = backend.records('users');
  const exchanges = backend.records('exchanges');
  const strategies = backend.records('strategies');
  const traders = backend.records('traders');
  const templates = backend.records('strategies/templates');

  // If several fields come at once they are run in this order, so that the traders find the
  // strategy made just before them.
  return [
    { key: 'exchanges', field: 'exchanges', run: openAccounts },
    { key: 'preferences', field: 'preferences', run: setCurrency },
    { key: 'strategy', field: 'templateId', run: makeStrategy },
    { key: 'traders', field: 'traders', run: startTraders },
    { key: 'notifications', field: 'notifications', run: setNotifications },
  ];

  async function openAccounts(choice: unknown, userId: string, made: Made): Promise<Made> {
    const aliases = [...new Set(Array.isArray(choice) ? choice.map(String) : [])];
    if (!aliases.length) refuse('Please choose at least one exchange');
    // Every name is looked up before the first account is opened, so one unknown exchange leaves
    // nothing behind.
    const marketplaces = aliases.map(
      (alias) => marketplaceOf(backend, alias) ?? refuse(`The exchange "${alias}" is not supported`),
    );
    const chosen: string[] = [];
    for (const marketplace of marketplaces) {
      // One account per exchange is enough here: any that the user has there already is taken,
      // even if the first steps haven't made it.
      const known = [...exchanges.all(userId)].find(({ which }) => which === marketplace.alias);
      chosen.push((known ?? (await openAccount(backend, userId, marketplace)))._id);
    }
    // Only accounts from an earlier run of this step can go. After okx and bybit, choosing kraken
    // removes both unless a trader uses them or they were changed.
    const dropped = (made.exchanges ?? []).filter((id) => !chosen.includes(id) && isUntouched(id, userId));
    for (const id of dropped) await exchanges.remove(id);
    return { exchanges: chosen };
  }

  /** Whether an account is as the first steps have made it, and nothing depends on it. */
  function isUntouched(id: string, userId: string): boolean {
    const account = exchanges.one(id, userId);
    const used = [...traders.all(userId)].some(({ exchangeId }) => exchangeId === id);
    // Equal times mean that nothing was written to the account since it was made, so a user's own
    // changes are never thrown away.
    return !!account && !used && account.createdAt === account.updatedAt;
  }

  async function setCurrency(choice: unknown, userId: string): Promise<Made> {
    const { displayCurrency } = (choice ?? {}) as Data;
    if (!FIAT_CURRENCIES.includes(displayCurrency as string)) refuse('This currency is not supported');
    await users.patch(userId, { displayCurrency });
    return {};
  }

  async function makeStrategy(choice: unknown, userId: string, made: Made): Promise<Made> {
    const template = templates.one(String(choice));
    if (!template?.public) refuse('This template is not offered any more. Please choose another one.');
    const { _id: templateId, name } = template;
    // The id finds a strategy that was renamed since. After a new beginning made is empty, and
    // then the name of the template has to do.
    const known = [...strategies.all(userId)].find(
      (strategy) =>
        strategy.templateId === templateId && (strategy._id === made.strategy || strategy.name === name),
    );
    const strategyId = (known ?? (await strategies.create({ userId, name, templateId })))._id;
    await users.patch(userId, { bootstrap: { strategy: { strategyId } } });
    return { strategy: strategyId };
  }

  async function startTraders(choice: unknown, userId: string, made: Made): Promise<Made> {
    const ids = [...new Set(Array.isArray(choice) ? choice.map(String) : [])];
    // Ids that aren't accounts of this user drop out silently, and the step is refused only if
    // none is left.
    const accounts = ids.flatMap((id) => exchanges.one(id, userId) ?? []);
    if (!accounts.length)
      refuse('There is no such exchange account any more. Please pick your exchanges again.');
    if (!strategies.one(made.strategy, userId)) refuse('Please choose a strategy first');

    const started = new Set(made.traders);
    // Holds only the traders created in this run, so that a failure never deletes one that was
    // there before.
    const begun: string[] = [];
    try {
      for (const { _id: exchangeId, name } of accounts) {
        // Serves both to search and to create. As it asks for dry_run, a trader with real money is
        // never taken for the first one nor set running.
        const trader = { userId, exchangeId, strategyId: made.strategy, dry_run: true };
        const [known] = traders.where(trader, userId);
        if (known && !known.running) await traders.patch(known._id, { running: true });
        // The account and strategy are spread after the defaults, and the trader takes the name of
        // its account.
        const { _id } = known ?? (await traders.create({ ...FIRST_TRADER, ...trader, name, running: true }));
        if (!known) begun.push(_id);
        started.add(_id);
      }
    } catch (error) {
      // The user is told that nothing has started.
      for (const id of begun) await traders.remove(id);
      throw error;
    }
    return { traders: [...started] };
  }

  async function setNotifications(choice: unknown, userId: string): Promise<Made> {
    const chosen = presetNotifications((choice as Data | null)?.['preset']);
    if (!chosen) refuse('Please choose one of the two settings');
    const current = users.one(userId)?.['notifications'] as object | undefined;
    // Email and push are replaced as a whole, while channels that the preset doesn't name stay as
    // they are.
    await users.patch(userId, { notifications: { ...current, ...chosen } });
    return {};
  }
}
