import { Component, computed, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';

/** What has been asked for, as the query cache answers. */
export interface FailedQuery {
  error(): Error | null;
  refetch(): unknown;
}

/**
 * Stands where content would be: nothing there yet, or it could not be loaded. The one thing to do about
 * it goes inside: a filled button to begin, a tonal one for the rest. What has failed can be tried again; with its
 * query, the reason stands there, too.
 */
@Component({
  selector: 'kit-state',
  imports: [MatButton, MatIcon],
  host: {
    class: 'flex flex-col items-center p-6 text-center',
    '[attr.role]': "hasFailed() ? 'alert' : role()",
  },
  template: `
    <mat-icon
      class="size-8 text-secondary"
      [svgIcon]="hasFailed() ? 'heroicons_outline:signal-slash' : icon()"
    />
    <p class="mt-3 font-semibold">{{ heading() }}</p>
    @if (text() || query()?.error()?.message; as text) {
      <p class="mt-1 w-full max-w-md wrap-anywhere text-secondary">{{ text }}</p>
    }
    <div class="mt-4 empty:hidden">
      <ng-content>
        @if (failed()) {
          <button matButton="tonal" type="button" (click)="again.emit()">Try again</button>
        }
      </ng-content>
      @if (query(); as query) {
        <button matButton="tonal" type="button" (click)="query.refetch()">Try again</button>
      }
    </div>
  `,
})
export class StateComponent {
  readonly heading = input.required<string>();
  readonly text = input('');
  readonly icon = input('heroicons_outline:inbox');
  readonly failed = input(false);
  readonly again = output();
  readonly query = input<FailedQuery>();
  /** "alert" for other bad news than a failed connection. */
  readonly role = input<string>();

  protected readonly hasFailed = computed(() => this.failed() || !!this.query());
}
