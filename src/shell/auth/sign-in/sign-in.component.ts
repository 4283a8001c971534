import { Component, inject, signal } from '@angular/core';
import { FormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { AuthService, type WrappedError } from '../../../core/session/auth.service';
import { isNativePlatform } from '../../../phone/platform';
import { AuthFrameComponent, type AuthAlert } from '../frame/auth-frame.component';
import { GoogleLinkComponent } from '../frame/google-link.component';
import { PasswordFieldComponent } from '../frame/password-field.component';
import { SubmitButtonComponent } from '../frame/submit-button.component';
import { openWhole, redirectTarget } from '../redirect';

@Component({
  selector: 'auth-sign-in',
  imports: [
    AuthFrameComponent,
    GoogleLinkComponent,
    MatButton,
    MatCheckbox,
    MatFormFieldModule,
    MatInput,
    PasswordFieldComponent,
    ReactiveFormsModule,
    RouterLink,
    SubmitButtonComponent,
  ],
  templateUrl: './sign-in.component.html',
})
export class AuthSignInComponent {
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);

  protected readonly signInForm = inject(FormBuilder).group({
    email: ['', [Validators.required, Validators.email]],
    password: ['', Validators.required],
    rememberMe: [true],
  });
  protected readonly alert = signal<AuthAlert | null>(null);
  protected readonly busy = signal(false);
  protected readonly isNativePlatform = isNativePlatform();

  protected signIn(): void {
    const { signInForm: form } = this;
    if (form.invalid || this.busy()) return;
    const { email, password, rememberMe } = form.getRawValue();
    this.busy.set(true);
    form.disable();
    this.alert.set(null);

    this.auth.signOut(); // no earlier session survives
    this.auth.signIn({ email: email!, password: password!, rememberMe: !!rememberMe }).subscribe({
      next: () => setTimeout(() => openWhole(this.target()), 1000),
      error: ({ error }: WrappedError) => {
        console.error('Error signing-in', error.message);
        this.busy.set(false);
        form.enable();
        form.reset();
        this.alert.set({ type: 'error', message: error.message });
        this.auth.signOut();
      },
    });
  }

  protected async signInWithGoogle(): Promise<void> {
    await this.auth.signInWithGoogle();
    await this.router.navigateByUrl(this.target());
  }

  private target(): string {
    return redirectTarget(this.route.snapshot.queryParamMap.get('redirectURL'));
  }
}
