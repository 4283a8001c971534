import { inject, signal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { messageOf } from '../../core/backend/failure';
import type { Outcome } from '../../kit/alert/outcome.component';
import { LoggerService } from '../../kit/logger/logger.service';

/** The saving of a panel: its form stands still meanwhile, and the outcome shows above it. */
export class PanelSave {
  private readonly logger = inject(LoggerService);

  readonly saving = signal(false);
  readonly outcome = signal<Outcome | null>(null);

  /** Resolves with whether it is done; false too for a second call while the first is on its way. */
  async run(form: AbstractControl, write: () => Promise<unknown>, done: string): Promise<boolean> {
    if (this.saving()) return false;
    this.saving.set(true);
    this.outcome.set(null);
    form.disable();
    try {
      this.logger.info(done, await write());
      this.outcome.set({ type: 'success', message: done });
      return true;
    } catch (error) {
      this.logger.error('Could not save the settings', error);
      this.outcome.set({ type: 'error', message: failureText(error) });
      return false;
    } finally {
      form.enable();
      this.saving.set(false);
    }
  }
}

/** What the back end says about a refusal, with its details. */
export function failureText(error: unknown): string {
  const { errors } = (error ?? {}) as { errors?: unknown };
  return messageOf(error) + (errors ? `\n ${JSON.stringify(errors, null, 2)}` : '');
}
