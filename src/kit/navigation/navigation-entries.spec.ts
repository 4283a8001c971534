/*
 * Tests the pure functions behind the navigations: how items become keyed entries, which groups
 * are open after a click or a change of route, and how many entries fit into a row. One small tree
 * serves all cases of opening and closing, and since the functions return new sets, no case alters
 * what another one sees.
 */
import { arrange, collapse, expand, follow } from './navigation-entries';
import { countFitting } from './horizontal-navigation.component';
import type { NavigationItem } from './navigation-item';

const group = (id: string, ...children: NavigationItem[]): NavigationItem => ({
  id,
  type: 'collapsable',
  children,
});
const page = (id: string): NavigationItem => ({ id, type: 'basic' });

// a holds b; the user is on the page in c
const entries = arrange([
  group('a', group('b', page('b1')), page('a1')),
  group('c', page('here')),
  group('d', page('d1')),
  { ...page('secret'), hidden: () => true },
]);
/**
 * The gap skips c, which the cases name only by its key.
 */
const [a, , d] = entries;
const [b] = a.children;
/**
 * Stands in for the router: the page in c is the current place.
 */
const isHere = ({ key }: { key: string }) => key === 'here';

// An empty id counts as none. The group gets its index 0 as key, and its children put "0/" before
// their own index, hence 0/0 and 0/1.
it('leaves out what is hidden, and tells entries without an id apart by their place', () => {
  expect(entries.map(({ key }) => key)).toEqual(['a', 'c', 'd']);
  const unnamed = arrange([{ ...group(''), children: [page(''), page('')] }]);
  expect(unnamed[0].children.map(({ key }) => key)).toEqual(['0/0', '0/1']);
});

// With closing on, a key stays open only if its group holds the current page or the entry being
// opened. Opening b keeps a, which holds b; opening d keeps c, which holds the page; opening a
// drops d, which holds neither.
it.each([
  {
    act: 'opening one closes the others',
    after: expand(new Set(['d']), a, entries, isHere, true),
    open: 'a',
  },
  { act: 'but not those around it', after: expand(new Set(['a']), b, entries, isHere, true), open: 'a b' },
  { act: 'nor the current place', after: expand(new Set(['c']), d, entries, isHere, true), open: 'c d' },
  { act: 'nor any, if asked so', after: expand(new Set(['d']), a, entries, isHere, false), open: 'a d' },
  { act: 'closing one closes what is in it', after: collapse(new Set(['a', 'b', 'c']), a), open: 'c' },
  { act: 'a new route opens its group', after: follow(new Set(['a']), entries, isHere, true), open: 'c' },
  { act: 'and may leave the others', after: follow(new Set(['a']), entries, isHere, false), open: 'a c' },
])('$act', ({ after, open }) => {
  expect([...after].sort().join(' ')).toBe(open);
});

// With gaps of 4 the entries end at 100, 204 and 308. If the last end exceeds the room, each needs
// another 100 for a gap and the 96 of the menu button: 204 + 100 = 304 fits into 307 but not into
// 303.
it.each([
  { room: 308, fitting: 3 }, // 3 × 100 and two gaps
  { room: 307, fitting: 2 }, // 2 × 100, two gaps, and the menu of the others
  { room: 303, fitting: 1 },
  { room: 100, fitting: 0 },
])('has room for $fitting of three entries in $room pixels', ({ room, fitting }) => {
  expect(countFitting([100, 100, 100], room)).toBe(fitting);
});
