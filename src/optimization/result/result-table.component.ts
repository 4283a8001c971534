/*
 * Draws one titled table, or neither heading nor table while the list is undefined or empty. The
 * columns come from the parent, while two templates here draw the cells for pairs and outcomes,
 * each handed to the table with a column object that the class holds. Nothing is kept or changed:
 * new inputs simply redraw it.
 */
import { Component, input } from '@angular/core';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { CellDirective } from '../../kit/table/cell.directive';
import type { Column } from '../../kit/table/column';
import { TableComponent } from '../../kit/table/table.component';

/** What any row of a run's results may have. */
interface ResultRow {
  /**
   * Wins over `pair`, even when both are set. The name "TOTAL" gets an empty currency, and a row
   * without either name reads "N/A" beside the BTC icon.
   */
  key?: string;
  pair?: string;
  /**
   * Missing wins or losses count as 0, but draws appear only when they aren't 0: 3 wins and 1 loss
   * read "3 / 1", with 2 draws "3 / 1 / 2".
   */
  wins?: number;
  losses?: number;
  draws?: number;
}

/** One list out of a run's results; nothing where it is empty. Pairs have their coin. */
@Component({
  selector: 'result-table',
  imports: [CellDirective, CoinIconComponent, TableComponent],
  template: `
    @if (rows()?.length) {
      <h2 class="heading">{{ heading() }}</h2>
      <kit-table class="card" [label]="heading()" [columns]="columns()" [rows]="rows()!">
        <ng-template let-row [kitCell]="pair">
          @let name = row.key || row.pair;
          <coin-icon class="me-2 align-middle" [currency]="name === 'TOTAL' ? '' : name || 'BTC'" />
          <span class="font-medium">{{ name || 'N/A' }}</span>
        </ng-template>
        <ng-template let-row [kitCell]="outcomes">
          <span class="text-profit">{{ row.wins ?? 0 }}</span> /
          <span class="text-loss">{{ row.losses ?? 0 }}</span>
          @if (row.draws) {
            / <span class="text-secondary">{{ row.draws }}</span>
          }
        </ng-template>
      </kit-table>
    }
  `,
  host: { class: 'block empty:hidden' },
})
export class ResultTableComponent<Row extends object> {
  readonly heading = input.required<string>();
  readonly columns = input.required<readonly Column<Row>[]>();
  readonly rows = input.required<readonly Row[] | undefined>();

  protected readonly pair: Column<ResultRow> = { title: 'Pair' };
  protected readonly outcomes: Column<ResultRow> = { title: 'Wins/Losses' };
}
