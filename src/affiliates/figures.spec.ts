/*
 * Checks the calculations in `figures` at the points where their results change: list limits,
 * rounding, month borders and the thresholds for advice. Most cases depend only on how many
 * records there are, so `many` fills lists with placeholders.
 */
import {
  buildFunnel,
  coverageOf,
  maskUserId,
  monthlyEarnings,
  recommendationsFor,
  sumOf,
  trendOf,
} from './figures';

/**
 * The entries are one and the same object, which is enough where only the length counts.
 */
const many = (count: number, record: object = {}) => Array(count).fill(record);

// Eight characters is the longest id that shows only its start.
it.each([
  [undefined, '---'],
  ['12345678', '123***'],
  ['123456789', '1234****6789'],
])('masks %s', (id, masked) => expect(maskUserId(id)).toBe(masked));

// One signup in eight clicks is 12.5%, rounded to 13. Without clicks the divisor is 1, so two
// signups make 200%.
it.each([
  [many(8), many(1), ['Clicks 100%', 'Signups 13%', 'Paid Users 0%', 'Approved Commissions 0%']],
  [[], many(2), ['Clicks 100%', 'Signups 200%', 'Paid Users 0%', 'Approved Commissions 0%']],
])('compares each step with the clicks', (clicks, referrals, steps) => {
  const funnel = buildFunnel(clicks, referrals, []);
  expect(funnel.map(({ label, percentage }) => `${label} ${percentage}%`)).toEqual(steps);
});

// One record below the limit gives no text; reaching it does, and the 99 payouts stay unmentioned.
it.each([
  [{ clicks: many(199), payouts: many(99), referrals: undefined }, ''],
  [
    { referrals: many(200), clicks: many(200), payouts: many(99) },
    'Covers only the newest 200 clicks and 200 referrals.',
  ],
])('tells what figures cover that come from full lists', (lists, text) =>
  expect(coverageOf(lists)).toBe(text),
);

// Plain addition would turn 0.1 and 0.2 into 0.30000000000000004. In New York, 02:00 UTC on 1
// February is still 31 January, hence the month "2026-01".
it('adds up to the cent, by months that have something', () => {
  const earned = [
    { amount: 0.1, createdAt: '2026-03-15T12:00:00Z' },
    { amount: 0.2, createdAt: '2026-03-16T12:00:00Z' },
    { amount: 14.7, createdAt: '2026-02-01T02:00:00Z' },
  ] as never[];
  expect(sumOf(earned)).toBe(15);
  expect(monthlyEarnings(earned, 'America/New_York')).toEqual([
    ['2026-01', 14.7],
    ['2026-03', 0.3],
  ]);
});

// The window runs from 2 to 15 March, so the record of 20 February falls outside. Clocks in the
// United States change on 8 March.
it('has each of the last 14 days once, also when the clocks change', () => {
  const now = Date.parse('2026-03-15T23:30:00Z');
  const trend = trendOf([{ createdAt: '2026-03-08T12:00:00Z' }, { createdAt: '2026-02-20T12:00:00Z' }], now);
  expect(new Set(trend.map(({ date }) => date)).size).toBe(14);
  expect(trend.filter(({ count }) => count)).toEqual([{ date: '2026-03-08', count: 1 }]);
});

// One commission in 51 clicks is about 1.96%, just below the 2% mark. The last case sits exactly
// on the limits, with 2% and a top link of 10 clicks, and so gets praise only.
it.each([
  {
    clicks: 0,
    links: [],
    coupons: 0,
    commissions: 0,
    advice: ['Start by', 'Create deep', 'Create a coupon'],
  },
  { clicks: 51, links: [12, 0, 5], coupons: 1, commissions: 1, advice: ['Your conversion', 'Your top'] },
  { clicks: 100, links: [10, 0, 5], coupons: 1, commissions: 2, advice: ['Keep up'] },
])('recommends $advice', ({ clicks, links, coupons, commissions, advice }) => {
  const texts = recommendationsFor({
    clicks: many(clicks),
    links: links.map((clickCount) => ({ clickCount, targetPath: '/app' })) as never[],
    coupons: many(coupons),
    commissions: many(commissions),
  });
  expect(texts.map((text, place) => text.startsWith(advice[place]))).toEqual(advice.map(() => true));
});
