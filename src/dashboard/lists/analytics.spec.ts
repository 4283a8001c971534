import type { TraderEvent } from '../../records/trader';
import type { PairPerformance } from '../dashboard.record';
import { bestPairs, worstPairs } from './analytics';
import { eventDays, getRelativeFormat } from './event-days';
import { formatRelativeTime } from './news';

it('ranks the pairs that gained from the best down, and those that lost from the worst up', () => {
  const results = [3, 1, 0, ...Array<number>(20).fill(0), -2, -5];
  const pairs = results.map((avgProfit) => ({ avgProfit }) as PairPerformance);
  expect(bestPairs(pairs).map(({ avgProfit }) => avgProfit)).toEqual([3, 1]);
  expect(worstPairs(pairs).map(({ avgProfit }) => avgProfit)).toEqual([-5, -2]);
});

it("parts events by the days of the user's own calendar", () => {
  const now = Date.parse('2026-03-10T03:00Z'); // the evening of the 9th in New York
  const times = ['2026-03-10T02:00Z', '2026-03-09T05:00Z', '2026-03-09T03:00Z', '2026-03-08T03:00Z'];
  const events = times.map((createdAt) => ({ createdAt }) as TraderEvent);
  const days = (timezone: string) =>
    eventDays(events, timezone, now).map(({ day = '', joined }) => [day, joined]);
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

it.each([
  ['2026-03-29T18:00Z', '2026-03-29T22:30Z'], // half an hour after a day of 23 hours
  ['2026-10-24T20:00Z', '2026-10-25T22:30Z'], // at the end of one of 25
])('knows yesterday where the clocks change: %s at %s', (time, now) => {
  expect(getRelativeFormat(time, 'Europe/Berlin', Date.parse(now))).toBe('Yesterday');
});

it('tells how long ago a day was, and how old a story is', () => {
  const now = Date.parse('2026-03-10T12:00Z');
  const hours = (count: number) => now - count * 3_600_000;
  const days = [37, 45 * 24, 60 * 24, 359 * 24, 400 * 24, 800 * 24];
  expect(days.map((count) => getRelativeFormat(hours(count), 'UTC', now))).toEqual([
    '1 day ago',
    '1 month ago',
    '2 months ago',
    '11 months ago',
    '1 year ago',
    '2 years ago',
  ]);
  const ages = [0.98, 1.5, 30].map((count) => formatRelativeTime(hours(count), now));
  expect(ages).toEqual(['58m ago', '1h ago', '1d ago']);
});
