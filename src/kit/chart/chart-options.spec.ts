/*
 * Checks which days get a mark when marks need 72 px each. For 30 days and at most 5 marks the
 * step is 30 / 5 = 6, counted back from the last day.
 */
import { spread } from './chart-options';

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
