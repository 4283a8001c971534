/*
 * Checks `dateRangeOf` and `isWithin` together, at the edges of each range: the first moment is
 * inside, the end of "yesterday" is not.
 */
import { DAY } from '../../records/time';
import { dateRangeOf, isWithin } from './date-ranges';

const NOW = Date.parse('2026-03-11T03:00Z'); // the evening of the 10th in New York
const ago = (time: number) => new Date(NOW - time).toISOString();

it.each([
  ['today', '2026-03-10T04:00Z', true],
  ['today', '2026-03-10T03:59Z', false],
  ['yesterday', '2026-03-10T03:59Z', true],
  ['yesterday', '2026-03-09T04:00Z', true],
  ['yesterday', '2026-03-09T03:59Z', false],
  ['yesterday', '2026-03-10T04:00Z', false],
  ['week', ago(7 * DAY), true],
  ['week', ago(7 * DAY + 1), false],
  ['year', ago(365 * DAY), true],
  ['year', undefined, false],
  ['', undefined, true],
  ['all', ago(1000 * DAY), true],
  ['somewhen', ago(1000 * DAY), true],
])('under "%s" a time of %s passes: %s', (choice, time, passes) => {
  // Passing NOW keeps the result independent of the clock. New York is four hours behind UTC on
  // these days, so its midnight is 04:00Z.
  expect(isWithin(dateRangeOf(choice, 'America/New_York', NOW), time)).toBe(passes);
});
