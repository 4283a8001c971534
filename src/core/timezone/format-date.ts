import { formatDate } from '@angular/common';
import { daysOf, isTime, offsetAt, type Day, type Span, type Time } from '../../records/calendar';

/** A day without a time is the same day everywhere. */
const DAY = /^\d{4}-\d\d-\d\d$/;

/** Formats a point in time as a clock in that zone shows it; empty for what is no time. */
export function formatDateIn(
  timezone: string,
  date: Time | Day | null | undefined,
  format: string,
  locale = 'en-US',
): string {
  if (!isTime(date as Time)) return '';
  const zone = typeof date === 'string' && DAY.test(date) ? undefined : offsetAt(date as Time, timezone);
  // The narrow space of short times all but vanishes in small letters.
  return formatDate(date!, format, locale, zone).replaceAll('\u202f', '\u00a0');
}

/** A day without a time, which no zone moves. */
export function formatDay(day: Day, format: string): string {
  return day && formatDate(day, format, 'en-US');
}

/** The first and the last day of tests or of stored candles. */
export function formatDays(span: Span, format: string, joint = ' – '): string {
  return daysOf(span)
    .map((day) => formatDay(day, format))
    .join(joint);
}
