/*
 * Brings together the three imports of the open account and steers the paging of its ledger.
 * Transactions and deposits use the default query, while that of the ledger is built from the page
 * index here and the choices in LedgerFilters. Changing any of these signals therefore fetches the
 * ledger anew, without a call to do so. What changes the order or the choice of entries also has
 * to set the page back to the first.
 */
import { computed, inject, Service, signal } from '@angular/core';
import type { PageEvent } from '@angular/material/paginator';
import type { Sort } from '@angular/material/sort';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { QueryService } from '../../../core/backend/query.service';
import type { DepositRecord, ExchangeLedgerEntry, ExchangeTransaction } from '../../../records/exchange';
import { ExchangeScreen } from '../exchange-screen';
import { AccountImport } from './account-import';
import { LedgerFilters } from './ledger-filters';

/** What has been copied of the open account's history, and which page of its ledger is shown. */
@Service({ autoProvided: false })
export class ExchangeImports {
  private readonly queries = inject(QueryService);
  private readonly filters = inject(LedgerFilters);
  /**
   * Read once while the service is being made, so an instance belongs to one account for good. It
   * stands above the imports because they take it as they are built.
   */
  private readonly accountId = inject(ExchangeScreen).activeId();

  readonly ledgerPageIndex = signal(0);

  readonly transactions = new AccountImport<ExchangeTransaction>('transactions', this.accountId);
  /**
   * Page index 2 with 25 entries a page skips 50. The filters come last and bring the sorting
   * along.
   */
  readonly ledger = new AccountImport<ExchangeLedgerEntry>('ledger', this.accountId, () => ({
    exchangeId: this.accountId,
    $limit: this.filters.ledgerPageSize(),
    $skip: this.ledgerPageIndex() * this.filters.ledgerPageSize(),
    ...this.filters.query(),
  }));
  readonly deposits = new AccountImport<DepositRecord>('deposits', this.accountId);

  /**
   * Asked for without the filters and the page, so the statistics don't change with what the table
   * shows. Four fields are enough for them and keep up to 5000 entries small.
   */
  readonly statisticsQuery = injectQuery(
    this.queries.records('exchanges/ledger', () => ({
      exchangeId: this.accountId,
      $limit: 5000,
      $select: ['type', 'currency', 'amount', 'direction'],
    })),
  );
  readonly ledgerStatistics = computed(() => this.statisticsQuery.data() ?? []);

  onLedgerPageChange({ pageIndex, pageSize }: PageEvent): void {
    this.ledgerPageIndex.set(pageIndex);
    this.filters.ledgerPageSize.set(pageSize);
  }

  /** Another choice begins at its first page. */
  onLedgerFilterChange(): void {
    // A narrower choice may have fewer pages than the one now open, which would leave the table
    // empty.
    this.ledgerPageIndex.set(0);
  }

  onLedgerSortChange({ active, direction }: Sort): void {
    // Sorting happens in the back end, and the query knows no other column to sort by.
    if (active !== 'datetime') return;
    // Anything but asc, including the empty direction of a sort that was taken back, means newest
    // first.
    this.filters.ledgerSortDirection.set(direction === 'asc' ? 1 : -1);
    this.ledgerPageIndex.set(0);
  }

  clearLedgerFilters(): void {
    this.filters.clear();
    this.ledgerPageIndex.set(0);
  }
}
