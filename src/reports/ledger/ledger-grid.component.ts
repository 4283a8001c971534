import { Component, computed, inject, input, output } from '@angular/core';
import { AgGridAngular } from 'ag-grid-angular';
import {
  ColumnApiModule,
  ModuleRegistry,
  TooltipModule,
  type AutoSizeStrategy,
  type ColDef,
  type GridApi,
} from 'ag-grid-community';
import { CurrencyService } from '../../core/currency/currency.service';
import { formatDateIn } from '../../core/timezone/format-date';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { gridTheme } from '../../kit/grid/grid.component';
import { ledgerColumns } from './ledger-columns';
import type { LedgerTrade } from '../../records/ledger-trade';

ModuleRegistry.registerModules([ColumnApiModule, TooltipModule]);

/** The order that the ledger is to be read in. */
export interface LedgerSort {
  field: string;
  direction: 1 | -1;
}

const NEWEST_FIRST: LedgerSort = { field: 'open_date', direction: -1 };

/**
 * One page of the trade ledger. It needs a height from outside, and brings the grid's library along: load it
 * with the screen that shows it.
 */
@Component({
  selector: 'ledger-grid',
  imports: [AgGridAngular],
  template: `
    <ag-grid-angular
      class="block size-full"
      enableCellTextSelection
      suppressDragLeaveHidesColumns
      overlayLoadingTemplate="Loading trades..."
      [theme]="theme"
      [rowData]="trades()"
      [columnDefs]="columns()"
      [defaultColDef]="everyColumn"
      [autoSizeStrategy]="fit"
      [getRowId]="rowId"
      [loading]="loading()"
      [overlayNoRowsTemplate]="empty()"
      [tooltipShowDelay]="500"
      (sortChanged)="reportSort($event.api)"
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
  readonly pairWidth = input(150);
  readonly loading = input(false);
  readonly empty = input('');
  /** Only a page is at hand: the back end has to put all trades in that order. */
  readonly sortChanged = output<LedgerSort>();

  protected readonly theme = gridTheme.withParams({ rowHeight: 36, headerHeight: 36 });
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
  protected readonly everyColumn: ColDef<LedgerTrade> = {
    tooltipValueGetter: ({ valueFormatted, value }) => valueFormatted || value,
  };
  protected readonly fit: AutoSizeStrategy = { type: 'fitGridWidth' };

  protected readonly rowId = ({ data }: { data: LedgerTrade }): string => data._id;

  protected reportSort(grid: GridApi<LedgerTrade>): void {
    const sorted = grid.getColumnState().find(({ sort }) => sort);
    this.sortChanged.emit(
      sorted ? { field: sorted.colId, direction: sorted.sort === 'asc' ? 1 : -1 } : NEWEST_FIRST,
    );
  }
}
