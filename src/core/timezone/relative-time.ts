import { formatDate } from '@angular/common';
import { DAY, HOUR, MINUTE } from '../../records/time';

const UNITS = [
  ['year', 365 * DAY],
  ['month', 30 * DAY],
  ['day', DAY],
  ['hour', HOUR],
  ['minute', MINUTE],
  ['second', 1000],
] as const;

/** Made when first needed: loading the browser's languages holds up the first view. */
let words: Intl.RelativeTimeFormat | undefined;

/** The time from then until now in words, such as "5 minutes ago"; empty for what is no time. */
export function relativeTime(date: Date | number | string | null | undefined, now = Date.now()): string {
  const span = new Date(date ?? NaN).getTime() - now;
  if (Number.isNaN(span)) return '';
  const [unit, length] = UNITS.find(([, length]) => Math.abs(span) >= length) ?? UNITS.at(-1)!;
  words ??= new Intl.RelativeTimeFormat('en-US');
  // Not minus nothing, which reads "in 0 seconds" either way.
  return words.format(Math.trunc(span / length) || -0, unit);
}

/** By how many days of the calendar the device's clock shows a time to be after today. */
export function daysFromToday(date: Date | number | string, now = new Date()): number {
  const then = new Date(date);
  // In UTC, where every day has the same length.
  const dayOf = (time: Date) => Date.UTC(time.getFullYear(), time.getMonth(), time.getDate()) / DAY;
  return dayOf(then) - dayOf(now);
}

/** The day and the time of day as people say them: "Today at 2:30 PM", "Monday at …", else the date. */
export function calendarTime(date: Date | number | string | null | undefined, now = new Date()): string {
  const then = new Date(date ?? NaN);
  if (Number.isNaN(then.getTime())) return '';
  const days = daysFromToday(then, now);
  if (Math.abs(days) > 6) return formatDate(then, 'shortDate', 'en-US');
  const names: Record<number, string> = { [-1]: 'Yesterday', 0: 'Today', 1: 'Tomorrow' };
  const name = names[days] ?? formatDate(then, days < 0 ? "'Last' EEEE" : 'EEEE', 'en-US');
  return `${name} at ${formatDate(then, 'shortTime', 'en-US')}`;
}
