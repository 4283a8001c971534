import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, contentChildren, input, model } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { KeepsFocusDirective } from '../focus/keeps-focus.directive';
import { CellDirective } from './cell.directive';
import { inOrder, nextOrder, type Column, type Order } from './column';

/** In sight at the end on all but phones; what scrolls below it fades. A button is pressed within its own row. */
const FIXED =
  'dense [--mat-icon-button-touch-target-size:2.5rem] text-end sm:sticky sm:end-0 sm:bg-card sm:before:absolute sm:before:inset-y-0 sm:before:end-full ' +
  'sm:before:w-2 sm:before:bg-linear-to-r sm:before:from-transparent sm:before:to-card';

/** The less room there is, the closer the columns stand. */
const AIR = 'px-2 first:ps-4 last:pe-4 xl:px-4 ';

/**
 * A table of records, as a list of columns:
 *
 *     <kit-table class="card" label="Payouts" [columns]="columns" [rows]="payouts()">
 *       <ng-template let-payout [kitCell]="actions"><button …></ng-template>
 *     </kit-table>
 *
 * It scrolls inside its place. For many rows, or rows that have to be loaded, `table-frame` goes around it;
 * thousands of them, with filters in the heads, are for `kit-grid`.
 */
@Component({
  selector: 'kit-table',
  imports: [KeepsFocusDirective, MatIcon, NgTemplateOutlet],
  template: `
    <table class="w-full whitespace-nowrap">
      <thead>
        <tr class="h-10 text-xs text-secondary">
          @for (column of columns(); track column.title) {
            @let sorted =
              order()?.title === column.title ? (order()!.down ? 'descending' : 'ascending') : null;
            <th
              class="sticky top-0 z-1 bg-card font-medium"
              scope="col"
              [class]="placeOf(column)"
              [attr.aria-sort]="sorted"
            >
              @if (column.sort) {
                <button
                  class="group inline-flex items-center align-middle gap-1 rounded-sm font-medium hover:text-strong"
                  type="button"
                  [class.flex-row-reverse]="column.end"
                  (click)="order.set(next(column, order()))"
                >
                  {{ column.title }}
                  <mat-icon
                    class="size-3"
                    svgIcon="heroicons_mini:arrow-up"
                    [class]="sorted ? '' : 'opacity-0 group-hover:opacity-50 group-focus-visible:opacity-50'"
                    [class.rotate-180]="sorted === 'descending'"
                  />
                </button>
              } @else {
                {{ column.title }}
              }
            </th>
          }
        </tr>
      </thead>
      <tbody kitKeepsFocus>
        @for (row of shown(); track idOf(row)) {
          <tr class="h-10">
            @for (column of columns(); track column.title) {
              <td class="border-t py-1" [class]="placeOf(column)">
                @if (cells().get(column.title); as cell) {
                  <ng-container [ngTemplateOutlet]="cell" [ngTemplateOutletContext]="{ $implicit: row }" />
                } @else {
                  @let text = column.text?.(row) ?? '';
                  <span
                    [class]="text === '' ? 'text-secondary' : column.tone?.(row)"
                    [attr.title]="column.hint?.(row)"
                    >{{ text === '' ? '—' : text }}</span
                  >
                  @if (column.below?.(row); as below) {
                    <span class="block text-xs text-secondary">{{ below }}</span>
                  }
                }
              </td>
            }
          </tr>
        }
      </tbody>
    </table>
  `,
  host: {
    class: 'scroll-shade block overflow-auto',
    role: 'region',
    tabindex: '0',
    '[attr.aria-label]': 'label()',
  },
})
export class TableComponent<Row extends object> {
  readonly label = input.required<string>();
  readonly columns = input.required<readonly Column<Row>[]>();
  /** Those with an `_id` keep their place in the page when they are loaded anew. */
  readonly rows = input.required<readonly Row[]>();
  readonly order = model<Order<Row>>();
  /** Stays last in any order, such as the sum of the rows. */
  readonly closing = input<Row>();

  private readonly templates = contentChildren<CellDirective<Row>>(CellDirective);
  protected readonly cells = computed(
    () => new Map(this.templates().map(({ kitCell, template }) => [kitCell().title, template])),
  );
  protected readonly shown = computed(() => {
    const closing = this.closing();
    return [...inOrder(this.rows(), this.order()), ...(closing ? [closing] : [])];
  });
  protected readonly next = nextOrder;

  protected idOf(row: Row): unknown {
    return '_id' in row ? row._id : row;
  }

  protected placeOf({ end, actions }: Column<Row>): string {
    if (actions) return AIR + FIXED;
    return AIR + (end ? 'text-end' : 'text-start');
  }
}
