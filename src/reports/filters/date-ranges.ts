import { dayOf, plusDays, startOf } from '../../records/calendar';
import { DAY } from '../../records/time';
import type { FilterOption } from './filter-options';

const LENGTHS: Partial<Record<string, number>> = { week: 7, month: 30, quarter: 90, year: 365 };

export const DATE_RANGES: readonly FilterOption[] = [
  { value: 'today', label: 'Today' },
  { value: 'yesterday', label: 'Yesterday' },
  { value: 'week', label: 'Last 7 Days' },
  { value: 'month', label: 'Last 30 Days' },
  { value: 'quarter', label: 'Last 90 Days' },
  { value: 'year', label: 'Last Year' },
];

/** In milliseconds. */
export interface DateRange {
  from: number;
  before?: number;
}

/** What a choice means at that moment, by the days of that zone; nothing when it leaves every time in. */
export function dateRangeOf(choice: string, timezone: string, now = Date.now()): DateRange | undefined {
  const today = dayOf(now, timezone);
  const midnight = (daysAgo: number) => startOf(plusDays(today, -daysAgo), timezone);
  if (choice === 'today') return { from: midnight(0) };
  if (choice === 'yesterday') return { from: midnight(1), before: midnight(0) };
  const days = LENGTHS[choice];
  return days ? { from: now - days * DAY } : undefined;
}

/** What has no time lies in no range. */
export function isWithin(range: DateRange | undefined, date: string | undefined): boolean {
  if (!range) return true;
  const time = Date.parse(date ?? '');
  return time >= range.from && !(range.before && time >= range.before);
}
