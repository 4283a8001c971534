/*
 * Holds the start form for a parameter search and plugs it into the shared run panel, and can
 * write what a search found into the strategy. Form values come from three sides: the user, the
 * chosen trader and the settings stored per currency. Each change of the overrides is stored again
 * under the current currency, so switching currency or trader can bring back earlier entries. The
 * range of days is either a preset, worked out anew when needed, or the user's own.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatButtonModule } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { MatRadioModule } from '@angular/material/radio';
import { MatSelectModule } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import type { DateTime } from 'luxon';
import { StrategiesService } from '../../core/strategies/strategies.service';
import { lastDays, lastTestDay } from '../../core/timezone/typed-dates';
import { RestartOffer } from '../../core/traders/restart-offer.service';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { ConfirmationService } from '../../kit/confirmation/confirmation.service';
import { escapeMarkup } from '../../kit/confirmation/escape-markup';
import type { Trader } from '../../records/trader';
import { HyperoptService } from '../hyperopt.service';
import { DateRangeComponent, rangeControls } from '../panel/date-range.component';
import { NoTradersComponent } from '../panel/no-traders.component';
import { ABOVE_FIRST } from '../panel/positions';
import { RunPanel } from '../panel/run-panel';
import { RunPanelFrameComponent } from '../panel/run-panel-frame.component';
import { StoredCandlesComponent } from '../panel/stored-candles.component';
import type { HyperoptRun } from '../../records/run';
import { BestParametersComponent } from './best-parameters.component';
import { readCurrencySettings, stakeOf, valuesFor, writeCurrencySettings } from './currency-settings';

/**
 * A number is a count of days up to now for lastDays; 'custom' leaves the days to the date fields.
 */
type TimeRange = 7 | 15 | 30 | 60 | 'custom';

/** Searches for better parameters of the open strategy, and shows what was found. */
@Component({
  selector: 'hyperopt',
  exportAs: 'hyperopt',
  imports: [
    BestParametersComponent,
    BusyDirective,
    DateRangeComponent,
    MatButtonModule,
    MatFormFieldModule,
    MatIcon,
    MatInput,
    MatRadioModule,
    MatSelectModule,
    MatSlideToggle,
    NoTradersComponent,
    ReactiveFormsModule,
    RunPanelFrameComponent,
    StoredCandlesComponent,
  ],
  templateUrl: './hyperopt-panel.component.html',
})
export class HyperoptPanelComponent extends RunPanel<HyperoptRun, HyperoptService> {
  private readonly strategies = inject(StrategiesService);
  private readonly questions = inject(ConfirmationService);
  private readonly restart = inject(RestartOffer);

  /**
   * The numbers under overrides can be null because the user may empty a field. The names match
   * those in CurrencySettings, so values can be patched in as they are.
   */
  readonly hyperoptForm = new FormGroup({
    options: new FormGroup({
      protections: new FormControl(true, { nonNullable: true }),
      eps: new FormControl(true, { nonNullable: true }),
    }),
    overrides: new FormGroup({
      max_open_trades: new FormControl<number | null>(0),
      dry_run_wallet: new FormControl<number | null>(1),
      epochs: new FormControl<number | null>(100),
      stake_currency: new FormControl('USDT', { nonNullable: true }),
      stake_amount: new FormControl<number | null>(100),
    }),
    ...rangeControls(),
  });
  /**
   * Also steers takeRange: as long as this is a number, days offered from outside are not used.
   */
  readonly selectedTimeRange = signal<TimeRange>(30);

  readonly name = 'Hyperopt';
  readonly positions = ABOVE_FIRST;
  protected readonly currencies = ['USDT', 'USDC', 'BUSD', 'BTC', 'ETH', 'BNB'];
  protected readonly timeRanges = [7, 15, 30, 60] as const;
  private readonly overrides = this.hyperoptForm.controls.overrides;
  /**
   * Undefined until the overrides first change, which is why currency needs a fallback; it is the
   * same USDT with which the form begins.
   */
  private readonly values = toSignal(this.overrides.valueChanges);
  protected readonly currency = computed(() => this.values()?.stake_currency || 'USDT');
  protected readonly status = toSignal(this.hyperoptForm.statusChanges, { initialValue: 'INVALID' });
  /** Not every service tells what the strategy is with these values; the names of the parameters belong to no rule. */
  protected readonly found = computed(() => this.active()?.results?.found);
  /**
   * Kept for onTimeRangeChange, which runs outside an injection context, where afterNextRender
   * can't find an injector by itself.
   */
  private readonly injector = inject(Injector);
  private readonly days = viewChild(DateRangeComponent, { read: ElementRef<HTMLElement> });
  /**
   * Read once when the panel is created, then changed in place by remember and written back as a
   * whole.
   */
  private readonly perCurrency = readCurrencySettings();

