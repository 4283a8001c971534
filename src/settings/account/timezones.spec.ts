/*
 * Pins down the size and order of the zone groups, what the search finds, and how typed text is
 * turned into a value to save.
 */
import { findTimezones, timezoneFrom, TIMEZONES } from './timezones';

it('holds every area in full', () => {
  expect(TIMEZONES.map(({ group, zones }) => [group, zones.length])).toEqual([
    ['America', 157],
    ['Europe', 58],
    ['Asia', 88],
    ['Africa', 53],
    ['Australia', 23],
    ['Indian', 11],
    ['Atlantic', 12],
    ['Pacific', 40],
    ['Antarctica', 11],
    ['Arctic', 1],
    ['UTC', 1],
    ['Manual Offsets', 27],
  ]);
  // Zero hours must carry a plus sign, like the positive offsets.
  expect(TIMEZONES.at(-1)!.zones.map(({ value }) => value)).toContain('UTC+0');
});

it.each([
  ['Buenos Aires', ['America/Argentina/Buenos_Aires', 'America/Buenos_Aires']],
  ['new york', ['America/New_York']],
  ['north dakota - c', ['America/North_Dakota/Center']],
  ['UTC+1', ['UTC+1', 'UTC+10', 'UTC+11', 'UTC+12', 'UTC+13', 'UTC+14']],
  ['nowhere', []],
])('finds by "%s"', (text, values) => {
  // Matches may sit anywhere in the text, so "UTC+1" brings "UTC+10" to "UTC+14" along, in table
  // order.
  expect(findTimezones(text).flatMap(({ zones }) => zones.map(({ value }) => value))).toEqual(values);
});

it.each([
  ['new york ', 'America/New_York'],
  ['utc+2', 'UTC+2'],
  ['Japan', 'Japan'], // a zone without an area
  ['Spain', 'Spain'], // not Port of Spain
  ['GMT+2', 'GMT+2'],
])('takes "%s" for %s', (text, value) => {
  expect(timezoneFrom(text)).toBe(value);
});
