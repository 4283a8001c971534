/*
 * Draws the stored ranges as a chart of thin bars over time, with one row for each pair. The
 * stored record is split into timeframes, which become the series, and into distinct pairs, which
 * become the categories of the vertical axis. Row height and chart height follow from these two,
 * and the drawing relies on them: a category's band must be exactly as high as rowHeight, or bars
 * and labels run into the next row. Everything hangs on the one input, so new ranges rebuild the
 * options.
 */
import { Component, computed, input } from '@angular/core';
import type { CustomSeriesOption } from 'echarts/charts';
import { formatDateIn, formatDays } from '../../../core/timezone/format-date';
import { timeAxis, type Palette } from '../../../kit/chart/chart-options';
import { ChartComponent } from '../../../kit/chart/chart.component';
import { escapeMarkup } from '../../../kit/confirmation/escape-markup';
import type { DownloadedData } from '../../../records/exchange';
import { lengthOf } from './stored-candles';

/** Heights in pixels. */
const [AXIS, LABEL, BAR, GAP] = [28, 18, 5, 10];

/** The days of candles are those of UTC. */
const inUtc = (time: number, format: string) => formatDateIn('UTC', time, format);

/** From when to when there are candles: the pairs below each other, each with one bar for every timeframe. */
@Component({
  selector: 'range-chart',
  imports: [ChartComponent],
  template: `
    <p class="mb-2 text-xs text-secondary">Bars from top to bottom: {{ legend() }}</p>
    <div class="min-h-0 grow overflow-y-auto">
      <kit-chart
        label="Date ranges of the stored candles"
        [options]="candlesSticksRangeChart()"
        [style.height.px]="axis + pairs().length * rowHeight()"
      />
    </div>
  `,
  host: { class: 'flex flex-col' },
})
export class RangeChartComponent {
  /**
   * Keyed by timeframe, with a list of ranges under each. The order of the keys decides the order
   * of the bars and that of the legend, so the two agree.
   */
  readonly stored = input.required<NonNullable<DownloadedData['pairs']>>();

  protected readonly axis = AXIS;
  private readonly timeframes = computed(() => Object.entries(this.stored()));
  /** All bars have one colour: their order tells which is which. */
  protected readonly legend = computed(() => Object.keys(this.stored()).join(', '));
  /**
   * A pair stored in several timeframes gets one row, at the place where it is first met. Its
   * index here is the row number that the series use as their vertical value.
   */
  protected readonly pairs = computed(() => [
    ...new Set(this.timeframes().flatMap(([, ranges]) => ranges.map(({ key }) => key))),
  ]);
  /**
   * With three timeframes a row is 18 + 5 * 3 + 10 = 43 pixels high; four pairs then make a chart
   * of 28 + 4 * 43 = 200 pixels.
   */
  protected readonly rowHeight = computed(() => LABEL + BAR * this.timeframes().length + GAP);

  protected readonly candlesSticksRangeChart = computed(() => {
    // The signals are read here and not in the function below, so that the computed itself depends
    // on them and the function draws from one consistent set of values.
    const [timeframes, pairs, rowHeight] = [this.timeframes(), this.pairs(), this.rowHeight()];
    // The colours come in as an argument, so the same options can be made again for another
    // palette without working out the rows anew.
    return (color: Palette) => ({
      useUTC: true,
      grid: { left: 0, right: 0, top: AXIS, bottom: 0, outerBoundsMode: 'none' },
      tooltip: {
        trigger: 'item',
        // The chart puts what a formatter returns into the page as markup, and the name contains a
        // pair's key from the data, so it is escaped first.
        formatter: ({ name }: { name: string }) => escapeMarkup(name),
      },
      xAxis: {
        ...timeAxis(color, undefined, { format: inUtc }),
        position: 'top',
        min: 'dataMin',
        max: 'dataMax',
      },
      yAxis: { type: 'category', inverse: true, data: pairs, show: false },
      series: timeframes.map(([timeframe, ranges], place): CustomSeriesOption => ({
        type: 'custom',
        name: timeframe,
        encode: { x: [0, 1], y: 2 },
        data: ranges.map(({ key, from, to }) => ({
          name: `${key}, ${timeframe}: ${formatDays({ from, to }, 'dd MMM yyyy', ' — ')}`,
          value: [Date.parse(from), Date.parse(to), pairs.indexOf(key)],
        })),
        // Runs for every range of this series. The chart gives the middle of the row, so the top
        // is found by going up half a row. In the 43 pixel row above, the third timeframe has
        // place 2 and its bar begins 18 + 5 * 2 = 28 pixels below the top. A bar is one pixel
        // lower than its slot, which parts it from the next, and at least one pixel wide, so that
        // a very short range can still be seen. The first series alone writes the label; otherwise
        // the texts would lie on top of each other.
        renderItem: ({ dataIndex }, api) => {
          const [start, middle] = api.coord([api.value(0), api.value(2)]);
          const [end] = api.coord([api.value(1), api.value(2)]);
          const top = middle - rowHeight / 2;
          const y = top + LABEL + BAR * place;
          const range = ranges[dataIndex];
          return {
            type: 'group',
            children: [
              {
                type: 'rect',
                shape: { x: start, y, width: Math.max(1, end - start), height: BAR - 1, r: 2 },
                style: { fill: color('chart-quiet') },
              },
              ...(place
                ? []
                : [
                    {
                      type: 'text' as const,
                      style: {
                        x: start,
                        y: top + 2,
                        text: `${range.key}: ${lengthOf(range)}`,
                        fill: color('mat-sys-on-surface'),
                        font: `12px ${getComputedStyle(document.body).fontFamily}`,
                      },
                    },
                  ]),
            ],
          };
        },
      })),
    });
  });
}
