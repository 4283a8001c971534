import type { BackendService, Page } from '../backend/backend.service';
import { recordsOf } from '../store/queries';
import type { OnboardingRecord } from './onboarding-step';

/** How far the user has come; nothing for somebody who hasn't begun. */
export async function newestRecord({ app }: BackendService): Promise<OnboardingRecord | undefined> {
  const query = { $sort: { _id: -1 }, $limit: 1 };
  const answer = await app.service('users/onboarding').find<Page<OnboardingRecord>>({ query });
  return recordsOf(answer).at(0);
}
