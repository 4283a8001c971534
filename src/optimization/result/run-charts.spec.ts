/*
 * Checks that `addUp` makes running sums of daily profits, with and without dates.
 */
import { addUp } from './run-charts';

/**
 * A fixed present, so that three undated profits fall on 8 to 10 January.
 */
const noon = Date.parse('2025-01-10T12:00:00Z');

it.each([
  [
    'the days that the report names',
    [
      ['2024-03-01', 1],
      ['2024-03-02', -2],
    ],
    [
      ['2024-03-01', 1],
      ['2024-03-02', -1],
    ],
  ],
  [
    'the last days when it names none',
    [1, -2, 3],
    [
      ['2025-01-08', 1],
      ['2025-01-09', -1],
      ['2025-01-10', 2],
    ],
  ],
])('adds profits up on %s', (_, days, sums) => {
  expect(addUp(days as [string, number][], noon)).toEqual(sums);
});
