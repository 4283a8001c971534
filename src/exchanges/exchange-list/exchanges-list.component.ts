/*
 * Lists the exchange accounts with search, sorting, creation and deletion. Search text and sort
 * direction live in the list controls; the query reads them, and the rows and their ids are
 * derived from its result. Creating and deleting also pass through the controls, which are handed
 * the store calls to run, and failures end as notices.
 */
import { Component, computed, inject } from '@angular/core';
import { injectQuery, keepPreviousData } from '@tanstack/angular-query-experimental';
import { firstValueFrom } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import { ExchangesService } from '../../core/exchanges/exchanges.service';
import { NoticesService } from '../../core/notices/notices.service';
import { containing } from '../../core/store/queries';
import { InitialComponent } from '../../kit/initial/initial.component';
import { ListControls } from '../../kit/list-drawer/list-controls';
import { ListDrawerComponent } from '../../kit/list-drawer/list-drawer.component';
import { ListHeaderComponent } from '../../kit/list-drawer/list-header.component';
import { ListRowComponent } from '../../kit/list-drawer/list-row.component';
import { StateComponent } from '../../kit/state/state.component';
import { INTRODUCTION } from './introduction';

/** The user's exchange accounts; the open one stands beside them. */
@Component({
  selector: 'exchanges-list',
  imports: [InitialComponent, ListDrawerComponent, ListHeaderComponent, ListRowComponent, StateComponent],
  templateUrl: './exchanges-list.component.html',
})
export class ExchangesListComponent {
  private readonly queries = inject(QueryService);
  private readonly store = inject(ExchangesService);
  private readonly notices = inject(NoticesService);

  protected readonly introduction = INTRODUCTION;

  /**
   * Direction 1 sorts names ascending and -1 descending; the labels are keyed by the same two
   * numbers.
   */
  protected readonly controls = new ListControls({
    storageKey: 'exchanges-sort-direction',
    initial: 1,
    labels: { 1: 'A → Z', [-1]: 'Z → A' },
  });
  private readonly find = this.queries.records('exchanges', () => {
    // An empty search spreads an empty string, which adds no property, so the query then carries
    // the sort order alone.
    const text = this.controls.searchTerm();
    return { $sort: { name: this.controls.sortDirection() }, ...(text && { name: containing(text) }) };
  });
  /**
   * While a changed search or order is loading, the previous rows stay in place instead of giving
   * way to an empty list.
   */
  protected readonly exchangesQuery = injectQuery(() => ({
    ...this.find(),
    placeholderData: keepPreviousData,
  }));
  /**
   * Before the first result there is no data, and an empty array stands in for it.
   */
  protected readonly exchanges = computed(() => this.exchangesQuery.data() ?? []);
  protected readonly ids = computed(() => this.exchanges().map(({ _id }) => _id));

  /** Opens the new account, which begins with the choice of its exchange. */
  protected createExchange(): Promise<void> {
    // The observable becomes a promise of its first value; a rejection is turned into a notice
    // here and does not reach the caller.
    return this.controls
      .add(() => firstValueFrom(this.store.createExchange()))
      .catch((error) => this.notices.failed('Your exchange account could not be created', error));
  }

  protected async deleteSelected(): Promise<void> {
    try {
      // The callback deletes a single account by id; the two words name one account and several.
      await this.controls.deleteSelected('exchange', 'exchanges', (id) =>
        firstValueFrom(this.store.deleteExchange(id)),
      );
    } catch (error) {
      console.error('Error deleting exchanges:', error);
      this.notices.failed('Not all accounts could be deleted', error);
    }
  }
}
