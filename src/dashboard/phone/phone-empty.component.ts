import { Component, inject, input } from '@angular/core';
import { DashboardPage } from '../dashboard-page';

/** One line in the place of a list: that there is nothing, once that is known. */
@Component({
  selector: 'phone-empty',
  template: `
    @if (page.tradersQuery.isPending() || isLoading()) {
      <span class="mx-auto block h-4 w-40 skeleton" role="status" aria-label="Loading"></span>
    } @else {
      <ng-content />
    }
  `,
  host: { class: 'block border-b p-4 text-center text-xs text-secondary' },
})
export class PhoneEmptyComponent {
  /** For what doesn't come with the traders. */
  readonly isLoading = input(false);

  protected readonly page = inject(DashboardPage);
}
