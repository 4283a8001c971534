/*
 * Loads the newest backtest runs once on opening and turns them into a table that can be searched,
 * filtered, opened and deleted from. Data flows one way through signals: the loaded runs and the
 * account names make `rows`, these give the filter options, and `view` keeps the rows that pass.
 * The frame component gets this object as `report` and draws from it, while the exchange filter is
 * added here because it is particular to this report. A deletion leads back to the same loading
 * method.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { QueryService } from '../../core/backend/query.service';
import { ExchangesService } from '../../core/exchanges/exchanges.service';
import { TableView } from '../../kit/table/table-view';
import { BacktestService } from '../../runs';
import type { BacktestRun } from '../../records/run';
import { dateRangeOf } from '../filters/date-ranges';
import { FilterChoiceComponent } from '../filters/filter-choice.component';
import { optionsOf } from '../filters/filter-options';
import { RunReport, type ReportRow } from '../filters/run-report';
import { RunReportFrameComponent } from '../filters/run-report-frame.component';
import {
  columnsOf,
  formatStatus,
  passes,
  processBacktestData,
  type BacktestExecutionRow,
} from './backtest-rows';

/** The newest backtests of all strategies, as they were when the report was opened. */
@Component({
  selector: 'backtest-last-executions',
  imports: [FilterChoiceComponent, RunReportFrameComponent],
  template: `
    <run-report-frame
      emptyIcon="heroicons_outline:document-magnifying-glass"
      [report]="this"
      (tryAgain)="loadBacktestExecutions()"
    >
      @if (accountNames().length > 1) {
        <filter-choice heading="Exchange" all="all" [options]="accountNames()" [(value)]="selectedExchange" />
      }
    </run-report-frame>
  `,
})
export class BacktestLastExecutionsComponent extends RunReport<BacktestRun, BacktestExecutionRow> {
  readonly kind = 'backtest';
  protected readonly store = inject(BacktestService);
  private readonly queries = inject(QueryService);
  private readonly exchanges = inject(ExchangesService);

  /**
   * Has to equal the `all` value in the template, or no radio button would be marked at first.
   */
  protected readonly selectedExchange = signal('all');

  /**
   * Being computed, it renames the rows when the account list arrives after the runs. An account
   * without a name is stored as '', for which the row falls back to its id.
   */
  private readonly accounts = computed(
    () => new Map(this.exchanges.exchangesList().map(({ _id, name = '' }) => [_id, name])),
  );
  protected readonly rows = computed(() => processBacktestData(this.runs(), this.accounts()));

  /**
   * Taken from all loaded rows, not the filtered ones, so choosing one status does not remove the
   * others from the list.
   */
  readonly statuses = computed(() =>
    optionsOf(
      this.rows().map(({ status }) => status),
      formatStatus,
    ),
  );
  /**
   * Accounts are told apart by displayed name, so two of the same name are filtered as one.
   */
  protected readonly accountNames = computed(() => optionsOf(this.rows().map((row) => row.exchangeName)));

  private readonly filters = computed(() => ({
    searchQuery: this.searchQuery(),
    selectedStatus: this.selectedStatus(),
    selectedStrategy: this.selectedStrategy(),
    selectedExchange: this.selectedExchange(),
  }));
  readonly view = new TableView<BacktestExecutionRow>(
    computed(() => {
      // Worked out once per pass, so that all rows are measured against the same moment. The clock
      // is no signal: "Last 7 Days" moves on only when a filter, the rows or another signal read
      // here changes.
      const range = dateRangeOf(this.selectedDateRange(), this.zone.timezone);
      return this.rows().filter((row) => passes(row, this.filters(), range));
    }),
    computed(() => [this.filters(), this.selectedDateRange()]),
  );
  readonly columns = columnsOf((time) => this.zone.format(time, 'dd/MM/yy HH:mm:ss'));

  constructor() {
    super();
    void this.loadBacktestExecutions();
  }

  protected async loadBacktestExecutions(): Promise<void> {
    // Filters work on these 500 at most; older runs are not found by any search or date range.
    const query = { $limit: 500, $sort: { createdAt: -1 } };
    const found = this.queries.readRecords('strategies/backtest', query);
    await this.load(found, (error) =>
      console.warn('Failed to fetch backtest executions from backend:', error),
    );
    // The outcome is read from `failure()`, so the count is logged only after a load that worked.
    if (!this.failure())
      this.logger.debug('Backtest executions loaded successfully', { count: this.runs().length });
  }

  async deleteExecution({ _id: id }: ReportRow): Promise<void> {
    const question = 'Are you sure you want to delete this backtest execution?';
    // Without a completed deletion the list stays as it is and nothing is fetched.
    if (!(await this.delete(id, question, 'Failed to delete backtest execution:'))) return;
    this.logger.debug('Backtest execution deleted', { id });
    // Fetching anew, instead of dropping the row, lets the next older run move up into the 500.
    await this.loadBacktestExecutions();
  }

  viewDetails({ _id: id }: ReportRow): void {
    this.logger.debug('View backtest execution details', { id });
    this.open(id);
  }
}
