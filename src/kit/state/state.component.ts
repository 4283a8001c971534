import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/**
 * Stands where content would be: nothing there yet, or it could not be loaded. The one thing to do about
 * it goes inside: a filled button to begin, a tonal one to try again.
 */
@Component({
  selector: 'kit-state',
  imports: [MatIcon],
  host: { class: 'flex flex-col items-center p-6 text-center', '[attr.role]': "failed() ? 'alert' : role()" },
  template: `
    <mat-icon
      class="size-8 text-secondary"
      [svgIcon]="failed() ? 'heroicons_outline:signal-slash' : icon()"
    />
    <p class="mt-3 font-semibold">{{ heading() }}</p>
    @if (text()) {
      <p class="mt-1 max-w-md text-secondary">{{ text() }}</p>
    }
    <div class="mt-4 empty:hidden"><ng-content /></div>
  `,
})
export class StateComponent {
  readonly heading = input.required<string>();
  readonly text = input('');
  readonly icon = input('heroicons_outline:inbox');
  readonly failed = input(false);
  /** "alert" for other bad news than a failed connection. */
  readonly role = input<string>();
}
