/*
 * Draws shares as a ring with a legend. The shares are first turned into parts, with percentage,
 * colour and opacity, and both the legend and the chart options read those parts, so that a row
 * and its slice always match.
 */
import { Component, computed, input } from '@angular/core';
import type { Palette } from '../../../kit/chart/chart-options';
import { ChartComponent } from '../../../kit/chart/chart.component';
import type { Share } from './shares';

/**
 * Colour names run from chart-1 to chart-6. Each must exist both as a custom property for the
 * legend and in the palette for the ring.
 */
const COLOURS = 6;

/** A ring with the share of each part beside it. */
@Component({
  selector: 'share-chart',
  imports: [ChartComponent],
  template: `
    <kit-chart class="size-44 shrink-0" [label]="label()" [options]="options()" />
    <ul
      class="grid min-w-0 grow auto-rows-min grid-cols-[repeat(auto-fit,minmax(8rem,1fr))] gap-x-6 gap-y-1.5"
    >
      @for (part of parts(); track part.label) {
        <li class="flex items-center gap-2">
          <span
            class="dot size-2"
            [style.color]="'var(--' + part.colour + ')'"
            [style.opacity]="part.opacity"
          ></span>
          <span class="min-w-0 grow truncate">{{ part.label }}</span>
          <span class="font-medium">{{ part.share }}%</span>
        </li>
      }
    </ul>
  `,
  host: { class: 'flex flex-wrap items-center justify-center gap-6' },
})
export class ShareChartComponent {
  readonly label = input.required<string>();
  readonly shares = input.required<Share[]>();
  /** Says the value of one part. */
  readonly format = input.required<(value: number) => string>();

  /**
   * Values of 3 and 1 give "75.0" and "25.0". A total of 0 gives "0.0" throughout instead of NaN.
   * Each part is rounded by itself, so three equal ones show 33.3 and add up to 99.9. With eleven
   * parts, the seventh is chart-1 again at half opacity.
   */
  protected readonly parts = computed(() => {
    const total = this.shares().reduce((sum, { value }) => sum + value, 0);
    return this.shares().map(({ label, value }, index) => ({
      label,
      value,
      share: (total ? (value / total) * 100 : 0).toFixed(1),
      colour: `chart-${(index % COLOURS) + 1}`,
      // There are more parts than colours: the second round is paler.
      opacity: index < COLOURS ? 1 : 0.5,
    }));
  });
  /**
   * Yields a function instead of finished options, because the colours are names until a palette
   * resolves them. Both signals are read outside that function, so a change of either produces a
   * new one.
   */
  protected readonly options = computed(() => {
    const [parts, format] = [this.parts(), this.format()];
    return (color: Palette) => ({
      tooltip: { trigger: 'item', valueFormatter: format },
      series: [
        {
          type: 'pie',
          radius: ['55%', '100%'],
          label: { show: false },
          emphasis: { scale: false },
          itemStyle: { borderColor: color('mat-sys-surface-container-low'), borderWidth: 2 },
          data: parts.map(({ label: name, value, colour, opacity }) => ({
            name,
            value,
            itemStyle: { color: color(colour), opacity },
          })),
        },
      ],
    });
  });
}
