/*
 * Checks grouping, captions and shortening of extensions, mostly at their edges.
 */
import { getTypeDisplayName, groupByType, truncateDescription } from './extension-groups';

it('puts extensions without a type first, and names each group', () => {
  // The type 'constructor' is also the name of a property that every plain object inherits; it has
  // to come back as itself and not as that function. 'Other' sorts first because capitals precede
  // small letters.
  const groups = groupByType([
    { name: 'a', type: 'model' },
    { name: 'b', type: '' },
    { name: 'c', type: 'constructor' },
    { name: 'd', type: 'model' },
  ]);
  expect([...groups.keys()].map(getTypeDisplayName)).toEqual([
    'Other Extensions',
    'constructor',
    'AI Models',
  ]);
  expect(groups.get('model')!.map(({ name }) => name)).toEqual(['a', 'd']);
});

/**
 * A text of exactly `length` characters whose only blank stands at index `blank`.
 */
const words = (blank: number, length: number) => `${'x'.repeat(blank)} ${'y'.repeat(length - blank - 1)}`;

// The limit is 120, and a blank counts only beyond index 100. At 110 the cut falls on the blank;
// at exactly 100 it falls hard after 120 characters.
it.each([
  ['a text that just fits', words(110, 120), words(110, 120)],
  ['a blank near the end', words(110, 121), `${'x'.repeat(110)}...`],
  ['a blank too far from the end', words(100, 121), `${words(100, 120)}...`],
  ['no text', undefined, ''],
])('shortens %s', (_, text, short) => {
  expect(truncateDescription(text)).toBe(short);
});
