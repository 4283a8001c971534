import { formatDay } from '../../core/timezone/format-date';
import { daysOf, wholeDays } from '../../records/calendar';
import type { BacktestRun } from '../../records/run';

/** The first and the last day that a run was asked to test. */
export function testedDays({ start, end }: Pick<BacktestRun, 'start' | 'end'>): string[] {
  return start && end ? daysOf(wholeDays({ start, end })).map((day) => formatDay(day, 'shortDate')) : [];
}
