/*
 * Pins down the calendar's arithmetic where it is easiest to get wrong: zones far from UTC, days
 * of 23 or 25 hours, spans with an exclusive end, and offsets typed by people. Expected moments
 * are written in UTC, so the results don't depend on the zone of the machine that runs them.
 */
import { dayOf, daysOf, plusDays, startOf, wholeDays, zoneOf, type Day } from './calendar';

const iso = (time: number) => new Date(time).toISOString();

// In Santiago the clocks jump from midnight to one, so the day begins at 01:00 local time, which
// is 04:00 UTC. In Havana midnight comes at 04:00 and again at 05:00 UTC, and the earlier one
// counts.
it.each([
  ['2026-12-31', 'Pacific/Honolulu', '2026-12-31T10:00:00.000Z'],
  ['2027-01-01', 'Pacific/Auckland', '2026-12-31T11:00:00.000Z'],
  ['2026-12-31', 'Asia/Kolkata', '2026-12-30T18:30:00.000Z'],
  // Where clocks change on that day, the day before it and the day after it.
  ['2026-03-08', 'America/New_York', '2026-03-08T05:00:00.000Z'],
  ['2026-03-09', 'America/New_York', '2026-03-09T04:00:00.000Z'],
  ['2026-11-01', 'America/New_York', '2026-11-01T04:00:00.000Z'],
  ['2026-11-02', 'America/New_York', '2026-11-02T05:00:00.000Z'],
  ['2026-10-24', 'Europe/London', '2026-10-23T23:00:00.000Z'],
  // Where midnight is left out, or comes twice.
  ['2026-09-06', 'America/Santiago', '2026-09-06T04:00:00.000Z'],
  ['2026-11-01', 'America/Havana', '2026-11-01T04:00:00.000Z'],
] as const)('%s begins in %s at %s', (day, zone, begin) => {
  const start = startOf(day as unknown as Day, zone);
  expect(iso(start)).toBe(begin);
  // One millisecond earlier must still be the day before, which proves that the start is the first
  // moment and not just some moment of that day.
  expect([dayOf(start, zone), dayOf(start - 1, zone)]).toEqual([day, plusDays(day as unknown as Day, -1)]);
});

it('counts days, however long they are', () => {
  expect(plusDays('2026-12-31' as Day, 1)).toBe('2027-01-01');
  expect(plusDays('2028-03-01' as Day, -1)).toBe('2028-02-29');
});

// The end is exclusive: midnight of the 11th makes the 10th the last day. An empty span would end
// before it begins, so it gives its first day twice.
it.each([
  ['2026-12-01T00:00:00.000Z', '2026-12-11T00:00:00.000Z', '2026-12-01', '2026-12-10'],
  ['2026-12-01T09:36:00.000Z', '2026-12-10T22:18:00.000Z', '2026-12-01', '2026-12-10'],
  ['2026-12-01T00:00:00.000Z', '2026-12-01T00:00:00.000Z', '2026-12-01', '2026-12-01'],
])('candles from %s to %s are of %s to %s', (from, to, first, last) => {
  expect(daysOf({ from, to })).toEqual([first, last]);
});

// Auckland lies right on the limit: its 1 December begins at 11:00 UTC on 30 November, and 13
// hours more reach exactly 1 December.
it.each([
  ['as days', 'Z'],
  ['in Auckland in summer', '+13:00'],
  ['in New York', '-05:00'],
  ['in Honolulu', '-10:00'],
])('a run tests the days that were chosen %s', (_, zone) => {
  const chosen = { start: `2026-12-01T00:00:00.000${zone}`, end: `2026-12-02T23:59:59.999${zone}` };
  expect(wholeDays(chosen)).toEqual({ from: Date.UTC(2026, 11, 1), to: Date.UTC(2026, 11, 3) });
});

// The sign turns round because Etc zones count westwards: "UTC+5" becomes "Etc/GMT-5".
it('reads what people save as their zone', () => {
  const saved = ['Asia/Tokyo', 'UTC+5', 'UTC-12', 'UTC', '', 'UTC+40', 'somewhere'];
  expect(saved.map((text) => zoneOf(text))).toEqual([
    'Asia/Tokyo',
    'Etc/GMT-5',
    'Etc/GMT+12',
    'UTC',
    '',
    '',
    '',
  ]);
});
