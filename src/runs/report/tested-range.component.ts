/*
 * Writes out the days and candles that a report covers, with a reason where nothing was bought;
 * all of it is computed from the one input.
 */
import { Component, computed, input } from '@angular/core';
import { formatDays } from '../../core/timezone/format-date';
import type { BacktestResults } from '../../records/run';
import { readReport } from './read-report';
import { whyNothingWasBought } from './without-trades';

/** On which days and candles a run has tested, which may be fewer days than it was asked for. */
@Component({
  selector: 'tested-range',
  template: `
    @let tested = report();
    @if (days(); as range) {
      From {{ range }}
    }
    ({{ tested.backtest_days ?? 0 }}
    days)
    @if (tested.timeframe; as candles) {
      on {{ candles }} candles
    }
    @if (lull(); as reason) {
      <br />{{ reason }}
    }
  `,
})
export class TestedRangeComponent {
  readonly report = input.required<BacktestResults>();

  /**
   * Goes through `readReport`, so that the number of trades is found under any of its names.
   */
  protected readonly lull = computed(() => whyNothingWasBought(readReport(this.report())));
  protected readonly days = computed(() => {
    // Where either time is missing or 0, the dates are left out and the count of days stands
    // alone.
    const { backtest_start_ts: from, backtest_end_ts: to } = this.report();
    return from && to && formatDays({ from, to }, 'dd/MM/yyyy', ' to ');
  });
}
