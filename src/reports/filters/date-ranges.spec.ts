import { DAY } from '../../records/time';
import { isWithinDateRange } from './date-ranges';

const NOW = new Date(2026, 2, 11, 12, 0);
const ago = (time: number) => new Date(NOW.getTime() - time).toISOString();

it.each([
  ['today', new Date(2026, 2, 11, 0, 0).toISOString(), true],
  ['today', new Date(2026, 2, 10, 23, 59).toISOString(), false],
  ['yesterday', new Date(2026, 2, 10, 0, 0).toISOString(), true],
  ['yesterday', new Date(2026, 2, 10, 23, 59).toISOString(), true],
  ['yesterday', new Date(2026, 2, 11, 0, 0).toISOString(), false],
  ['week', ago(7 * DAY), true],
  ['week', ago(7 * DAY + 1), false],
  ['year', ago(365 * DAY), true],
  ['year', undefined, false],
  ['', undefined, true],
  ['all', ago(1000 * DAY), true],
  ['somewhen', ago(1000 * DAY), true],
])('under "%s" a time of %s passes: %s', (choice, time, passes) => {
  expect(isWithinDateRange(time, choice, NOW)).toBe(passes);
});
