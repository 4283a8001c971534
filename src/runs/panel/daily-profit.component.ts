/*
 * Draws pairs of day and profit as one smoothed line with a hidden value axis. The chart options
 * are a computed function: a change of the days, the formatter or the margin makes a new function,
 * which takes the palette and the width as arguments when it is called.
 */
import { Component, computed, input } from '@angular/core';
import { share } from '../../core/figures';
import { spread, timeAxis, type Palette } from '../../kit/chart/chart-options';
import { ChartComponent } from '../../kit/chart/chart.component';

/** A run's profit by the day, as one quiet line. */
@Component({
  selector: 'daily-profit',
  imports: [ChartComponent],
  host: { class: 'block' },
  template: `<kit-chart class="size-full" label="Daily profit" [options]="options()" />`,
})
export class DailyProfitComponent {
  readonly days = input.required<[day: string | number, profit: number][]>();
  readonly write = input((profit: number) => share(profit));
  /** How much less than the lowest profit has its place in the picture, too. */
  readonly below = input(0);

  protected readonly options = computed(() => {
    // All three inputs are read out here, since reads made only inside the returned function would
    // not be tracked by this computed.
    const [data, write, below] = [this.days(), this.write(), this.below()];
    // With below at 0 no min is set and the axis finds its own. With a lowest profit of -2 and
    // below at 3, the axis begins at -5.
    return (color: Palette, width: number) => ({
      tooltip: { valueFormatter: write },
      xAxis: timeAxis(color, spread(data, width, 3)),
      yAxis: {
        type: 'value',
        show: false,
        scale: true,
        ...(below && { min: ({ min }: { min: number }) => min - below }),
      },
      series: data.length
        ? [
            {
              type: 'line',
              name: 'Daily profit',
              data,
              smooth: true,
              showSymbol: false,
              lineStyle: { width: 2 },
              color: color('chart-quiet'),
            },
          ]
        : [],
    });
  });
}
