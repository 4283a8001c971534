import { computed, inject, Service } from '@angular/core';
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
  readonly isLoadingHistory = computed(() => this.historyQuery.isPending());

  async reload(): Promise<void> {
    await this.historyQuery.refetch();
  }
}
