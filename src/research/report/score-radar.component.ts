/*
 * Draws a run's scores as a radar chart and lists the same scores beside it as bars. Both read the
 * one scores input, so they can't disagree, and all of it works on a scale from 0 to 100.
 */
import { Component, computed, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import type { Palette } from '../../kit/chart/chart-options';
import { ChartComponent } from '../../kit/chart/chart.component';
import type { Score } from './scores';

/** A run's five scores, drawn and listed. */
@Component({
  selector: 'score-radar',
  imports: [ChartComponent, MatTooltip],
  template: `
    <kit-chart class="h-70 w-full" label="Strategy radar" [options]="options()" />
    <dl class="flex flex-col justify-center gap-3">
      @for (score of scores(); track score.label) {
        <div class="flex items-center gap-3" [class]="toneOf(score)">
          <dt class="w-24 shrink-0 text-secondary" tabindex="0" [matTooltip]="score.hint">
            {{ score.label }}
          </dt>
          <dd class="flex grow items-center gap-3">
            <span class="h-1.5 grow overflow-hidden rounded-full bg-muted"
              ><span class="block h-full rounded-full bg-current" [style.width.%]="score.value"></span
            ></span>
            <span class="w-14 text-end font-medium">{{ score.value }}/100</span>
          </dd>
        </div>
      }
    </dl>
  `,
  host: { class: 'grid gap-4 @2xl:grid-cols-2' },
})
export class ScoreRadarComponent {
  /**
   * Their order decides the order of the chart's axes as well as that of the list, where labels
   * serve as keys and so must differ.
   */
  readonly scores = input.required<readonly Score[]>();

  /**
   * Yields a function and not finished options, because the colours are known only once the chart
   * hands in its palette.
   */
  protected readonly options = computed(() => {
    // Read outside the inner function, so that the computed itself depends on the scores and
    // yields new options when they change. Names and values are mapped from this same array, which
    // keeps each value on its own axis.
    const scores = this.scores();
    return (color: Palette) => ({
      tooltip: { trigger: 'item', valueFormatter: (value: number) => `${value} / 100` },
      radar: {
        indicator: scores.map(({ label: name }) => ({ name, min: 0, max: 100 })),
        radius: '58%',
        axisNameGap: 8,
        splitNumber: 4,
        axisName: { color: color('mat-sys-on-surface-variant'), fontSize: 11 },
        axisLine: { lineStyle: { color: color('mat-sys-outline-variant') } },
        splitLine: { lineStyle: { color: color('mat-sys-outline-variant') } },
        splitArea: { show: false },
      },
      series: [
        {
          type: 'radar',
          name: 'Score',
          symbolSize: 6,
          lineStyle: { width: 2 },
          areaStyle: { opacity: 0.25 },
          color: color('chart-1'),
          data: [{ name: 'Score', value: scores.map(({ value }) => value) }],
        },
      ],
    });
  });

  /**
   * Sets the text colour of a whole row, which its bar takes over through bg-current. The limits
   * belong to the better side: 70 is profit, 69 and 40 are warning, 39 is loss.
   */
  protected toneOf({ value }: Score): string {
    return value >= 70 ? 'text-profit' : value >= 40 ? 'text-warning' : 'text-loss';
  }
}
