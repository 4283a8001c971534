/*
 * Turns a named series of readings into the options of a line chart and into a sentence that
 * describes it. The options are a function and not a finished object, because the colours depend
 * on the palette and the marks of the time axis on the width, and both are handed in by the
 * caller. A new chart input makes a new function.
 */
import { Component, computed, inject, input } from '@angular/core';
import { formatDateIn } from '../../core/timezone/format-date';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { ChartComponent } from '../../kit/chart/chart.component';
import { axis, fading, spread, timeAxis, type Palette } from '../../kit/chart/chart-options';

export interface HistoryChart {
  name: string;
  /** Names of colours, as the lines' are. */
  color: string;
  /**
   * The newest reading must come last, since the label takes the last value as the current one.
   */
  points: [time: number, value: number][];
  /**
   * Each entry becomes a dashed horizontal line at that value, with its name written on it.
   */
  lines: { at: number; name: string; color: string }[];
}

/** An index from 0 to 100 over the last weeks, with the values from which on it has another name. */
@Component({
  selector: 'history-chart',
  imports: [ChartComponent],
  template: `<kit-chart class="h-35" [label]="label()" [options]="options()" />`,
  host: { class: 'block' },
})
export class HistoryChartComponent {
  private readonly zone = inject(TimezoneService);

  readonly chart = input.required<HistoryChart>();

  /**
   * Thirty readings of which the last is 62 end in "over the last 30 readings, now 62".
   */
  protected readonly label = computed(() => {
    const { name, points } = this.chart();
    return `${name} over the last ${points.length} readings, now ${points.at(-1)?.[1]}`;
  });

  protected readonly options = computed(() => {
    const { name, color: ink, points, lines } = this.chart();
    const zone = this.zone.timezone;
    const day = (time: number, format: string) => formatDateIn(zone, time, format);
    // Colour names from the input become real colours only in here, through the palette, so the
    // same chart can be drawn with another one.
    return (color: Palette, width: number) => {
      // Spread into the value axis before its own settings, which therefore win. The split line
      // has to be merged by hand down to its lineStyle, as a plain override would drop the shared
      // style. The interval of 25 puts lines at 0, 25, 50, 75 and 100.
      const scale = axis(color);
      return {
        xAxis: timeAxis(color, spread(points, width), {
          mark: 'MMM d',
          pointer: 'MMM d HH:mm',
          format: day,
        }),
        yAxis: {
          type: 'value',
          ...scale,
          min: 0,
          max: 100,
          interval: 25,
          splitLine: { lineStyle: { ...scale.splitLine.lineStyle, type: [4, 4] } },
        },
        series: {
          name,
          type: 'line',
          data: points,
          smooth: true,
          showSymbol: false,
          color: color(ink),
          lineStyle: { width: 2 },
          areaStyle: fading(color(ink), 0.3, 0),
          markLine: {
            symbol: 'none',
            silent: true,
            data: lines.map((line) => ({
              yAxis: line.at,
              name: line.name,
              lineStyle: { color: color(line.color), type: [4, 4], width: 1 },
              label: {
                formatter: '{b}',
                position: 'insideEndTop',
                color: color(line.color),
                fontSize: 10,
                textBorderWidth: 0,
              },
            })),
          },
        },
      };
    };
  });
}
