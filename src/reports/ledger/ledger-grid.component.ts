import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { MatPaginator } from '@angular/material/paginator';
import { CurrencyService } from '../../core/currency/currency.service';
import { formatDateIn } from '../../core/timezone/format-date';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { GridComponent, type GridSort } from '../../kit/grid/grid.component';
import type { Pages } from '../../kit/table/table-view';
import { ledgerColumns } from './ledger-columns';
import type { LedgerTrade } from '../../records/ledger-trade';

const NEWEST_FIRST: GridSort = { field: 'open_date', direction: -1 };

/**
 * One page of the trade ledger. It scrolls in the height that it gets from outside, or is as high as its rows.
 * It brings the grid's library along: load it with the screen that shows it.
 */
@Component({
  selector: 'ledger-grid',
  imports: [GridComponent, MatPaginator],
  template: `
    <kit-grid
      [class]="whole() ? 'shrink-0' : 'min-h-0 grow'"
      [style.height.px]="whole() ? height() : undefined"
      dense
      inCard
      wait="Loading trades..."
      [columns]="columns()"
      [empty]="empty()"
      [loading]="loading()"
      [rowId]="rowId"
      [rows]="trades()"
      (sortChanged)="sortChanged.emit($event ?? newestFirst)"
    />
    <mat-paginator
      class="shrink-0 border-t max-sm:pt-2"
      [class.invisible]="loading()"
      aria-label="Pages of the trades"
      showFirstLastButtons
      [pageSizeOptions]="[10, 25, 50, 100]"
      [length]="pages().length()"
      [pageSize]="pages().pageSize()"
      [pageIndex]="pages().pageIndex()"
      (page)="pages().turnTo($event)"
    />
  `,
  host: { class: 'card flex flex-col overflow-hidden' },
})
export class LedgerGridComponent {
  private readonly currencies = inject(CurrencyService);
  private readonly zone = inject(TimezoneService);

  readonly trades = input.required<LedgerTrade[]>();
  /** Of all trades, of which only one page is at hand. */
  readonly pages = input.required<Pages>();
  /** The words for a trade's strategy; the engine's own name without. */
  readonly strategyName = input((trade: LedgerTrade) => trade.strategy || '—');
  /** Dry runs are marked beside their pair, which takes more room. */
  readonly pairWidth = input(150);
  /** Whether all rows of the page stand there, for the screen to scroll. */
  readonly whole = input(false, { transform: booleanAttribute });
  readonly loading = input(false);
  readonly empty = input('');
  /** The back end has to put all trades in that order. */
  readonly sortChanged = output<GridSort>();

  protected readonly newestFirst = NEWEST_FIRST;
  /** For the rows or the word that there are none, their head, and the bar to scroll sideways. */
  protected readonly height = computed(() => 36 * ((this.trades().length || 3) + 1) + 18);
  protected readonly columns = computed(() => {
    const { timezone } = this.zone;
    const money = this.currencies.money();
    const words = {
      date: (date: string) => formatDateIn(timezone, date, 'dd/MM/yy, HH:mm:ss'),
      money: (amount: number) => money.format(amount),
      strategy: this.strategyName(),
    };
    return ledgerColumns(words, this.pairWidth());
  });
  protected readonly rowId = ({ data }: { data: LedgerTrade }): string => data._id;
}
