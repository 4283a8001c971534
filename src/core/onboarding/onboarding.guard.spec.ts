/*
 * Runs the guard against the back end of the testing app and counts how often it reads the steps,
 * which shows when its remembered answer is used. That memory belongs to the module and outlives a
 * test; it is told apart by the session's token. The last test needs no sign-in and walks through
 * the routes beside each step.
 */
import { TestBed } from '@angular/core/testing';
import type { ActivatedRouteSnapshot, RouterStateSnapshot } from '@angular/router';
import { firstValueFrom, type Observable } from 'rxjs';
import { leave, provideApp, signIn } from '../../testing/app';
import { BackendService } from '../backend/backend.service';
import { AuthService } from '../session/auth.service';
import { markOnboardingComplete, OnboardingGuard } from './onboarding.guard';
import { OnboardingService } from './onboarding.service';

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
  provideApp();
});
afterEach(() => {
  leave();
  vi.restoreAllMocks();
});

/** What the guard answers at an address, and how often it has asked by then. */
function openGuard() {
  const records = TestBed.inject(BackendService).app.service('users/onboarding');
  // Spied on without a replacement: the calls are counted and still go through.
  const find = vi.spyOn(records, 'find');
  const ask = async (url = '/traders?sort=1'): Promise<[answer: string, asked: number]> => {
    // The guard calls inject, which works only in an injection context.
    const answer = TestBed.runInInjectionContext(() =>
      OnboardingGuard({} as ActivatedRouteSnapshot, { url } as RouterStateSnapshot),
    );
    // As text, an address to go to and a plain true can be compared alike.
    return [String(await firstValueFrom(answer as Observable<unknown>)), find.mock.calls.length];
  };
  return { ask, find, records };
}

const TO_STEPS = '/onboarding?returnUrl=%2Ftraders%3Fsort%3D1';

it('leads to the first steps until they are done, and asks again for the next user', async () => {
  await signIn();
  const { ask, records } = openGuard();
  expect(await ask()).toEqual([TO_STEPS, 1]);
  // Still 1: the answer is younger than ten seconds and comes from memory.
  expect(await ask()).toEqual([TO_STEPS, 1]);
  markOnboardingComplete();
  expect(await ask()).toEqual(['true', 1]);

  // Signing out may complete without a value, on which firstValueFrom would otherwise reject.
  await firstValueFrom(TestBed.inject(AuthService).signOut(), { defaultValue: undefined });
  await signIn();
  expect(await ask()).toEqual([TO_STEPS, 2]);

  const { _id } = await records.create<{ _id: string }>({ data: {} });
  await records.patch(_id, { action: 'skip' });
  const now = Date.now();
  // One millisecond past the 10,000 for which an answer holds, so the guard must ask a third time.
  vi.spyOn(Date, 'now').mockReturnValue(now + 10_001);
  expect(await ask()).toEqual(['true', 3]);
});

it('lets everybody pass while the steps can not be read, and does not remember that', async () => {
  await signIn();
  const { ask, find } = openGuard();
  find.mockRejectedValueOnce(new Error('broken'));
  expect(await ask()).toEqual(['true', 1]);
  // The pass given on failure wasn't remembered; otherwise this would be true with a count of 1.
  expect(await ask()).toEqual([TO_STEPS, 2]);
});

it('knows the pages beside each step', () => {
  const steps = TestBed.inject(OnboardingService);
  // The numbers are positions in the list of steps; "done" isn't in it and gives -1.
  const routes = { exchanges: 0, preferences: 1, traders: 3, notifications: 4, done: -1 } as const;
  const beside = Object.entries(routes).map(([step, index]) => {
    steps.setStep(step as keyof typeof routes);
    expect(steps.currentStepIndex()).toBe(index);
    return [steps.getPreviousStepRoute(), steps.getNextStepRoute()];
  });
  expect(beside).toEqual([
    [undefined, '/onboarding/preferences'],
    ['/onboarding/exchanges', '/onboarding/strategies'],
    ['/onboarding/strategies', '/onboarding/notifications'],
    ['/onboarding/traders', undefined],
    [undefined, undefined],
  ]);
  expect(steps.isFinished()).toBe(true);
});
