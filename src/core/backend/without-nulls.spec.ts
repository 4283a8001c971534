/*
 * Pins down which nulls withoutNulls takes out and which it leaves in place.
 */
import { withoutNulls } from './without-nulls';

it('takes nulls for missing, except where they say something', () => {
  // Built afresh for each call, since withoutNulls changes the object that it is given.
  const answer = () => ({
    name: null,
    trades: [{ pair: null, amount: 0 }],
    candles: [1, null],
    openApiSpec: { example: null },
  });
  const rest = { trades: [{ amount: 0 }], candles: [1, null], openApiSpec: { example: null } };
  expect(withoutNulls(answer())).toStrictEqual(rest);
  // What is announced goes over what is known.
  expect('name' in withoutNulls(answer(), true)).toBe(true);
});
