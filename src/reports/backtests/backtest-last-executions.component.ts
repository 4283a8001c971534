import { Component, computed, inject, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { QueryService } from '../../core/backend/query.service';
import { ExchangesService } from '../../core/exchanges/exchanges.service';
import { formatDateIn } from '../../core/timezone/format-date';
import { CellDirective } from '../../kit/table/cell.directive';
import { TableFrameComponent } from '../../kit/table/table-frame.component';
import { TableView } from '../../kit/table/table-view';
import { TableComponent } from '../../kit/table/table.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import { BacktestService } from '../../runs';
import type { BacktestRun } from '../../records/run';
import { dateRangeOf } from '../filters/date-ranges';
import { FilterChoiceComponent } from '../filters/filter-choice.component';
import { optionsOf } from '../filters/filter-options';
import { FilterSearchComponent } from '../filters/filter-search.component';
import { ReportFrameComponent } from '../filters/report-frame.component';
import { RunReport } from '../filters/run-report';
import {
  ACTIONS,
  columnsOf,
  formatStatus,
  passes,
  processBacktestData,
  type BacktestExecutionRow,
} from './backtest-rows';

/** The newest backtests of all strategies, as they were when the report was opened. */
@Component({
  selector: 'backtest-last-executions',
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
  templateUrl: './backtest-last-executions.component.html',
  host: { class: 'block h-full' },
})
export class BacktestLastExecutionsComponent extends RunReport<BacktestRun> {
  protected readonly kind = 'backtest';
  protected readonly store = inject(BacktestService);
  private readonly queries = inject(QueryService);
  private readonly exchanges = inject(ExchangesService);

  protected readonly selectedStatus = signal('all');
  protected readonly selectedStrategy = signal('all');
  protected readonly selectedExchange = signal('all');
  protected readonly selectedDateRange = signal('all');

  private readonly accounts = computed(
    () => new Map(this.exchanges.exchangesList().map(({ _id, name = '' }) => [_id, name])),
  );
  private readonly rows = computed(() => processBacktestData(this.runs(), this.accounts()));

  protected readonly statuses = computed(() =>
    optionsOf(
      this.rows().map(({ status }) => status),
      formatStatus,
    ),
  );
  protected readonly strategies = computed(() => optionsOf(this.rows().map((row) => row.strategyName)));
  protected readonly accountNames = computed(() => optionsOf(this.rows().map((row) => row.exchangeName)));

  private readonly filters = computed(() => ({
    searchQuery: this.searchQuery(),
    selectedStatus: this.selectedStatus(),
    selectedStrategy: this.selectedStrategy(),
    selectedExchange: this.selectedExchange(),
  }));
  protected readonly view = new TableView<BacktestExecutionRow>(
    computed(() => {
      const range = dateRangeOf(this.selectedDateRange(), this.zone.timezone);
      return this.rows().filter((row) => passes(row, this.filters(), range));
    }),
    computed(() => [this.filters(), this.selectedDateRange()]),
  );
  protected readonly columns = columnsOf((time) =>
    formatDateIn(this.zone.timezone, time, 'dd/MM/yy HH:mm:ss'),
  );
  protected readonly actions = ACTIONS;

  constructor() {
    super();
    void this.loadBacktestExecutions();
  }

  protected async loadBacktestExecutions(): Promise<void> {
    const query = { $limit: 500, $sort: { createdAt: -1 } };
    const found = this.queries.readRecords('strategies/backtest', query);
    await this.load(found, (error) =>
      console.warn('Failed to fetch backtest executions from backend:', error),
    );
    if (!this.failure())
      this.logger.debug('Backtest executions loaded successfully', { count: this.runs().length });
  }

  protected async deleteExecution({ _id: id }: BacktestExecutionRow): Promise<void> {
    const question = 'Are you sure you want to delete this backtest execution?';
    if (!(await this.delete(id, question, 'Failed to delete backtest execution:'))) return;
    this.logger.debug('Backtest execution deleted', { id });
    await this.loadBacktestExecutions();
  }

  protected viewDetails({ _id: id }: BacktestExecutionRow): void {
    this.logger.debug('View backtest execution details', { id });
    this.open(id);
  }
}
