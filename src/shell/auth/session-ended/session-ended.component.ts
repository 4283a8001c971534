/*
 * Lets a user whose session has ended sign in again without leaving the page underneath. With a
 * mailbox on the user, the form takes a password and goes through signInAs; without one it has
 * nothing to fill in and asks AuthService to renew the session. Neither way closes the dialog
 * itself. That is left to the subscription in the constructor, which waits for a reconnection at
 * which the session no longer counts as run out, so a sign-in elsewhere closes it too.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatDialogModule, MatDialogRef } from '@angular/material/dialog';
import { RouterLink } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { messageOf } from '../../../core/backend/failure';
import { QueryService } from '../../../core/backend/query.service';
import { AuthService, type WrappedError } from '../../../core/session/auth.service';
import { mailboxOf } from '../../../core/session/mailbox';
import { readToken } from '../../../core/session/token';
import { UserService } from '../../../core/session/user.service';
import { OutcomeComponent, type Outcome } from '../../../kit/alert/outcome.component';
import { FORM_FIELD_DEFAULTS } from '../../../kit/form-field/form-field-defaults';
import { isNativePlatform } from '../../../phone/platform';
import { DAY } from '../../../records/time';
import { PasswordFieldComponent } from '../frame/password-field.component';
import { SubmitButtonComponent } from '../frame/submit-button.component';

/** A dialog over a page whose session has run out: its user signs in there, and finds all as it was left. */
@Component({
  selector: 'session-ended',
  imports: [
    MatButton,
    MatDialogModule,
    OutcomeComponent,
    PasswordFieldComponent,
    ReactiveFormsModule,
    RouterLink,
    SubmitButtonComponent,
  ],
  providers: [FORM_FIELD_DEFAULTS],
  template: `
    <h2 mat-dialog-title>Your session has ended</h2>
    <mat-dialog-content>
      <p>
        Sign in again to go on here. What you have typed on this page stays, and a change that you have just
        made is carried out then.
      </p>
      <form method="dialog" class="mt-6 flex flex-col gap-4 pb-2" [formGroup]="form" (ngSubmit)="signIn()">
        <kit-outcome [outcome]="outcome()" />
        @if (email) {
          <!-- For password managers, which look for the account that the password belongs to. -->
          <input type="email" autocomplete="username" hidden readonly [value]="email" />
          <password-field [label]="'Password of ' + email" [control]="form.controls.password" />
        }
        <submit-button [busy]="busy()">Sign in</submit-button>
      </form>
    </mat-dialog-content>
    <mat-dialog-actions>
      @if (isNativePlatform) {
        <a matButton routerLink="/mobile">Sign in another way</a>
      } @else {
        <a matButton routerLink="/sign-in" target="_blank">Sign in another way</a>
      }
      <button matButton mat-dialog-close>Not now</button>
    </mat-dialog-actions>
  `,
})
export class SessionEndedComponent {
  private readonly auth = inject(AuthService);

  /**
   * Lets the template, which sees only members of the class, read the platform; the function is
   * called once, when the dialog is created.
   */
  protected readonly isNativePlatform = isNativePlatform();
  /** Missing where a phone has made the account for itself: its user has never had a password. */
  protected readonly email = mailboxOf(inject(UserService).user!);
  /**
   * Has to stay below email, since fields are initialised in order. Without an address the
   * password has no validator, so the empty form is valid and signIn can get as far as renew.
   */
  protected readonly form = new FormGroup({
    password: new FormControl('', this.email ? Validators.required : []),
  });
  protected readonly busy = signal(false);
  protected readonly outcome = signal<Outcome | null>(null);

  constructor() {
    // Somebody has signed in, here or in another tab.
    const dialog = inject(MatDialogRef);
    // A reconnection alone is not enough: while hasRunOut is still true the dialog stays open.
    // takeUntilDestroyed takes no argument here because a constructor is an injection context;
    // moved to a later callback it would throw.
    inject(QueryService)
      .watchReconnection()
      .pipe(
        filter(() => !this.auth.hasRunOut),
        takeUntilDestroyed(),
      )
      .subscribe(() => dialog.close());
  }

  protected async signIn(): Promise<void> {
    // An empty password ends here where one is required, and so does a second submit while the
    // first is still under way.
    if (this.form.invalid || this.busy()) return;
    this.busy.set(true);
    this.outcome.set(null);
    try {
      // The await keeps a rejection of either call inside this try; a bare return of the promise
      // would skip the catch.
      await (this.email ? this.signInAs(this.email) : this.auth.renew());
    } catch (error) {
      // Only the password way is taken to fail with a wrapped error, whose inner error is turned
      // into text. A failed renewal gets a fixed sentence, whatever was thrown.
      const message = this.email
        ? messageOf((error as WrappedError).error)
        : 'This phone could not open your account.';
      this.outcome.set({ type: 'error', message });
    } finally {
      // Runs after success and failure alike, so the button is free again even if the dialog stays
      // open.
      this.busy.set(false);
    }
  }

  private async signInAs(email: string): Promise<void> {
    // Only where the last session was to be remembered has it been longer than a day.
    const { exp = 0, iat = exp } = readToken(this.auth.accessToken) ?? {};
    // Token times are in seconds, hence the factor 1000. A token issued for seven days gives 1000
    // * 604800 = 604800000, which is more than a day, so the new session is remembered too.
    // Without iat the difference is exp - exp = 0, and an unreadable token gives 0 - 0, so both
    // count as not remembered.
    const rememberMe = 1000 * (exp - iat) > DAY;
    const password = this.form.getRawValue().password!;
    await firstValueFrom(this.auth.signIn({ email, password, rememberMe }));
  }
}
