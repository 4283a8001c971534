import { DestroyRef, inject, Service, signal } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { BackendService } from '../../core/backend/backend.service';
import { messageOf } from '../../core/backend/failure';
import { LostAnswers } from '../../core/notices/lost-answers.service';
import { newestRecord } from '../../core/onboarding/newest-record';
import type { OnboardingRecord } from '../../core/onboarding/onboarding-step';
import { UserService } from '../../core/session/user.service';
import { isSame } from '../../core/store/merge-edits';
import { LoggerService } from '../../kit/logger/logger.service';

/** How a step reads and writes the user's progress, and gets on to the next one. Each step has its own. */
@Service({ autoProvided: false })
export class StepFlow {
  private readonly backend = inject(BackendService);
  private readonly users = inject(UserService);
  private readonly router = inject(Router);
  private readonly notices = inject(SnackBarService);
  private readonly lostAnswers = inject(LostAnswers);
  private readonly logger = inject(LoggerService);
  private readonly step = inject(DestroyRef);

  /** Whether the step is busy: its button can't be pressed then. */
  readonly loading = signal(false);

  /** Does what the step's button stands for. A failure is told, and the button can be pressed again. */
  async submit(failure: string, work: () => Promise<void>): Promise<void> {
    if (this.loading()) return; // pressed twice before the button could tell
    this.loading.set(true);
    try {
      await work();
    } catch (error) {
      this.fail(failure, error);
    } finally {
      this.loading.set(false);
    }
  }

  /** Waits until the user is known; for nobody there is no progress. */
  async newest(): Promise<OnboardingRecord | undefined> {
    const { _id } = await firstValueFrom(this.users.user$);
    if (!_id) throw new Error('User authentication required');
    return newestRecord(this.backend);
  }

  /** Resolves with what the back end has made of the choice. */
  async save(record: OnboardingRecord | undefined, data: object): Promise<OnboardingRecord> {
    if (!record?._id) throw new Error('Onboarding record not found');
    const write = this.backend.app.service('users/onboarding').patch<OnboardingRecord>(record._id, { data });
    return this.lostAnswers.follow(write, {
      maybe: 'The connection broke before the service answered. Your choice may have been saved.',
      not: 'The connection broke before your choice arrived. Please try again.',
      find: async () => {
        const now = await newestRecord(this.backend);
        const isThere = Object.entries(data).every(([field, choice]) => isSame(now?.data?.[field], choice));
        return isThere ? now : undefined;
      },
    });
  }

  create(): Promise<OnboardingRecord> {
    return this.backend.app.service('users/onboarding').create<OnboardingRecord>({});
  }

  /** Some choices change the user's own settings, which the whole application shows. */
  refreshUser(): void {
    const failed = (error: unknown) => this.logger.error('Could not load the user anew', error);
    this.users.get().subscribe({ error: failed });
  }

  /** Goes on, unless the user has left the step while it was busy. */
  async open(route: string): Promise<void> {
    if (!this.step.destroyed) await this.router.navigateByUrl(route);
  }

  /** Passes a step by that is done; the way back then leads to the one before. */
  async pass(route: string): Promise<void> {
    if (!this.step.destroyed) await this.router.navigateByUrl(route, { replaceUrl: true });
  }

  /** Writes a failure down, and tells the user unless they have gone on. */
  private fail(what: string, error: unknown): void {
    this.logger.error(what, error);
    this.tell(`Your choice could not be saved. ${messageOf(error)}`, 'error', 5000);
  }

  tell(message: string, kind: 'error' | 'success', duration: number): void {
    if (this.step.destroyed) return;
    // Above the bar with the buttons, which may be needed at once.
    const look = [`${kind}-snackbar`, `snack-${kind}`, 'mb-40', 'md:mb-28'];
    this.notices.open(message, 'Close', 'center', 'bottom', look, duration);
  }
}
