/*
 * Prepares the ledger's table: its columns, the colours of types and statuses, and the translation
 * between the table's sorting and the query's. Entries, page and filters live in the injected
 * services, so a change made here travels through them into a new fetch and comes back as rows.
 * The filled signal keeps the table and its filters in place while a filter finds nothing, so that
 * it can be undone, but gives way when loading has failed.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, inject } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatPaginator } from '@angular/material/paginator';
import { MatSelectModule } from '@angular/material/select';
import { CoinIconComponent } from '../../../core/appearance/coin-icon.component';
import { digits, numberOf } from '../../../core/figures';
import { TimezoneService } from '../../../core/timezone/timezone.service';
import { inWords } from '../../../core/words';
import { StateComponent } from '../../../kit/state/state.component';
import { CellDirective } from '../../../kit/table/cell.directive';
import type { Column, Order } from '../../../kit/table/column';
import { TableComponent } from '../../../kit/table/table.component';
import { TipDirective } from '../../../kit/tip/tip.directive';
import type { ExchangeLedgerEntry } from '../../../records/exchange';
import { ExchangeImports } from './exchange-imports';
import { ImportFrameComponent } from './import-frame.component';
import { LedgerDetailsComponent } from './ledger-details.component';
import { LedgerFilters } from './ledger-filters';

type Entry = ExchangeLedgerEntry;

/**
 * Keyed by the type as the back end sends it. Partial, so that looking up a type without a colour
 * has to be dealt with.
 */
const TYPES: Partial<Record<string, string>> = {
  deposit: 'bg-info-soft text-info',
  withdrawal: 'bg-orange-soft text-orange',
  convert: 'bg-violet-soft text-violet',
  dust: 'bg-warning-soft text-warning',
  dividend: 'bg-profit-soft text-profit',
  fiat_order: 'bg-cyan-soft text-cyan',
};
const STATUSES: Partial<Record<string, string>> = {
  ok: 'text-profit',
  pending: 'text-warning',
  failed: 'text-loss',
  canceled: 'text-loss',
};

/**
 * These four have no text of their own. They are named so that the list of columns and the fields
 * below hold the very same objects, by which a cell can be matched to its column.
 */
const CURRENCY: Column<Entry> = { title: 'Currency' };
const DIRECTION: Column<Entry> = { title: 'Dir' };
const DETAILS: Column<Entry> = { title: 'Details' };
const STATUS: Column<Entry> = { title: 'Status' };

/** The account's own books at the exchange: everything that came in or went out. */
@Component({
  selector: 'exchange-ledger',
  imports: [
    CellDirective,
    CoinIconComponent,
    ImportFrameComponent,
    LedgerDetailsComponent,
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatPaginator,
    MatSelectModule,
    StateComponent,
    TableComponent,
    TipDirective,
    TitleCasePipe,
  ],
  templateUrl: './ledger.component.html',
})
export class LedgerComponent {
  private readonly zone = inject(TimezoneService);
  /**
   * Has to come before ledger, which is taken from it as the class is built.
   */
  protected readonly imports = inject(ExchangeImports);
  protected readonly filters = inject(LedgerFilters);
  protected readonly ledger = this.imports.ledger;
  /**
   * Their order is that of the table. A fee that can't be read as a number leaves its cell empty,
   * so a missing fee isn't shown as if it were an amount.
   */
  protected readonly ledgerDisplayedColumns: Column<Entry>[] = [
    {
      title: 'Date',
      // The text is for reading; sorting goes by the timestamp, since texts that begin with the
      // day would put 02/01/2026 before 03/12/2025.
      text: ({ datetime }) => this.zone.format(datetime, 'dd/MM/yyyy HH:mm'),
      sort: ({ timestamp }) => timestamp,
    },
    {
      title: 'Type',
      text: ({ type }) => type,
      // An entry without a type counts as an empty text, finds no colour and gets the secondary
      // one, as an unknown type does.
      tone: ({ type = '' }) => `badge ${TYPES[type] ?? 'text-secondary'}`,
    },
    CURRENCY,
    DIRECTION,
    { title: 'Amount', text: ({ amount }) => digits(amount, 2, 8), end: true },
    { title: 'Fee', text: ({ fee }) => (numberOf(fee) === undefined ? '' : digits(fee, 2, 8)), end: true },
    {
      title: 'Ref',
      text: ({ referenceId }) => referenceId,
      tone: () => 'block max-w-20 truncate font-mono text-xs text-secondary',
      hint: ({ referenceId }) => referenceId ?? '',
    },
    DETAILS,
    STATUS,
  ];
  /**
   * Gives the template the same object that stands in the list above; a copy with an equal title
   * would be another column.
   */
  protected readonly coin = CURRENCY;
  protected readonly direction = DIRECTION;
  protected readonly details = DETAILS;
  protected readonly status = STATUS;
  /** As the back end sends the entries, which are sorted there. */
  protected readonly order = computed<Order<Entry>>(() => ({
    title: 'Date',
    // The same key as that of the date column, matching the field by which the query sorts. A
    // direction of -1 makes it descending.
    key: ({ timestamp }) => timestamp,
    down: this.filters.ledgerSortDirection() < 0,
  }));

  /**
   * Templates reach only members of the class, so the imported function is held as one.
   */
  protected readonly inWords = inWords;

  /** The filters stay in their place until it is known that there is nothing to filter. */
  protected readonly filled = computed(
    () =>
      !!this.ledger.data().length ||
      (this.filters.isLedgerFiltered() && !this.ledger.failure()) ||
      this.ledger.outdated(),
  );

  /**
   * Hands the table's choice on in the form of a Material sort event. The column is fixed to
   * datetime, the one name that onLedgerSortChange accepts.
   */
  protected sortBy(order: Order<Entry> | undefined): void {
    // Without an order this stays undefined and is passed as an empty direction, which ends in
    // newest first.
    const direction = order && (order.down ? 'desc' : 'asc');
    this.imports.onLedgerSortChange({ active: 'datetime', direction: direction ?? '' });
  }

  /**
   * A missing or unlisted status gets the quiet tone.
   */
  protected statusTone(status = ''): string {
    return STATUSES[status] ?? 'text-quiet';
  }
}
