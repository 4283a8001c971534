import { inject } from '@angular/core';
import { Router, type CanActivateFn } from '@angular/router';
import { catchError, of, switchMap, take } from 'rxjs';
import { BackendService } from '../backend/backend.service';
import { TOKEN_KEY } from '../session/token';
import { UserService } from '../session/user.service';
import { newestRecord } from './newest-record';
import { ONBOARDING_STEPS } from './onboarding-step';

/** How long an answer is taken for true without asking again. */
const MEMORY = 10_000;

/** The last answer. It holds for one session, which its token names, and so never for another user. */
let memory: { value: boolean; ts: number; session: string | null } | undefined;

function remember(value: boolean): boolean {
  memory = { value, ts: Date.now(), session: localStorage.getItem(TOKEN_KEY) };
  return value;
}

/** Lets the user pass at once, without asking the back end. */
export function markOnboardingComplete(): void {
  remember(true);
}

/** Leads users who haven't finished their first steps to them. */
export const OnboardingGuard: CanActivateFn = (_route, { url }) => {
  const router = inject(Router);
  const backend = inject(BackendService);
  return inject(UserService).user$.pipe(
    take(1),
    switchMap(async ({ _id }) => {
      if (!_id) return router.createUrlTree(['/sign-in']);
      return (
        (await isComplete(backend)) ||
        router.createUrlTree(['/onboarding'], { queryParams: { returnUrl: url } })
      );
    }),
    catchError((error: unknown) => {
      console.error('\u{1F6A8} OnboardingGuard - Error in guard, allowing navigation:', error);
      return of(true);
    }),
  );
};

async function isComplete(backend: BackendService): Promise<boolean> {
  const isOwn = memory?.session === localStorage.getItem(TOKEN_KEY);
  if (memory && isOwn && Date.now() - memory.ts < MEMORY) return memory.value;
  try {
    const record = await newestRecord(backend);
    if (!record) return remember(false);

    const { current: currentStep, completed: completedSteps = [] } = record.step ?? {};
    const requiredSteps = ONBOARDING_STEPS.map(({ key }) => key);
    const isComplete = requiredSteps.every((key) => completedSteps.includes(key));
    const state = { completedSteps, requiredSteps, isComplete, currentStep };
    console.log('\u{1F50D} OnboardingGuard - Checking completion:', state);
    return remember(isComplete);
  } catch (error) {
    // A failing service must not lock the application; the next navigation asks again.
    console.error('\u{1F6A8} OnboardingGuard - Error checking onboarding completion:', error);
    return true;
  }
}
