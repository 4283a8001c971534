/*
 * Shows what is stored for each exchange account and lets the user narrow the list down. The
 * query's records become items, the filter signals decide which of them pass, and the table view
 * gets the result as a signal, so a change on either side reaches the rows without further calls.
 * Loading and failure are derived from the same query. Details open in a dialog, and a refresh
 * asks the exchanges service for the accounts again.
 */
import { Component, computed, effect, inject, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatDialog } from '@angular/material/dialog';
import { MatIcon } from '@angular/material/icon';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { messageOf } from '../../core/backend/failure';
import { ExchangesService } from '../../core/exchanges/exchanges.service';
import { recordsOf } from '../../core/store/queries';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { LoggerService } from '../../kit/logger/logger.service';
import { CellDirective } from '../../kit/table/cell.directive';
import { TableFrameComponent } from '../../kit/table/table-frame.component';
import { TableView } from '../../kit/table/table-view';
import { TableComponent } from '../../kit/table/table.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import { FilterChoiceComponent } from '../filters/filter-choice.component';
import { optionsOf } from '../filters/filter-options';
import { FilterSearchComponent } from '../filters/filter-search.component';
import { ReportFrameComponent } from '../filters/report-frame.component';
import {
  ACCOUNT,
  ACTIONS,
  BREAKDOWN,
  columnsOf,
  passes,
  storageItemOf,
  type StorageItem,
} from './storage-items';
import { StoredSeriesComponent } from './stored-series.component';

/** How much market data is stored for each exchange account. */
@Component({
  selector: 'system-storage',
  imports: [
    CellDirective,
    FilterChoiceComponent,
    FilterSearchComponent,
    MatIcon,
    MatIconButton,
    ReportFrameComponent,
    TableComponent,
    TableFrameComponent,
    TipDirective,
  ],
  templateUrl: './system-storage.component.html',
  host: { class: 'block h-full' },
})
export class SystemStorageComponent {
  private readonly exchanges = inject(ExchangesService);
  private readonly dialogs = inject(MatDialog);
  private readonly logger = inject(LoggerService);
  private readonly zone = inject(TimezoneService);

  /**
   * For each of these five filters an empty text means that it is off.
   */
  protected readonly search = signal('');
  protected readonly status = signal('');
  protected readonly size = signal('');
  protected readonly age = signal('');
  protected readonly exchange = signal('');

  /**
   * Reads the service when the field is set up, so the injected fields have to stand above it.
   */
  private readonly query = injectQuery(this.exchanges.list);
  /**
   * Stays unfiltered: the filters' choices and the log read it too.
   */
  private readonly items = computed(() => recordsOf(this.query.data()).map(storageItemOf));
  /**
   * After a failed first load the query is no longer pending, so a retry has to be recognised by
   * its fetching; otherwise the failure would stay up while data is on its way.
   */
  protected readonly loading = computed(
    () => this.query.isPending() || (this.query.isLoadingError() && this.query.isFetching()),
  );
  /** A failed refresh leaves the rows that are known. */
  protected readonly failure = computed(() =>
    this.query.isLoadingError() ? messageOf(this.query.error()) : '',
  );
  /**
   * Taken from all items, so that choosing one exchange doesn't remove the others from the choice.
   */
  protected readonly names = computed(() =>
    optionsOf(this.items().map(({ exchangeName }) => exchangeName)).sort((a, b) =>
      a.label.localeCompare(b.label),
    ),
  );
  protected readonly statuses = [
    { value: 'connected', label: 'Connected' },
    { value: 'disconnected', label: 'Disconnected' },
  ];
  /**
   * The values must match the keys of the size tests beside passes; an unknown one would filter
   * nothing.
   */
  protected readonly sizes = [
    { value: 'small', label: '< 100 MB' },
    { value: 'medium', label: '100 MB - 1 GB' },
    { value: 'large', label: '> 1 GB' },
  ];
  /**
   * Bound in the same way to the keys of the age tests.
   */
  protected readonly ages = [
    { value: 'today', label: 'Updated Today' },
    { value: 'week', label: 'Last 7 Days' },
    { value: 'month', label: 'Last 30 Days' },
    { value: 'older', label: 'Older than 30 Days' },
  ];

  /**
   * Gathers the signals under the names that passes expects; a new filter has to be added here to
   * take effect.
   */
  private readonly filters = computed(() => ({
    search: this.search(),
    status: this.status(),
    size: this.size(),
    exchange: this.exchange(),
    age: this.age(),
  }));
  /**
   * Gets a signal rather than a list, so the view follows both the data and the filters.
   */
  protected readonly view = new TableView<StorageItem>(
    computed(() => this.items().filter((item) => passes(item, this.filters()))),
  );
  /**
   * The time zone service is asked each time a date is written, not once when the columns are
   * made.
   */
  protected readonly columns = columnsOf((time) => this.zone.format(time, 'MMM d, y HH:mm'));
  /**
   * Hands the shared column objects to the template, which can't see the imports.
   */
  protected readonly account = ACCOUNT;
  protected readonly breakdown = BREAKDOWN;
  protected readonly actions = ACTIONS;

  constructor() {
    this.reload();
    // Runs again whenever the query's state or the items it has read change. A failed refresh is
    // logged here even though the known rows stay on screen and no failure is shown for it.
    effect(() => {
      const error = this.query.error();
      if (error) this.logger.error('Error loading exchanges storage data:', error);
      // Nothing is counted before a load has succeeded, as an empty list would look like a result.
      if (!this.query.isSuccess()) return;
      this.logger.info('Loaded the stored data of exchanges:', this.items().length);
      this.items().forEach((item) => this.logger.debug('Stored for exchange:', item));
    });
  }

  protected viewDetails(item: StorageItem): void {
    this.logger.info('Viewing storage details for exchange:', item._id);
    // The dialog keeps the item as it was on opening; a later load makes new items and leaves this
    // one as it is.
    this.dialogs.open(StoredSeriesComponent, { data: item, width: '44rem', maxWidth: 'calc(100vw - 2rem)' });
  }

  /**
   * The id serves the log only, as the reload covers all accounts.
   */
  protected refreshData({ _id }: StorageItem): void {
    this.logger.info('Refreshing data for exchange:', _id);
    this.reload();
  }

  protected reload(): void {
    this.logger.info('Loading the stored data of all exchanges');
    // Nobody waits for this call: the screen takes its rows, loading state and failure from the
    // query instead.
    void this.exchanges.getExchanges();
  }
}
