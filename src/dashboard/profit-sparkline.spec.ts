/*
 * Checks the paths and bars of the profit drawing against worked coordinates, and the order of
 * trades after clicks on a column.
 */
import type { DayTotals, TaggedTrade } from './dashboard.record';
import { profitSparkline } from './profit-sparkline';
import { inOrder, nextSort, type TradeSort } from './trade-order';

/**
 * Good for up to 11 profits: a twelfth would get the day "9", without a leading zero, and sort
 * after the others as text.
 */
const days = (...profits: number[]) =>
  new Map(
    // The newest day first, as the traders report them.
    profits.map((abs_profit, place) => [`2026-01-${20 - place}`, { abs_profit } as DayTotals] as const),
  );

it('draws the grown profit from the first day to the last', () => {
  expect([profitSparkline(days()), profitSparkline(days(5))]).toEqual([null, null]);
  // From 0 to 10 the line climbs from 42, which is 44 less the margin of 2, to 2.
  expect(profitSparkline(days(10, 0))).toMatchObject({
    linePath: 'M 0.0 42.0 L 100.0 2.0',
    areaPath: 'M 0.0 42.0 L 100.0 2.0 L 100.0 44 L 0.0 44 Z',
    isPositive: true,
  });
  expect(profitSparkline(days(0, 0))?.linePath).toBe('M 0.0 42.0 L 100.0 42.0');
  // Ten days give seven bars. In dollars the scale is at least 1, so -0.5 reaches half of 19.8,
  // down from the middle at 22.
  const { bars, isPositive } = profitSparkline(days(-0.5, ...Array(9).fill(0)))!;
  expect([isPositive, bars.length, bars.at(-1)]).toMatchObject([
    false,
    7,
    { date: '2026-01-20', h: 9.9, y: 22, positive: false },
  ]);
});

it('turns the order round at the second click, and puts trades without a value where 0 is', () => {
  const trades = [-1, undefined, 3].map((profit_pct) => ({ profit_pct }) as TaggedTrade);
  let sort: TradeSort<'profit_pct' | 'open_timestamp'> = { field: 'open_timestamp', dir: 'desc' };
  const click = () => {
    sort = nextSort(sort, 'profit_pct');
    return inOrder(trades, sort).map(({ profit_pct }) => profit_pct);
  };
  expect([click(), click()]).toEqual([
    [3, undefined, -1],
    [-1, undefined, 3],
  ]);
  expect(nextSort(sort, 'open_timestamp')).toEqual({ field: 'open_timestamp', dir: 'desc' });
});
