/*
 * Pins the wording of times against fixed moments, so that neither the device's clock nor its zone
 * decides a result.
 */
import type { Time } from '../../records/calendar';
import { formatDateIn } from './format-date';
import { calendarTime, getRelativeFormat, relativeTime } from './relative-time';

const NOW = Date.parse('2026-03-11T23:30Z'); // a Wednesday; in Auckland it is Thursday noon

it.each([
  ['2026-03-11T23:29:15Z', 'less than a minute ago', 'Today at 7:29 PM', 'Today at 12:29 PM'],
  ['2026-03-11T23:25Z', '5 minutes ago', 'Today at 7:25 PM', 'Today at 12:25 PM'],
  ['2026-03-11T10:30Z', '13 hours ago', 'Today at 6:30 AM', 'Yesterday at 11:30 PM'],
  ['2026-03-12T04:30Z', 'in 5 hours', 'Tomorrow at 12:30 AM', 'Today at 5:30 PM'],
  ['2026-03-09T13:00Z', '2 days ago', 'Last Monday at 9:00 AM', 'Last Tuesday at 2:00 AM'],
  ['2026-01-01T02:00Z', '2 months ago', '12/31/25', '1/1/26'],
] as const)('puts %s as "%s", in New York as "%s", in Auckland as "%s"', (date, relative, ...calendar) => {
  expect(relativeTime(date, NOW)).toBe(relative);
  const zones = ['America/New_York', 'Pacific/Auckland'];
  // Short times hold a no-break space, which formatDateIn puts in place of the narrow one; it
  // becomes a plain space here so that the table can be typed.
  expect(zones.map((zone) => calendarTime(date, zone, NOW).replace('\u00a0', ' '))).toEqual(calendar);
});

it('has no words for what is no time', () => {
  const words = [relativeTime, (time: Time) => calendarTime(time, 'UTC')];
  const dates = [
    (time: Time) => getRelativeFormat(time, 'UTC'),
    (time: Time) => formatDateIn('UTC', time, 'short'),
  ];
  for (const time of [undefined, null, '', 'soon'] as unknown as Time[])
    expect([...words, ...dates].map((write) => write(time))).toEqual(['', '', '', '']);
});

it.each([
  ['2026-03-29T18:00Z', '2026-03-29T22:30Z'], // half an hour after a day of 23 hours
  ['2026-10-24T20:00Z', '2026-10-25T22:30Z'], // at the end of one of 25
])('knows yesterday where the clocks change: %s at %s', (time, now) => {
  // Going back 24 hours would miss both: from 00:30 on 30 March it leads to 23:30 on the 28th, and
  // from 23:30 on 25 October to 00:30 on the same day. Only calendar days give the 29th and the
  // 24th.
  expect(getRelativeFormat(time, 'Europe/Berlin', Date.parse(now))).toBe('Yesterday');
});

it('tells how long ago a day was', () => {
  const now = Date.parse('2026-03-10T12:00Z');
  const hours = (count: number) => now - count * 3_600_000;
  // 37 hours before noon is 23:00 two calendar days earlier, so it is no longer "Yesterday", yet
  // only one whole day. Months have 30 days and years 12 such months: 359 days make 11 months, 400
  // make 13 and so 1 year.
  const days = [37, 45 * 24, 60 * 24, 359 * 24, 400 * 24, 800 * 24];
  expect(days.map((count) => getRelativeFormat(hours(count), 'UTC', now))).toEqual([
    '1 day ago',
    '1 month ago',
    '2 months ago',
    '11 months ago',
    '1 year ago',
    '2 years ago',
  ]);
  // The device is behind, or the service was ahead.
  expect(getRelativeFormat(hours(-48), 'UTC', now)).toBe('Mar 12, 2026');
});
