/*
 * Confirms an account by a token, either typed into the form or taken from the address. Both ways
 * meet in `confirm`: the link's token is first written into the form, then sent as if it had been
 * submitted. `call` holds the busy state and the alert that the template shows, so each attempt
 * has to open with `begin` and close with `end`. Success leads on to the sign-in page after a
 * countdown; failure leaves the page open with the message.
 */
import {
  afterNextRender,
  Component,
  DestroyRef,
  effect,
  inject,
  Injector,
  input,
  untracked,
  viewChild,
} from '@angular/core';
import { FormBuilder, FormGroupDirective, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { Router, RouterLink } from '@angular/router';
import { AuthService } from '../../../core/session/auth.service';
import { LoggerService } from '../../../kit/logger/logger.service';
import { AuthFrameComponent } from '../frame/auth-frame.component';
import { countDown } from '../frame/count-down';
import { FormCall } from '../frame/form-call';
import { SubmitButtonComponent } from '../frame/submit-button.component';

@Component({
  selector: 'auth-account-confirm',
  imports: [
    AuthFrameComponent,
    MatFormFieldModule,
    MatInput,
    ReactiveFormsModule,
    RouterLink,
    SubmitButtonComponent,
  ],
  template: `
    <auth-frame heading="Account confirm" [alert]="call.alert()">
      <ng-container subtitle>Fill the token with the code in your email to confirm your account</ng-container>
      <form
        method="dialog"
        class="mt-8 flex flex-col gap-4"
        [formGroup]="accountConfirmForm"
        (ngSubmit)="confirm()"
      >
        <mat-form-field>
          <mat-label>Token</mat-label>
          <input
            matInput
            class="font-mono"
            name="token"
            autocomplete="one-time-code"
            autocapitalize="none"
            spellcheck="false"
            formControlName="token"
          />
          <mat-error>Confirmation token is required</mat-error>
        </mat-form-field>
        <submit-button [busy]="call.busy()">Confirm account</submit-button>
      </form>
      <p class="mt-8 text-secondary">
        Return to <a class="font-medium text-primary hover:underline" routerLink="/sign-in">sign in</a>
      </p>
    </auth-frame>
  `,
})
export class AuthAccountConfirmComponent {
  private readonly auth = inject(AuthService);
  private readonly logger = inject(LoggerService);
  private readonly router = inject(Router);
  private readonly page = inject(DestroyRef);
  private readonly directive = viewChild.required(FormGroupDirective);

  /** The query parameter `token`: the mailed link confirms without a click. */
  readonly token = input<string>();

  /**
   * The control isn't declared non-nullable, so its type allows null; hence the `!` in `confirm`.
   */
  protected readonly accountConfirmForm = inject(FormBuilder).group({ token: ['', Validators.required] });
  protected readonly call = new FormCall(this.accountConfirmForm);

  constructor() {
    // Taken here because the callback below runs after the constructor has returned, where
    // `effect` finds no injection context and has to be given an injector.
    const injector = inject(Injector);
    // In the browser alone: a token is good for one use, and the server renders this page too.
    afterNextRender(() => effect(() => this.confirmFromLink(this.token()), { injector }));
  }

  protected confirm(): void {
    if (!this.call.begin()) return;
    // Trimmed because a code copied from a mail may bring spaces along: ` ab12 ` is sent as
    // `ab12`.
    this.auth.accountConfirm(this.accountConfirmForm.getRawValue().token!.trim()).subscribe({
      next: (answer) => {
        this.logger.info('Account confirmed', answer);
        this.call.end('success', 'Thank you. Your account is now confirmed', this.directive());
        // The first callback does nothing on purpose, as the page shows no count; the second goes
        // to the sign-in page.
        countDown(
          3,
          this.page,
          () => undefined,
          () => void this.router.navigateByUrl('/sign-in'),
        );
      },
      error: (error: Error) => {
        this.logger.error('Account not confirmed', error);
        this.call.end('error', error.message, this.directive());
      },
    });
  }

  /**
   * Does nothing without a token, so the bare page waits for the form.
   */
  private confirmFromLink(token: string | undefined): void {
    if (!token) return;
    this.accountConfirmForm.setValue({ token });
    // `untracked` keeps the signals that `confirm` reads from becoming dependencies of the effect.
    // Otherwise a change in one of them could run it again and send the same token twice.
    untracked(() => this.confirm());
  }
}
