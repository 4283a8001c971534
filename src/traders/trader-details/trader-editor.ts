import { computed, DestroyRef, effect, inject, Service, signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Conflict } from '@feathersjs/errors';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { map, startWith } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import { CurrencyService } from '../../core/currency/currency.service';
import { isMoney } from '../../core/currency/format-money';
import { NoticesService } from '../../core/notices/notices.service';
import { UserService } from '../../core/session/user.service';
import { isSame, mergeEdits } from '../../core/store/merge-edits';
import { TradersService } from '../../core/traders/traders.service';
import type { Trader, TraderSettings } from '../../records/trader';
import { chooseStrategies, type StrategyOrder } from './strategy-choice';
import { buildTraderForm, fillTraderForm, hasSameStake, readTraderForm } from './trader-form';
import { TraderPage } from './trader-page';

const OTHER_STAKE =
  'Dry-Run, the currency or the amount has been changed in another window meanwhile. Please cancel, and look at them again.';

/** Of each strategy, for its card. */
const SHOWN_FIELDS = ['name', 'stoploss', 'interval', 'createdAt', 'updatedAt'];

/** The settings of the open trader: always those of its record, until the user edits them. */
@Service({ autoProvided: false })
export class TraderEditor {
  private readonly queries = inject(QueryService);
  private readonly store = inject(TradersService);
  private readonly users = inject(UserService);
  private readonly currencies = inject(CurrencyService);
  private readonly notices = inject(NoticesService);
  private readonly page = inject(TraderPage);
  private readonly life = inject(DestroyRef);

  /** Whether the settings are shown. */
  readonly editMode = signal(false);
  readonly updating = signal(false);

  readonly traderForm = buildTraderForm();
  /** What the form showed when it was filled or saved: all that differs from it has been changed since. */
  private before = readTraderForm(this.traderForm);
  /** The record whose stake the form shows. */
  private seen: Partial<Trader> = {};
  private readonly state = toSignal(
    this.traderForm.events.pipe(
      startWith(null),
      map(() => ({ values: this.traderForm.getRawValue(), invalid: this.traderForm.invalid })),
    ),
    { requireSync: true },
  );
  readonly values = computed(() => this.state().values);
  readonly invalid = computed(() => this.state().invalid);

  // ---- The strategy picker ----

  private readonly strategiesQuery = injectQuery(
    this.queries.records('strategies', () => ({ $sort: { updatedAt: -1 }, $select: SHOWN_FIELDS }), {
      staleTime: 60_000,
    }),
  );
  /** All of the user's, the newest first. */
  readonly strategies = computed(() => this.strategiesQuery.data() ?? []);
  /** Known only once they have been read. */
  readonly hasNoStrategies = computed(() => this.strategiesQuery.data()?.length === 0);
  readonly strategySearch = signal('');
  readonly strategySortOrder = signal<StrategyOrder>('latest');
  readonly getFilteredStrategies = computed(() => {
    const inUse = [this.values().strategyId, this.page.trader()?.strategyId];
    return chooseStrategies(this.strategies(), this.strategySearch(), this.strategySortOrder(), inUse);
  });
  /** The trader's record names its own one, whether the others can be read or not. */
  readonly getSelectedStrategyName = computed(() => {
    const { strategyId } = this.values();
    const own = this.page.trader()?.strategy;
    const known = [...this.strategies(), ...(own ? [own] : [])];
    return known.find(({ _id }) => strategyId && String(_id) === String(strategyId))?.name;
  });

  constructor() {
    effect(() => {
      const trader = this.page.trader();
      if (trader && !this.editMode()) untracked(() => this.fill(trader));
    });
  }

  toggleEditMode(on = !this.editMode()): void {
    this.editMode.set(on);
  }

  selectStrategy(id: string): void {
    this.traderForm.controls.strategyId.setValue(String(id));
  }

  /**
   * The stake and the simulated wallet are in the same currency: as the numbers that they were, they could be worth
   * millions. A stake that has been typed stays: its field stands before that of the currency.
   */
  selectStakeCurrency(currency: string): void {
    const { stake_currency: chosen, stake_amount: stake, dry_run_wallet: wallet } = this.traderForm.controls;
    const { stake_currency: former = '', stake_amount, dry_run_wallet } = this.before;
    const money = this.currencies.money();
    // Without a rate an amount stays as it is, in sight.
    const inChosen = (amount: unknown, from: string) => {
      const worth = from === currency ? undefined : money.worth(Number(amount), from, currency);
      return worth ? Number(worth.toFixed(isMoney(currency) ? 2 : 8)) : (amount as string | number);
    };
    // What the form was filled with is valued anew each time, so that the way back leads to the same amounts.
    if (stake.pristine) stake.setValue(inChosen(stake_amount, former));
    wallet.setValue(
      wallet.pristine ? inChosen(dry_run_wallet, former) : inChosen(wallet.value, chosen.value),
    );
    chosen.setValue(currency);
  }

  selectPairHandling(method: TraderSettings['handling']): void {
    this.traderForm.controls.handling.setValue(method);
  }

  toggleStrategySortOrder(): void {
    this.strategySortOrder.update((order) => (order === 'latest' ? 'oldest' : 'latest'));
  }

  async updateTrader(): Promise<void> {
    if (this.updating()) return;
    const { before, seen } = this;
    const edited = readTraderForm(this.traderForm);
    this.updating.set(true);
    try {
      const saved = await this.store.changeTrader(this.page.id, (current) => {
        if (!hasSameStake(edited, before) && !hasSameStake(current, seen)) throw new Conflict(OTHER_STAKE);
        return mergeEdits(edited, before, this.settingsOf(current));
      });
      if (this.life.destroyed) return;
      this.notices.done('Saved');
      this.before = edited;
      // What another window has chosen is in the saved record, but not in the form.
      if (!hasSameStake(edited, before)) this.seen = saved;
      // What was typed meanwhile is still to be saved.
      if (isSame(readTraderForm(this.traderForm), edited)) this.toggleEditMode(false);
    } catch (error) {
      if (this.life.destroyed) this.notices.failed(`"${edited.name}" could not be saved`, error);
      else void this.notices.refused(error);
    } finally {
      this.updating.set(false);
    }
  }

  /** Ties a trader to an exchange account, whose name a new one takes over, and goes on with its settings. */
  async selectWhichExchange(exchangeId: string): Promise<void> {
    if (this.updating()) return; // pressed twice: the second answer would replace what has been typed by then
    this.updating.set(true);
    try {
      const { name } = this.page.getExchangeByAlias(exchangeId);
      const saved = await this.store.changeTrader(this.page.id, (trader) => {
        const isNew = trader.exchangeId === undefined; // one that has lost its account holds an empty text
        return { ...(isNew && name && { name }), exchangeId };
      });
      this.fill(saved);
      this.toggleEditMode(true);
    } finally {
      this.updating.set(false);
    }
  }

  private fill(trader: Trader): void {
    fillTraderForm(this.traderForm, trader, this.users._userSignal()?.displayCurrency);
    this.before = readTraderForm(this.traderForm);
    this.seen = trader;
  }

  private settingsOf(trader: Trader): Partial<Trader> {
    const form = buildTraderForm();
    fillTraderForm(form, trader, this.users._userSignal()?.displayCurrency);
    return readTraderForm(form);
  }
}
