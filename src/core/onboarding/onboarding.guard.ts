import { inject } from '@angular/core';
import { RedirectCommand, Router, type CanActivateFn } from '@angular/router';
import { catchError, of, switchMap, take } from 'rxjs';
import { BackendService, type Page } from '../backend/backend.service';
import { UserService } from '../session/user.service';
import { recordsOf } from '../store/queries';
import { ONBOARDING_STEPS, type OnboardingRecord } from './onboarding-step';

/** How long an answer is taken for true without asking again. */
const MEMORY = 10_000;

/** The last answer, and for whom it was given. */
let memory: { user: string; value: boolean; time: number } | undefined;
let currentUser = '';

/**
 * Lets a user pass at once, without asking the back end: the one whom the guard saw last, unless named. After
 * a fresh start on a page of the first steps it has seen nobody yet.
 */
export function markOnboardingComplete(user = currentUser): void {
  memory = { user, value: true, time: Date.now() };
}

/** Leads users who haven't finished their first steps to them. */
export const OnboardingGuard: CanActivateFn = (_route, { url }) => {
  const router = inject(Router);
  const backend = inject(BackendService);
  return inject(UserService).user$.pipe(
    take(1),
    switchMap(async ({ _id }) => {
      if (!_id) return new RedirectCommand(router.parseUrl('/sign-in'));
      currentUser = _id;
      if (await isComplete(backend, _id)) return true;
      return new RedirectCommand(router.createUrlTree(['/onboarding'], { queryParams: { returnUrl: url } }));
    }),
    catchError((error: unknown) => {
      console.error('\u{1F6A8} OnboardingGuard - Error in guard, allowing navigation:', error);
      return of(true);
    }),
  );
};

async function isComplete(backend: BackendService, user: string): Promise<boolean> {
  if (memory?.user === user && Date.now() - memory.time < MEMORY) return memory.value;
  try {
    const query = { $sort: { _id: -1 }, $limit: 1 };
    const answer = await backend.app.service('users/onboarding').find<Page<OnboardingRecord>>({ query });
    const record = recordsOf(answer).at(0);
    const completedSteps = record?.step?.completed ?? [];
    const requiredSteps = ONBOARDING_STEPS.map(({ key }) => key);
    const value = !!record && requiredSteps.every((key) => completedSteps.includes(key));
    if (record) {
      const currentStep = record.step?.current;
      const state = { completedSteps, requiredSteps, isComplete: value, currentStep };
      console.log('\u{1F50D} OnboardingGuard - Checking completion:', state);
    }
    memory = { user, value, time: Date.now() };
    return value;
  } catch (error) {
    // A failing service must not lock the application; the next navigation asks again.
    console.error('\u{1F6A8} OnboardingGuard - Error checking onboarding completion:', error);
    return true;
  }
}
