/*
 * Takes an email address and asks AuthService for a reset link. A submit first passes through
 * FormCall, which turns away an invalid or running form and locks it for the call. Either outcome
 * unlocks it and sets the alert that the frame shows above the form. The page stays open after
 * success.
 */
import { Component, inject, viewChild } from '@angular/core';
import { FormBuilder, FormGroupDirective, ReactiveFormsModule, Validators } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { AuthService } from '../../../core/session/auth.service';
import { LoggerService } from '../../../kit/logger/logger.service';
import { AuthFrameComponent } from '../frame/auth-frame.component';
import { EmailFieldComponent } from '../frame/email-field.component';
import { FormCall } from '../frame/form-call';
import { SubmitButtonComponent } from '../frame/submit-button.component';

@Component({
  selector: 'auth-forgot-password',
  imports: [AuthFrameComponent, EmailFieldComponent, ReactiveFormsModule, RouterLink, SubmitButtonComponent],
  template: `
    <auth-frame heading="Forgot password?" [alert]="call.alert()">
      <ng-container subtitle>Fill the form to reset your password</ng-container>
      <form
        method="dialog"
        class="mt-8 flex flex-col gap-4"
        [formGroup]="forgotPasswordForm"
        (ngSubmit)="sendResetLink()"
      >
        <email-field [control]="forgotPasswordForm.controls.email" />
        <submit-button [busy]="call.busy()">Send reset link</submit-button>
      </form>
      <p class="mt-8 text-secondary">
        Return to <a class="font-medium text-primary hover:underline" routerLink="/sign-in">sign in</a>
      </p>
    </auth-frame>
  `,
})
export class AuthForgotPasswordComponent {
  private readonly auth = inject(AuthService);
  private readonly logger = inject(LoggerService);
  /**
   * Reading this before the view exists throws, so only the callbacks of the request touch it.
   */
  private readonly directive = viewChild.required(FormGroupDirective);

  /**
   * The email validator lets an empty value pass; it is `required` that stops a blank submit.
   */
  protected readonly forgotPasswordForm = inject(FormBuilder).group({
    email: ['', [Validators.required, Validators.email]],
  });
  protected readonly call = new FormCall(this.forgotPasswordForm);

  protected sendResetLink(): void {
    if (!this.call.begin()) return;
    // The form is disabled by now, and getRawValue includes disabled controls. The value can't be
    // null, since `required` has passed.
    this.auth.forgotPassword(this.forgotPasswordForm.getRawValue().email!).subscribe({
      next: (answer) => {
        this.logger.info('Reset link requested', answer);
        // Handing over the directive clears the submitted state too, so the emptied field doesn't
        // show its "required" error at once.
        this.call.end(
          'success',
          "Password reset sent! You'll receive an email if you are registered on our system.",
          this.directive(),
        );
      },
      error: (error: Error) => {
        this.logger.error('Reset link not requested', error);
        // A message that ends with UNREACHABLE keeps the typed address for another try; other
        // failures empty the field.
        this.call.end('error', error.message, this.directive());
      },
    });
  }
}
