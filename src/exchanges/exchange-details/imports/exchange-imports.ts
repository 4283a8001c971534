import { computed, inject, linkedSignal, Service, signal } from '@angular/core';
import type { PageEvent } from '@angular/material/paginator';
import type { Sort } from '@angular/material/sort';
import { injectQuery } from '@tanstack/angular-query-experimental';
import type { Page } from '../../../core/backend/backend.service';
import { QueryService, type Query } from '../../../core/backend/query.service';
import { containing, recordsOf } from '../../../core/store/queries';
import type { DepositRecord, ExchangeLedgerEntry, ExchangeTransaction } from '../../../records/exchange';
import { ExchangeEditor } from '../exchange-editor';
import { AccountImport } from './account-import';

/** What has been copied of the open account's history, and which part of its ledger is shown. */
@Service({ autoProvided: false })
export class ExchangeImports {
  private readonly queries = inject(QueryService);
  private readonly accountId = inject(ExchangeEditor).activeId;

  readonly ledgerTypeOptions = [
    'deposit',
    'withdrawal',
    'trade',
    'transfer',
    'fee',
    'convert',
    'dust',
    'dividend',
    'fiat_order',
  ];
  readonly ledgerDirectionOptions = ['in', 'out'];
  readonly ledgerTypeFilter = signal<string[]>([]);
  readonly ledgerDirectionFilter = signal('');
  readonly ledgerCurrencyFilter = signal('');
  readonly ledgerPageIndex = linkedSignal({ source: this.accountId, computation: () => 0 });
  readonly ledgerPageSize = signal(25);
  readonly ledgerSortDirection = signal<1 | -1>(-1);
  readonly isLedgerFiltered = computed(
    () => !!(this.ledgerTypeFilter().length || this.ledgerDirectionFilter() || this.ledgerCurrencyFilter()),
  );

  readonly transactions = new AccountImport<ExchangeTransaction>('transactions', this.accountId);
  readonly ledger = new AccountImport<ExchangeLedgerEntry>('ledger', this.accountId, () =>
    this.ledgerQuery(),
  );
  readonly deposits = new AccountImport<DepositRecord>('deposits', this.accountId);

  private readonly statisticsQuery = injectQuery(
    this.queries.find<Page<ExchangeLedgerEntry>>(
      'exchanges/ledger',
      () => ({
        exchangeId: this.accountId(),
        $limit: 5000,
        $select: ['type', 'currency', 'amount', 'direction'],
      }),
      { enabled: () => !!this.accountId() },
    ),
  );
  readonly ledgerStatistics = computed(() => recordsOf(this.statisticsQuery.data()));

  onLedgerPageChange({ pageIndex, pageSize }: PageEvent): void {
    this.ledgerPageIndex.set(pageIndex);
    this.ledgerPageSize.set(pageSize);
  }

  /** Another choice begins at its first page. */
  onLedgerFilterChange(): void {
    this.ledgerPageIndex.set(0);
  }

  onLedgerSortChange({ active, direction }: Sort): void {
    if (active !== 'datetime') return;
    this.ledgerSortDirection.set(direction === 'asc' ? 1 : -1);
    this.ledgerPageIndex.set(0);
  }

  clearLedgerFilters(): void {
    this.ledgerTypeFilter.set([]);
    this.ledgerDirectionFilter.set('');
    this.ledgerCurrencyFilter.set('');
    this.ledgerPageIndex.set(0);
  }

  private ledgerQuery(): Query {
    const types = this.ledgerTypeFilter();
    const direction = this.ledgerDirectionFilter();
    const currency = this.ledgerCurrencyFilter();
    return {
      exchangeId: this.accountId(),
      $limit: this.ledgerPageSize(),
      $skip: this.ledgerPageIndex() * this.ledgerPageSize(),
      $sort: { timestamp: this.ledgerSortDirection() },
      ...(types.length && { type: types.length === 1 ? types[0] : { $in: types } }),
      ...(direction && { direction }),
      ...(currency && { currency: containing(currency) }),
    };
  }
}
