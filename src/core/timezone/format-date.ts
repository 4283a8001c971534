import { formatDate } from '@angular/common';

/** A day without a time is the same day everywhere. */
const DAY = /^\d{4}-\d\d-\d\d$/;

/** By time zone; making one takes far longer than using it. */
const clocks = new Map<string, Intl.DateTimeFormat>();

/** Formats a point in time as a clock in that zone shows it. */
export function formatDateIn(
  timezone: string,
  date: Date | number | string,
  format: string,
  locale = 'en-US',
): string {
  const zone = typeof date === 'string' && DAY.test(date) ? undefined : offsetAt(timezone, new Date(date));
  // The narrow space of short times all but vanishes in small letters.
  return formatDate(date, format, locale, zone).replaceAll('\u202f', '\u00a0');
}

/** The time at which a clock of UTC shows what a clock in that zone shows at the given one. */
export function clockTime(timezone: string, time: number): number {
  const [, sign, hours, minutes] = /(.)(..)(..)/.exec(offsetAt(timezone, new Date(time)))!;
  return time + Number(`${sign}1`) * (Number(hours) * 60 + Number(minutes)) * 60_000;
}

/** The date formatter knows offsets only, and a zone's offset depends on the day. */
function offsetAt(timezone: string, date: Date): string {
  let clock = clocks.get(timezone);
  if (!clock) {
    clock = new Intl.DateTimeFormat('en-US', { timeZone: timezone, timeZoneName: 'longOffset' });
    clocks.set(timezone, clock);
  }
  const [, hours, minutes] = /GMT([+-]\d\d):(\d\d)/.exec(clock.format(date)) ?? [];
  return hours ? hours + minutes : '+0000';
}
