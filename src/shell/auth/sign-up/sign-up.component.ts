/*
 * Creates an account from name, address and password, adding the time zone and, where there are
 * any, a referral code and a coupon, and leads on to the confirmation page. Google users skip the
 * form and go to the signed-in redirect. Name and address outlive the component in a variable of
 * the module: the form starts from it, and on a phone the component writes it back when it is
 * destroyed.
 */
import { Component, DestroyRef, effect, inject, input } from '@angular/core';
import { FormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { Router, RouterLink } from '@angular/router';
import { ClickyService } from '../../../core/analytics/clicky.service';
import { ReferralService } from '../../../core/referral/referral.service';
import { AuthService, type WrappedError } from '../../../core/session/auth.service';
import { KeepTypedDirective } from '../../../kit/form-field/keep-typed.directive';
import { isNativePlatform } from '../../../phone/platform';
import { AuthFrameComponent } from '../frame/auth-frame.component';
import { EmailFieldComponent } from '../frame/email-field.component';
import { FormCall } from '../frame/form-call';
import { GoogleLinkComponent } from '../frame/google-link.component';
import { PasswordFieldComponent } from '../frame/password-field.component';
import { SubmitButtonComponent } from '../frame/submit-button.component';

/** The phone's application has no second tab: who reads the terms there finds name and address again. */
let typed = { name: '', email: '' };

@Component({
  selector: 'auth-sign-up',
  imports: [
    AuthFrameComponent,
    EmailFieldComponent,
    GoogleLinkComponent,
    KeepTypedDirective,
    MatCheckbox,
    MatFormFieldModule,
    MatInput,
    PasswordFieldComponent,
    ReactiveFormsModule,
    RouterLink,
    SubmitButtonComponent,
  ],
  templateUrl: './sign-up.component.html',
})
export class AuthSignUpComponent {
  private readonly auth = inject(AuthService);
  private readonly referral = inject(ReferralService);
  private readonly analytics = inject(ClickyService);
  private readonly router = inject(Router);

  /** The query parameter `email`: an address that a link to this page already knows. */
  readonly email = input<string>();
  /** The query parameter `coupon`, of a link that a partner has handed out. */
  readonly coupon = input<string>();

  /**
   * Begins with what an earlier instance left in typed. The password and the consent are not kept,
   * so they have to be given anew each time.
   */
  protected readonly signUpForm = inject(FormBuilder).group({
    name: [typed.name, Validators.required],
    email: [typed.email, [Validators.required, Validators.email]],
    password: ['', Validators.required],
    agreements: [false, Validators.requiredTrue],
  });
  protected readonly call = new FormCall(this.signUpForm);
  /**
   * On a phone the terms open in place of this page, which destroys the component; that is why the
   * typed values are put aside.
   */
  protected readonly termsTarget = isNativePlatform() ? '_self' : '_blank';

  constructor() {
    // Runs while the form still holds its values. If a call is busy at that moment, name and
    // address are emptied instead of kept, so the next form starts blank. In a browser typed keeps
    // its empty strings.
    inject(DestroyRef).onDestroy(() => {
      if (!isNativePlatform()) return;
      const { name, email } = this.signUpForm.getRawValue();
      typed = this.call.busy() ? { name: '', email: '' } : { name: name!, email: email! };
    });
    // Inputs are not yet set in the constructor, so the address is read in an effect, which runs
    // once they are. It replaces an address kept in typed, while a missing or empty parameter
    // leaves that one standing.
    effect(() => {
      const email = this.email();
      if (email) this.signUpForm.controls.email.setValue(email);
    });
  }

  protected signUp(): void {
    if (!this.call.begin()) return;
    const { name, email, password } = this.signUpForm.getRawValue();
    const referralCodeUsed = this.referral.getStoredRef();
    const couponUsed = this.coupon();
    // Consent goes out as a constant and is not read from the form, so it is true only as long as
    // begin turns down an unticked box. A missing or empty code spreads to nothing: its key is
    // left out, not sent as undefined.
    const account = {
      name: name!,
      email: email!,
      password: password!,
      agreements: true as const,
      timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
      ...(referralCodeUsed && { referralCodeUsed }),
      ...(couponUsed && { couponUsed }),
    };
    this.auth.signUp(account).subscribe({
      next: () => {
        // Cleared only after a success, so a failed attempt can be repeated with the same referral
        // code.
        this.referral.clearRef();
        this.analytics.goal('Signed up');
        void this.router.navigateByUrl('/confirmation-required');
      },
      error: ({ error }: WrappedError) => this.call.end('error', `${error.name} ${error.message}`),
    });
  }

  /**
   * Uses the same call as the sign-in page; what differs is the goal counted and the page that
   * follows. A rejection prevents both.
   */
  protected async signUpWithGoogle(): Promise<void> {
    await this.auth.signInWithGoogle();
    this.analytics.goal('Signed up');
    await this.router.navigateByUrl('/signed-in-redirect');
  }
}
