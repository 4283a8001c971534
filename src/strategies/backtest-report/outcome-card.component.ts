/*
 * Joins the values, labels and colours of a donut by their position and shows them twice, as a
 * ring and as a list. The parts signal does the joining, and the chart options are built from it,
 * so ring and list can't disagree.
 */
import { Component, computed, input } from '@angular/core';
import type { Palette } from '../../kit/chart/chart-options';
import { ChartComponent } from '../../kit/chart/chart.component';
import type { Donut } from './run-charts';

/** How trades or days ended, as a ring with the figures beside it. */
@Component({
  selector: 'outcome-card',
  imports: [ChartComponent],
  template: `
    <h3 class="heading">{{ heading() }}</h3>
    <kit-chart class="mx-auto size-36" [label]="heading()" [options]="options()" />
    <ul class="mt-4 flex flex-col gap-1">
      @for (part of parts(); track $index) {
        <li class="flex items-center gap-2">
          <span class="dot size-2" [style.color]="part.colour && 'var(--' + part.colour + ')'"></span>
          <span class="min-w-0 grow truncate">{{ part.label }}</span>
          <span class="font-medium">{{ part.value }}</span>
          <span class="w-12 text-end text-secondary">{{ part.share }}</span>
        </li>
      }
    </ul>
  `,
  host: { class: 'card block p-4' },
})
export class OutcomeCardComponent {
  readonly heading = input.required<string>();
  readonly donut = input.required<Donut>();
  /**
   * Names of CSS variables without the leading dashes, in the order of the series. Where one is
   * missing, the dot in the list gets no colour of its own and the slice uses chart-quiet.
   */
  readonly colours = input.required<string[]>();
  /** All of them, of which each part is a share. */
  readonly total = input<number>();
  readonly unit = input('trades');

  /**
   * With a total of 8, a value of 3 is 37.5 percent and shows as 38%. Shares are rounded one by
   * one and may not add up to 100: three equal parts show 33% each. A missing or zero total leaves
   * the share empty instead of dividing by zero.
   */
  protected readonly parts = computed(() => {
    const { series, labels } = this.donut();
    const total = this.total();
    return series.map((value, place) => ({
      label: labels[place],
      value,
      share: total ? `${Math.round((value * 100) / total)}%` : '',
      colour: this.colours()[place],
    }));
  });
  protected readonly options = computed(() => {
    // Read here and not inside the returned function, so that the computed signal depends on them
    // and hands the chart a new function when they change.
    const [parts, unit] = [this.parts(), this.unit()];
    return (color: Palette) => ({
      tooltip: {
        trigger: 'item',
        valueFormatter: (value: number) => `${value} ${unit}`,
      },
      series: [
        {
          type: 'pie',
          radius: ['63%', '90%'],
          label: { show: false },
          emphasis: { scale: false },
          data: parts.map(({ label: name, value, colour }) => ({
            name,
            value,
            itemStyle: { color: color(colour ?? 'chart-quiet') },
          })),
        },
      ],
    });
  });
}
