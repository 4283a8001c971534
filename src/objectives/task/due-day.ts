import { dayOf, type Day } from '../../records/calendar';
import { DAY } from '../../records/time';

/** A day that was picked is stored as its midnight in UTC; others set a time, which is on some day of the user's. */
export function dueDay(expiresAt: string, timezone: string): Day {
  return dayOf(expiresAt, Date.parse(expiresAt) % DAY ? timezone : 'UTC');
}
