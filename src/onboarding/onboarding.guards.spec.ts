/*
 * Tests the rule for resuming the onboarding, first on its own and then through the two route
 * guards. The helper open puts a made-up record behind the back end's find, runs the guard that
 * fits the path and returns its answer as text, so that a permission reads 'true' and a redirect
 * reads as its address. The console is silenced before each test, and the spy on warn also serves
 * the loop test as a counter.
 */
import { TestBed } from '@angular/core/testing';
import { convertToParamMap, type ActivatedRouteSnapshot, type RouterStateSnapshot } from '@angular/router';
import { BackendService } from '../core/backend/backend.service';
import { leave, provideApp, signIn } from '../testing/app';
import { OnboardingResumeGuard, OnboardingStepGuard } from './onboarding.guards';
import { getResumeRoute } from './resume-route';

/**
 * All five steps, listed backwards: the order within completed must not matter.
 */
const ALL = ['notifications', 'traders', 'strategy', 'preferences', 'exchanges'];

beforeEach(() => {
  for (const line of ['log', 'warn', 'error'] as const) vi.spyOn(console, line).mockReturnValue();
  provideApp();
});
afterEach(() => {
  leave();
  vi.restoreAllMocks();
});

// A known current step wins, while 'done' is none and leads to the step after the completed ones.
// Having 'traders' alone leads on to notifications in spite of the gaps, but after 'notifications'
// nothing follows, so the first step is next. With all five completed the dashboard wins even over
// a current step, and the unknown 'more' changes nothing.
it.each<[completed: string[], current: string | undefined, route: string]>([
  [['exchanges', 'preferences'], 'strategy', '/onboarding/strategies'],
  [['exchanges', 'preferences', 'strategy'], 'done', '/onboarding/traders'],
  [['traders'], undefined, '/onboarding/notifications'],
  [['notifications'], undefined, '/onboarding/exchanges'],
  [[], undefined, '/onboarding/exchanges'],
  [['more', ...ALL], 'exchanges', '/dashboard'],
])('resumes after %j at "%s" with %s', (completed, current, route) => {
  expect(getResumeRoute(completed, current)).toBe(route);
});

interface Step {
  current?: string;
  completed?: string[];
}

/** Where somebody who has come this far gets to; nobody has come anywhere without a record. */
async function open(path: string, step?: Step, query: Record<string, string> = {}): Promise<string> {
  const records = TestBed.inject(BackendService).app.service('users/onboarding');
  // No step gives an empty list and so no record, while an empty step gives a record without
  // progress. The answer is queued for one read only.
  vi.spyOn(records, 'find').mockResolvedValueOnce({ data: step ? [{ _id: 'a', step }] : [] });
  const route = { routeConfig: { path }, queryParamMap: convertToParamMap(query) };
  const guard = path ? OnboardingStepGuard : OnboardingResumeGuard;
  const answer = TestBed.runInInjectionContext(() =>
    guard(route as ActivatedRouteSnapshot, {} as RouterStateSnapshot),
  );
  return String(await answer);
}

// Strategies opens although the current step is an earlier one, because both steps before it are
// completed. Notifications opens because it is completed itself, whatever is lacking before it.
it.each<[path: string, step: Step | undefined, answer: string]>([
  ['preferences', undefined, '/onboarding/exchanges'],
  ['preferences', {}, '/onboarding/exchanges'],
  ['preferences', { current: 'preferences', completed: ['exchanges'] }, 'true'],
  ['traders', { current: 'preferences', completed: ['exchanges'] }, '/onboarding/preferences'],
  ['strategies', { current: 'exchanges', completed: ['exchanges', 'preferences'] }, 'true'],
  ['notifications', { current: 'exchanges', completed: ['notifications'] }, 'true'],
])('answers a visit to %s after %j with %s', async (path, step, answer) => {
  expect(await open(path, step)).toBe(answer);
});

it('keeps the page that was asked for, and breaks a loop between the dashboard and the first steps', async () => {
  expect(await open('', undefined, { returnUrl: '/traders' })).toBe(
    '/onboarding/exchanges?returnUrl=%2Ftraders',
  );

  const now = vi.spyOn(Date, 'now');
  const broken = vi.mocked(console.warn);
  // Returns the number of warnings so far. It rises by one when a loop is broken, so an unchanged
  // number means an ordinary visit.
  const visit = async (time: number, step: Step = { completed: ALL }) => {
    now.mockReturnValue(time);
    await open('', step);
    return broken.mock.calls.length;
  };
  expect(await visit(10_000)).toBe(0);
  // Exactly 3000 after the last visit is no longer close enough, so the count starts at 1 again.
  expect(await visit(13_000)).toBe(0);
  // Only 2999 later, so this is the second close visit: the loop is broken and the count goes back
  // to 0.
  expect(await visit(15_999)).toBe(1);
  expect(await visit(16_000)).toBe(1);
  // Without progress the guard leads to a step, which clears the count; the visit that follows is
  // therefore a first one again.
  expect(await visit(16_001, {})).toBe(1);
  expect(await visit(16_002)).toBe(1);
});

it('leads to the first step when the progress can not be read', async () => {
  await signIn();
  const records = TestBed.inject(BackendService).app.service('users/onboarding');
  vi.spyOn(records, 'find').mockRejectedValue(new Error('broken'));
  const route = { routeConfig: { path: 'traders' } } as ActivatedRouteSnapshot;
  const answer = TestBed.runInInjectionContext(() => OnboardingStepGuard(route, {} as RouterStateSnapshot));
  expect(String(await answer)).toBe('/onboarding/exchanges');
});
