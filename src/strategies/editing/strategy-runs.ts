import { computed, inject, linkedSignal, Service, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { filter, merge } from 'rxjs';
import { NoticesService } from '../../core/notices/notices.service';
import type { BacktestRun } from '../../records/run';
import { BacktestService } from '../../runs';
import { StrategyScreen } from './strategy-screen';

/** The backtests of the open strategy, newest first, and the one whose report is shown. */
@Service({ autoProvided: false })
export class StrategyRuns {
  private readonly backtests = inject(BacktestService);
  private readonly id = inject(StrategyScreen).activeId();
  private readonly published = toSignal(this.backtests.backtests$, { initialValue: [] });

  /** All screens share what the service publishes: it may still be another strategy's list. */
  readonly results = computed(() => this.published().filter(({ strategyId }) => strategyId === this.id));
  /** The place of the shown run in `results`; a new list shows its newest run. */
  readonly activeResult = linkedSignal({ source: this.results, computation: () => 0 });
  readonly activeRun = computed(() => this.results().at(this.activeResult()));
  /** Why there is no report of it: without a word, the zeros in its place would pass for a result. */
  readonly lack = computed(() => {
    const run = this.activeRun();
    return run && !run.results ? 'This backtest has no report yet.' : run?.results?.error;
  });

  /** Why they could not be read the last time. */
  readonly failure = this.backtests.failure;
  /** Until the first answer nobody knows whether there are any. */
  readonly isLoading = signal(true);

  constructor() {
    void this.reload().finally(() => this.isLoading.set(false));
    const notices = inject(NoticesService);
    this.backtests
      .watch('created')
      .pipe(takeUntilDestroyed())
      .subscribe(() => notices.done('Your backtest request is now queued for execution'));
    const finished$ = this.backtests
      .watch<BacktestRun>('patched')
      .pipe(filter(({ stoppedAt, strategyId }) => !!stoppedAt && strategyId === this.id));
    merge(finished$, this.backtests.watchReconnection())
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.reload());
  }

  /** Settles when the list has been loaded anew, or could not be. */
  async reload(): Promise<void> {
    await this.backtests.getAll(this.id);
  }
}
