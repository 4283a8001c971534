/*
 * Runs the support form: it fills in what is known of the user, sends the request and shows for a
 * while what came of it. `sendForm` starts the loading bar, hands the values to the help service
 * and ends the bar whether that worked or not. Both outcomes go through `show`, which puts them
 * into `alert` and later takes them away.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormGroupDirective, NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { mailboxOf } from '../../core/session/mailbox';
import { UserService } from '../../core/session/user.service';
import { OutcomeComponent, type Outcome } from '../../kit/alert/outcome.component';
import { GrowsDirective } from '../../kit/form-field/grows.directive';
import { LoadingBarService } from '../../kit/loading-bar/loading-bar.service';
import { LoggerService } from '../../kit/logger/logger.service';
import { HelpCenterService } from '../help-center.service';
import { HelpHeaderComponent } from '../parts/help-header.component';

const DELIVERED: Outcome = {
  type: 'success',
  message: 'Your request has been delivered! A member of our support staff will respond as soon as possible.',
};
const FAILED: Outcome = { type: 'error', message: 'Something went wrong. Please try again later.' };
/** How long an outcome is shown. */
const READING_TIME = 7000;

/** A request to the people who help. */
@Component({
  selector: 'help-center-support',
  imports: [
    OutcomeComponent,
    HelpHeaderComponent,
    MatButton,
    MatInputModule,
    ReactiveFormsModule,
    GrowsDirective,
  ],
  templateUrl: './help-center-support.component.html',
  host: { class: 'mx-auto flex max-w-4xl flex-col gap-6 p-4 sm:p-6' },
})
export class HelpCenterSupportComponent {
  private readonly help = inject(HelpCenterService);
  private readonly loadingBar = inject(LoadingBarService);
  private readonly logger = inject(LoggerService);
  /**
   * The directive is needed, not just the group: its `resetForm` also takes back the submitted
   * state. With that left on, Material would mark the emptied required fields as errors.
   */
  private readonly form = viewChild.required(FormGroupDirective);

  protected readonly alert = signal<Outcome | null>(null);
  /**
   * Non-nullable controls return to their initial empty text on a reset, not to null, so the
   * request has only strings.
   */
  protected readonly supportForm = inject(NonNullableFormBuilder).group({
    name: ['', Validators.required],
    email: ['', [Validators.required, Validators.email]],
    subject: ['', Validators.required],
    message: ['', Validators.required],
  });

  constructor() {
    // Without an argument `takeUntilDestroyed` needs an injection context, so this subscription
    // has to be made in the constructor.
    inject(UserService)
      .user$.pipe(takeUntilDestroyed())
      .subscribe((user) => {
        const fields = this.supportForm.controls;
        // The user record comes anew with every change of it, and must not replace what was typed.
        if (fields.name.pristine) fields.name.setValue(user.name ?? '');
        // Setting a value from code leaves the control pristine, so later user records still
        // update it until the user types.
        if (fields.email.pristine) fields.email.setValue(mailboxOf(user) ?? '');
      });
  }

  /**
   * Empties the name and email that were filled in, too. They are pristine again afterwards, so
   * the next user record fills them anew.
   */
  protected clearForm(): void {
    this.form().resetForm();
  }

  protected async sendForm(): Promise<void> {
    this.loadingBar.begin();
    this.alert.set(null); // what came of the last try says nothing of this one
    try {
      await this.help.submitSupportRequest(this.supportForm.getRawValue());
      this.clearForm();
      this.show(DELIVERED);
    } catch (error) {
      this.logger.error('Support request not sent', error);
      this.show(FAILED); // what was written stays, for the next try
    } finally {
      this.loadingBar.end();
    }
  }

  private show(what: Outcome): void {
    const outcome = { ...what }; // told apart from an equal one, whose time ends earlier
    this.alert.set(outcome);
    // A timer removes only the outcome it was started for. With one shown at 0 s and another at 5
    // s, the first timer finds a different object at 7 s and leaves it; the second is removed at
    // 12 s.
    setTimeout(() => this.alert.update((shown) => (shown === outcome ? null : shown)), READING_TIME);
  }
}
