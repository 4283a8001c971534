/*
 * Prepares what the page of a launch form shows: wording, time ranges, and rows for strategies,
 * traders and amounts. All choices live in the RunLaunch that is passed in, and the lists are
 * computed from its signals. A pick goes back by a call to one of its methods, after which those
 * signals refresh the page.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  viewChild,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { MatRadioModule } from '@angular/material/radio';
import { MatSelectModule } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { RouterLink } from '@angular/router';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { DaysPipe } from '../../core/timezone/date.pipes';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { DateRangeComponent, NoTradersComponent } from '../../runs';
import { ChoiceRowsComponent } from './choice-rows.component';
import { CURRENCIES } from './launch-amounts';
import { LAUNCH_WORDS } from './launch-words';
import type { RunLaunch } from './run-launch';
import { BusyDirective } from '../../kit/busy/busy.directive';

/** The page of a form for new runs. What only one of them shows stands inside, in the last column. */
@Component({
  selector: 'launch-frame',
  imports: [
    BusyDirective,
    ChoiceRowsComponent,
    CoinIconComponent,
    DateRangeComponent,
    DaysPipe,
    MatButton,
    MatFormFieldModule,
    MatIcon,
    MatInput,
    MatRadioModule,
    MatSelectModule,
    MatSlideToggle,
    NoTradersComponent,
    ReactiveFormsModule,
    RouterLink,
  ],
  templateUrl: './launch-frame.component.html',
  host: { class: '@container flex grow flex-col' },
})
export class LaunchFrameComponent {
  private readonly zone = inject(TimezoneService);
  /**
   * An event handler has no injection context, which afterNextRender needs; this injector is
   * handed over in its place.
   */
  private readonly injector = inject(Injector);
  /**
   * Read as an element because it gets scrolled to; undefined as long as the page shows no date
   * range.
   */
  private readonly days = viewChild(DateRangeComponent, { read: ElementRef<HTMLElement> });

  readonly launch = input.required<RunLaunch>();

  protected readonly words = computed(() => LAUNCH_WORDS[this.launch().kind]);
  /**
   * setTimeRange parses these values as a number of days, so '30' means 30 days, and tests for
   * 'custom' by name. A new value has to be a number to have an effect on the dates.
   */
  protected readonly ranges = [
    { value: '7', label: 'Last 7 days' },
    { value: '30', label: 'Last 30 days' },
    { value: '90', label: 'Last 90 days' },
    { value: 'custom', label: 'Custom Range' },
  ];
  protected readonly currencies = CURRENCIES;
  protected readonly strategies = computed(() =>
    this.launch()
      .sortedStrategies()
      .map(({ _id, name, updatedAt }) => ({ id: _id, title: name, text: this.updated(updatedAt) })),
  );
  /**
   * With no strategy chosen this reads 'Never updated', just as for a strategy without a date.
   */
  protected readonly lastUpdate = computed(() => this.updated(this.launch().selectedStrategy()?.updatedAt));
  /**
   * Must keep the order of filteredTraders, since chooseTrader uses a place in this list as a
   * place in that one. Without an exchange name but with USDT the text is 'Trader configuration •
   * USDT'.
   */
  protected readonly traders = computed(() =>
    this.launch()
      .filteredTraders()
      .map(({ _id, name, exchange, stake_currency: currency }) => ({
        id: _id,
        title: name ?? '',
        text: (exchange?.name || 'Trader configuration') + (currency ? ` • ${currency}` : ''),
      })),
  );
  /**
   * The control names are those of the overrides group in launchForm. The last entry comes from
   * the wording of the kind: fee with a step of 0.01 for a backtest, epochs with a step of 1 for a
   * hyperopt.
   */
  protected readonly fields = computed(() => {
    const currency = this.launch().stakeCurrency();
    return [
      {
        control: 'max_open_trades',
        label: 'Max Open Trades',
        hint: 'Maximum number of concurrent trades',
        placeholder: '3',
        step: 1,
      },
      {
        control: 'dry_run_wallet',
        label: 'Starting Balance',
        hint: 'Initial capital for backtesting simulation',
        placeholder: '1000',
        unit: currency,
        step: 'any',
      },
      {
        control: 'stake_amount',
        label: 'Stake Per Trade',
        hint: 'Amount to invest per trade',
        placeholder: '100',
        unit: currency,
        step: 0.01,
      },
      { ...this.words().own, step: this.words().own.control === 'fee' ? 0.01 : 1 },
    ];
  });

  /** The fields for days of one's own open where the bar at the bottom may hide them. */
  protected chooseRange(range: string): void {
    this.launch().onTimeRangeChange(range);
    const show = () => this.days()?.nativeElement.scrollIntoView({ block: 'nearest' });
    // The date fields may appear only through the change just made, so they are looked up after
    // the next rendering; before it, days() could still be undefined.
    afterNextRender(show, { injector: this.injector });
  }

  protected chooseTrader(id: string): void {
    // RunLaunch chooses by place, so the id is turned back into an index: the third row gives 2.
    this.launch().selectWhichTrader(this.traders().findIndex((trader) => trader.id === id));
  }

  private updated(time?: string): string {
    return time ? `Updated ${this.zone.format(time, 'short')}` : 'Never updated';
  }
}
