import { addend } from '../../core/figures';
import { axis, spread, timeAxis, type Palette } from '../../kit/chart/chart-options';
import { valueAxis } from '../../kit/chart/value-axis';
import { dayOf, plusDays } from '../../records/calendar';
import type { HyperoptResults } from '../../records/run';

type Day = [day: string, profit: number];
export type ChartOptions = (color: Palette, width: number) => object;

/** The sum of all profits up to each day, oldest first. Profits without a date end on the present day. */
export function addUp(days: (Day | number)[], now = Date.now()): Day[] {
  let sum = 0;
  return days.map((entry, place) => {
    const [day, profit] = Array.isArray(entry)
      ? entry
      : [plusDays(dayOf(now, 'UTC'), place + 1 - days.length), entry];
    sum += addend(profit);
    return [day, sum];
  });
}

interface LineWords {
  /** On the axis: with so many decimals, or more where the values need them. */
  decimals?: number;
  label?(value: number, decimals: number): string;
  /** In the tooltip. */
  value(value: number): string;
  colour: string;
}

/** How the profit has grown. */
export function growthChart(days: Day[], { decimals, label, value, colour }: LineWords): ChartOptions {
  const sums = days.map(([, sum]) => sum);
  return (color, width) => ({
    tooltip: { valueFormatter: value },
    xAxis: timeAxis(color, spread(days, width)),
    yAxis: valueAxis(color, sums, { decimals, write: label, gaps: 3 }),
    series: [
      {
        type: 'line',
        name: 'Cumulative Profit',
        data: days,
        smooth: true,
        showSymbol: false,
        lineStyle: { width: 2 },
        color: color(colour),
        areaStyle: { opacity: 0.1 },
      },
    ],
  });
}

/** Gains and losses by the day. */
export function dailyChart(days: Day[], value: (value: number) => string): ChartOptions {
  return (color) => ({
    tooltip: { valueFormatter: value },
    xAxis: timeAxis(color, [], { pointer: 'MMM dd' }),
    yAxis: { type: 'value', show: false },
    series: [
      {
        type: 'bar',
        name: 'Daily Profit',
        barWidth: '70%',
        data: days.map((entry) => ({
          value: entry,
          itemStyle: { color: color(entry[1] < 0 ? 'chart-loss' : 'chart-profit') },
        })),
      },
    ],
  });
}

/** The few figures that sum up how a search's best parameters did. */
export function performanceChart(summary: NonNullable<HyperoptResults['performance_summary']>): ChartOptions {
  const bars: [string, number | undefined][] = [
    ['Total Trades', summary.total_trades],
    ['Win Rate %', summary.win_rate],
    ['Profit/Loss Ratio', summary.profit_loss_ratio],
    ['Avg Profit %', summary.average_profit],
    ['Max Drawdown %', Math.abs(summary.max_drawdown ?? 0)],
  ];
  return (color) => {
    const base = axis(color);
    return {
      grid: { left: 0, right: 40, top: 0, bottom: 0, outerBoundsMode: 'same' },
      xAxis: { type: 'value', show: false },
      // Lying bars leave room for their names.
      yAxis: { type: 'category', inverse: true, data: bars.map(([name]) => name), ...base },
      series: [
        {
          type: 'bar',
          name: 'Performance',
          data: bars.map(([, value]) => value ?? 0),
          barWidth: 16,
          color: color('chart-profit'),
          label: { show: true, position: 'right', color: color('mat-sys-on-surface') },
          itemStyle: { borderRadius: 2 },
        },
      ],
    };
  };
}
