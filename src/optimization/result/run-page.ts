import { Directive, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { LoggerService } from '../../kit/logger/logger.service';
import type { RunStore } from '../../runs';
import { isUnderWay, type BacktestRun, type HyperoptRun } from '../../records/run';
import { executionOf, UNKNOWN_STRATEGY, type RunKind } from '../execution.record';
import { OptimizationService } from '../optimization.service';

/** What the page of a run does, of whichever kind: it loads the run, follows it while it goes on, and deletes it. */
@Directive()
export abstract class RunPage<R extends BacktestRun | HyperoptRun> {
  protected readonly logger = inject(LoggerService);
  protected readonly router = inject(Router);
  protected readonly store = inject(OptimizationService);

  protected readonly run = signal<R | undefined>(undefined);
  protected readonly loading = signal(false);
  protected readonly error = signal('');
  protected readonly selectedTabIndex = signal(0);
  /** The report that the charts draw: they stand still while a run goes on. */
  protected readonly charted = signal<R['results']>(undefined);

  protected abstract readonly kind: RunKind;
  /** The id that the address names. */
  protected abstract readonly id: () => string | null | undefined;
  private readonly current = toSignal(this.store.currentOptimization$);

  // eslint-disable-next-line @angular-eslint/prefer-inject -- each page hands over its own store
  constructor(private readonly runs: RunStore<R>) {
    effect(() => {
      const id = this.id();
      untracked(() => (id ? void this.load(id) : this.lackId()));
    });
    runs
      .watch<R>('patched')
      .pipe(takeUntilDestroyed())
      .subscribe((record) => this.merge(record));
    runs
      .watch<R>('removed')
      .pipe(takeUntilDestroyed())
      .subscribe(({ _id }) => {
        // What this page deletes, it leaves by itself.
        if (this.run()?._id !== _id || this.loading()) return;
        this.miss();
        void this.store.loadOptimizations();
      });
    runs
      .watchReconnection()
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        const id = this.id();
        if (id) void this.load(id);
      });
  }

  protected goBack(): void {
    void this.router.navigate(['/optimization']);
  }

  protected async load(id: string): Promise<void> {
    // What is on the screen stays there, and in its place, while it is read again.
    const known = this.run()?._id === id && !this.error();
    this.loading.set(!known);
    this.error.set('');
    if (this.run()?._id !== id) this.show(this.chosen(id));
    // Made-up ids: the back end needn't be asked about them.
    if (/hyperopt_|backtest_|_.*_\d+$/.test(id)) return this.fail(this.words().invalid);
    try {
      const run = await this.runs.getById(id);
      if (this.id() !== id) return; // another run has been opened meanwhile
      if (!run) return this.miss();
      this.show(run);
      this.loaded(run);
      this.loading.set(false);
    } catch (error) {
      this.logger.error(`Error loading ${this.kind}:`, id, error);
      if (this.id() === id && !known) this.fail(this.words().failed);
    }
  }

  protected async deleteRun(): Promise<void> {
    const run = this.run();
    if (!run) return;
    const name = run.strategyName || UNKNOWN_STRATEGY;
    if (!confirm(`Are you sure you want to delete this ${this.kind} execution for ${name}?`)) return;
    this.loading.set(true);
    try {
      await this.store.deleteExecution(executionOf(this.kind, run, name));
      if (this.id() === run._id) this.goBack();
    } catch {
      if (this.id() === run._id) this.fail(`Failed to delete ${this.kind} execution`);
    }
  }

  protected abstract words(): Record<'invalid' | 'missing' | 'failed', string>;

  /** Called with each run that was loaded. */
  protected loaded(_run: R): void {
    return;
  }

  protected lackId(): void {
    return;
  }

  private show(run: R | undefined): void {
    this.run.set(run);
    this.charted.set(run?.results);
  }

  /** What the list knows of the run stands in the head until the run itself is there. */
  private chosen(id: string): R | undefined {
    const item = this.current();
    if (item?._id !== id || !('data' in item)) return undefined;
    return { ...(item.data as R), strategyName: item.strategyName };
  }

  private merge(record: R): void {
    const run = this.run();
    if (!run || run._id !== record._id) return;
    this.run.set({ ...run, ...record });
    if (!isUnderWay(record) && record.results) this.charted.set(record.results);
    this.store.follow(record);
  }

  private miss(): void {
    this.show(undefined);
    this.fail(this.words().missing);
  }

  private fail(message: string): void {
    this.error.set(message);
    this.loading.set(false);
  }
}
