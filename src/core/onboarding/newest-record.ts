import type { BackendService, Page } from '../backend/backend.service';
import { NEWEST_STEPS } from '../session/first-queries';
import { recordsOf } from '../store/queries';
import type { OnboardingRecord } from './onboarding-step';

/** How far the user has come; nothing for somebody who hasn't begun. */
export async function newestRecord({ app }: BackendService): Promise<OnboardingRecord | undefined> {
  const steps = app.service('users/onboarding');
  const answer = await steps.find<Page<OnboardingRecord>>({ query: NEWEST_STEPS });
  return recordsOf(answer).at(0);
}
