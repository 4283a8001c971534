/*
 * Shows an account's stored candles and holds the form for downloading more of them. What is
 * stored comes in through the account input and is turned into pairs and tiles by computed
 * signals, so both follow when the account's record changes. What is to be downloaded lives in the
 * injected DownloadChoice, whose signals are handed on rather than copied, so the date fields and
 * the tile of selected timeframes work on that same state.
 */
import { Component, computed, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatSelectModule } from '@angular/material/select';
import { MAT_TOOLTIP_DEFAULT_OPTIONS, MatTooltip } from '@angular/material/tooltip';
import { CoinIconComponent } from '../../../core/appearance/coin-icon.component';
import { DaysPipe } from '../../../core/timezone/date.pipes';
import { TimezoneService } from '../../../core/timezone/timezone.service';
import { dateOf, TYPED_DATES } from '../../../core/timezone/typed-dates';
import { HOW_TO_WRITE } from '../../../kit/date/date-formats';
import type { ExchangeAccount } from '../../../records/exchange';
import { CandleDownloads } from './candle-downloads';
import { DownloadChoice, type DateRangePreset } from './download-choice';
import { RangeChartComponent } from './range-chart.component';
import { getPairDetails } from './stored-candles';

/** The hint lies over the field above its button, which has to be reached all the same. */
const CLICKED_THROUGH = {
  provide: MAT_TOOLTIP_DEFAULT_OPTIONS,
  useValue: { showDelay: 0, hideDelay: 0, touchendHideDelay: 1500, disableTooltipInteractivity: true },
};

/** Which candles are stored for the account, and the way to more of them. */
@Component({
  selector: 'historical-data',
  imports: [
    CoinIconComponent,
    DaysPipe,
    FormsModule,
    MatButton,
    MatDatepickerModule,
    MatIcon,
    MatInputModule,
    MatProgressSpinner,
    MatSelectModule,
    MatTooltip,
    RangeChartComponent,
  ],
  providers: [CLICKED_THROUGH, TYPED_DATES],
  templateUrl: './historical-data.component.html',
  host: { class: '@container block' },
})
export class HistoricalDataComponent {
  private readonly zone = inject(TimezoneService);
  protected readonly choice = inject(DownloadChoice);
  protected readonly downloads = inject(CandleDownloads);

  readonly account = input.required<ExchangeAccount>();

  /**
   * The two fields bound each other: the start may not lie after the chosen end, nor the end
   * before the chosen start. These are the signals themselves, not their values, so a change of
   * one date moves the other's limit at once. The list reads choice while the class is being
   * built, so choice has to be declared above it.
   */
  protected readonly days = [
    {
      label: 'Start date',
      day: this.choice.downloadTimerangeStart,
      // A function like the signal beside it, so that both entries can be called in the same way;
      // null stands for no limit.
      min: () => null,
      max: this.choice.downloadTimerangeEnd,
      hint: 'Without a start date everything up to today is downloaded',
    },
    {
      label: 'End date',
      day: this.choice.downloadTimerangeEnd,
      min: this.choice.downloadTimerangeStart,
      max: () => null,
      hint: '',
    },
  ];
  protected readonly unreadable = `This isn't a date: ${HOW_TO_WRITE}`;
  /**
   * A function and not a stored value, so the day is asked for anew with each call and a page left
   * open past midnight doesn't keep yesterday.
   */
  protected readonly today = () => dateOf(this.zone.dayOf());
  /**
   * The required input can't be read while the class is being built; the computed puts that off
   * until the first use.
   */
  protected readonly pairs = computed(() => getPairDetails(this.account().downloaded));
  protected readonly tiles = computed(() => {
    // An account that has downloaded nothing may lack the whole record, hence the empty object:
    // the tiles then say 0.00 mb and 0 pairs. An empty size falls back too, as it is tested with
    // || and not with ??.
    const { size, sizes } = this.account().downloaded ?? {};
    return [
      { label: 'Total stored data', value: size || '0.00 mb' },
      { label: 'Pairs downloaded', value: sizes?.length ?? 0 },
      { label: 'Selected timeframes', value: this.choice.selectedTimeframes().length },
    ];
  });
  protected readonly presets: { value: DateRangePreset; label: string }[] = [
    { value: '', label: 'All available data' },
    { value: '7', label: 'Last 7 days' },
    { value: '30', label: 'Last 30 days' },
    { value: '60', label: 'Last 60 days' },
    { value: '90', label: 'Last 90 days' },
    { value: 'custom', label: 'Custom range' },
  ];
}
