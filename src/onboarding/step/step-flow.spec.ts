/*
 * Checks that saving a step still yields the advanced record when the write reached the back end
 * but its answer did not come back.
 */
import { TestBed } from '@angular/core/testing';
import { Unavailable } from '@feathersjs/errors';
import { BackendService } from '../../core/backend/backend.service';
import { UNREACHABLE } from '../../core/backend/failure';
import { leave, provideApp, signIn } from '../../testing/app';
import { StepFlow } from './step-flow';

beforeEach(() => provideApp(StepFlow));
afterEach(() => {
  leave();
  vi.restoreAllMocks();
});

it('goes on with a choice that was saved though its answer got lost', async () => {
  await signIn();
  const flow = TestBed.inject(StepFlow);
  const record = await flow.create();
  const service = TestBed.inject(BackendService).app.service('users/onboarding');
  const patch = service.patch.bind(service);
  // The real patch runs first, so the choice is stored before the error is thrown. Only the first
  // call is replaced.
  vi.spyOn(service, 'patch').mockImplementationOnce(async (...call) => {
    await patch(...call);
    throw Object.assign(new Unavailable(UNREACHABLE), { sent: true });
  });
  const { step } = await flow.save(record, { exchanges: ['kraken'] });
  // The patch result was discarded, so this step can't come from the answer to the write.
  expect(step?.current).toBe('preferences');
});
