/*
 * Shows the logo, the colour scheme switch and one button that depends on the session: a greeting
 * for a user with a name, an invitation to join for everyone else. The button follows the user
 * signal, so signing in or out changes it without a reload.
 */
import { Component, computed, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { LogoService } from '../../core/appearance/logo.service';
import { SchemeToggleComponent } from '../../core/appearance/scheme-toggle.component';
import { UserService } from '../../core/session/user.service';
import { isDesktopShell } from '../../desktop/desktop-bridge';

/** The public site's header bar; the desktop shell has a menu of its own. */
@Component({
  selector: 'landing-navbar',
  imports: [MatButton, RouterLink, SchemeToggleComponent],
  template: `
    @if (!hidden) {
      <header class="flex h-16 shrink-0 items-center gap-2 px-4 sm:px-6">
        <a class="flex items-center gap-2 text-base font-semibold" routerLink="/">
          <img class="size-8" [src]="logoSrc" alt="" />zentaro
        </a>
        <span class="grow"></span>
        <scheme-toggle />
        @if (firstName(); as name) {
          <a matButton="tonal" routerLink="/signed-in-redirect">Welcome back, {{ name }}</a>
        } @else {
          <a matButton="tonal" routerLink="/sign-up">Join now</a>
        }
      </header>
    }
  `,
})
export class LandingNavbarComponent {
  private readonly user = inject(UserService)._userSignal;

  /**
   * Read once at creation; when true, the template renders nothing at all.
   */
  protected readonly hidden = isDesktopShell();
  protected readonly logoSrc = inject(LogoService).getCurrentLogoSrc();
  /**
   * 'Ann Lee' gives 'Ann'. No user, no name or an empty name gives a falsy value, which selects
   * the sign-up button.
   */
  protected readonly firstName = computed(() => this.user()?.name?.split(' ')[0]);
}
