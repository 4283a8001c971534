import { Component, computed, input } from '@angular/core';
import { formatAmount } from '../../core/currency/format-money';
import { digits, percent } from '../../core/figures';
import { ChartComponent } from '../../kit/chart/chart.component';
import { axis, type Palette } from '../../kit/chart/chart-options';
import { valueAxis } from '../../kit/chart/value-axis';
import { scalesOf, type ChartData, type Series, type Unit } from './chart-series';

const WRITTEN: Record<Unit, (value: number, series: Series) => string> = {
  count: (value) => String(value),
  percent: (value) => percent(value),
  fiat: (value, { currency = 'USD', isRounded }) =>
    isRounded && Number.isInteger(value) ? digits(value, 0) : formatAmount(value, currency),
  coins: (value) => digits(value, 8),
};

/** Lines and columns over the same days or hours; each kind of value has its own scale. */
@Component({
  selector: 'trader-chart',
  imports: [ChartComponent],
  template: `
    @if (legend()) {
      <ul class="mb-3 flex flex-wrap gap-x-4 gap-y-1 text-xs text-secondary" aria-hidden="true">
        @for (series of data().series; track series.name; let place = $index) {
          <li class="flex items-center gap-1.5">
            <span class="dot" [style.color]="'var(--' + colorOf(series, place) + ')'"></span>{{ series.name }}
          </li>
        }
      </ul>
    }
    <kit-chart class="h-80" [label]="label()" [options]="options()" />
  `,
  host: { class: 'block' },
})
export class TraderChartComponent {
  readonly data = input.required<ChartData>();
  readonly label = input.required<string>();
  /** Names the series above the chart; without it, the values of the first one are written beside it. */
  readonly legend = input(false);

  protected readonly options = computed(() => {
    const { labels, series } = this.data();
    const scales = scalesOf(series);
    return (color: Palette) => ({
      grid: { left: 0, right: 0, top: 4, bottom: 0, outerBoundsMode: 'same' },
      xAxis: { type: 'category', data: labels, ...axis(color), splitLine: { show: false } },
      yAxis: scales.map(({ unit, values, ends }, place) => {
        // There are no fewer trades than none.
        const write = (value: number, decimals: number) =>
          unit === 'count' && value < 0 ? '' : digits(value, decimals);
        const ruler = valueAxis(color, values, { write, ends });
        return {
          ...ruler,
          name: place > 1 ? '' : nameOf(series.filter((one) => one.unit === unit)),
          nameGap: this.legend() ? 12 : 24, // above the highest label
          nameTextStyle: { color: color('mat-sys-on-surface-variant'), align: place ? 'right' : 'left' },
          // Two scales have room beside the chart, and only one set of lines can be read.
          axisLabel: { ...ruler.axisLabel, show: place < 2 },
          ...(place > 0 && { splitLine: { show: false } }),
        };
      }),
      series: series.map((one, place) => ({
        name: one.name,
        yAxisIndex: scales.findIndex(({ unit }) => unit === one.unit),
        color: color(this.colorOf(one, place)),
        tooltip: { valueFormatter: (value: number) => WRITTEN[one.unit](value, one) },
        ...this.shapeOf(one, color),
        ...(place === 0 &&
          !this.legend() && {
            label: {
              show: true,
              position: 'top',
              color: color('mat-sys-on-surface'),
              opacity: 1, // else that of its column
              textBorderColor: color('mat-sys-surface-container-low'),
              textBorderWidth: 3,
            },
            labelLayout: { hideOverlap: true },
          }),
      })),
    });
  });

  protected colorOf({ isQuiet }: Series, place: number): string {
    return isQuiet ? 'chart-quiet' : `chart-${place + 1}`;
  }

  private shapeOf({ type, unit, data }: Series, color: Palette): object {
    // A label needs a point to stand at, be it too small to be seen.
    if (type === 'line') return { type, data, showSymbol: !this.legend(), symbolSize: 1, z: 3 };
    return {
      type: 'bar',
      barCategoryGap: '50%',
      data: data.map((value) => ({
        value,
        itemStyle: {
          borderRadius: value < 0 ? [0, 0, 2, 2] : [2, 2, 0, 0],
          ...(unit === 'fiat'
            ? { color: color(value < 0 ? 'chart-loss' : 'chart-profit') }
            : { opacity: 0.4 }),
        },
      })),
    };
  }
}

/** What a scale counts: the series' own name when there is one, else the currency or the kind of values. */
function nameOf(series: Series[]): string {
  const [{ name, unit }] = series;
  if (series.length === 1) return name;
  return /\((\w+)\)$/.exec(name)?.[1] ?? (unit === 'percent' ? 'Profit %' : 'Trades');
}
