import { Component, computed, inject, input, viewChild } from '@angular/core';
import { formatMoney } from '../../core/currency/format-money';
import { GridComponent } from '../../kit/grid/grid.component';
import { TraderPage } from '../trader-details/trader-page';
import { columnsOf, type GridKind, type GridRow } from './trade-columns';

/** Trades of the open trader, or how its pairs did. Load it late: it brings the grid along. */
@Component({
  selector: 'trade-grid',
  imports: [GridComponent],
  template: `
    <kit-grid
      class="h-full"
      [rows]="rows()"
      [columns]="columns()"
      [rowId]="rowId"
      [empty]="empty()"
      [loading]="loading()"
    />
  `,
  host: {
    class: 'block shrink low:max-h-[75dvh]',
    '[style.height.px]': 'height()',
    '[style.min-height]': '`min(10rem, ${height()}px)`',
  },
})
export class TradeGridComponent {
  private readonly page = inject(TraderPage);

  readonly kind = input.required<GridKind>();
  readonly rows = input.required<GridRow[]>();
  readonly empty = input('No trades yet');
  readonly loading = input(false);

  private readonly amount = computed(() =>
    longest(this.rows().map(({ profit_fiat }) => formatMoney(profit_fiat, this.page.fiat()))),
  );
  private readonly rate = computed(() =>
    longest(
      this.rows().flatMap(({ open_rate = '', current_rate = '' }) => [`${open_rate}`, `${current_rate}`]),
    ),
  );
  protected readonly columns = computed(() =>
    columnsOf(this.kind(), this.page.fiat(), { amount: this.amount(), rate: this.rate() }),
  );
  private readonly grid = viewChild(GridComponent);
  /** As much as the rows need, or the note in their place, with the head and the grid's edge. */
  protected readonly height = computed(
    () => 43 + 40 * (this.rows().length || 4) + (this.grid()?.hasBar() ? 16 : 0),
  );

  protected readonly rowId = ({ data }: { data: GridRow }): string => String(data.trade_id ?? data.pair);
}

/** In steps, so that the columns don't move with every price. */
function longest(texts: readonly string[]): number {
  return 4 * Math.ceil(Math.max(0, ...texts.map(({ length }) => length)) / 4);
}
