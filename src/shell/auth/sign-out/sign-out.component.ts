/*
 * Signs the user out as soon as the page has been rendered in the browser, then counts down from
 * five and navigates to the sign-in page. The countdown signal links the two halves: countDown
 * writes to it, and the template reads it.
 */
import { I18nPluralPipe } from '@angular/common';
import { afterNextRender, Component, DestroyRef, inject, signal } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { AuthService } from '../../../core/session/auth.service';
import { AuthFrameComponent } from '../frame/auth-frame.component';
import { countDown } from '../frame/count-down';

/** Ends the session when it opens, and leads on after a few seconds. */
@Component({
  selector: 'auth-sign-out',
  imports: [AuthFrameComponent, I18nPluralPipe, RouterLink],
  template: `
    <auth-frame heading="You have signed out!" logo="assets/images/logo/logo-colored.svg" [navbar]="false">
      <ng-container subtitle>
        @if (countdown()) {
          Redirecting in {{ countdown() | i18nPlural: countdownMapping }}
        } @else {
          You are now being redirected!
        }
      </ng-container>
      <p class="mt-8 text-secondary">
        Go to <a class="font-medium text-primary hover:underline" routerLink="/sign-in">sign in</a>
      </p>
    </auth-frame>
  `,
})
export class AuthSignOutComponent {
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  private readonly page = inject(DestroyRef);

  /**
   * Both the starting number and what the template shows. Zero is falsy, so the last step switches
   * the text to the one about being redirected now.
   */
  protected readonly countdown = signal(5);
  /**
   * The pipe puts the number in place of #: 5 gives "5 seconds", 1 matches "=1" and gives "1
   * second".
   */
  protected readonly countdownMapping = { '=1': '# second', other: '# seconds' };

  constructor() {
    afterNextRender(() => {
      // Stands inside afterNextRender, which does not run on a server, so drawing the page there
      // ends no session.
      this.auth.signOut();
      countDown(
        this.countdown(),
        this.page,
        (left) => this.countdown.set(left),
        () => void this.router.navigateByUrl('/sign-in'),
      );
    });
  }
}
