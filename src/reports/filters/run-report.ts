import { computed, Directive, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { messageOf } from '../../core/backend/failure';
import { NoticesService } from '../../core/notices/notices.service';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { LoggerService } from '../../kit/logger/logger.service';
import type { BacktestRun, HyperoptRun } from '../../records/run';
import type { RunStore } from '../../runs';
import { DATE_RANGES } from './date-ranges';

/** What the reports of backtests and of hyperopts do: they show runs as they were when it was opened, and delete them. */
@Directive()
export abstract class RunReport<R extends BacktestRun | HyperoptRun> {
  protected abstract readonly kind: 'backtest' | 'hyperopt';
  protected abstract readonly store: RunStore<R>;
  protected readonly logger = inject(LoggerService);
  protected readonly zone = inject(TimezoneService);
  private readonly notices = inject(NoticesService);
  private readonly router = inject(Router);

  protected readonly searchQuery = signal('');
  protected readonly loading = signal(false);
  protected readonly failure = signal('');
  protected readonly runs = signal<readonly R[]>([]);
  protected readonly filtersKnown = computed(() => !this.loading() || !!this.runs().length);
  protected readonly dateRanges = DATE_RANGES;

  protected async load(found: Promise<R[]>, report: (error: unknown) => void): Promise<void> {
    this.loading.set(true);
    try {
      this.runs.set(await found);
      this.failure.set('');
    } catch (error) {
      report(error);
      this.runs.set([]);
      this.failure.set(messageOf(error));
    }
    this.loading.set(false);
  }

  /** Whether it is gone; the user is told where it isn't. */
  protected async delete(id: string, question: string, logged: string): Promise<boolean> {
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
