/*
 * Wraps a projected table and sets below it a spinner, a failure notice or an empty notice, then
 * the paginator. At most one of the three shows: loading without rows comes first, then a failure,
 * then emptiness. Page turns go straight to `pages`, which holds length, size and index, so the
 * frame keeps no paging state of its own.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatPaginator } from '@angular/material/paginator';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { StateComponent } from '../state/state.component';
import type { Pages } from './table-view';

/** Around a table whose rows have to be loaded: what stands in the place of missing ones, and the pages. */
@Component({
  selector: 'table-frame',
  imports: [MatPaginator, MatProgressSpinner, StateComponent],
  template: `
    <ng-content />
    @if (loading() && !length()) {
      <mat-spinner class="mx-auto my-8" diameter="32" aria-label="Loading" />
    } @else if (failure()) {
      <kit-state
        class="py-12"
        [failed]="true"
        [heading]="failedHeading()"
        [text]="failure()"
        (again)="tryAgain.emit()"
      />
    } @else if (!length()) {
      <kit-state class="py-12" [icon]="emptyIcon()" [heading]="emptyHeading()" [text]="emptyText()" />
    }
    <mat-paginator
      class="mt-auto rounded-b-lg border-t max-sm:pt-2"
      [class.invisible]="!length() && (loading() || !!failure())"
      showFirstLastButtons
      [attr.aria-label]="'Pages of ' + name()"
      [pageSizeOptions]="[10, 25, 50, 100]"
      [length]="length()"
      [pageSize]="pages().pageSize()"
      [pageIndex]="pages().pageIndex()"
      (page)="pages().turnTo($event)"
    />
  `,
  host: { class: 'card flex min-h-0 flex-col overflow-hidden', '[attr.aria-busy]': 'loading()' },
})
export class TableFrameComponent {
  readonly pages = input.required<Pages>();
  /** What the rows are, such as "backtests". */
  readonly name = input.required<string>();
  /**
   * Shows the spinner only while there are no rows; with rows there, a reload merely marks the
   * host as busy.
   */
  readonly loading = input(false);
  /** Why the rows could not be loaded. */
  readonly failure = input('');
  readonly failedHeading = input('');
  readonly emptyIcon = input.required<string>();
  readonly emptyHeading = input.required<string>();
  readonly emptyText = input('');

  /**
   * Comes from the button of the failure notice. The frame loads nothing itself, so the parent has
   * to.
   */
  readonly tryAgain = output();

  protected readonly length = computed(() => this.pages().length());
}
