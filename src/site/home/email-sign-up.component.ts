/*
 * Keeps the typed address in one signal, `email`: the field reads and writes it through
 * sharedText, and signUp reads it at the moment of the click.
 */
import { Component, inject, input, model } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Router } from '@angular/router';
import { SharedTextDirective } from './shared-text.directive';

/** A field for one's address, and the button that takes it along to the sign-up page. */
@Component({
  selector: 'email-sign-up',
  imports: [MatButton, SharedTextDirective],
  host: { class: 'large mx-auto mt-8 flex max-w-md gap-2 max-sm:flex-col' },
  template: `
    <input
      class="h-12 min-w-0 grow rounded-md border border-quiet bg-surface px-4 text-base outline-offset-2 max-sm:shrink-0"
      type="email"
      autocomplete="email"
      aria-label="E-mail"
      [placeholder]="hint()"
      [(sharedText)]="email"
    />
    <button matButton="filled" type="button" (click)="signUp()">{{ action() }}</button>
  `,
})
export class EmailSignUpComponent {
  private readonly router = inject(Router);

  /**
   * A model rather than an input, so that a parent can bind it in both directions and see what is
   * typed.
   */
  readonly email = model('');
  readonly hint = input('');
  readonly action = input.required<string>();

  signUp(): void {
    // The router encodes the value, so a plus sign in an address survives the trip through the
    // query.
    void this.router.navigate(['/sign-up'], { queryParams: { email: this.email() } });
  }
}
