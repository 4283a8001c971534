/*
 * Pins down how calls are priced, formatted, summed and grouped, with the edge cases at the
 * rounding limits and for missing values.
 */
import type { TokenUsage } from '../../records/manage';
import { estimateTokenCost, formatMs, formatNumber, groupUsage, summarize } from './token-usage';

const call = (data: Partial<TokenUsage>): TokenUsage => ({ _id: '', userId: 'u', createdAt: '', ...data });

it.each([
  ['anthropic.Claude-3-Opus-v1', 90],
  ['openai/gpt-4o-mini-2024', 0.75],
  ['GPT-4o', 12.5],
  ['gpt-4-turbo', 90],
  ['llama', 18],
  [undefined, 18],
])('prices %s by the longest name that it contains', (model, cost) => {
  expect(estimateTokenCost(model, 1_000_000, 1_000_000)).toBeCloseTo(cost, 10);
});

it('writes counts and times shortly', () => {
  // The unit is chosen before rounding, so 999,950 stays in thousands and reads "1000.0K".
  expect([0, 999, 1250, 999_950, 1_234_567].map(formatNumber)).toEqual([
    '0',
    '999',
    '1.3K',
    '1000.0K',
    '1.2M',
  ]);
  expect([undefined, 0, 850, 999.5, 1250].map(formatMs)).toEqual(['—', '—', '850ms', '1000ms', '1.3s']);
});

it('counts what is missing as nothing, and puts the largest group first', () => {
  const calls = [
    call({ model: 'a', totalTokens: 10, responseTime: 300 }),
    call({ model: 'b', totalTokens: 30, source: 'copilot', userId: 'v' }),
    call({ model: 'a', inputTokens: 1_000_000 }),
  ];
  // The cost comes from the third call alone, a million input tokens at 3 dollars; the average is
  // 300 / 3.
  expect(summarize(calls)).toMatchObject({
    count: 3,
    totalTokens: 40,
    totalCost: 3,
    avgResponseTime: 100,
    uniqueUsers: 2,
  });
  expect(groupUsage(calls, 'model').map(({ name, count }) => [name, count])).toEqual([
    ['b', 1],
    ['a', 2],
  ]);
  expect(groupUsage(calls, 'source').map(({ name }) => name)).toEqual(['copilot', 'unknown']);
  expect(summarize([]).avgResponseTime).toBe(0);
});
