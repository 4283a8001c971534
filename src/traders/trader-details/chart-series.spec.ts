/*
 * Tests the chart data on small hand-made records: the weekly report with its gaps, order and
 * rounding, the balance history against its first point, and the scales that put zero at one
 * height. Expected numbers can be worked out by hand from the inputs.
 */
import type { BalancePoint, DailyProfit } from '../../records/trader';
import { balanceHistory, scalesOf, weeklyReport } from './chart-series';

/**
 * The overrides are spread last, so an explicit undefined also replaces the 12.6.
 */
const day = (date: string, more: Partial<DailyProfit> = {}) =>
  ({ date, trade_count: 2, fiat_value: 12.6, ...more }) as DailyProfit;

it('shows a week of nothing for a trader that has not reported', () => {
  const { labels, series } = weeklyReport(undefined);
  expect(labels.join()).toBe('Mon,Tue,Wed,Thu,Fri,Sat,Sun');
  expect(series.map(({ name, data }) => [name, Math.max(...data)])).toEqual([
    ['Trades', 0],
    ['Profit', 0],
  ]);
});

it('shows days from the oldest on, each under its own weekday, and leaves the record as it is', () => {
  const data = [
    day('2026-03-04', { fiat_value: undefined }),
    day('2026-03-03', { fiat_value: 0.24 }),
    day('2026-03-02'),
  ];
  const { labels, series } = weeklyReport({ data, stake_currency: 'USDT', fiat_display_currency: 'EUR' });
  expect(labels).toEqual(['Mon', 'Tue', 'Wed']);
  // 12.6 is rounded to 13. 0.24 would round to 0, so the amount itself is kept, and the missing
  // value becomes 0.
  expect(series.map(({ name, data }) => [name, data])).toEqual([
    ['Trades (USDT)', [2, 2, 2]],
    ['Profit (EUR)', [13, 0.24, 0]],
  ]);
  // Sorting works in place, so this would fail if the report sorted the caller's array instead of
  // a filtered copy.
  expect(data[0].date).toBe('2026-03-04');
  const [, profit] = weeklyReport({
    data: [day('2026-03-02', { fiat_value: 0.0071 })],
    fiat_display_currency: 'BTC',
  }).series;
  expect(profit.data).toEqual([0.0071]);
});

// A first total of 0 can't be divided by, so 1 takes its place as the base: 0 gives -100 and 3
// gives 200.
it.each([
  { totals: [200, 210, 190], change: [0, 5, -5] },
  { totals: [0, 3], change: [-100, 200] },
  { totals: [], change: [] },
])('compares balances of $totals with the first one', ({ totals, change }) => {
  const points = totals.map((total) => ({ timestamp: '2026-03-04T10:00:00Z', total }) as BalancePoint);
  const { labels, series } = balanceHistory(points, 'Asia/Kolkata');
  expect(series.at(-1)!.data).toEqual(change);
  // India is five and a half hours ahead of UTC, which makes 10:00 into 15:30.
  expect(labels).toEqual(totals.map(() => '15:30'));
  expect(series[0].name).toBe(totals.length ? 'Total Value (USDT)' : 'Total Value');
});

// With 30 and -10, a quarter of the range from -10 to 30 lies below zero. With losses alone that
// share would be 1, but it is capped at 0.75 to leave room above.
it.each([
  { profits: [30, -10], zero: 0.25 },
  { profits: [-30, -10], zero: 0.75 },
])('has trades and a profit of $profits begin at one height', ({ profits, zero }) => {
  const days = profits.map((fiat_value, place) => day(`2026-03-0${place + 1}`, { fiat_value }));
  const scales = scalesOf(weeklyReport({ data: days }).series).map(({ ends }) => ends!);
  // The expression is the share of a scale that lies below zero. For 30 and -10 the money scale
  // runs from about -11.5 to 34.6, and 11.5 of 46.2 is a quarter.
  for (const { min, max } of scales) expect(-min / (max - min)).toBeCloseTo(zero);
  const [trades, money] = scales;
  // Each day has 2 trades, and the scale has to leave some room above them.
  expect(trades.max).toBeGreaterThan(2);
  expect(money.min).toBeLessThan(Math.min(...profits));
  expect(money.max).toBeGreaterThan(Math.max(0, ...profits));
});
