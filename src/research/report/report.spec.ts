/*
 * Checks how rule trees and profit targets become text rows, and how raw results become five
 * scores.
 */
import type { Operator, RuleCondition } from '../../records/strategy';
import { formatMinimalRoi, formatRuleTree } from './rule-text';
import { scoresOf } from './scores';

const rule = (indicator: string, condition: Operator = '<'): RuleCondition => ({
  indicator,
  condition,
  compare_to: { type: 'number', value: 30 },
});

it('writes rules line by line, with the names of indicators', () => {
  const tree = {
    logic: 'AND' as const,
    conditions: [
      rule('x1'),
      { logic: 'OR' as const, conditions: [rule('close', '!='), rule('volume', '>')] },
    ],
  };
  // Only `x1` is in the list, so `close` and `volume` appear as they stand. Each connective
  // follows the first condition of its group, at that group's indent.
  const rows = formatRuleTree(tree, [{ _id: 'x1', name: 'RSI', alias: 'rsi' }]);
  expect(rows.map(({ text, indent }) => `${indent} ${text}`)).toEqual([
    '0 RSI is less than 30',
    '0 AND',
    '1 close != 30',
    '1 OR',
    '1 volume is greater than 30',
  ]);
  expect(formatRuleTree({ logic: 'AND', conditions: [] })).toEqual([]);
});

it('orders profit targets, which the engine writes as fractions', () => {
  const steps = [
    { minutes: 0, profit: 4 },
    { minutes: 30, profit: 2 },
  ];
  expect(formatMinimalRoi({ 30: 0.02, 0: 0.04 })).toEqual(steps);
  // This case tests the sorting, since JavaScript lists integer keys such as 0 and 30 in ascending
  // order anyway.
  expect(formatMinimalRoi(steps.toReversed())).toEqual(steps);
  expect(formatMinimalRoi(undefined)).toEqual([]);
});

// A missing figure scores 50. In the second row 0.125 is 12.5 %, doubled to 25; in the third, no
// trades leave the win rate at 50, and a drawdown of 130 stops at 0.
it.each([
  [undefined, [50, 50, 50, 50, 50]],
  [{ profit_total: 0.125, total_trades: 10, wins: 0, max_drawdown: 0.25 }, [25, 0, 75, 50, 50]],
  [
    { profit_total_pct: -3, total_trades: 0, max_drawdown_pct: 130, profit_factor: 9, sharpe: 1.5 },
    [0, 50, 0, 100, 50],
  ],
])('scores %j', (results, values) => {
  expect(scoresOf(results).map(({ value }) => value)).toEqual(values);
});
