import { DecimalPipe, TitleCasePipe } from '@angular/common';
import { Component, computed, inject } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatPaginator } from '@angular/material/paginator';
import { MatSelectModule } from '@angular/material/select';
import { MatSortModule } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { MatTooltip } from '@angular/material/tooltip';
import { CoinIconComponent } from '../../../core/appearance/coin-icon.component';
import { TzDatePipe } from '../../../core/timezone/date.pipes';
import { StateComponent } from '../../../kit/state/state.component';
import { titleOf } from '../overview/shares';
import { ExchangeImports } from './exchange-imports';
import { ImportFrameComponent } from './import-frame.component';
import { LedgerDetailsComponent } from './ledger-details.component';
import { LedgerFilters } from './ledger-filters';

const TYPES: Partial<Record<string, string>> = {
  deposit: 'bg-info-soft text-info',
  withdrawal: 'bg-warning-soft text-warning',
  convert: 'bg-violet-soft text-violet',
  dust: 'bg-warning-soft text-warning',
  dividend: 'bg-profit-soft text-profit',
  fiat_order: 'bg-info-soft text-info',
};
const STATUSES: Partial<Record<string, string>> = {
  ok: 'text-profit',
  pending: 'text-warning',
  failed: 'text-loss',
  canceled: 'text-loss',
};

/** The account's own books at the exchange: everything that came in or went out. */
@Component({
  selector: 'exchange-ledger',
  imports: [
    CoinIconComponent,
    DecimalPipe,
    ImportFrameComponent,
    LedgerDetailsComponent,
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatPaginator,
    MatSelectModule,
    MatSortModule,
    MatTableModule,
    MatTooltip,
    StateComponent,
    TitleCasePipe,
    TzDatePipe,
  ],
  templateUrl: './ledger.component.html',
  // Nine columns stand beside the list of accounts: the last one tells whether money has arrived.
  styles: `
    td,
    th {
      padding-inline: 8px;
    }
    :is(td, th):first-child {
      padding-inline-start: 16px;
    }
  `,
})
export class LedgerComponent {
  protected readonly imports = inject(ExchangeImports);
  protected readonly filters = inject(LedgerFilters);
  protected readonly ledger = this.imports.ledger;
  protected readonly ledgerDisplayedColumns = [
    'datetime',
    'type',
    'currency',
    'direction',
    'amount',
    'fee',
    'referenceId',
    'details',
    'status',
  ];

  protected readonly titleOf = titleOf;

  /** The filters stay in their place until it is known that there is nothing to filter. */
  protected readonly filled = computed(
    () => !!this.ledger.data().length || this.filters.isLedgerFiltered() || this.ledger.outdated(),
  );

  protected typeTone(type = ''): string {
    return TYPES[type] ?? 'text-secondary';
  }

  protected statusTone(status = ''): string {
    return STATUSES[status] ?? 'text-quiet';
  }
}
