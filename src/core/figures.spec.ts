/*
 * Checks how figures are written and coloured, mostly at the edges: missing or unreadable values,
 * zero, and amounts so small that rounding would hide them.
 */
import { addend, digits, duration, percent, percentTone, share, smallPercent, toneOf } from './figures';

it('writes what is missing or could not be formed as a dash, and nothing as nothing', () => {
  expect([digits(undefined), percent(NaN), share(null), digits(0), percent(0), share(0)]).toEqual([
    ...['—', '—', '—'],
    ...['0.00', '0.00%', '0.00%'],
  ]);
  // -0.001 rounds to zero and loses its minus; 0.0512 is a fraction, hence 5.12 percent before
  // rounding.
  expect([digits(1234.5), digits(-0.001), digits(0.12345, 2, 4), share(0.0512, 1)]).toEqual([
    ...['1,234.50', '0.00', '0.1235', '5.1%'],
  ]);
});

// With two decimals at most, the limit is 0.005. 0.00344 lies below it and gets 1 + 3 = 4
// decimals; 0.0051 lies above and is rounded as usual.
it.each([
  [0.00344, '0.0034%'],
  [-0.0049, '-0.0049%'],
  [0.0051, '0.01%'],
  [0, '0.0%'],
  [undefined, '—'],
])('writes %s percent, of which something has to be seen, as %s', (value, text) => {
  expect(smallPercent(value, 1, 2)).toBe(text);
});

it('reads numbers that a service has written as texts', () => {
  const texts = ['12.5', '-3', '', 'many'] as unknown as number[];
  expect(texts.map((text) => digits(text))).toEqual(['12.50', '-3.00', '—', '—']);
  expect(texts.map((text) => toneOf(text, 'none'))).toEqual(['text-profit', 'text-loss', 'none', 'none']);
  // 12.5 - 3 + 0 + 0, where plain `+` would join the texts.
  expect(texts.reduce((sum, text) => sum + addend(text), 0)).toBe(9.5);
});

it('lets the caller say what zero counts as', () => {
  expect([toneOf(1), toneOf(-1), toneOf(0), toneOf(undefined, 'text-profit')]).toEqual([
    ...['text-profit', 'text-loss', 'text-secondary', 'text-profit'],
  ]);
});

// -0.004 would read as 0.00, so it isn't coloured as a loss; -0.005 is the first that is.
it.each([
  [0, 'text-profit'],
  [-0.004, 'text-secondary'],
  [-0.005, 'text-loss'],
  [NaN, 'text-secondary'],
])('colours %s percent, where nothing counts as a gain, with %s', (value, tone) => {
  expect(percentTone(value, 'text-profit')).toBe(tone);
});

// 30 seconds in "dhm" fill no unit, so the last one is written with 0. Without "d", 53 hours stay
// hours.
it.each([
  [0, undefined, undefined, '0s'],
  [125.9, undefined, undefined, '2m 5s'],
  [3600, undefined, undefined, '1h 0m'],
  [30, 'dhm', undefined, '0m'],
  [53 * 3600, 'dhm', undefined, '2d 5h'],
  [53 * 3600 + 60, 'dhm', 3, '2d 5h 1m'],
  [53 * 3600, undefined, undefined, '53h 0m'],
])('writes %s seconds in %s, %s parts at most, as "%s"', (seconds, units, most, text) => {
  expect(duration(seconds, units, most)).toBe(text);
});