  constructor() {
    super(inject(HyperoptService));
    // Patches from code emit here as well as typing does, so what a trader brings in is stored
    // too. The subscription ends with the component.
    this.overrides.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.remember());
  }

  /** Back to the start form, with everything as it was. */
  newHyperopt(): void {
    this.mode.set('add');
  }

  /** Keeps what was entered for the former currency, and brings back what belongs to the new one. */
  onStakeCurrencyChange(currency: string): void {
    // With nothing stored for BTC this gives a stake of 0.025 and a wallet of 1, and keeps the
    // form's open trades and epochs.
    const values = valuesFor(currency, this.perCurrency[currency], this.overrides.getRawValue());
    // Currency and amounts go in with one patch, so the group emits once, when all are set.
    // Setting the currency first would make remember store the former amounts under the new
    // currency.
    this.overrides.patchValue({ stake_currency: currency, ...values });
  }

  onTimeRangeChange(range: TimeRange): void {
    this.selectedTimeRange.set(range);
    if (range === 'custom') {
      // The fields show whole days, and what they show is tested.
      const { start } = this.hyperoptForm.getRawValue();
      // The start keeps its calendar day but moves to UTC midnight: 3 March 14:30 in Berlin
      // becomes 3 March 00:00 UTC, not the day or hour it would be after conversion. The end is
      // set to the last moment of the last day that can be tested.
      this.hyperoptForm.patchValue({
        start: start?.setZone('utc', { keepLocalTime: true }).startOf('day'),
        end: lastTestDay(this.zone.timezone).endOf('day'),
      });
      // Looked up when called, not before, since the date fields may not be in the view until it
      // has rendered; if they are still absent nothing happens.
      const show = () => this.days()?.nativeElement.scrollIntoView({ block: 'nearest' });
      // Returns here so that the preset below doesn't overwrite the days just set.
      return void afterNextRender(show, { injector: this.injector });
    }
    this.hyperoptForm.patchValue(lastDays(range, this.zone.timezone));
  }

  start(): Promise<void> {
    return this.launch(this.hyperoptForm.getRawValue());
  }

  /** Gives the strategy all values that were found: together they promise what the search has shown. */
  async updateStrategy(): Promise<void> {
    // Run and values are taken before the question is asked, so what gets saved is what the user
    // confirmed, even if another run becomes active meanwhile.
    const [run, found] = [this.active(), this.found()];
    if (!run || !found) return;
    const strategy = this.strategy();
    // If either time is missing this is falsy, and the sentence about later changes is left out of
    // the question.
    const since = strategy.updatedAt && run.createdAt && strategy.updatedAt > run.createdAt;
    const confirmed = await this.questions.ask({
      title: 'Update Strategy with Values',
      message:
        'The levels in its rules, the parameters of its indicators, "Sell Profit Only" with its offset, ROI table, ' +
        `stop-loss, trailing stop and protections of "${escapeMarkup(strategy.name)}" get the values that were found.` +
        (since
          ? ' Rules and settings that were changed since the search go back to what they were then.'
          : ''),
      confirm: { label: 'Update strategy' },
    });
    if (!confirmed) return;
    // The change ignores the strategy's present state and returns the values found, which is why
    // the question warns of later edits.
    const saved = await this.attempt(() => this.strategies.changeStrategy(strategy._id, () => found));
    // Without a saved strategy there is neither a notice of success nor an offer to restart.
    if (!saved) return;
    this.notices.done(`"${strategy.name}" has the values that were found`);
    // Not awaited, so the update counts as finished while the offer is still open.
    if (saved.connected) void this.restart.offer(saved);
  }

  /** Searches take long: what matters first is how far they have come. */
  protected override follow(_run: HyperoptRun, occasion?: string): void {
    this.changeMode('unfinished', occasion);
  }

  /**
   * What was stored for the trader's currency goes before the trader's own values. A stored wallet
   * of 0 counts as entered, but null falls through to the trader; for open trades 0 falls through
   * as well.
   */
  protected override takeTrader(trader: Trader): void {
    const currency = trader.stake_currency || 'USDT';
    const entry = this.perCurrency[currency];
    this.overrides.patchValue({
      // With 0, which stands there until a trader is chosen, a search would buy nothing.
      max_open_trades: entry?.max_open_trades || trader.max_open_trades,
      dry_run_wallet: entry?.dry_run_wallet ?? trader.dry_run_wallet,
      stake_currency: currency,
      stake_amount: entry?.stake_amount ?? stakeOf(trader, currency),
      epochs: entry?.epochs ?? 100,
    });
  }

  /** A range of days that was chosen holds for every account; an own one begins with its candles. */
  protected override takeRange(days: { start: DateTime; end: DateTime }): void {
    // The days passed in are dropped for a preset: with 30 selected, the last 30 days are worked
    // out again in the current time zone.
    if (this.selectedTimeRange() !== 'custom') return this.onTimeRangeChange(this.selectedTimeRange());
    this.hyperoptForm.patchValue(days);
  }

  /**
   * Runs on each change of the overrides and replaces the entry of the currency that the form now
   * shows.
   */
  private remember(): void {
    const { stake_currency, stake_amount, epochs } = this.overrides.getRawValue();
    if (!stake_currency) return;
    // Read before the entry is replaced, as entered may need the former values.
    const known = this.perCurrency[stake_currency];
    // What stands there until a trader is chosen is nobody's wish: it would go before the trader's own.
    const entered = (name: 'max_open_trades' | 'dry_run_wallet') => {
      // Dirty is set by the user's input, not by patchValue, so it tells a typed value from one
      // filled in by code.
      const { value, dirty } = this.overrides.controls[name];
      // With no trader and an untouched field, the initial 0 is not stored: the former value
      // stays, or null if there was none, and takeTrader then uses the trader's number.
      return this.trader() || dirty ? value : (known?.[name] ?? null);
    };
    this.perCurrency[stake_currency] = {
      stake_amount,
      max_open_trades: entered('max_open_trades'),
      dry_run_wallet: entered('dry_run_wallet'),
      epochs,
    };
    writeCurrencySettings(this.perCurrency);
  }
}
