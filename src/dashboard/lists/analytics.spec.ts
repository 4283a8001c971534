/*
 * Checks the ranking of pairs by profit and the wording of a story's age.
 */
import type { PairPerformance } from '../dashboard.record';
import { bestPairs, worstPairs } from './analytics';
import { formatRelativeTime } from './news';

it('ranks the pairs that gained from the best down, and those that lost from the worst up', () => {
  // 25 results, so that the first ten and the last fifteen just meet; the zeros belong to neither
  // ranking.
  const results = [3, 1, 0, ...Array<number>(20).fill(0), -2, -5];
  const pairs = results.map((avgProfit) => ({ avgProfit }) as PairPerformance);
  expect(bestPairs(pairs).map(({ avgProfit }) => avgProfit)).toEqual([3, 1]);
  expect(worstPairs(pairs).map(({ avgProfit }) => avgProfit)).toEqual([-5, -2]);
});

it('tells how old a story is', () => {
  const now = Date.parse('2026-03-10T12:00Z');
  // 0.98 hours are 58.8 minutes, and ages are rounded down.
  const ages = [0.98, 1.5, 30].map((count) => formatRelativeTime(now - count * 3_600_000, now));
  expect(ages).toEqual(['58m ago', '1h ago', '1d ago']);
});
