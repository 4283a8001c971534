import { Component, computed, inject, input, output } from '@angular/core';
import { CurrencyService } from '../../core/currency/currency.service';
import { formatDateIn } from '../../core/timezone/format-date';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { GridComponent, type GridSort } from '../../kit/grid/grid.component';
import { ledgerColumns } from './ledger-columns';
import type { LedgerTrade } from '../../records/ledger-trade';

const NEWEST_FIRST: GridSort = { field: 'open_date', direction: -1 };

/**
 * One page of the trade ledger. It needs a height from outside, and brings the grid's library along: load it
 * with the screen that shows it.
 */
@Component({
  selector: 'ledger-grid',
  imports: [GridComponent],
  template: `
    <kit-grid
      class="h-full"
      dense
      tooltips
      wait="Loading trades..."
      [columns]="columns()"
      [empty]="empty()"
      [loading]="loading()"
      [rowId]="rowId"
      [rows]="trades()"
      (sortChanged)="sortChanged.emit($event ?? newestFirst)"
    />
  `,
  host: { class: 'block' },
})
export class LedgerGridComponent {
  private readonly currencies = inject(CurrencyService);
  private readonly zone = inject(TimezoneService);

  readonly trades = input.required<LedgerTrade[]>();
  /** The words for a trade's strategy; the engine's own name without. */
  readonly strategyName = input((trade: LedgerTrade) => trade.strategy || '—');
  /** Dry runs are marked beside their pair, which takes more room. */
  readonly pairWidth = input(130);
  readonly loading = input(false);
  readonly empty = input('');
  /** Only a page is at hand: the back end has to put all trades in that order. */
  readonly sortChanged = output<GridSort>();

  protected readonly newestFirst = NEWEST_FIRST;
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
