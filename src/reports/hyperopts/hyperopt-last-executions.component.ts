import { Component, computed, inject, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressBar } from '@angular/material/progress-bar';
import { Router } from '@angular/router';
import { messageOf } from '../../core/backend/failure';
import { NoticesService } from '../../core/notices/notices.service';
import { formatDateIn } from '../../core/timezone/format-date';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { LoggerService } from '../../kit/logger/logger.service';
import { CellDirective } from '../../kit/table/cell.directive';
import { TableFrameComponent } from '../../kit/table/table-frame.component';
import { TableView } from '../../kit/table/table-view';
import { TableComponent } from '../../kit/table/table.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import { HyperoptService } from '../../runs';
import { DATE_RANGES, dateRangeOf } from '../filters/date-ranges';
import { FilterChoiceComponent } from '../filters/filter-choice.component';
import { optionsOf } from '../filters/filter-options';
import { FilterSearchComponent } from '../filters/filter-search.component';
import { ReportFrameComponent } from '../filters/report-frame.component';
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
export class HyperoptLastExecutionsComponent {
  private readonly hyperopts = inject(HyperoptService);
  private readonly logger = inject(LoggerService);
  private readonly notices = inject(NoticesService);
  private readonly router = inject(Router);
  private readonly zone = inject(TimezoneService);

  protected readonly searchQuery = signal('');
  protected readonly selectedStatus = signal('');
  protected readonly selectedStrategy = signal('');
  protected readonly selectedTrader = signal('');
  protected readonly selectedDateRange = signal('');
  protected readonly loading = signal(false);
  protected readonly failure = signal('');
  private readonly rows = signal<HyperoptExecutionRow[]>([]);

  protected readonly statuses = HYPEROPT_STATUSES;
  protected readonly strategies = computed(() => optionsOf(this.rows().map((row) => row.strategyName)));
  protected readonly traders = computed(() => optionsOf(this.rows().map((row) => row.traderName)));
  protected readonly dateRanges = DATE_RANGES;
  protected readonly filtersKnown = computed(() => !this.loading() || !!this.rows().length);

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
    void this.getAllHyperoptExecutions();
  }

  protected async getAllHyperoptExecutions(): Promise<void> {
    this.loading.set(true);
    try {
      // No strategy stands for all of them.
      this.rows.set(processHyperoptData(await this.hyperopts.findByStrategyId('')));
      this.failure.set('');
    } catch (error) {
      this.logger.error('Error loading hyperopt executions:', error);
      this.rows.set([]);
      this.failure.set(messageOf(error));
    }
    this.loading.set(false);
  }

  protected async deleteExecution({ _id, strategyName }: HyperoptExecutionRow): Promise<void> {
    const question = `Are you sure you want to delete this hyperopt execution for ${strategyName}?`;
    if (!confirm(question)) return;
    try {
      await this.hyperopts.delete(_id);
    } catch (error) {
      this.logger.error('Error deleting hyperopt execution:', error);
      this.notices.failed('The hyperopt could not be deleted', error);
      return;
    }
    await this.getAllHyperoptExecutions();
  }

  protected viewDetails({ _id }: HyperoptExecutionRow): void {
    this.logger.info('Viewing details for execution:', _id);
    void this.router.navigate(['/optimization/hyperopt', _id]);
  }
}
