/*
 * Pins down how small holdings are merged and how typed text finds pairs.
 */
import { pairsBeginningWith } from './pair-search';
import { holdingShares } from './shares';

it('shows the ten coins that are worth most, and the others as one', () => {
  const items = Array.from({ length: 12 }, (_, index) => ({
    symbol: `C${index}/USDT`,
    amount: 1,
    fiat: index + 0.004,
  }));
  const shares = holdingShares(items);
  expect(shares.map(({ label }) => label).join(' ')).toBe('C11 C10 C9 C8 C7 C6 C5 C4 C3 C2 Others');
  // C1 and C0 are left over: 1.004 + 0.004 = 1.008, rounded to 1.01. Rounding each before adding
  // would give 1.
  expect(shares.at(-1)!.value).toBe(1.01);
});

it.each([
  ['', []],
  ['btc/', ['BTC/USDT', 'BTC/EUR']],
  [' Btc / u', ['BTC/USDT']],
  ['usdt', []],
])('finds the pairs that begin with "%s"', (text, found) => {
  // Blanks and case are ignored, so " Btc / u" is compared as "btc/u". "usdt" finds nothing, as
  // only beginnings count.
  const pairs = { 'BTC/USDT': {}, 'ETH/USDT': {}, 'BTC/EUR': {} };
  expect(pairsBeginningWith(text, pairs)).toEqual(found);
  expect(pairsBeginningWith(text)).toEqual([]);
});
