/*
 * Checks that timelineOf sorts the same four instants into different days when only the timezone
 * differs.
 */
import type { TraderEvent } from '../../records/trader';
import { timelineOf } from './timeline';

it("parts events by the days of the user's own calendar", () => {
  const now = Date.parse('2026-03-10T03:00Z'); // the evening of the 9th in New York
  // In New York these are 22:00 and 01:00 on the 9th, 23:00 on the 8th and 22:00 on the 7th, as
  // summer time began on the 8th.
  const times = ['2026-03-10T02:00Z', '2026-03-09T05:00Z', '2026-03-09T03:00Z', '2026-03-08T03:00Z'];
  const events = times.map((createdAt) => ({ createdAt }) as TraderEvent);
  const days = (timezone: string) =>
    timelineOf(events, timezone, now).map(({ day = '', joined }) => [day, joined]);
  expect(days('America/New_York')).toEqual([
    ['Today', true],
    ['', false],
    ['Yesterday', false],
    ['2 days ago', false],
  ]);
  expect(days('UTC')).toEqual([
    ['Today', false],
    ['Yesterday', true],
    ['', false],
    ['2 days ago', false],
  ]);
});
