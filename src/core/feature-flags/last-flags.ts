import { remember, remembered } from '../../kit/storage/remembered';
import type { Page } from '../backend/backend.service';
import type { FeatureFlag } from './feature-flag.service';

/** It goes when somebody else signs in. */
const KEY = 'featureFlags';

/** The last answer that the user's pages have got: the next one begins with it. */
export function lastFlags(): Page<FeatureFlag> | undefined {
  const answer = remembered(KEY) as Partial<Page<FeatureFlag>>;
  return answer.data && (answer as Page<FeatureFlag>);
}

export function keepFlags(answer: Page<FeatureFlag>): void {
  remember(KEY, answer);
}
