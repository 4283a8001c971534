export type OnboardingStep = 'exchanges' | 'preferences' | 'strategy' | 'traders' | 'notifications';

export const ONBOARDING_STEPS: readonly { key: OnboardingStep; route: string }[] = [
  { key: 'exchanges', route: '/onboarding/exchanges' },
  { key: 'preferences', route: '/onboarding/preferences' },
  { key: 'strategy', route: '/onboarding/strategies' },
  { key: 'traders', route: '/onboarding/traders' },
  { key: 'notifications', route: '/onboarding/notifications' },
];

/** How far a user has come; the newest record counts. */
export interface OnboardingRecord {
  _id: string;
  step?: { current?: string; completed?: string[] };
  /** What the back end has made of the user's choices. */
  status?: { exchanges?: string[]; strategy?: string; traders?: unknown[] };
  data?: Record<string, unknown>;
}
