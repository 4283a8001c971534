/*
 * Runs the formatting helpers over small tables of inputs, mostly edge cases such as missing, zero
 * or unreadable values, and compares the texts and numbers that come out.
 */
import { formatLockDuration, formatTradeDurationClosed } from './durations';
import { figuresOf, formatExitReason, formatVolume, precisionDigits, type OwnedTrade } from './trade-figures';

it('writes amounts with the decimals that the exchange knows', () => {
  const digits = [8, 4, 0.001, '0.01', 0.5, 2.5, 0, undefined, 'none', -1];
  // The arrow function matters: passed directly, precisionDigits would get map's index as its
  // fallback. 0.001 gives 3 decimals, 0.5 rounds from 0.3 to 0, and the last four inputs aren't
  // above zero, so they get 6.
  expect(digits.map((precision) => precisionDigits(precision, 6))).toEqual([8, 4, 3, 2, 0, 0, 6, 6, 6, 6]);
  expect([0, 0.3, 1.6, 755_846.4].map(formatVolume)).toEqual(['0', '0.3', '2', '755,846']);
});

it('takes a profit for what it is in: the money that the trader reports in, or the coins that it stakes', () => {
  const trade = {
    pair: 'ETH/BTC',
    profit_fiat: 4.5,
    close_profit_abs: 0.001,
    close_profit_pct: 2,
    reportedIn: 'EUR',
  } as OwnedTrade;
  expect(figuresOf(trade, 'open')).toMatchObject({ profit: 4.5, currency: 'EUR' });
  expect(figuresOf(trade, 'closed')).toMatchObject({ profit: 0.001, currency: 'BTC', percent: 2 });
});

it('names reasons and spans as people read them', () => {
  expect(['stop_loss', 'roi', '', undefined].map(formatExitReason)).toEqual([
    'Stop Loss',
    'Roi',
    'Manual',
    'Manual',
  ]);
  const minutes = (count: number) => formatLockDuration(count * 60_000, 0);
  expect([0, 0.7, 45, 90, 26 * 60].map(minutes)).toEqual(['Expired', '0m', '45m', '1h 30m', '1d 2h']);
  expect(formatTradeDurationClosed(1000, undefined)).toBe('—');
  // The span is 2 days, 5 hours and 10 minutes; the minutes are left out.
  expect(formatTradeDurationClosed('2026-01-01T00:00Z', '2026-01-03T05:10Z')).toBe('2d 5h');
});
