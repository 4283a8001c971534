/*
 * Checks that an answer overtaken by a later one is dropped.
 */
import { CurrentValue } from './current-value';

it('shows the answer to the newest question', () => {
  const current = new CurrentValue<string>();
  const [first, second, third] = [current.expect(), current.expect(), current.expect()];
  second('B');
  // Question 1 comes after 2 was shown.
  first('A');
  expect(current.value).toBe('B');
  third('C');
  expect(current.value).toBe('C');
});
