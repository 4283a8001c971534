/*
 * Checks how stored candles are summed up: grouping by pair, days covered, reading and writing of
 * sizes, and the length of a range. The cases lie mostly at the edges, such as missing input,
 * unreadable sizes and days that have only begun.
 */
import {
  bytesOf,
  getDataCoverageDays,
  getPairDetails,
  getTotalDownloadSize,
  lengthOf,
} from './stored-candles';

/**
 * Pads the day to two digits, so that the texts sort like the dates they stand for; the grouping
 * compares them as text.
 */
const day = (number: number) => `2026-03-${String(number).padStart(2, '0')}T00:00:00.000Z`;

it('puts what is stored of a pair in several timeframes together', () => {
  const details = getPairDetails({
    pairs: {
      '1h': [
        { key: 'ETH/USDT', from: day(5), to: day(6), size: 1024 ** 2 },
        { key: 'BTC/USDT', from: day(4), to: day(9) },
      ],
      '1d': [{ key: 'ETH/USDT', from: day(2), to: day(8), size: 1024 ** 2 / 2 }],
    },
  });
  // ETH/USDT adds 1 and 0.5 megabytes and takes its start and its end from the 1d range, which is
  // wider on both sides. BTC/USDT has no size and counts as zero.
  expect(details).toEqual([
    { key: 'ETH/USDT', totalSize: '1.50 mb', from: day(2), to: day(8), timeframes: ['1h', '1d'] },
    { key: 'BTC/USDT', totalSize: '0.00 mb', from: day(4), to: day(9), timeframes: ['1h'] },
  ]);
  // From the 2nd, where ETH/USDT begins, to the 9th, where BTC/USDT ends: the span reaches across
  // pairs.
  expect(getDataCoverageDays(details)).toBe(7);
});

it('knows the sizes of an inventory without ranges, but no days', () => {
  const details = getPairDetails({ sizes: [{ key: 'BTC/USDT', value: '3.10 mb' }] });
  expect(details).toEqual([{ key: 'BTC/USDT', totalSize: '3.10 mb', timeframes: [] }]);
  expect(getDataCoverageDays(details)).toBe(0);
  expect(getPairDetails()).toEqual([]);
});

it.each([
  [undefined, 0, '0 MB'],
  [500, 500, '500 B'],
  ['1024', 1024, '1.0 KB'],
  ['2 kb', 2048, '2.0 KB'],
  ['1.5MB', 1.5 * 1024 ** 2, '1.5 MB'],
  [1024 ** 3, 1024 ** 3, '1.0 GB'],
  ['2 tb', 2 * 1024 ** 4, '2048.0 GB'],
  ['much', 0, '0 MB'],
])('reads the size %s and says it shortly', (size, bytes, text) => {
  expect(bytesOf(size)).toBe(bytes);
  // Gigabytes are the largest unit written, so 2 tb comes out as 2048.0 GB.
  expect(getTotalDownloadSize({ size })).toBe(text);
});

it('counts whole days of a range', () => {
  // A day and a half is rounded down to one.
  expect(lengthOf({ from: day(1), to: '2026-03-02T12:00:00.000Z' })).toBe('1 day');
  expect(lengthOf({ from: day(1), to: day(3) })).toBe('2 days');
});
