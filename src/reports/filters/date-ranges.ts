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

export interface DateRange {
  from: Date;
  before?: Date;
}

/** What a choice means at that moment, by the device's calendar; nothing when it leaves every time in. */
export function dateRangeOf(choice: string, now = new Date()): DateRange | undefined {
  const midnight = (daysAgo: number) => new Date(now.getFullYear(), now.getMonth(), now.getDate() - daysAgo);
  if (choice === 'today') return { from: midnight(0) };
  if (choice === 'yesterday') return { from: midnight(1), before: midnight(0) };
  const days = LENGTHS[choice];
  return days ? { from: new Date(now.getTime() - days * DAY) } : undefined;
}

/** Whether a time lies in the chosen range. What has no time lies in none. */
export function isWithinDateRange(date: string | undefined, choice: string, now = new Date()): boolean {
  const range = dateRangeOf(choice, now);
  if (!range) return true;
  const time = Date.parse(date ?? '');
  return time >= range.from.getTime() && !(range.before && time >= range.before.getTime());
}
