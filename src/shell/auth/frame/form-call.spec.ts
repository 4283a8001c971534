/*
 * Checks that a running FormCall refuses a second start, and that a failure empties the form
 * unless its message ends with UNREACHABLE.
 */
import { FormControl, FormGroup } from '@angular/forms';
import { UNREACHABLE } from '../../../core/backend/failure';
import { FormCall } from './form-call';

it.each([
  { message: 'Conflict An account with this email address exists already', left: null },
  { message: `Unavailable ${UNREACHABLE}`, left: 'Nina' },
])('leaves "$left" in the form after "$message"', ({ message, left }) => {
  const form = new FormGroup({ name: new FormControl('Nina') });
  const call = new FormCall(form);
  // The second begin is refused because the first has set busy.
  expect([call.begin(), call.begin()]).toEqual([true, false]);
  call.end('error', message);
  expect(form.value).toEqual({ name: left });
});
