import { Component, computed, inject, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { Router } from '@angular/router';
import { messageOf } from '../../core/backend/failure';
import { QueryService } from '../../core/backend/query.service';
import { ExchangesService } from '../../core/exchanges/exchanges.service';
import { NoticesService } from '../../core/notices/notices.service';
import { formatDateIn } from '../../core/timezone/format-date';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { LoggerService } from '../../kit/logger/logger.service';
import { CellDirective } from '../../kit/table/cell.directive';
import { TableFrameComponent } from '../../kit/table/table-frame.component';
import { TableView } from '../../kit/table/table-view';
import { TableComponent } from '../../kit/table/table.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import { BacktestService } from '../../runs';
import type { BacktestRun } from '../../records/run';
import { DATE_RANGES, dateRangeOf } from '../filters/date-ranges';
import { FilterChoiceComponent } from '../filters/filter-choice.component';
import { optionsOf } from '../filters/filter-options';
import { FilterSearchComponent } from '../filters/filter-search.component';
import { ReportFrameComponent } from '../filters/report-frame.component';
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
export class BacktestLastExecutionsComponent {
  private readonly queries = inject(QueryService);
  private readonly backtests = inject(BacktestService);
  private readonly logger = inject(LoggerService);
  private readonly notices = inject(NoticesService);
  private readonly router = inject(Router);
  private readonly exchanges = inject(ExchangesService);
  private readonly zone = inject(TimezoneService);

  protected readonly searchQuery = signal('');
  protected readonly selectedStatus = signal('all');
  protected readonly selectedStrategy = signal('all');
  protected readonly selectedExchange = signal('all');
  protected readonly selectedDateRange = signal('all');
  protected readonly loading = signal(false);
  protected readonly failure = signal('');

  private readonly runs = signal<BacktestRun[]>([]);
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
  protected readonly dateRanges = DATE_RANGES;
  protected readonly filtersKnown = computed(() => !this.loading() || !!this.runs().length);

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
    void this.loadBacktestExecutions();
  }

  protected async loadBacktestExecutions(): Promise<void> {
    this.loading.set(true);
    try {
      const query = { $limit: 500, $sort: { createdAt: -1 } };
      this.runs.set(await this.queries.readRecords('strategies/backtest', query));
      this.failure.set('');
      this.logger.debug('Backtest executions loaded successfully', { count: this.runs().length });
    } catch (error) {
      console.warn('Failed to fetch backtest executions from backend:', error);
      this.runs.set([]);
      this.failure.set(messageOf(error));
    }
    this.loading.set(false);
  }

  protected async deleteExecution({ _id: id }: BacktestExecutionRow): Promise<void> {
    if (!confirm('Are you sure you want to delete this backtest execution?')) return;
    try {
      await this.backtests.delete(id);
    } catch (error) {
      this.logger.error('Failed to delete backtest execution:', error);
      this.notices.failed('The backtest could not be deleted', error);
      return;
    }
    this.logger.debug('Backtest execution deleted', { id });
    await this.loadBacktestExecutions();
  }

  protected viewDetails({ _id: id }: BacktestExecutionRow): void {
    this.logger.debug('View backtest execution details', { id });
    void this.router.navigate(['/optimization/backtest', id]);
  }
}
