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
import { LoggerService } from '../../kit/logger/logger.service';

/** The frame around the first steps, with the two ways out: past them, and back to their beginning. */
@Component({
  selector: 'app-onboarding',
  imports: [MatButton, MatIcon, RouterOutlet],
  templateUrl: './onboarding.component.html',
  host: { class: 'relative block h-full w-full' },
})
export class OnboardingComponent {
  private readonly backend = inject(BackendService);
  private readonly router = inject(Router);
  private readonly analytics = inject(ClickyService);
  private readonly notices = inject(SnackBarService);
  private readonly logger = inject(LoggerService);

  protected readonly busy = signal(false);

  async skipOnboarding(): Promise<void> {
    const question =
      'Skip onboarding and go straight to the dashboard? You can configure everything later from Settings.';
    if (!confirm(question)) return;
    this.busy.set(true);
    try {
      const service = this.service('users/onboarding');
      const record =
        (await newestRecord(this.backend)) ?? (await service.create<OnboardingRecord>({ data: {} }));
      await service.patch(record._id, { action: 'skip' });
      const completed = (await newestRecord(this.backend))?.step?.completed ?? [];
      if (completed.length < ONBOARDING_STEPS.length) {
        this.logger.warn('Skip verification failed, record may not be complete');
      }
      markOnboardingComplete();
      this.analytics.goal('Skipped onboarding');
      await this.router.navigateByUrl('/dashboard');
    } catch (error) {
      // Nobody is held here by a service that fails.
      this.logger.error('Failed to skip onboarding', error);
      markOnboardingComplete();
      await this.router.navigateByUrl('/dashboard');
    } finally {
      this.busy.set(false);
    }
  }

  async resetOnboarding(): Promise<void> {
    if (!confirm('Reset onboarding and start from the beginning?')) return;
    this.busy.set(true);
    try {
      const record = await newestRecord(this.backend);
      if (record) await this.service('users/onboarding').remove(record._id);
      await this.router.navigateByUrl('/onboarding/exchanges');
    } catch (error) {
      this.logger.error('Failed to reset onboarding', error);
      const message = 'Failed to reset onboarding. Please try again.';
      this.notices.open(message, 'Close', 'center', 'top', '', 5000);
    } finally {
      this.busy.set(false);
    }
  }

  service(path: string) {
    return this.backend.app.service(path);
  }
}
