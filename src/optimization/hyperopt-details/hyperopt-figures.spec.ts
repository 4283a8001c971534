/*
 * Pins down how the hyperopt figures name and colour a pair's result, and which percentage stands
 * beside an exit reason's profit.
 */
import { expect, it } from 'vitest';
import type { PairResult } from '../../records/run';
import { extremes, reasonColumns } from './hyperopt-figures';

// Zero counts as a loss here because the worst pair's own tone decides when there is no gain.
it.each([
  [3.17, 'Profit', 'text-profit'],
  [-3.17, 'Loss', 'text-loss'],
  [0, 'Loss', 'text-loss'],
])('calls %d USDT of the worst pair "%s"', (profit_total_abs, label, tone) => {
  const worstPair = { key: 'ETH/USDT', profit_total_abs } as PairResult;
  expect(extremes({ worstPair }, 'USDT')[1]!.lines[0]).toMatchObject({ label, tone });
});

it('tells what each exit reason has brought in percent of the balance, as the total does', () => {
  // The two percentages differ on purpose: taking the sum over trades would print (6.67%) instead.
  const row = { profit_total_abs: 6.67, profit_total_pct: 0.67, profit_sum_pct: 6.67 } as never;
  expect(reasonColumns('USDT').at(-1)!.text!(row)).toContain('(0.67%)');
});
