/*
 * Checks how an account's downloads become one storage item, how sizes are written and which items
 * pass the filters. Items are built from account records by the real function, so the filters are
 * tested on what it makes.
 */
import { formatSize, passes, storageItemOf } from './storage-items';

const MB = 1024 * 1024;
const NOW = Date.parse('2026-03-11T12:00:00Z');
const none = { search: '', status: '', size: '', exchange: '', age: '' };
const series = (key: string, size?: number) => ({ key, size, from: '2025-01-01', to: '2026-01-01' });

function itemOf(pairs?: Record<string, ReturnType<typeof series>[]>, updatedAt?: string) {
  // Without pairs the account has no downloads at all, rather than an empty list of them.
  return storageItemOf({
    _id: 'a',
    name: 'Main',
    which: 'kraken',
    downloaded: pairs && { pairs, updatedAt },
  });
}

it('adds up what is stored, the largest interval first', () => {
  const item = itemOf({
    '1h': [series('BTC/USDT', 1024), series('ETH/USDT')],
    '5m': [series('BTC/USDT', 1536)],
  });
  // 1024 + 1536 bytes are 2560, or 2.5 KB. The series without a size adds nothing but is counted,
  // and BTC/USDT counts once for each interval.
  expect(item).toMatchObject({ totalSize: '2.5 KB', pairCount: 3, intervalCount: 2, connected: false });
  expect(item.storageBreakdown.map(({ interval, size, count }) => [interval, size, count])).toEqual([
    ['5m', '1.5 KB', 1],
    ['1h', '1 KB', 2],
  ]);
  expect(itemOf()).toMatchObject({ totalSize: '0 B', pairCount: 0, lastUpdated: null, storageBreakdown: [] });
  // A unit changes at 1024, not at 1000.
  expect([0, 1023, MB, 1000 * MB, 3 * 1024 ** 4].map(formatSize)).toEqual([
    '0 B',
    '1023 B',
    '1 MB',
    '1000 MB',
    '3 TB',
  ]);
});

it.each([
  [{ search: 'btc' }, true],
  [{ search: 'KRAKEN' }, true],
  [{ search: 'sol' }, false],
  [{ status: 'connected' }, false],
  [{ status: 'disconnected' }, true],
  [{ size: 'small' }, false],
  [{ size: 'medium' }, true],
  [{ exchange: 'Main' }, true],
  [{ exchange: 'Other' }, false],
  [{ age: 'today' }, false],
  [{ age: 'week' }, true],
  [{ age: 'older' }, false],
])('with %j the account is shown: %s', (filters, shown) => {
  // Exactly 100 MB is the lower edge of medium; an update 25 hours ago is one whole day old, so no
  // longer today's.
  const item = itemOf({ '1h': [series('BTC/USDT', 100 * MB)] }, '2026-03-10T11:00:00Z');
  expect(passes(item, { ...none, ...filters }, NOW)).toBe(shown);
});

it('measures sizes at their limits, and keeps what has no date under every age', () => {
  const sized = (size: number) => itemOf({ '1h': [series('BTC/USDT', size)] });
  expect(passes(sized(1000 * MB), { ...none, size: 'medium' }, NOW)).toBe(true);
  expect(passes(sized(1000 * MB + 1), { ...none, size: 'large' }, NOW)).toBe(true);
  expect(passes(sized(1), { ...none, age: 'older' }, NOW)).toBe(true);
});
