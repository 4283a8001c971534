import { roundTimes, spread } from './chart-options';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const series = (length: number, gap: number, begin = Date.UTC(2026, 10, 2)) =>
  Array.from({ length }, (_, place) => begin + place * gap);

it.each([
  { days: 30, width: 900, most: 5, marks: [6, 12, 18, 24, 30] },
  { days: 31, width: 900, most: 3, marks: [9, 20, 31] },
  { days: 30, width: 150, most: 5, marks: [15, 30] },
  { days: 1, width: 0, most: 5, marks: [1] },
  { days: 0, width: 900, most: 5, marks: [] },
])('$days days in $width px have marks at $marks', ({ days, width, most, marks }) => {
  const all = Array.from({ length: days }, (_, place): [number, number] => [place + 1, 0]);
  expect(spread(all, width, most)).toEqual(marks);
});

it.each([
  { what: 'five minutes', gap: HOUR / 12, step: 3 * HOUR },
  { what: 'an hour', gap: HOUR, step: 2 * DAY },
  { what: 'a day', gap: DAY, step: 36 * DAY },
  { what: 'a week', gap: 7 * DAY, step: 252 * DAY },
])('candles of $what have marks at round times, which stay when the next one comes', ({ gap, step }) => {
  const before = roundTimes(series(300, gap), 900);
  const after = roundTimes(series(300, gap, Date.UTC(2026, 10, 2) + gap), 900);
  expect(before.slice(1).map((time, place) => time - before[place])).toEqual(
    Array(before.length - 1).fill(step),
  );
  expect(after.filter((time) => before.includes(time)).length).toBeGreaterThanOrEqual(before.length - 1);
});

it('a series with one time or none has no marks to space', () => {
  expect(roundTimes([], 900)).toEqual([]);
  expect(roundTimes([HOUR], 900)).toEqual([]);
});
