/*
 * Signs a user in by password or through Google and then leads to the page named in the query
 * parameter redirectURL. The password way runs through FormCall, which holds the busy state and
 * the alert, and ends in FreshStart; the Google way ends in an ordinary router navigation. Who
 * arrives with an expired session is told so, and is taken along without typing if another tab
 * signs in first.
 */
import { afterNextRender, Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { filter, fromEvent, startWith, take, timer } from 'rxjs';
import { ClickyService } from '../../../core/analytics/clicky.service';
import { AuthService, type WrappedError } from '../../../core/session/auth.service';
import { FreshStart } from '../../../core/session/fresh-start';
import { hasSession } from '../../../core/session/token';
import { isNativePlatform } from '../../../phone/platform';
import { AuthDividerComponent } from '../frame/auth-divider.component';
import { AuthFrameComponent } from '../frame/auth-frame.component';
import { EmailFieldComponent } from '../frame/email-field.component';
import { FormCall } from '../frame/form-call';
import { GoogleLinkComponent } from '../frame/google-link.component';
import { PasswordFieldComponent } from '../frame/password-field.component';
import { SubmitButtonComponent } from '../frame/submit-button.component';
import { redirectTarget } from '../redirect';

@Component({
  selector: 'auth-sign-in',
  imports: [
    AuthDividerComponent,
    AuthFrameComponent,
    EmailFieldComponent,
    GoogleLinkComponent,
    MatButton,
    MatCheckbox,
    PasswordFieldComponent,
    ReactiveFormsModule,
    RouterLink,
    SubmitButtonComponent,
  ],
  templateUrl: './sign-in.component.html',
})
export class AuthSignInComponent {
  private readonly auth = inject(AuthService);
  private readonly freshStart = inject(FreshStart);
  private readonly analytics = inject(ClickyService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  /**
   * Handed to takeUntilDestroyed by name, because both uses run in callbacks, outside an injection
   * context.
   */
  private readonly page = inject(DestroyRef);

  protected readonly signInForm = inject(FormBuilder).group({
    email: ['', [Validators.required, Validators.email]],
    password: ['', Validators.required],
    rememberMe: [true],
  });
  protected readonly call = new FormCall(this.signInForm);
  protected readonly isNativePlatform = isNativePlatform();

  constructor() {
    // Waits for the first rendering in the browser, so a server that draws this page never touches
    // window. The storage event reaches only the tabs that did not write, which is how a sign-in
    // elsewhere is noticed; startWith checks once at the beginning, for a session that is already
    // there. As soon as the user has typed something the form is no longer pristine, and this tab
    // stays where it is.
    afterNextRender(() => {
      if (!this.auth.hasExpired()) return;
      // Only adds a hint to the sentence; the alert itself appears for every expired session.
      const how = this.auth.mayHaveNewPassword() ? ': your new password may hold already' : '';
      this.call.alert.set({
        type: 'info',
        message: `Your session has ended. Please sign in again${how}.`,
      });
      // Who had several tabs open signs in once: the others go on by themselves.
      fromEvent(window, 'storage')
        .pipe(
          startWith(undefined),
          filter(() => hasSession() && this.signInForm.pristine),
          take(1),
          takeUntilDestroyed(this.page),
        )
        .subscribe(() => this.freshStart.open(this.target()));
    });
  }

  protected signIn(): void {
    // A refused begin ends the attempt before the old session is dropped.
    if (!this.call.begin()) return;
    const { email, password, rememberMe } = this.signInForm.getRawValue();
    this.auth.signOut(); // no earlier session survives
    // The controls are typed as possibly null, hence the assertions; a null rememberMe becomes
    // false.
    this.auth.signIn({ email: email!, password: password!, rememberMe: !!rememberMe }).subscribe({
      next: () => {
        // Counted at once, while the page is left a second later. The timer ends with the page, so
        // a user who has followed a link by then is not pulled back.
        this.analytics.goal('Signed in');
        // Who goes elsewhere in this second is left alone.
        timer(1000)
          .pipe(takeUntilDestroyed(this.page))
          .subscribe(() => this.freshStart.open(this.target()));
      },
      error: ({ error }: WrappedError) => {
        console.error('Error signing-in', error.message);
        // Only a failure ends the call; after a success the form waits as it is for the new page.
        this.call.end('error', error.message);
        this.auth.signOut();
      },
    });
  }

  /**
   * A rejected Google sign-in leaves by the first await, so that neither the goal nor the
   * navigation follows.
   */
  protected async signInWithGoogle(): Promise<void> {
    await this.auth.signInWithGoogle();
    this.analytics.goal('Signed in');
    await this.router.navigateByUrl(this.target());
  }

  /**
   * Reads the address when the user is about to leave, not when the page opens. A missing
   * parameter arrives in redirectTarget as null.
   */
  private target(): string {
    return redirectTarget(this.route.snapshot.queryParamMap.get('redirectURL'));
  }
}
