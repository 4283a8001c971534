/*
 * Holds the chosen trader, the exchange account and the run settings, and edits the account's pair
 * lists. Two effects make sure that the chosen ids exist in the lists once these have arrived; for
 * the trader this goes through `chooseTrader`, which also takes its values into the overrides.
 * Edits live in signals until `save` stores them. The currency memory must take in the current
 * overrides before another currency replaces them, which sets the order of steps in several
 * methods.
 */
import { computed, effect, inject, Service, signal, untracked } from '@angular/core';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { QueryService } from '../core/backend/query.service';
import { ExchangesService } from '../core/exchanges/exchanges.service';
import { LoggerService } from '../kit/logger/logger.service';
import { remember } from '../kit/storage/remembered';
import { pairText, type ExchangeAccount, type PairRef } from '../records/exchange';
import { readCurrencySettings, writeCurrencySettings } from '../runs';
import {
  readOptions,
  readOverrides,
  memoryWith,
  researchOptions,
  withCurrency,
  withFirstTrader,
  withTrader,
  type SettingsOptions,
  type SettingsOverrides,
} from './settings/run-settings';

export type PairList = 'whitelist' | 'blacklist';

/** What research sessions and searches that are started here run with. */
@Service({ autoProvided: false })
export class ResearchSettings {
  private readonly queries = inject(QueryService);
  private readonly store = inject(ExchangesService);
  private readonly logger = inject(LoggerService);

  readonly overrides = signal(readOverrides());
  readonly options = signal(readOptions());
  /**
   * No signal, so nothing is computed anew when it changes. It reaches storage only through
   * `save`.
   */
  private memory = readCurrencySettings();

  private readonly tradersQuery = injectQuery(this.queries.records('traders'));
  /**
   * Accounts without `which` are left out, as `marketQuery` couldn't look up their market. The
   * order puts the latest changed account first, and that one becomes the default.
   */
  private readonly exchangesQuery = injectQuery(
    this.queries.records('exchanges', () => ({
      $limit: 100,
      which: { $ne: null },
      $sort: { updatedAt: -1 },
    })),
  );
  readonly traders = computed(() => this.tradersQuery.data() ?? []);
  readonly exchanges = computed(() => this.exchangesQuery.data() ?? []);
  /**
   * Tells an empty list from one that is still on its way; `traders` is empty in both cases.
   */
  readonly tradersLoaded = computed(() => this.tradersQuery.isSuccess());
  /** What somebody has to add before anything can be researched. */
  readonly missing = computed(() => {
    // The exchange account is asked for before the trader. While a query is still running, its
    // list isn't reported as missing.
    if (this.exchangesQuery.isSuccess() && !this.exchanges().length)
      return { name: 'an exchange account', link: '/exchanges' };
    return this.tradersLoaded() && !this.traders().length
      ? { name: 'a trader', link: '/traders' }
      : undefined;
  });

  readonly selectedTraderId = signal<string | null>(null);
  readonly selectedExchangeId = signal<string | null>(null);
  readonly trader = computed(() => this.traders().find(({ _id }) => _id === this.selectedTraderId()));

  private readonly exchangeQuery = injectQuery(
    this.queries.get<ExchangeAccount>('exchanges', () => this.selectedExchangeId() ?? undefined),
  );
  readonly exchange = computed(() => this.exchangeQuery.data());
  readonly isLoadingExchange = computed(() => this.exchangeQuery.isLoading());
  /**
   * Third in a chain: the chosen id loads the account, and its `which` then loads the market.
   */
  private readonly marketQuery = injectQuery(
    this.queries.records(
      'markets',
      () => ({ exchange: this.exchange()?.which, $select: ['_id', 'bases', 'quotes', 'pairs'] }),
      { enabled: () => !!this.exchange()?.which },
    ),
  );
  /** What can be traded at the account's exchange. */
  readonly pairs = computed(() => Object.keys(this.marketQuery.data()?.at(0)?.pairs ?? {}));

  readonly showOnlyStakePairs = signal(true);
  readonly filteredWhitelistPairs = computed(() => {
    // Case doesn't matter: with `usdt` as stake, BTC/USDT stays and ETH/BTC goes. Without a stake
    // currency the whole list is shown.
    const stake = this.overrides().stake_currency.toUpperCase();
    const pairs = this.exchange()?.whitelist ?? [];
    return stake ? pairs.filter(({ right }) => right.toUpperCase() === stake) : pairs;
  });

