/*
 * Checks how reports that name their figures differently are read into one form, and how exit rows
 * become parts of a ring.
 */
import { outcomesOf } from './outcomes';
import { readReport } from './read-report';

// In the first case the fraction 0.125 becomes 12.5 and goes before the ready 99; in the third, 3
// wins of 4 trades give 75. Without trades no win rate is left, though the report says 0.
it.each([
  [
    { profit_total: 0.125, profit_total_pct: 99, max_drawdown: 0.25, cagr: 0.5 },
    { totalReturn: 12.5, maxDrawdown: 25, growth: 50 },
  ],
  [
    { profit_total: 0, total_trades: 10, wins: 0 },
    { totalReturn: 0, tradeCount: 10, winRate: 0 },
  ],
  [
    { profit_total_pct: -3, trades_count: 4, wins: 3 },
    { totalReturn: -3, tradeCount: 4, winRate: 75 },
  ],
  [{ winrate: 0.625 }, { winRate: 62.5 }],
  [
    { total_trades: 0, wins: 0, winrate: 0 },
    { winRate: undefined, totalReturn: undefined, sharpeRatio: undefined },
  ],
])('reads %j', (report, figures) => {
  expect(readReport(report)).toMatchObject(figures);
});

it('draws exits by either name of the reason and of their number', () => {
  const row = { trades: 2, wins: 1, draws: 0, losses: 1, profit_mean_pct: 0, profit_total_pct: 0 };
  // The empty list must not hide the filled one.
  const { reasons } = outcomesOf({
    sell_reason_summary: [],
    exit_reason_summary: [
      { ...row, exit_reason: 'roi' },
      row,
      { ...row, trades: undefined as never, count: 5 },
    ],
  });
  expect(reasons.map(({ name, value }) => [name, value])).toEqual([
    ['roi', 2],
    ['Unknown', 2],
    ['Unknown', 5],
  ]);
});
