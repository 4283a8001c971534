/*
 * Lets the user leave the onboarding steps early or start them over, by changing the onboarding
 * record in the backend and then navigating. Both ways run through `act`, which asks for
 * confirmation, shows the loading bar and keeps a second action from starting. They treat failure
 * differently: skipping goes on to the dashboard regardless, while resetting stops and tells the
 * user.
 */
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { Router, RouterOutlet } from '@angular/router';
import { ClickyService } from '../../core/analytics/clicky.service';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { BackendService } from '../../core/backend/backend.service';
import { newestRecord } from '../../core/onboarding/newest-record';
import { ONBOARDING_STEPS, type OnboardingRecord } from '../../core/onboarding/onboarding-step';
import { markOnboardingComplete } from '../../core/onboarding/onboarding.guard';
import { LoadingBarService } from '../../kit/loading-bar/loading-bar.service';
import { LoggerService } from '../../kit/logger/logger.service';

/** The frame around the first steps, with the two ways out: past them, and back to their beginning. */
@Component({
  selector: 'app-onboarding',
  imports: [MatButton, MatIcon, RouterOutlet],
  templateUrl: './onboarding.component.html',
  host: { class: 'relative flex h-full w-full flex-col' },
})
export class OnboardingComponent {
  private readonly backend = inject(BackendService);
  private readonly router = inject(Router);
  private readonly analytics = inject(ClickyService);
  private readonly notices = inject(SnackBarService);
  private readonly logger = inject(LoggerService);
  private readonly bar = inject(LoadingBarService);

  /**
   * True from the confirmed question until the work has ended, whether it succeeded or not.
   */
  protected readonly busy = signal(false);
  /** With each new beginning, the first step is there anew, also when it is the one that stands. */
  protected readonly beginnings = signal(0);

  async skipOnboarding(): Promise<void> {
    const question =
      'Skip onboarding and go straight to the dashboard? You can configure everything later from Settings.';
    await this.act(question, async () => {
      try {
        const service = this.service('users/onboarding');
        // The skip is a patch and needs a record to act on, so an empty one is created for a user
        // who has none yet.
        const record =
          (await newestRecord(this.backend)) ?? (await service.create<OnboardingRecord>({ data: {} }));
        await service.patch(record._id, { action: 'skip' });
        // Reads the record again instead of relying on the patch having worked. A record that is
        // missing, or has no step, counts as zero completed.
        const completed = (await newestRecord(this.backend))?.step?.completed ?? [];
        // Too few completed steps only leave a warning in the log; the user still moves on.
        if (completed.length < ONBOARDING_STEPS.length) {
          this.logger.warn('Skip verification failed, record may not be complete');
        }
        this.analytics.goal('Skipped onboarding');
      } catch (error) {
        // Nobody is held here by a service that fails.
        this.logger.error('Failed to skip onboarding', error);
      }
      // Set before the navigation, so that the mark is there by the time the guards of the
      // dashboard run.
      markOnboardingComplete();
      await this.router.navigateByUrl('/dashboard');
    });
  }

  async resetOnboarding(): Promise<void> {
    await this.act('Reset onboarding and start from the beginning?', async () => {
      try {
        const record = await newestRecord(this.backend);
        // Without a record there is nothing to remove, and the user is simply sent to the first
        // step.
        if (record) await this.service('users/onboarding').remove(record._id);
        await this.router.navigateByUrl('/onboarding/exchanges');
        // By default the router ignores a navigation to the address that is already open, so this
        // count is what signals a new beginning there. It comes last: if the removal throws, the
        // step on screen stays as it is.
        this.beginnings.update((count) => count + 1);
      } catch (error) {
        this.logger.error('Failed to reset onboarding', error);
        const message = 'Failed to reset onboarding. Please try again.';
        this.notices.open(message, 'Close', 'center', 'top', '', 5000);
      }
    });
  }

  service(path: string) {
    return this.backend.app.service(path);
  }

  /** Asks first. What it does may take a while, and nothing else can be pressed meanwhile. */
  private async act(question: string, work: () => Promise<void>): Promise<void> {
    // `busy` is looked at first, so a press during running work doesn't even bring up the
    // question. Declining it leaves everything untouched.
    if (this.busy() || !confirm(question)) return;
    this.busy.set(true);
    this.bar.begin();
    try {
      await work();
    } finally {
      // Runs also when the work throws, as a rejected navigation would make it; otherwise the bar
      // and the lock would stay on.
      this.bar.end();
      this.busy.set(false);
    }
  }
}
