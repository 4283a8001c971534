import { computed, inject, Service, signal } from '@angular/core';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { QueryService } from '../../core/backend/query.service';
import { StrategyScreen } from './strategy-screen';

const NEWEST = { $sort: { createdAt: -1 }, $limit: 50 };

/** How the open strategy has changed, newest first. */
@Service({ autoProvided: false })
export class StrategyHistory {
  private readonly strategyId = inject(StrategyScreen).activeId();

  readonly historyQuery = injectQuery(
    inject(QueryService).records('strategies/history', () => ({
      strategyId: this.strategyId,
      ...NEWEST,
    })),
  );
  readonly strategyHistory = computed(() => this.historyQuery.data() ?? []);
  private readonly isReloading = signal(false);
  readonly isLoadingHistory = computed(() => this.isReloading() || this.historyQuery.isPending());

  /** What was known may lack the newest change: until the answer, nothing is shown of it. */
  async reload(): Promise<void> {
    this.isReloading.set(true);
    await this.historyQuery.refetch();
    this.isReloading.set(false);
  }
}
