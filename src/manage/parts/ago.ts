import { DateTime } from 'luxon';

/** How long ago it was, such as "2 days ago"; a dash for what never was. */
export function ago(time: string | undefined): string {
  return (time && DateTime.fromISO(time).toRelative({ locale: 'en' })) || '—';
}
