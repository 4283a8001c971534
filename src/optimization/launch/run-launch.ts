/*
 * Holds the choices for a new run, fills the form to match them and starts the run. Choices flow
 * downwards through signals: the strategy filters the traders, and the trader brings its account
 * and amounts. What is typed lives in the form, and look() copies it into the values signal,
 * because computed signals don't notice changes of a form. Changes by the user are remembered for
 * each currency, while amounts filled in by code are written without events and are not. start()
 * checks everything once more before it calls the store.
 */
import { computed, Directive, effect, inject, input, linkedSignal, signal, untracked } from '@angular/core';
import { messageOf } from '../../core/backend/failure';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Validators } from '@angular/forms';
import { Router } from '@angular/router';
import { NoticesService } from '../../core/notices/notices.service';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { dateOf, lastDays, lastTestDay } from '../../core/timezone/typed-dates';
import { LoggerService } from '../../kit/logger/logger.service';
import { injectAccountOf, type RunStore } from '../../runs';
import { dayOf } from '../../records/calendar';
import type { BacktestRun, HyperoptRun, RunOverrides } from '../../records/run';
import type { Strategy } from '../../records/strategy';
import type { Trader } from '../../records/trader';
import type { RunKind } from '../execution.record';
import { leadToHub } from '../lead-to-hub';
import { valuesFor, valuesOf } from './launch-amounts';
import { launchForm } from './launch-form';
import { LaunchPreferences } from './launch-preferences';

/** What both forms for new runs do: strategy, time range, trader and amounts are chosen, and the run is started. */
@Directive()
export abstract class RunLaunch {
  protected readonly logger = inject(LoggerService);
  protected readonly notices = inject(NoticesService);
  private readonly zone = inject(TimezoneService);
  private readonly router = inject(Router);

  readonly strategies = input<Strategy[]>([]);
  readonly traders = input<Trader[]>([]);
  /** Stands in while there is no strategy to choose. */
  readonly strategy = input<Strategy>();
  readonly mode = input('add');

  readonly form;
  readonly selectedTimeRange;
  readonly loading = signal({ running: false });
  private readonly preferences;
  /** Once a run was started, the button must not start another one on the way out. */
  private readonly started = signal(false);
  /** What the trader has brought, in its own currency. */
  private given: Partial<ReturnType<typeof valuesOf>> = {};
  /**
   * A copy of the form that computed signals can follow. Whoever changes the form without events
   * has to call look() afterwards, or they keep the old values.
   */
  protected readonly values;

  readonly sortedStrategies = computed(() => this.getSortedStrategies());
  /** The choice outlasts every change of the lists that leaves it possible. */
  private readonly strategyId = linkedSignal(kept(this.sortedStrategies));
  /**
   * Falls back to the single strategy when the list doesn't have the id, as with an empty list.
   */
  readonly selectedStrategy = computed(
    () => this.strategies().find(({ _id }) => _id === this.strategyId()) ?? this.strategy(),
  );
  /**
   * Ids are compared as text, so two of different types still match. Without a strategy the list
   * is empty and doesn't offer every trader.
   */
  readonly filteredTraders = computed(() => {
    const id = this.selectedStrategy()?._id;
    return id ? this.traders().filter(({ strategyId }) => String(strategyId) === String(id)) : [];
  });
  private readonly traderId = linkedSignal(kept(this.filteredTraders));
  readonly activeTrader = computed(() =>
    this.filteredTraders().findIndex(({ _id }) => _id === this.traderId()),
  );
  /**
   * Without traders the index is -1, and at(-1) of an empty list is undefined.
   */
  readonly trader = computed(() => this.filteredTraders().at(this.activeTrader()));
  readonly exchange = injectAccountOf(this.trader);

