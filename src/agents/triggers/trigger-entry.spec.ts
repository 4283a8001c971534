/*
 * Checks that rows made by `rowForField` leave `conditionsFrom` with a value that fits their type,
 * and that both boolean operators compare with true.
 */
import type { EventType } from '../../records/trigger';
import { conditionsFrom, rowForField } from './trigger-entry';

it('sends what the row of a condition says', () => {
  const fields = { dryRun: 'boolean', profit: 'number', pair: 'string' };
  const example = Object.fromEntries(
    Object.entries(fields).map(([name, type]) => [name, { type, description: '' }]),
  );
  const rows = Object.keys(fields).map((field) => rowForField(field, { example } as unknown as EventType));
  const isFalse = { ...rows[0], operator: 'not_equals' }; // labelled "Is False"
  // Five rows go in and four come out, because the last has no field.
  const sent = conditionsFrom([...rows, isFalse, rowForField('', undefined)]);
  expect(sent.map(({ field, operator, value }) => [field, operator, value])).toEqual([
    ['dryRun', 'equals', true],
    ['profit', 'equals', 0],
    ['pair', 'equals', ''],
    ['dryRun', 'not_equals', true],
  ]);
});
