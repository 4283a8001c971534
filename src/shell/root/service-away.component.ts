import { Component, inject } from '@angular/core';
import { AuthService } from '../../core/session/auth.service';

/**
 * Covers the window while the service can't say who is signed in. It comes with the first scripts and needs
 * nothing else: what could still be loaded may not arrive either.
 */
@Component({
  selector: 'service-away',
  host: {
    class: 'fixed inset-0 z-1000 flex flex-col items-center justify-center bg-surface p-6 text-center',
    role: 'alert',
  },
  template: `
    <img class="size-12" src="assets/images/logo/logo-colored.svg" alt="" />
    <p class="mt-6 text-base font-semibold">The service can't be reached</p>
    <p class="mt-1 text-secondary">Trying again …</p>
    <button
      type="button"
      class="mt-6 h-10 rounded-lg bg-muted px-4 font-medium hover:bg-raised"
      (click)="signOut()"
    >
      Sign out
    </button>
  `,
})
export class ServiceAwayComponent {
  private readonly auth = inject(AuthService);

  /** Lets the page go on for a visitor. */
  protected signOut(): void {
    this.auth.signOut();
  }
}
