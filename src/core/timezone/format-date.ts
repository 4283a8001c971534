import { formatDate } from '@angular/common';

/** Formats a point in time as a clock in that zone shows it. */
export function formatDateIn(
  timezone: string,
  date: Date | number | string,
  format: string,
  locale = 'en-US',
): string {
  return formatDate(date, format, locale, offsetAt(timezone, new Date(date)));
}

/** The date formatter knows offsets only, and a zone's offset depends on the day. */
function offsetAt(timezone: string, date: Date): string {
  const name = new Intl.DateTimeFormat('en-US', { timeZone: timezone, timeZoneName: 'longOffset' })
    .formatToParts(date)
    .find(({ type }) => type === 'timeZoneName')!.value;
  return name === 'GMT' ? '+0000' : name.replace('GMT', '').replace(':', '');
}
