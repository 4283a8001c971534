/*
 * Shows a fixed notice that a confirmation mail is on its way. The page has no state and calls no
 * service: it can't tell whether a mail was sent, and leaves the reader two links, to sign in or
 * to enter the token by hand.
 */
import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { AuthFrameComponent } from '../frame/auth-frame.component';

@Component({
  selector: 'auth-confirmation-required',
  imports: [AuthFrameComponent, RouterLink],
  template: `
    <auth-frame heading="Confirmation required">
      <ng-container subtitle
        >A confirmation mail with instructions has been sent to your email address. Follow those instructions
        to confirm your email address and activate your account.</ng-container
      >
      <p class="mt-8 text-secondary">
        Return to <a class="font-medium text-primary hover:underline" routerLink="/sign-in">sign in</a>
        or
        <a class="font-medium text-primary hover:underline" routerLink="/account-confirm"
          >confirm with token</a
        >
      </p>
    </auth-frame>
  `,
})
export class AuthConfirmationRequiredComponent {}
