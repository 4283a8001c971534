/*
 * Shows hyperopt runs in the shared report frame and adds a filter by trader. The constructor
 * starts the load; `runs` become `rows`, and `view` keeps those that pass the filters and the date
 * range. Trying again and deleting go through the same load, so the table is read anew and not
 * patched.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TableView } from '../../kit/table/table-view';
import type { HyperoptRun } from '../../records/run';
import { HyperoptService } from '../../runs';
import { dateRangeOf } from '../filters/date-ranges';
import { FilterChoiceComponent } from '../filters/filter-choice.component';
import { optionsOf } from '../filters/filter-options';
import { RunReport, type ReportRow } from '../filters/run-report';
import { RunReportFrameComponent } from '../filters/run-report-frame.component';
import {
  columnsOf,
  HYPEROPT_STATUSES,
  passes,
  processHyperoptData,
  type HyperoptExecutionRow,
} from './hyperopt-rows';

/** The hyperopts of all strategies, as they were when the report was opened. */
@Component({
  selector: 'hyperopt-last-executions',
  imports: [FilterChoiceComponent, RunReportFrameComponent],
  template: `
    <!-- Ten columns fit on a laptop when they stand closer. -->
    <run-report-frame
      class="[&_:is(td,th):not(:first-child)]:px-2"
      emptyIcon="heroicons_outline:cog-6-tooth"
      [report]="this"
      (tryAgain)="getAllHyperoptExecutions()"
    >
      @if (traders().length > 1) {
        <filter-choice heading="Trader" all="all" [options]="traders()" [(value)]="selectedTrader" />
      }
    </run-report-frame>
  `,
})
export class HyperoptLastExecutionsComponent extends RunReport<HyperoptRun, HyperoptExecutionRow> {
  readonly kind = 'hyperopt';
  protected readonly store = inject(HyperoptService);

  protected readonly selectedTrader = signal('all');
  /**
   * Worked out again when `runs` change, so the duration of a run still going on stands still
   * between loads.
   */
  protected readonly rows = computed(() => processHyperoptData(this.runs()));

  readonly statuses = signal(HYPEROPT_STATUSES);
  /**
   * Built from all rows, not the filtered ones, so choosing a trader doesn't take the others off
   * the list.
   */
  protected readonly traders = computed(() => optionsOf(this.rows().map((row) => row.traderName)));

  private readonly filters = computed(() => ({
    searchQuery: this.searchQuery(),
    selectedStatus: this.selectedStatus(),
    selectedStrategy: this.selectedStrategy(),
    selectedTrader: this.selectedTrader(),
  }));
  readonly view = new TableView<HyperoptExecutionRow>(
    computed(() => {
      // Reckoned once per pass, outside the filter callback, so all rows are held against the same
      // bounds.
      const range = dateRangeOf(this.selectedDateRange(), this.zone.timezone);
      return this.rows().filter((row) => passes(row, this.filters(), range));
    }),
  );
  /**
   * The arrow asks for the time zone when a date is formatted, not when the columns are made.
   */
  readonly columns = columnsOf((time) => this.zone.format(time, 'MMM d, y HH:mm'));

  constructor() {
    super();
    // Has to follow super(): the fields of this class, `store` among them, are set only once it
    // returns.
    void this.getAllHyperoptExecutions();
  }

  protected async getAllHyperoptExecutions(): Promise<void> {
    // No strategy stands for all of them.
    await this.load(this.store.findByStrategyId(''), (error) =>
      this.logger.error('Error loading hyperopt executions:', error),
    );
  }

  async deleteExecution({ _id, strategyName }: ReportRow): Promise<void> {
    const question = `Are you sure you want to delete this hyperopt execution for ${strategyName}?`;
    // False covers both a refusal and a failure; the list then stays as it is.
    if (await this.delete(_id, question, 'Error deleting hyperopt execution:'))
      await this.getAllHyperoptExecutions();
  }

  viewDetails({ _id }: ReportRow): void {
    this.logger.info('Viewing details for execution:', _id);
    this.open(_id);
  }
}
