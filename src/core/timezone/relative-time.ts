import { currentTime } from '../../kit/clock/current-time';
import { dayOf, isTime, plusDays, type Time } from '../../records/calendar';
import { DAY, HOUR, MINUTE } from '../../records/time';
import { formatDateIn } from './format-date';

const UNITS = [
  ['year', 365 * DAY],
  ['month', 30 * DAY],
  ['day', DAY],
  ['hour', HOUR],
  ['minute', MINUTE],
] as const;

/** Made when first needed: loading the browser's languages holds up the first view. */
let words: Intl.RelativeTimeFormat | undefined;

/** The time from then until now in words, such as "5 minutes ago"; empty for what is no time. */
export function relativeTime(date: Time | null | undefined, now = currentTime()): string {
  const span = new Date(date ?? NaN).getTime() - now;
  if (Number.isNaN(span)) return '';
  const largest = UNITS.find(([, length]) => Math.abs(span) >= length);
  // What the words say must hold until the next minute begins.
  if (!largest) return span > 0 ? 'in less than a minute' : 'less than a minute ago';
  const [unit, length] = largest;
  words ??= new Intl.RelativeTimeFormat('en-US');
  return words.format(Math.trunc(span / length), unit);
}

/** The day and the time of day as people say them: "Today at 2:30 PM", "Monday at …", else the date. */
export function calendarTime(
  date: Time | null | undefined,
  timezone: string,
  now: Time = currentTime(),
): string {
  if (!isTime(date)) return '';
  const write = (format: string) => formatDateIn(timezone, new Date(date), format);
  const days = (Date.parse(dayOf(date, timezone)) - Date.parse(dayOf(now, timezone))) / DAY;
  if (Math.abs(days) > 6) return write('shortDate');
  const names: Record<number, string> = { [-1]: 'Yesterday', 0: 'Today', 1: 'Tomorrow' };
  const name = names[days] ?? write(days < 0 ? "'Last' EEEE" : 'EEEE');
  return `${name} at ${write('shortTime')}`;
}

export function isSameDay(one: Time | undefined, other: Time | undefined, timezone: string): boolean {
  return isTime(one) && dayOf(one, timezone) === dayOf(other, timezone);
}

/** "Today", "Yesterday", or how long ago in whole days, months or years; a date that is still to come; empty for what is no time. */
export function getRelativeFormat(
  time: Time | null | undefined,
  timezone: string,
  now = currentTime(),
): string {
  if (!isTime(time)) return '';
  const [day, today] = [dayOf(time, timezone), dayOf(now, timezone)];
  if (day === today) return 'Today';
  if (day === plusDays(today, -1)) return 'Yesterday';
  // Two clocks that differ, or one that was wrong.
  if (day > today) return formatDateIn(timezone, time, 'mediumDate');
  const days = Math.floor((now - new Date(time).getTime()) / DAY);
  if (days < 30) return ago(days, 'day');
  const months = Math.floor(days / 30);
  return months < 12 ? ago(months, 'month') : ago(Math.floor(months / 12), 'year');
}

function ago(count: number, unit: string): string {
  return `${count} ${unit}${count === 1 ? '' : 's'} ago`;
}