  /** The candles that are stored for the strategy's interval. */
  readonly candles = computed(
    () => this.exchange()?.downloaded?.pairs?.[this.selectedStrategy()?.interval ?? ''] ?? [],
  );
  readonly maxDate = lastTestDay(this.zone.timezone);
  /**
   * Takes the first stored range as the earliest, which relies on their order. Without candles the
   * limit lies five years before maxDate.
   */
  readonly minDate = computed(() => {
    const first = this.candles().at(0)?.from;
    return first ? dateOf(dayOf(first, 'UTC')) : this.maxDate.minus({ years: 5 });
  });

  readonly stakeCurrency = computed(() => this.values().overrides.stake_currency || 'USDT');
  readonly isFormValidForStart = computed(() => {
    const { start, end, overrides } = this.values();
    const complete = start && end && this.selectedStrategy() && this.trader() && this.exchange();
    return !!complete && this.hasAmounts(overrides) && !this.loading().running && !this.started();
  });

  /* eslint-disable @angular-eslint/prefer-inject -- each form hands over its own store */
  constructor(
    readonly kind: RunKind,
    private readonly runs: Pick<RunStore<BacktestRun | HyperoptRun>, 'start'>,
  ) {
    /* eslint-enable @angular-eslint/prefer-inject */
    this.preferences = new LaunchPreferences(kind, this.logger);
    const { lastCurrency, timeRange } = this.preferences.global;
    this.form = launchForm(kind, lastCurrency);
    // Has to exist before setTimeRange is called below, because that ends in look(), which writes
    // to it.
    this.values = signal(this.form.getRawValue());
    this.selectedTimeRange = signal(timeRange ?? '30');
    this.setTimeRange(this.selectedTimeRange());

    const { overrides } = this.form.controls;
    // A control announces its change before its group does. So the amounts for the new currency
    // are filled in before savePreferences reads them: going from USDT to ETH with nothing typed
    // or saved stores 0.1 and 0.01 under ETH, and not 1000 and 100.
    overrides.controls.stake_currency.valueChanges
      .pipe(takeUntilDestroyed())
      .subscribe((currency) => this.changeCurrency(currency));
    overrides.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.savePreferences());
    this.form.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.look());

    // Follows the id of the trader alone. The rest is read untracked, so a new list that still has
    // this trader doesn't overwrite what was typed in the meantime.
    effect(() => {
      if (this.traderId())
        untracked(() => this.fill((this.given = valuesOf(this.trader()!, this.savedAmounts))));
    });
  }

  /** Most recently updated first. */
  getSortedStrategies(): Strategy[] {
    // A missing or unreadable date becomes 0 and sorts last; as NaN it would spoil the comparison.
    const time = ({ updatedAt }: Strategy) => Date.parse(updatedAt ?? '') || 0;
    // Sorts a copy, because the array belongs to whoever passed it in.
    return [...(this.strategies() ?? [])].sort((one, other) => time(other) - time(one));
  }

  onStrategyChange(id: string): void {
    this.strategyId.set(id);
  }

  /** Chooses the trader at that place of the list. */
  selectWhichTrader(place: number): void {
    this.traderId.set(this.filteredTraders()[place]?._id);
  }

  onTimeRangeChange(range: string): void {
    this.selectedTimeRange.set(range);
    // Saved here and not in setTimeRange, which the constructor also calls with the range that was
    // just read.
    this.preferences.saveGlobal({ timeRange: range });
    this.setTimeRange(range);
  }

  /** Ends a range of so many days at the present moment; one of the user's own begins empty. */
  setTimeRange(range: string): void {
    const { start, end } = this.form.controls;
    for (const control of [start, end]) {
      // New validators take effect at the next check of the control, which patchValue below brings
      // about.
      control.setValidators(range === 'custom' ? Validators.required : null);
    }
    const days = parseInt(range, 10);
    // 'custom' has no number either but must go on, to empty the dates. Any other word leaves them
    // as they are.
    if (range !== 'custom' && Number.isNaN(days)) return;
    this.form.patchValue(
      range === 'custom' ? { start: null, end: null } : lastDays(days, this.zone.timezone),
    );
    // Needed for the call in the constructor, where nothing listens to the form yet.
    this.look();
  }

  navigateToHome(): void {
    void this.router.navigate(['/optimization']);
  }

  async start(): Promise<void> {
    const { start, end, overrides, options } = this.form.getRawValue();
    const [strategy, trader, exchange] = [this.selectedStrategy(), this.trader(), this.exchange()];
    // Repeats what isFormValidForStart tells the page, since this method can also be called
    // without the button. It narrows the types as well, so that the ids and dates below can't be
    // null.
    if (!start || !end || !strategy || !trader || !exchange || this.loading().running || this.started()) {
      const present = { start, end, trader: trader?._id, exchange: exchange?._id, ...this.loading() };
      this.logger.warn(`Cannot start ${this.kind} - missing required data:`, present);
      return;
    }
    if (!this.hasAmounts(overrides)) {
      this.logger.warn(`Cannot start ${this.kind} - missing override parameters:`, overrides);
      return;
    }
    // Set before the first await, so that a second click stops at the check above.
    this.loading.set({ running: true });
    const name = this.kind === 'backtest' ? 'Backtest' : 'Hyperopt';
    try {
      await this.runs.start(
        trader._id,
        exchange._id,
        strategy._id,
        overrides as RunOverrides,
        options,
        start.toJSDate(),
        end.toJSDate(),
      );
      // Set on success only: after a failure, finally clears running and the user can try again.
      this.started.set(true);
      this.notices.tell(`${name} execution started successfully!`, 'success', 5000);
      leadToHub(this.router);
    } catch (error) {
      this.notices.tell(messageOf(error, `Failed to start ${this.kind} execution`), 'error', 5000);
    } finally {
      this.loading.set({ running: false });
    }
  }

  /**
   * An arrow function, so that it keeps its this when valuesOf calls it.
   */
  private readonly savedAmounts = (currency: string) => this.preferences.amountsFor(currency);

  /**
   * 0 counts as missing, just like null. Epochs are asked of a hyperopt only, because the form of
   * a backtest has no such control.
   */
  private hasAmounts({ max_open_trades, dry_run_wallet, epochs }: Record<string, unknown>): boolean {
    return !!max_open_trades && !!dry_run_wallet && (this.kind === 'backtest' || !!epochs);
  }

  private changeCurrency(currency: string): void {
    if (!currency) return;
    const present = this.form.controls.overrides.getRawValue();
    // Saved amounts for the currency go first. Otherwise typed ones stay and untouched ones are
    // replaced: from USDT with 5000 and 100 to BTC gives 5000 and 0.01.
    this.fill(valuesFor(currency, present, { saved: this.savedAmounts(currency), given: this.given }));
  }

  private savePreferences(): void {
    const { stake_currency, dry_run_wallet, stake_amount, fee } = this.form.controls.overrides.getRawValue();
    // Spreading false adds nothing, so a hyperopt is saved without a fee.
    const amounts = { dry_run_wallet, stake_amount, ...(this.kind === 'backtest' && { fee }) };
    if (stake_currency) this.preferences.saveAmounts(stake_currency, amounts);
  }

  /** Doesn't count as a change of the user's: nothing is remembered. */
  private fill(values: Parameters<typeof this.form.controls.overrides.patchValue>[0]): void {
    // Without events neither changeCurrency nor savePreferences is set off, and look() has to be
    // called by hand. Controls that values doesn't name keep what they hold.
    this.form.controls.overrides.patchValue(values, { emitEvent: false });
    this.look();
  }

  private look(): void {
    this.values.set(this.form.getRawValue());
  }
}

/** The id that was chosen, as long as the list has it; else that of the first record. */
function kept(source: () => { _id: string }[]) {
  return {
    source,
    // Runs again when the list changes; previous holds the value until then, including one that
    // was set by hand. With b chosen, a list of a, b and c keeps b, a list of a and c gives a, and
    // an empty one gives undefined.
    computation: (list: { _id: string }[], previous?: { value: string | undefined }) =>
      list.some(({ _id }) => _id === previous?.value) ? previous?.value : list.at(0)?._id,
  };
}
