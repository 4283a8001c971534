import { Subject } from 'rxjs';
import { CurrentValue } from './current-value';

it('shows the answer to the newest question, and nothing of a former session', () => {
  const ended$ = new Subject<void>();
  const current = new CurrentValue<string>(ended$);
  const [first, second, third] = [current.expect(), current.expect(), current.expect()];
  second('B');
  first('A');
  expect(current.value).toBe('B');
  ended$.next();
  third('C');
  expect(current.value).toBeNull();
  current.expect()('D');
  expect(current.value).toBe('D');
});
