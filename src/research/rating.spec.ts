/*
 * Pins down how ratings are averaged, where a strategy's best return comes from, and how lists are
 * filtered and ordered.
 */
import type { ResearchStrategy } from '../records/research';
import { bestReturns, filteredStrategies, getStrategyRating } from './rating';

// The first row scores 50, 60, 90, 50 and 40; their mean of 58 becomes 2.9. A loss alone scores 0
// but is raised to 1, while a trade count is no score at all and leaves 0.
it.each([
  [{ totalReturn: 25, winRate: 60, maxDrawdown: 10, profitFactor: 1.5, sharpeRatio: 1.2 }, 2.9],
  [{ totalReturn: 200, winRate: 100, maxDrawdown: 0, profitFactor: 9, sharpeRatio: 9 }, 5],
  [{ totalReturn: -10 }, 1],
  [{ tradeCount: 3 }, 0],
  [undefined, 0],
])('rates %j with %d', (metrics, rating) => {
  expect(getStrategyRating({ metrics })).toBe(rating);
});

const strategies = ['a', 'b', 'c', 'd'].map((strategyId): ResearchStrategy => ({
  strategyId,
  name: strategyId,
  status: 'completed',
}));
/**
 * `profit_total` is a fraction: 0.08 is expected back as 8.
 */
const run = (strategyId: string, profit_total: number) => ({ strategyId, results: { profit_total } });

it('takes the best return from runs as soon as there are some, even when it is lower', () => {
  const [a, b, c] = strategies.map((one) => ({ ...one, metrics: { totalReturn: 12 } }));
  const runs = [run('a', 0.08), run('a', 0.02), { strategyId: 'b', results: undefined }];
  expect([...bestReturns([a, b, c], runs)]).toEqual([
    ['a', 8],
    ['b', 12],
    ['c', 12],
  ]);
});

// `b` has no known return, so it comes last by profit, behind the 0 of `d`; neither counts as
// profitable.
it.each([
  { filter: 'all', order: 'profit_desc', ids: 'c a d b' },
  { filter: 'all', order: 'date_desc', ids: 'd c b a' },
  { filter: 'profitable', order: 'profit_desc', ids: 'c a' },
] as const)('lists $filter by $order', ({ ids, ...choice }) => {
  const best = bestReturns(strategies, [run('a', 0.05), run('c', 0.09), run('d', 0)]);
  expect(filteredStrategies(strategies, best, choice).map(({ strategyId }) => strategyId)).toEqual(
    ids.split(' '),
  );
});
