import { Component, computed, input } from '@angular/core';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import type { BacktestResults } from '../../records/run';

/** On which days and candles a run has tested, which may be fewer days than it was asked for. */
@Component({
  selector: 'tested-range',
  imports: [TzDatePipe],
  template: `
    @let tested = report();
    From {{ tested.backtest_start_ts | tzDate: 'dd/MM/yyyy' }} to
    {{ lastMoment() | tzDate: 'dd/MM/yyyy' }} ({{ tested.backtest_days ?? 0 }}
    days)
    @if (tested.timeframe; as candles) {
      on {{ candles }} candles
    }
  `,
})
export class TestedRangeComponent {
  readonly report = input.required<BacktestResults>();

  /** The range ends as the next day begins. */
  protected readonly lastMoment = computed(() => {
    const { backtest_end_ts: end } = this.report();
    return end && end - 1;
  });
}
