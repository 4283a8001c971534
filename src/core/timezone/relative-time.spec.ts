import { calendarTime, relativeTime } from './relative-time';

const NOW = new Date(2026, 2, 11, 12, 0); // a Wednesday

it.each([
  [[2026, 2, 11, 11, 55], '5 minutes ago', 'Today at 11:55 AM'],
  [[2026, 2, 10, 23, 30], '12 hours ago', 'Yesterday at 11:30 PM'],
  [[2026, 2, 11, 13, 0], 'in 1 hour', 'Today at 1:00 PM'],
  [[2026, 2, 12, 13, 0], 'in 1 day', 'Tomorrow at 1:00 PM'],
  [[2026, 2, 9, 9, 0], '2 days ago', 'Last Monday at 9:00 AM'],
  [[2026, 0, 1, 9, 0], '2 months ago', '1/1/26'],
] as const)('puts %j as "%s" and "%s"', ([year, ...rest], relative, calendar) => {
  const date = new Date(year, ...(rest as [number, number, number, number]));
  expect(relativeTime(date.toISOString(), NOW.getTime())).toBe(relative);
  expect(calendarTime(date, NOW).replace('\u202f', ' ')).toBe(calendar);
});

it('has no words for what is no time', () => {
  expect([relativeTime(undefined), relativeTime('soon'), calendarTime(null)]).toEqual(['', '', '']);
});
