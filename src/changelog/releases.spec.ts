/*
 * Pins the wording of a release's age and the text colour of each kind of change, by calling both
 * functions directly.
 */
import { DAY } from '../records/time';
import { sectionColour, timeSince } from './releases';

// A begun day counts in full, ceil(0.1) = 1, while months round down: 364 / 30 gives 12.
it.each([
  [0, 'Today'],
  [0.1, '1 day ago'],
  [29, '29 days ago'],
  [30, '1 month ago'],
  [59, '1 month ago'],
  [60, '2 months ago'],
  [364, '12 months ago'],
  [365, '1 year ago'],
  [730, '2 years ago'],
  [-3, '3 days ago'],
])('says of a release from %d days ago: %s', (days, words) => {
  // Read as local time here and in timeSince, so the difference is exactly days * DAY.
  const release = new Date('December 1, 2026');
  expect(timeSince('December 1, 2026', release.getTime() + days * DAY)).toBe(words);
});

it('knows no age without a date', () => {
  expect([timeSince(undefined), timeSince('soon')]).toEqual(['N/A', 'N/A']);
});

it('tells the kinds of changes apart', () => {
  const types = ['Feat', 'Fix', 'Breaking', 'Docs', 'Refactor', 'Build', 'Release'];
  const colours = types.map((type) => sectionColour(type).split(' ').at(-1));
  expect(colours).toEqual([
    'text-profit',
    'text-loss',
    'text-violet',
    'text-info',
    'text-warning',
    'text-info',
    'text-secondary',
  ]);
});
