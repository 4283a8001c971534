/*
 * Decides by the newest onboarding record where a visitor may go. The resume guard always
 * redirects, either to the step to go on with or, when that is the dashboard, there. The step
 * guard lets a step open or redirects to the one that is due. Both send the visitor to the first
 * step when there is no record or reading fails, and the resume guard also counts its redirects to
 * the dashboard to notice a loop.
 */
import { inject } from '@angular/core';
import { Router, type CanActivateFn } from '@angular/router';
import { BackendService } from '../core/backend/backend.service';
import { newestRecord } from '../core/onboarding/newest-record';
import { ONBOARDING_STEPS } from '../core/onboarding/onboarding-step';
import { markOnboardingComplete } from '../core/onboarding/onboarding.guard';
import { getResumeRoute, progressOf } from './resume-route';

/** The dashboard turns back whoever it remembers as unfinished: two visits so close are such a loop. */
const LOOP_TIME = 3000;
/**
 * Kept outside the guard because each redirect runs it anew, and a count inside would be lost.
 */
const loop = { count: 0, lastDashboard: 0 };

/** Leads to the step where the user has left off. */
export const OnboardingResumeGuard: CanActivateFn = async ({ queryParamMap }) => {
  const router = inject(Router);
  const backend = inject(BackendService);
  const returnUrl = queryParamMap.get('returnUrl');
  const toStep = (route: string) => {
    // Being led to a step interrupts a run of dashboard redirects, so counting starts over.
    loop.count = 0;
    // Only a missing returnUrl is left out; an empty one is not null and is passed on.
    return router.createUrlTree([route], { queryParams: returnUrl === null ? {} : { returnUrl } });
  };

  try {
    const record = await newestRecord(backend);
    if (!record) return toStep('/onboarding/exchanges');
    const { completed: completedSteps, current: currentStep } = progressOf(record);
    const resumeRoute = getResumeRoute(completedSteps, currentStep);
    const state = { completedSteps, currentStep, resumeRoute };
    console.log('\u{1F504} OnboardingResumeGuard - Resuming onboarding:', state);
    if (resumeRoute !== '/dashboard') return toStep(resumeRoute);
  } catch (error) {
    console.error('\u{1F6A8} OnboardingResumeGuard - Error:', error);
    return toStep('/onboarding/exchanges');
  }

  const now = Date.now();
  // Dashboard redirects at 13 000 and 15 999 are 2999 apart and make the count 2, which is a loop.
  // At 16 000 they would be 3000 apart, and the count would be 1.
  loop.count = now - loop.lastDashboard < LOOP_TIME ? loop.count + 1 : 1;
  loop.lastDashboard = now;
  if (loop.count >= 2) {
    console.warn('\u{1F504} OnboardingResumeGuard - Loop detected, forcing dashboard access');
    loop.count = 0;
    // Has to happen before the redirect below, or the dashboard would turn the visitor back again.
    markOnboardingComplete();
  }
  return router.createUrlTree(['/dashboard']);
};

/** Keeps the steps in their order. */
export const OnboardingStepGuard: CanActivateFn = async ({ routeConfig }) => {
  const router = inject(Router);
  const backend = inject(BackendService);
  const path = routeConfig?.path ?? '';
  const index = ONBOARDING_STEPS.findIndex(({ route }) => route === `/onboarding/${path}`);
  // The index is -1 for a path that is no step and 0 for the first step. Neither has anything
  // before it to be completed, so no record is read.
  if (index < 1) return true;

  try {
    const record = await newestRecord(backend);
    if (!record) {
      const warning = `\u{1F6AB} OnboardingStepGuard - No record, redirecting to exchanges from "${path}"`;
      console.warn(warning);
      return router.createUrlTree(['/onboarding/exchanges']);
    }
    const { completed, current } = progressOf(record);
    // Progress is kept by key, which can differ from the path: the page 'strategies' has the key
    // 'strategy'.
    const { key } = ONBOARDING_STEPS[index];
    const earlier = ONBOARDING_STEPS.slice(0, index);
    if (current === key || completed.includes(key)) return true;
    // The step is neither current nor completed here, so it opens only if no step before it is
    // lacking.
    if (earlier.every((step) => completed.includes(step.key))) return true;

    const route = getResumeRoute(completed, current);
    console.warn(`\u{1F6AB} OnboardingStepGuard - Step "${key}" not reachable, redirecting to ${route}`);
    return router.createUrlTree([route]);
  } catch (error) {
    console.error('\u{1F6A8} OnboardingStepGuard - Error:', error);
    return router.createUrlTree(['/onboarding/exchanges']);
  }
};
