/*
 * Sets a new password with the token from the mailed link. The group validator compares the two
 * fields, FormCall lets only a valid, idle form through, and AuthService gets the token with the
 * first password. Both outcomes come back through FormCall as an alert above the form. The
 * component itself doesn't navigate afterwards; the link to sign in is there for that.
 */
import { Component, inject, input, viewChild } from '@angular/core';
import { FormBuilder, FormGroupDirective, ReactiveFormsModule, Validators } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { AuthService } from '../../../core/session/auth.service';
import { LoggerService } from '../../../kit/logger/logger.service';
import { AuthFrameComponent } from '../frame/auth-frame.component';
import { FormCall } from '../frame/form-call';
import { PasswordFieldComponent } from '../frame/password-field.component';
import { SubmitButtonComponent } from '../frame/submit-button.component';
import { mustMatch } from './must-match';

@Component({
  selector: 'auth-reset-password',
  imports: [
    AuthFrameComponent,
    PasswordFieldComponent,
    ReactiveFormsModule,
    RouterLink,
    SubmitButtonComponent,
  ],
  template: `
    <auth-frame heading="Reset your password" [alert]="call.alert()">
      <ng-container subtitle>Create a new password for your account</ng-container>
      <form
        method="dialog"
        class="mt-8 flex flex-col gap-4"
        [formGroup]="resetPasswordForm"
        (ngSubmit)="resetPassword()"
      >
        <password-field
          autocomplete="new-password"
          hint="8 or more characters, with a number and a symbol"
          [control]="resetPasswordForm.controls.password"
        />
        <password-field
          autocomplete="new-password"
          label="Password (Confirm)"
          missing="Password confirmation is required"
          [control]="resetPasswordForm.controls.passwordConfirm"
        />
        <submit-button [busy]="call.busy()">Reset your password</submit-button>
      </form>
      <p class="mt-8 text-secondary">
        Return to <a class="font-medium text-primary hover:underline" routerLink="/sign-in">sign in</a>
      </p>
    </auth-frame>
  `,
})
export class AuthResetPasswordComponent {
  private readonly auth = inject(AuthService);
  private readonly logger = inject(LoggerService);
  /**
   * Available only after the view is created, which is why it is read in the callbacks and not in
   * a field initializer.
   */
  private readonly directive = viewChild.required(FormGroupDirective);

  /** The query parameter `token` of the mailed link; without one the back end refuses. */
  readonly token = input<string>();

  /**
   * With "abc1!" and "abc2!" the validator puts `mustMatch` on passwordConfirm and makes the group
   * invalid, so begin returns false and nothing is sent. The names passed to it must equal the
   * keys of the group.
   */
  protected readonly resetPasswordForm = inject(FormBuilder).group(
    { password: ['', Validators.required], passwordConfirm: ['', Validators.required] },
    { validators: mustMatch('password', 'passwordConfirm') },
  );
  /**
   * Built after the form because field initializers run in order and FormCall keeps the group it
   * is given.
   */
  protected readonly call = new FormCall(this.resetPasswordForm);

  protected resetPassword(): void {
    if (!this.call.begin()) return;
    // The token is read at the time of the submit and is undefined when the address has none. Only
    // `password` goes out, as the confirmation is known to equal it by now.
    this.auth.resetPassword(this.token(), this.resetPasswordForm.getRawValue().password!).subscribe({
      next: (answer) => {
        this.logger.debug('Password reset', answer);
        // Both passwords are emptied and the submitted state is cleared, so the blank fields don't
        // show errors at once.
        this.call.end('success', 'Your password has been reset.', this.directive());
      },
      error: (error: Error) => {
        this.logger.error('Password not reset', error);
        // Both entries stay only when the message ends with UNREACHABLE; after another refusal
        // they have to be typed again.
        this.call.end('error', error.message, this.directive());
      },
    });
  }
}
