/*
 * Works out from the completed steps and the current one which route an unfinished onboarding
 * continues at.
 */
import { ONBOARDING_STEPS, type OnboardingRecord } from '../core/onboarding/onboarding-step';

/** Where somebody who has come this far goes on. */
export function getResumeRoute(completed: string[], current?: string): string {
  if (ONBOARDING_STEPS.every(({ key }) => completed.includes(key))) return '/dashboard';
  const step = ONBOARDING_STEPS.find(({ key }) => key === current);
  if (step) return step.route;
  // Leaving out the last step keeps last + 1 inside the list. With nothing completed the index is
  // -1, so the first step (0) is taken.
  const last = ONBOARDING_STEPS.slice(0, -1).findLastIndex(({ key }) => completed.includes(key));
  return ONBOARDING_STEPS[last + 1].route;
}

export function progressOf({ step }: OnboardingRecord): { completed: string[]; current: string } {
  return { completed: step?.completed ?? [], current: step?.current ?? 'exchanges' };
}
