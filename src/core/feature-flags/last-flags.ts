import type { Page } from '../backend/backend.service';
import type { FeatureFlag } from './feature-flag.service';

/** It goes when somebody else signs in. */
const KEY = 'featureFlags';

/** The last answer that the user's pages have got: the next one begins with it. */
export function lastFlags(): Page<FeatureFlag> | undefined {
  return JSON.parse(localStorage.getItem(KEY) ?? 'null') ?? undefined;
}

export function keepFlags(answer: Page<FeatureFlag>): void {
  localStorage.setItem(KEY, JSON.stringify(answer));
}
