import { Component, computed, inject, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressBar } from '@angular/material/progress-bar';
import { formatDateIn } from '../../core/timezone/format-date';
import { CellDirective } from '../../kit/table/cell.directive';
import { TableFrameComponent } from '../../kit/table/table-frame.component';
import { TableView } from '../../kit/table/table-view';
import { TableComponent } from '../../kit/table/table.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import type { HyperoptRun } from '../../records/run';
import { HyperoptService } from '../../runs';
import { dateRangeOf } from '../filters/date-ranges';
import { FilterChoiceComponent } from '../filters/filter-choice.component';
import { optionsOf } from '../filters/filter-options';
import { FilterSearchComponent } from '../filters/filter-search.component';
import { ReportFrameComponent } from '../filters/report-frame.component';
import { RunReport } from '../filters/run-report';
import {
  ACTIONS,
  columnsOf,
  HYPEROPT_STATUSES,
  passes,
  PROGRESS,
  processHyperoptData,
  type HyperoptExecutionRow,
} from './hyperopt-rows';

/** The hyperopts of all strategies, as they were when the report was opened. */
@Component({
  selector: 'hyperopt-last-executions',
  imports: [
    CellDirective,
    FilterChoiceComponent,
    FilterSearchComponent,
    MatIcon,
    MatIconButton,
    MatProgressBar,
    ReportFrameComponent,
    TableComponent,
    TableFrameComponent,
    TipDirective,
  ],
  templateUrl: './hyperopt-last-executions.component.html',
  host: { class: 'block h-full' },
})
export class HyperoptLastExecutionsComponent extends RunReport<HyperoptRun> {
  protected readonly kind = 'hyperopt';
  protected readonly store = inject(HyperoptService);

  protected readonly selectedStatus = signal('');
  protected readonly selectedStrategy = signal('');
  protected readonly selectedTrader = signal('');
  protected readonly selectedDateRange = signal('');
  private readonly rows = computed(() => processHyperoptData(this.runs()));

  protected readonly statuses = HYPEROPT_STATUSES;
  protected readonly strategies = computed(() => optionsOf(this.rows().map((row) => row.strategyName)));
  protected readonly traders = computed(() => optionsOf(this.rows().map((row) => row.traderName)));

  private readonly filters = computed(() => ({
    searchQuery: this.searchQuery(),
    selectedStatus: this.selectedStatus(),
    selectedStrategy: this.selectedStrategy(),
    selectedTrader: this.selectedTrader(),
  }));
  protected readonly view = new TableView<HyperoptExecutionRow>(
    computed(() => {
      const range = dateRangeOf(this.selectedDateRange(), this.zone.timezone);
      return this.rows().filter((row) => passes(row, this.filters(), range));
    }),
  );
  protected readonly columns = columnsOf((time) => formatDateIn(this.zone.timezone, time, 'MMM d, y HH:mm'));
  protected readonly progress = PROGRESS;
  protected readonly actions = ACTIONS;

  constructor() {
    super();
    void this.getAllHyperoptExecutions();
  }

  protected async getAllHyperoptExecutions(): Promise<void> {
    // No strategy stands for all of them.
    await this.load(this.store.findByStrategyId(''), (error) =>
      this.logger.error('Error loading hyperopt executions:', error),
    );
  }

  protected async deleteExecution({ _id, strategyName }: HyperoptExecutionRow): Promise<void> {
    const question = `Are you sure you want to delete this hyperopt execution for ${strategyName}?`;
    if (await this.delete(_id, question, 'Error deleting hyperopt execution:'))
      await this.getAllHyperoptExecutions();
  }

  protected viewDetails({ _id }: HyperoptExecutionRow): void {
    this.logger.info('Viewing details for execution:', _id);
    this.open(_id);
  }
}
