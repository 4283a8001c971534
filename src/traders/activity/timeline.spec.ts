import type { TraderEvent } from '../../records/trader';
import { timelineOf } from './timeline';

it('marks where a day begins, and joins the events of one day', () => {
  const now = new Date(2026, 2, 11, 12);
  const times = [
    [11, 11],
    [11, 9],
    [11, 1],
    [10, 23],
    [10, 2],
    [7, 5],
  ];
  const events = times.map(([day, hour]) => ({
    createdAt: new Date(2026, 2, day, hour).toISOString(),
  })) as TraderEvent[];
  expect(timelineOf(events, now).map(({ day = '', joined }) => [day, joined])).toEqual([
    ['Today', true],
    ['', true],
    ['', false],
    ['Yesterday', true],
    ['', false],
    ['4 days ago', false],
  ]);
});
