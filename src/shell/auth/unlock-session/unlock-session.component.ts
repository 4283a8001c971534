/*
 * Sends the known user's address with a newly typed password to AuthService, and on success goes
 * back to the page named in redirectURL. The name on the form is for show: it follows the user
 * signal and cannot be edited. A failed attempt puts an alert on the frame through FormCall and
 * then restores the name, so the user can try again.
 */
import { Component, effect, inject, input, viewChild } from '@angular/core';
import { FormBuilder, FormGroupDirective, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { Router, RouterLink } from '@angular/router';
import { AuthService } from '../../../core/session/auth.service';
import { UserService } from '../../../core/session/user.service';
import { AuthFrameComponent } from '../frame/auth-frame.component';
import { FormCall } from '../frame/form-call';
import { PasswordFieldComponent } from '../frame/password-field.component';
import { SubmitButtonComponent } from '../frame/submit-button.component';
import { redirectTarget } from '../redirect';

/** Asks the signed-in user for the password again. */
@Component({
  selector: 'auth-unlock-session',
  imports: [
    AuthFrameComponent,
    MatFormFieldModule,
    MatInput,
    PasswordFieldComponent,
    ReactiveFormsModule,
    RouterLink,
    SubmitButtonComponent,
  ],
  template: `
    <auth-frame heading="Unlock your session" [navbar]="false" [halves]="true" [alert]="call.alert()">
      <ng-container subtitle>Your session is locked due to inactivity</ng-container>
      <form
        method="dialog"
        class="mt-8 flex flex-col gap-4"
        [formGroup]="unlockSessionForm"
        (ngSubmit)="unlock()"
      >
        <!-- For password managers, which look for the account that the password belongs to. -->
        <input type="email" autocomplete="username" hidden readonly [value]="user()?.email ?? ''" />
        <mat-form-field>
          <mat-label>Full name</mat-label>
          <input matInput formControlName="name" />
        </mat-form-field>
        <password-field [control]="unlockSessionForm.controls.password" />
        <submit-button [busy]="call.busy()">Unlock your session</submit-button>
      </form>
      <p class="mt-8 text-secondary">
        I'm not
        <a class="font-medium text-primary hover:underline" routerLink="/sign-out">{{ user()?.name }}</a>
      </p>
    </auth-frame>
  `,
})
export class AuthUnlockSessionComponent {
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  /**
   * A required view query throws when read before the view exists. It is read only after a submit
   * has failed, when the form has long been drawn.
   */
  private readonly directive = viewChild.required(FormGroupDirective);

  /** The query parameter of the page to go back to. */
  readonly redirectURL = input<string>();

  /**
   * The signal itself, not its current value, so that the template and the effect follow a user
   * who is loaded later.
   */
  protected readonly user = inject(UserService)._userSignal;
  /**
   * A disabled control takes no part in validation, so only the password decides whether the form
   * is valid.
   */
  protected readonly unlockSessionForm = inject(FormBuilder).group({
    name: [{ value: '', disabled: true }],
    password: ['', Validators.required],
  });
  protected readonly call = new FormCall(this.unlockSessionForm);

  constructor() {
    // showName reads the user signal inside the effect, which makes the effect run again at each
    // change of user.
    effect(() => this.showName());
  }

  protected unlock(): void {
    if (!this.call.begin()) return;
    const password = this.unlockSessionForm.getRawValue().password!;
    // Without a user the address is sent as an empty string.
    this.auth.unlockSession({ email: this.user()?.email ?? '', password }).subscribe({
      // An absent query parameter is undefined, while redirectTarget is given null for it, as on
      // the sign-in page.
      next: () => void this.router.navigateByUrl(redirectTarget(this.redirectURL() ?? null)),
      error: () => {
        this.call.end('error', 'Invalid password', this.directive());
        // Has to come after end, which works on the same form: whatever that leaves in the name
        // field, the user's name is back afterwards and the field disabled.
        this.showName();
      },
    });
  }

  /**
   * Called from the effect and after a failed attempt. A missing user gives an empty name.
   */
  private showName(): void {
    const { name } = this.unlockSessionForm.controls;
    name.setValue(this.user()?.name ?? '');
    // Setting a value does not change whether a control is enabled, so this is done separately
    // each time.
    name.disable();
  }
}
