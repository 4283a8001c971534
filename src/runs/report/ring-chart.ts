import type { Palette } from '../../kit/chart/chart-options';

export interface RingPart {
  name: string;
  value: number;
  /** Of the theme, as in "chart-1". */
  colour: string;
}

/** The parts of a whole as a ring; their names stand beside it. */
export function ringChart(parts: readonly RingPart[], unit = 'trades') {
  return (color: Palette) => ({
    tooltip: { trigger: 'item', valueFormatter: (value: number) => `${value} ${unit}` },
    series: [
      {
        type: 'pie',
        radius: ['63%', '90%'],
        label: { show: false },
        emphasis: { scale: false },
        // Where there is nothing to share out, the library would give every part the same.
        data: parts
          .filter(({ value }) => value)
          .map(({ name, value, colour }) => ({ name, value, itemStyle: { color: color(colour) } })),
        emptyCircleStyle: { color: color('mat-sys-surface-container-high') },
      },
    ],
  });
}

/** Of as many parts as there are, when they have no meaning of their own. */
export function partColour(place: number): string {
  return `chart-${(place % 6) + 1}`;
}
