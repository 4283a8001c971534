import { Component, input } from '@angular/core';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';

export interface Cell {
  text: string | number;
  /** Classes of the text, its colour above all. */
  tone?: string;
  /** The pair or currency whose picture stands before the text; an empty one if it has none. */
  coin?: string;
  /** A second line. */
  below?: string;
  /** What follows on the same line. */
  more?: { text: string | number; tone: string }[];
}

/** Rows of a run's report. The first column names them, all others hold figures unless told otherwise. */
@Component({
  selector: 'report-table',
  imports: [CoinIconComponent],
  template: `
    <table class="w-full whitespace-nowrap">
      <thead class="text-xs text-secondary">
        <tr class="h-10">
          @for (title of columns(); track $index) {
            <th class="px-4 font-medium" [class]="$index < words() ? 'text-start' : 'text-end'" scope="col">
              {{ title }}
            </th>
          }
        </tr>
      </thead>
      <tbody>
        @for (row of rows(); track $index) {
          <tr class="h-10 border-t">
            @for (cell of row; track $index) {
              <td class="px-4 py-1.5" [class]="$index < words() ? 'text-start' : 'text-end'">
                @if (cell.coin !== undefined) {
                  <coin-icon class="me-2 align-middle" [currency]="cell.coin" />
                }
                <span [class]="cell.tone">{{ cell.text }}</span>
                @for (part of cell.more; track $index) {
                  / <span [class]="part.tone">{{ part.text }}</span>
                }
                @if (cell.below) {
                  <span class="block text-xs text-secondary">{{ cell.below }}</span>
                }
              </td>
            }
          </tr>
        }
      </tbody>
    </table>
  `,
  host: {
    class: 'card block overflow-x-auto',
    tabindex: '0',
    role: 'region',
    '[attr.aria-label]': 'label()',
  },
})
export class ReportTableComponent {
  readonly label = input.required<string>();
  readonly columns = input.required<string[]>();
  readonly rows = input.required<Cell[][]>();
  /** How many columns, from the first, hold words. */
  readonly words = input(1);
}
