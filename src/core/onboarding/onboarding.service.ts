/*
 * Keeps the current step and the chosen exchanges in signals that pages can read but change only
 * through the setters. Position, neighbours and the end are derived from the step.
 */
import { computed, Service, signal } from '@angular/core';
import { ONBOARDING_STEPS, type OnboardingStep } from './onboarding-step';

/** What the pages of the first steps share. */
@Service()
export class OnboardingService {
  private readonly currentStep = signal<OnboardingStep | 'done'>('exchanges');
  private readonly chosenExchanges = signal<ReadonlySet<string>>(new Set());

  readonly step = this.currentStep.asReadonly();
  readonly isFinished = computed(() => this.step() === 'done');
  readonly currentStepIndex = computed(() => ONBOARDING_STEPS.findIndex(({ key }) => key === this.step()));
  readonly totalSteps = ONBOARDING_STEPS.length;
  readonly selectedExchanges = this.chosenExchanges.asReadonly();

  setStep(step: OnboardingStep | 'done'): void {
    this.currentStep.set(step);
  }

  setSelectedExchanges(exchanges: string[]): void {
    this.chosenExchanges.set(new Set(exchanges));
  }

  getPreviousStepRoute(): string | undefined {
    return this.routeBeside(-1);
  }

  getNextStepRoute(): string | undefined {
    return this.routeBeside(1);
  }

  private routeBeside(distance: number): string | undefined {
    const index = this.currentStepIndex();
    // "done" has index -1, and without this check its next route would be that of entry 0, the
    // exchanges. Past either end of the list there is no entry, hence undefined.
    return index < 0 ? undefined : ONBOARDING_STEPS[index + distance]?.route;
  }
}
