import { relativeTime } from '../../core/timezone/relative-time';

/** Such as "2 days ago"; a dash for what never was. */
export function ago(time: string | undefined): string {
  return relativeTime(time) || '—';
}
