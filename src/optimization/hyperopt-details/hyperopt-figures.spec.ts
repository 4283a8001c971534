import { expect, it } from 'vitest';
import type { PairResult } from '../../records/run';
import { extremes } from './hyperopt-figures';

it.each([
  [3.17, 'Profit', 'text-profit'],
  [-3.17, 'Loss', 'text-loss'],
  [0, 'Loss', 'text-loss'],
])('calls %d USDT of the worst pair "%s"', (profit_total_abs, label, tone) => {
  const worstPair = { key: 'ETH/USDT', profit_total_abs } as PairResult;
  expect(extremes({ worstPair }, 'USDT')[1]!.lines[0]).toMatchObject({ label, tone });
});
