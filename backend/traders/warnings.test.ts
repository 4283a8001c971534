/*
 * Runs a problem through withProblems as new, still standing or resolved, and checks that
 * newWarnings tells of it only when new or back after more than a day.
 */
import { expect, it } from 'vitest';
import { DAY, HOUR } from '../../src/records/time.ts';
import type { TraderWarning } from '../../src/records/trader.ts';
import { newWarnings, withProblems } from './warnings.ts';

it.each([
  { before: 'nothing', hours: 0, isNews: true },
  { before: 'stood', hours: 50, isNews: false }, // the server was off
  { before: 'went', hours: 1, isNews: false },
  { before: 'went', hours: 50, isNews: true },
])('tells of a problem after $hours hours, before which it $before: $isNews', ({ before, hours, isNews }) => {
  const problem = { level: 'WARNING', message: 'Not enough free USDT' } as const;
  const at = (time: number) => new Date(Date.UTC(2026, 5, 1) + time).toISOString();
  let warnings: TraderWarning[] = [];
  if (before !== 'nothing') warnings = withProblems([], [problem], at(0));
  // One millisecond later it is resolved, but lastSeen stays at 0, so the gap is 1 or 50 hours
  // against 24.
  if (before === 'went') warnings = withProblems(warnings, [], at(1));
  const after = withProblems(warnings, [problem], at(hours * HOUR));
  expect(newWarnings(warnings, after)).toHaveLength(isNews ? 1 : 0);
  // Unresolved in between, it stays no news even two days on.
  expect(newWarnings(after, withProblems(after, [problem], at(hours * HOUR + 2 * DAY)))).toEqual([]);
});
