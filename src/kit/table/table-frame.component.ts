import { Component, computed, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatPaginator } from '@angular/material/paginator';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { StateComponent } from '../state/state.component';
import type { Pages } from './table-view';

/** Around a table whose rows have to be loaded: what stands in the place of missing ones, and the pages. */
@Component({
  selector: 'table-frame',
  imports: [MatButton, MatIcon, MatPaginator, MatProgressSpinner, StateComponent],
  template: `
    <ng-content />
    @if (loading() && !length()) {
      <mat-spinner class="mx-auto my-8" diameter="32" aria-label="Loading" />
    } @else if (failure()) {
      <kit-state class="py-12" [failed]="true" [heading]="failedHeading()" [text]="failure()">
        <button matButton="tonal" type="button" (click)="tryAgain.emit()">
          <mat-icon svgIcon="heroicons_outline:arrow-path" />Try again
        </button>
      </kit-state>
    } @else if (!length()) {
      <kit-state class="py-12" [icon]="emptyIcon()" [heading]="emptyHeading()" [text]="emptyText()" />
    }
    @if (pages(); as pages) {
      <mat-paginator
        class="mt-auto rounded-b-lg border-t max-sm:pt-2"
        [class.invisible]="!length() && (loading() || !!failure())"
        showFirstLastButtons
        [attr.aria-label]="'Pages of ' + name()"
        [pageSizeOptions]="[10, 25, 50, 100]"
        [length]="pages.length()"
        [pageSize]="pages.pageSize()"
        [pageIndex]="pages.pageIndex()"
        (page)="pages.turnTo($event)"
      />
    }
  `,
  host: { class: 'card flex min-h-0 flex-col overflow-hidden', '[attr.aria-busy]': 'loading()' },
})
export class TableFrameComponent {
  /** How many rows there are; with `pages`, these know it. */
  readonly count = input(0);
  readonly pages = input<Pages>();
  /** What the rows are, such as "backtests". */
  readonly name = input.required<string>();
  readonly loading = input(false);
  /** Why the rows could not be loaded. */
  readonly failure = input('');
  readonly failedHeading = input('');
  readonly emptyIcon = input.required<string>();
  readonly emptyHeading = input.required<string>();
  readonly emptyText = input('');

  readonly tryAgain = output();

  protected readonly length = computed(() => this.pages()?.length() ?? this.count());
}
