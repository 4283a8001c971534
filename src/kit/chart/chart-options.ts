// eslint-disable-next-line no-restricted-syntax -- for days only, see below
import { formatDate } from '@angular/common';

/** Gives the present value of a colour of the theme, by the name of its variable: `chart-1`, `mat-sys-outline`. */
export type Palette = (token: string) => string;

/** What every chart begins with. Of `grid` and `tooltip`, a chart names only what is different. */
export function baseOptions(color: Palette) {
  return {
    animation: false,
    textStyle: { fontFamily: getComputedStyle(document.body).fontFamily, fontSize: 12 },
    color: [1, 2, 3, 4, 5, 6].map((place) => color(`chart-${place}`)),
    grid: { left: 0, right: 0, top: 8, bottom: 4, outerBoundsMode: 'same' },
    tooltip: {
      trigger: 'axis',
      confine: true,
      backgroundColor: color('mat-sys-surface-container'),
      borderColor: color('mat-sys-outline-variant'),
      borderWidth: 1,
      padding: [8, 12],
      textStyle: { color: color('mat-sys-on-surface'), fontSize: 12 },
      extraCssText:
        'border-radius: 8px; box-shadow: var(--mat-sys-level2); font-variant-numeric: tabular-nums',
      axisPointer: { lineStyle: { color: color('mat-sys-outline'), type: 'solid' } },
    },
  };
}

/** An axis without frame and ticks, with hairlines across. */
export function axis(color: Palette) {
  return {
    axisLine: { show: false },
    axisTick: { show: false },
    axisLabel: { color: color('mat-sys-on-surface-variant'), fontSize: 12, hideOverlap: true },
    splitLine: { lineStyle: { color: color('mat-sys-outline-variant') } },
  };
}

/** The area below a line, in its colour: as opaque at the top and at the bottom as said. */
export function fading(color: string, top: number, bottom: number) {
  const shade = (opacity: number) => color.replace(/^rgb\((.*)\)$/, `rgba($1, ${opacity})`);
  const colorStops = [top, bottom].map((opacity, offset) => ({ offset, color: shade(opacity) }));
  return { opacity: 1, color: { type: 'linear', x: 0, y: 0, x2: 0, y2: 1, colorStops } };
}

type Time = string | number;

interface TimeWords {
  /** How times are written below the axis, which is by the day or, over years, by the month; and at the pointer. */
  mark?: string | ((time: number) => string);
  pointer?: string;
  format?(time: number, pattern: string): string;
}

/**
 * An axis with the given times written below it, or those that fit, and no lines across. The tooltip
 * begins with the time that the pointer is at.
 */
export function timeAxis(
  color: Palette,
  marks?: readonly Time[],
  { mark = patternFor(marks), pointer = 'MMM dd, yyyy', format = formatHere }: TimeWords = {},
) {
  const base = axis(color);
  return {
    type: 'time',
    ...base,
    splitLine: { show: false },
    axisLabel: {
      ...base.axisLabel,
      customValues: marks,
      formatter: (time: number) => format(time, typeof mark === 'string' ? mark : mark(time)),
    },
    axisPointer: { label: { formatter: ({ value }: { value: number }) => format(value, pointer) } },
  };
}

/** The same day comes again after a year. */
function patternFor(marks: readonly Time[] = []): string {
  const [first, last] = [marks[0], marks[marks.length - 1]].map((time) => +new Date(time));
  return last - first > 300 * 86_400_000 ? 'MMM yyyy' : 'd MMM';
}

/** Charts place days without a time by the device's clock, which then must write them, too. */
const formatHere = (time: number, pattern: string) => formatDate(time, pattern, 'en-US');

/** What a mark needs, with some air around it. */
export const MARK_WIDTH = 72;

/** The times of about so many points, or of as many as have room, with equal gaps and the last one among them. */
export function spread<T extends Time>(points: readonly [T, number][], width: number, most = 5): T[] {
  const step = Math.ceil(points.length / Math.max(1, Math.min(most, Math.floor(width / MARK_WIDTH))));
  return points.filter((_, place) => (points.length - 1 - place) % step === 0).map(([time]) => time);
}
