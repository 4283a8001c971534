/*
 * Holds clockTime to one instant in three zones, two of them half an hour off full hours.
 */
import { clockTime } from './format-date';

it.each([
  ['UTC', '2026-01-31T20:30'],
  ['Asia/Kolkata', '2026-02-01T02:00'],
  ['America/St_Johns', '2026-01-31T17:00'],
])("reads a clock in %s as if it were UTC's", (zone, shown) => {
  expect(clockTime(zone, Date.parse('2026-01-31T20:30Z'))).toBe(Date.parse(`${shown}Z`));
});
