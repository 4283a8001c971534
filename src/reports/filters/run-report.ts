/*
 * Holds the filters, the loaded runs and the loading state that run reports share, with the steps
 * to load, delete and open a run. A subclass hands its request to `load`, which fills `runs`; it
 * derives `rows` from these and `view` from rows and filters.
 */
import { computed, Directive, inject, signal, type Signal } from '@angular/core';
import { Router } from '@angular/router';
import { messageOf } from '../../core/backend/failure';
import { NoticesService } from '../../core/notices/notices.service';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { LoggerService } from '../../kit/logger/logger.service';
import type { Column } from '../../kit/table/column';
import type { TableView } from '../../kit/table/table-view';
import type { BacktestRun, HyperoptRun } from '../../records/run';
import type { RunStore } from '../../runs';
import { optionsOf, type FilterOption } from './filter-options';

/** What a row of either report tells the frame around the table. */
export interface ReportRow {
  _id: string;
  status: string;
  strategyName: string;
  /** In percent. */
  progress?: number;
}

/**
 * A row without progress sorts as 0, so the comparison gets no undefined.
 */
export const PROGRESS: Column<ReportRow> = { title: 'Progress', sort: ({ progress = 0 }) => progress };
export const ACTIONS: Column<ReportRow> = { title: 'Actions', actions: true };

/** A column of names, which is also sorted by them. */
export function nameColumn<Row>(title: string, of: (row: Row) => string, tone = ''): Column<Row> {
  return { title, text: of, tone: () => tone, sort: of };
}

/** What the reports of backtests and of hyperopts do: they show runs as they were when it was opened, and delete them. */
@Directive()
export abstract class RunReport<R extends BacktestRun | HyperoptRun, Row extends ReportRow> {
  /**
   * Goes into the failure notice and the address: 'hyperopt' opens /optimization/hyperopt/
   * followed by the id.
   */
  abstract readonly kind: 'backtest' | 'hyperopt';
  abstract readonly statuses: Signal<readonly FilterOption[]>;
  abstract readonly columns: Column<Row>[];
  /** The rows that pass all filters. */
  abstract readonly view: TableView<Row>;
  protected abstract readonly store: RunStore<R>;
  protected abstract readonly rows: Signal<readonly Row[]>;
  protected readonly logger = inject(LoggerService);
  protected readonly zone = inject(TimezoneService);
  private readonly notices = inject(NoticesService);
  private readonly router = inject(Router);

  readonly searchQuery = signal('');
  readonly selectedStatus = signal('all');
  readonly selectedStrategy = signal('all');
  readonly selectedDateRange = signal('all');
  readonly loading = signal(false);
  readonly failure = signal('');
  protected readonly runs = signal<readonly R[]>([]);
  /**
   * True again as soon as runs are there, so a reload leaves the filters in place; only a load
   * that starts with no runs hides them.
   */
  readonly filtersKnown = computed(() => !this.loading() || !!this.runs().length);
  /**
   * Subclasses set `rows` after this field is made. That works because a computed runs only when
   * it is read.
   */
  readonly strategies = computed(() => optionsOf(this.rows().map((row) => row.strategyName)));

  abstract viewDetails(row: ReportRow): void;
  abstract deleteExecution(row: ReportRow): Promise<void>;

  /**
   * Takes a request that is already under way. A rejection ends here as state, so callers need no
   * catch of their own.
   */
  protected async load(found: Promise<R[]>, report: (error: unknown) => void): Promise<void> {
    this.loading.set(true);
    try {
      this.runs.set(await found);
      this.failure.set('');
    } catch (error) {
      report(error);
      // Old rows go, so that the failure doesn't stand beside data from an earlier load.
      this.runs.set([]);
      this.failure.set(messageOf(error));
    }
    this.loading.set(false);
  }

  /** Whether it is gone; the user is told where it isn't. */
  protected async delete(id: string, question: string, logged: string): Promise<boolean> {
    // A refusal returns before the store is touched, and gives the same false as a failed
    // deletion.
    if (!confirm(question)) return false;
    try {
      await this.store.delete(id);
      return true;
    } catch (error) {
      this.logger.error(logged, error);
      this.notices.failed(`The ${this.kind} could not be deleted`, error);
      return false;
    }
  }

  protected open(id: string): void {
    void this.router.navigate(['/optimization', this.kind, id]);
  }
}
