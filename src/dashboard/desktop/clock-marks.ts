import { MARK_WIDTH } from '../../kit/chart/chart-options';
import { clockTime, timeWhen } from '../../records/calendar';
import { DAY, HOUR } from '../../records/time';

const ROUND = [1 / 12, 1 / 4, 1 / 2, 1, 2, 3, 4, 6, 12, 24].map((hours) => hours * HOUR);

/**
 * Where the axis below a series that goes on has its marks: full hours or whole days on the user's clock, with equal
 * gaps there, which stay the same when more times follow.
 */
export function marksOf(
  times: readonly number[],
  { width, zone }: { width: number; zone: string },
): number[] {
  if (times.length < 2) return [];
  const [first, last] = [times[0], times[times.length - 1]];
  const gap = Math.min(...times.slice(1).map((time, place) => time - times[place]));
  const least = Math.max(gap, ((last - first) * MARK_WIDTH * 1.5) / width);
  const step = ROUND.find((round) => round >= least) ?? Math.ceil(least / DAY) * DAY;
  const marks = new Set<number>();
  for (let clock = Math.ceil(clockTime(first, zone) / step) * step; ; clock += step) {
    const time = timeWhen(clock, zone);
    if (time > last) return [...marks];
    marks.add(time);
  }
}

/** Hours, with the date where a day begins; where the marks are days apart, the dates; over years, the months. */
export function markPattern(time: number, marks: readonly number[], zone: string): string {
  const [first, second = first] = marks;
  // A day has 23 hours where the clocks go forward.
  if (second - first < DAY - HOUR) return clockTime(time, zone) % DAY ? 'HH:mm' : 'd MMM';
  return marks[marks.length - 1] - first > 300 * DAY ? 'MMM yyyy' : 'd MMM';
}
