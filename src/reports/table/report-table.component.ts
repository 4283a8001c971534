/*
 * Frames a projected table with the spinner, failure or empty notice that belongs beneath it, and
 * with a paginator. The projected content stays in place in each of these states. Loading is asked
 * about first, so an earlier failure is out of sight while a new attempt runs. The paginator takes
 * its numbers from the `TableView` and hands page events back to it through `turnTo`.
 */
import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatPaginator } from '@angular/material/paginator';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { StateComponent } from '../../kit/state/state.component';
import type { TableView } from './table-view';

/** Around a report's table: what stands in the place of missing rows, and the pages. */
@Component({
  selector: 'report-table',
  imports: [MatButton, MatIcon, MatPaginator, MatProgressSpinner, StateComponent],
  template: `
    <div class="min-h-0 grow overflow-auto rounded-t-lg" [attr.aria-busy]="loading()">
      <ng-content />
      @if (loading()) {
        <mat-spinner class="mx-auto my-8" diameter="32" aria-label="Loading" />
      } @else if (failure()) {
        <kit-state class="py-12" [failed]="true" [heading]="failedHeading()" [text]="failure()">
          <button matButton="tonal" type="button" (click)="tryAgain.emit()">
            <mat-icon svgIcon="heroicons_outline:arrow-path" />Try again
          </button>
        </kit-state>
      } @else if (!view().length()) {
        <kit-state class="py-12" [icon]="emptyIcon()" [heading]="emptyHeading()" [text]="emptyText()" />
      }
    </div>
    <mat-paginator
      class="rounded-b-lg border-t"
      showFirstLastButtons
      [attr.aria-label]="'Pages of ' + name()"
      [pageSizeOptions]="[10, 25, 50, 100]"
      [length]="view().length()"
      [pageSize]="view().pageSize()"
      [pageIndex]="view().pageIndex()"
      (page)="view().turnTo($event)"
    />
  `,
  host: { class: 'card flex min-h-0 grow flex-col' },
})
export class ReportTableComponent {
  /**
   * The row type may stay `unknown` because the template reads only the count and the page
   * position, never a row.
   */
  readonly view = input.required<TableView<unknown>>();
  /** What the rows are, such as "backtests". */
  readonly name = input.required<string>();
  readonly loading = input(false);
  /** Why the rows could not be loaded. */
  readonly failure = input('');
  /**
   * Appears only while `failure` has text and nothing is loading.
   */
  readonly failedHeading = input('');
  readonly emptyIcon = input.required<string>();
  readonly emptyHeading = input.required<string>();
  readonly emptyText = input('');

  /**
   * Only a request: nothing here loads again, so the parent has to do that and update `loading`
   * and `failure`.
   */
  readonly tryAgain = output();
}
