import { computed, inject, Service } from '@angular/core';
import { injectQuery } from '@tanstack/angular-query-experimental';
import type { Page } from '../../core/backend/backend.service';
import { QueryService } from '../../core/backend/query.service';
import { recordsOf } from '../../core/store/queries';
import type { StrategyChange } from '../../records/strategy';
import { StrategyScreen } from './strategy-screen';

const NEWEST = { $sort: { createdAt: -1 }, $limit: 50 };

/** How the open strategy has changed, newest first. */
@Service({ autoProvided: false })
export class StrategyHistory {
  private readonly strategyId = inject(StrategyScreen).activeId();

  readonly historyQuery = injectQuery(
    inject(QueryService).find<Page<StrategyChange>>('strategies/history', () => ({
      strategyId: this.strategyId,
      ...NEWEST,
    })),
  );
  readonly strategyHistory = computed(() => recordsOf(this.historyQuery.data()));
  readonly isLoadingHistory = computed(() => this.historyQuery.isPending());

  async reload(): Promise<void> {
    await this.historyQuery.refetch();
  }
}
