import { signal } from '@angular/core';
import type { FormGroup, FormGroupDirective } from '@angular/forms';
import { UNREACHABLE } from '../../../core/backend/failure';

export interface AuthAlert {
  type: 'info' | 'success' | 'error';
  message: string;
}

/** A form on its way to the back end: it stands still meanwhile, and the outcome shows above it. */
export class FormCall {
  readonly busy = signal(false);
  readonly alert = signal<AuthAlert | null>(null);

  constructor(private readonly form: FormGroup) {}

  /** Says whether there is something to send: a valid form that isn't on its way already. */
  begin(): boolean {
    if (this.form.invalid || this.busy()) return false;
    this.busy.set(true);
    this.form.disable();
    this.alert.set(null);
    return true;
  }

  /**
   * Gives the emptied form back; with its directive, it also forgets that it was submitted. What the service hasn't heard
   * stays, to be sent again.
   */
  end(type: AuthAlert['type'], message: string, directive?: FormGroupDirective): void {
    this.busy.set(false);
    this.form.enable();
    if (!message.endsWith(UNREACHABLE)) {
      if (directive) directive.resetForm();
      else this.form.reset();
    }
    this.alert.set({ type, message });
  }
}
