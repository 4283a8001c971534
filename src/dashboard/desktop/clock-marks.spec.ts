/*
 * Checks where `marksOf` puts the marks of the time axis and how `markPattern` writes them. The
 * first test looks at even steps that hold still as candles arrive, the second at nights when
 * clocks change and at several zones, the last at series too short to have a gap.
 */
import { formatDateIn } from '../../core/timezone/format-date';
import { DAY, HOUR } from '../../records/time';
import { markPattern, marksOf } from './clock-marks';

const series = (gap: number, begin: number, length = 300) =>
  Array.from({ length }, (_, place) => begin + place * gap);

/** What stands below the candles. */
function labels(times: number[], zone: string, width = 900): string[] {
  const marks = marksOf(times, { width, zone });
  return marks.map((time) => formatDateIn(zone, time, markPattern(time, marks, zone)));
}

it.each([
  { what: 'five minutes', gap: HOUR / 12, step: 3 * HOUR },
  { what: 'an hour', gap: HOUR, step: 2 * DAY },
  { what: 'a day', gap: DAY, step: 36 * DAY },
  { what: 'a week', gap: 7 * DAY, step: 252 * DAY },
])('candles of $what have marks at round times, which stay when the next one comes', ({ gap, step }) => {
  const begin = Date.UTC(2026, 10, 2);
  const [before, after] = [begin, begin + gap].map((time) =>
    marksOf(series(gap, time), { width: 900, zone: 'UTC' }),
  );
  expect(before.slice(1).map((time, place) => time - before[place])).toEqual(
    Array(before.length - 1).fill(step),
  );
  // The second series starts one candle later, so it may lose the first mark, but the others must
  // stay.
  expect(after.filter((time) => before.includes(time)).length).toBeGreaterThanOrEqual(before.length - 1);
});

it('has marks wherever the clocks have changed, at the hours that they show', () => {
  // Quarter hours, 41 of them, span ten hours around the change.
  const night = series(HOUR / 4, Date.UTC(2026, 9, 24, 20), 41); // clocks go back in London at 01:00 UTC
  expect(labels(night, 'Europe/London', 800)).toEqual(['22:00', '25 Oct', '02:00', '04:00', '06:00']);
  const evening = series(HOUR / 4, Date.UTC(2026, 2, 8, 2), 41); // and forward in New York at 07:00 UTC
  // 02:00 doesn't exist that night, so its mark reads 03:00.
  expect(labels(evening, 'America/New_York', 800)).toEqual([
    '22:00',
    '8 Mar',
    '03:00',
    '04:00',
    '06:00',
    '08:00',
  ]);

  for (const zone of ['Europe/London', 'America/New_York', 'Pacific/Auckland', 'Asia/Kolkata']) {
    for (const gap of [HOUR, 4 * HOUR, 12 * HOUR, DAY, 7 * DAY]) {
      const marks = marksOf(series(gap, Date.UTC(2026, 11, 24) - 299 * gap), { width: 900, zone });
      // Zone and gap are compared too, so that a failure names its case.
      expect([zone, gap, marks.length > 3]).toEqual([zone, gap, true]);
      // Kolkata is half an hour off UTC, so full hours in UTC would fail here.
      const clocks = marks.map((time) => formatDateIn(zone, time, 'mm'));
      expect(new Set(clocks)).toEqual(new Set(['00']));
    }
  }
});

it('a series with one time or none has no marks to space', () => {
  const options = { width: 900, zone: 'UTC' };
  expect([marksOf([], options), marksOf([HOUR], options)]).toEqual([[], []]);
});