  /**
   * Decides between `withFirstTrader` and `withTrader`. It also keeps the effect below from
   * applying the trader again with each refreshed list, which would overwrite the user's changes.
   */
  private traderWasApplied = false;

  constructor() {
    effect(() => {
      const traders = this.traders();
      if (!traders.length) return;
      // The chosen one may have been deleted, or have come with a session before the list was there.
      const chosen = traders.find(({ _id }) => _id === this.selectedTraderId());
      // A missing trader is replaced by the first of the list. `chooseTrader` reads and sets the
      // overrides; tracked, each edit of the settings would run this effect again.
      if (!chosen || !this.traderWasApplied) untracked(() => this.chooseTrader((chosen ?? traders[0])._id));
    });
    effect(() => {
      const exchanges = this.exchanges();
      // Being read here, an id set from elsewhere is checked as well. The correction runs the
      // effect once more, which then finds the account and stops.
      const chosen = this.selectedExchangeId();
      if (exchanges.length && !exchanges.some(({ _id }) => _id === chosen))
        this.selectedExchangeId.set(exchanges[0]._id);
    });
  }

  /** Takes over what the trader is set to. */
  chooseTrader(id: string): void {
    this.selectedTraderId.set(id);
    // Already looks for the id set above. If the list doesn't have it yet, the id stays and the
    // effect applies the trader later.
    const trader = this.trader();
    if (!trader) return;
    const apply = this.traderWasApplied ? withTrader : withFirstTrader;
    const overrides = apply(this.overrides(), trader, this.memory);
    // Compared before the overrides are replaced: on a change from USDT to BTC, the memory takes
    // in the USDT settings while they are still there.
    if (overrides.stake_currency !== this.overrides().stake_currency)
      this.memory = memoryWith(this.memory, this.overrides());
    this.traderWasApplied = true;
    this.overrides.set(overrides);
  }

  chooseCurrency(currency: string): void {
    // Must come first, so that going from USDT to BTC and back starts from a memory that has seen
    // the latest USDT settings.
    this.memory = memoryWith(this.memory, this.overrides());
    this.overrides.update((overrides) => withCurrency(overrides, currency, this.memory));
    this.save();
  }

  /**
   * Changes the signal only; without a later `save` nothing is stored.
   */
  change(changes: Partial<SettingsOverrides>): void {
    this.overrides.update((overrides) => ({ ...overrides, ...changes }));
  }

  changeOptions(changes: Partial<SettingsOptions>): void {
    this.options.update((options) => ({ ...options, ...changes }));
  }

  save(): void {
    this.memory = memoryWith(this.memory, this.overrides());
    remember('research.settingsOverrides', this.overrides());
    remember('research.settingsOptions', this.options());
    writeCurrencySettings(this.memory);
  }

  forNewSession() {
    return researchOptions(this.options(), this.overrides());
  }

  /** Text without a slash is no pair. Resolves with whether the pair was added. */
  async addPair(list: PairList, text: string): Promise<boolean> {
    const [left, right] = text.trim().split('/');
    // `BTC/USDT` gives both halves; `BTC` has no right one and `/USDT` no left one, so neither is
    // added.
    if (!left || right === undefined) return false;
    return this.changePairs(list, (pairs) => [...pairs, { left, right }]);
  }

  removePair(list: PairList, { left, right }: PairRef): Promise<boolean> {
    // Both halves must match exactly. Removing a pair that isn't listed still resolves with true
    // if the account could be stored.
    return this.changePairs(list, (pairs) =>
      pairs.filter((pair) => pair.left !== left || pair.right !== right),
    );
  }

  private async changePairs(list: PairList, change: (pairs: PairRef[]) => PairRef[]): Promise<boolean> {
    const id = this.selectedExchangeId();
    if (!id) return false;
    try {
      // Works on the account handed in here, not on the `exchange` signal; a list that it doesn't
      // have yet counts as empty.
      await this.store.changeExchange(id, (account) => {
        const pairs = change(account[list] ?? []);
        // The service reads the two lists in different forms.
        return { [list]: list === 'whitelist' ? pairs.map(pairText) : pairs };
      });
      return true;
    } catch (error) {
      this.logger.error(`Failed to change the ${list}`, error);
      // Callers learn of a failure by this value, not by a rejected promise.
      return false;
    }
  }
}
