import { computed, inject, linkedSignal, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { filter } from 'rxjs';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import type { Page } from '../../core/backend/backend.service';
import { QueryService } from '../../core/backend/query.service';
import { recordsOf } from '../../core/store/queries';
import type { BacktestRun } from '../../runs';
import { chartsOf } from './run-charts';
import { StrategyRoute } from './strategy-route';

/** The backtests of the open strategy, newest first, and the one whose report is shown. */
@Service({ autoProvided: false })
export class StrategyRuns {
  private readonly queries = inject(QueryService);
  private readonly activeId = inject(StrategyRoute).activeId;
  private readonly query = injectQuery(
    this.queries.find<Page<BacktestRun>>(
      'strategies/backtest',
      () => ({ $sort: { createdAt: -1 }, strategyId: this.activeId() }),
      { enabled: () => !!this.activeId() },
    ),
  );

  readonly results = computed(() => recordsOf(this.query.data()));
  /** The place of the shown run in `results`; a new list shows its newest run. */
  readonly activeResult = linkedSignal({ source: this.results, computation: () => 0 });
  readonly activeRun = computed(() => this.results().at(this.activeResult()));
  readonly charts = computed(() => chartsOf(this.activeRun()?.results));

  constructor() {
    const notices = inject(SnackBarService);
    this.queries
      .on('strategies/backtest', 'created')
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        const notice = 'Your backtest request is now queued for execution';
        void notices.open(notice, '', 'right', 'bottom', '', 3000);
      });
    this.queries
      .on<BacktestRun>('strategies/backtest', 'patched')
      .pipe(
        filter(({ status, strategyId }) => status === 'SUCCEEDED' && strategyId === this.activeId()),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.reload());
  }

  /** Settles when the list has been loaded anew, or could not be. */
  async reload(): Promise<void> {
    await this.query.refetch();
  }
}
