/*
 * Holds the ledger's filters, page size and sorting as signals and turns them into the part of a
 * query that the back end understands. Filters left empty are kept out of the query altogether, so
 * they don't restrict it. It knows nothing of the page that is open, which whoever changes a
 * filter has to set back.
 */
import { computed, Service, signal } from '@angular/core';
import type { Query } from '../../../core/backend/query.service';
import { containing } from '../../../core/store/queries';

/** Which entries of a ledger are shown, and how: the choice stays when another account is opened. */
@Service({ autoProvided: false })
export class LedgerFilters {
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
  readonly ledgerPageSize = signal(25);
  readonly ledgerSortDirection = signal<1 | -1>(-1);

  /**
   * Page size and sorting don't count, as they hide no entries for good.
   */
  readonly isLedgerFiltered = computed(
    () => !!(this.ledgerTypeFilter().length || this.ledgerDirectionFilter() || this.ledgerCurrencyFilter()),
  );

  /**
   * Leaves page size and sorting as they were.
   */
  clear(): void {
    this.ledgerTypeFilter.set([]);
    this.ledgerDirectionFilter.set('');
    this.ledgerCurrencyFilter.set('');
  }

  query(): Query {
    const types = this.ledgerTypeFilter();
    const direction = this.ledgerDirectionFilter();
    const currency = this.ledgerCurrencyFilter();
    // Spreading 0 or an empty text adds no field, which is how unset filters drop out. One type is
    // sent as it is, while two such as fee and trade become an $in list.
    return {
      $sort: { timestamp: this.ledgerSortDirection() },
      ...(types.length && { type: types.length === 1 ? types[0] : { $in: types } }),
      ...(direction && { direction }),
      ...(currency && { currency: containing(currency) }),
    };
  }
}
