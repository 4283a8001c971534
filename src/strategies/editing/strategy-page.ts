/*
 * The page of one strategy, and its contract with the views on it.
 *
 * What lives as long as the strategy is open, and is built anew for the next one:
 * - StrategyPage      the stored record (`strategy`), and its deletion;
 * - StrategyEditor    the form that is being edited (`strategiesForm`, with `changed` and `invalid` as signals), the
 *                     picked indicators, save, template choice;
 * - StrategyRuns      the strategy's backtests (`results`, `activeResult`, `activeRun`, `lack`);
 * - StrategyHistory   how the strategy has changed (`strategyHistory`, `isLoadingHistory`, `reload`).
 * StrategyScreen and TemplateChoice stay when another strategy is opened.
 *
 * A view is shown only while `strategy()` holds the record. Views change the form in place and mark it dirty; they
 * never write a record.
 */
import { computed, DestroyRef, inject, Service } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { firstValueFrom } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import { NoticesService } from '../../core/notices/notices.service';
import { StrategiesService } from '../../core/strategies/strategies.service';
import type { Strategy } from '../../records/strategy';
import type { Trader } from '../../records/trader';
import { StrategyDrafts } from './strategy-drafts';
import { StrategyScreen } from './strategy-screen';

@Service({ autoProvided: false })
export class StrategyPage {
  private readonly queries = inject(QueryService);
  private readonly store = inject(StrategiesService);
  private readonly drafts = inject(StrategyDrafts);
  private readonly notices = inject(NoticesService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly life = inject(DestroyRef);

  readonly id = inject(StrategyScreen).activeId();
  readonly strategyQuery = injectQuery(this.queries.get<Strategy>('strategies', () => this.id));
  readonly strategy = computed(() => this.strategyQuery.data());
  /** Whether it has been deleted, maybe in another window. */
  readonly isGone = computed(() => this.strategyQuery.error()?.name === 'NotFound');

  getTraderById(id: unknown): Trader | undefined {
    return this.strategy()?.traders?.find(({ _id }) => String(_id) === String(id));
  }

  async deleteStrategy(): Promise<void> {
    try {
      const removed = await firstValueFrom(this.store.deleteStrategy(this.id));
      if (!removed) return;
    } catch (error) {
      this.notices.failed(`"${this.strategy()?.name}" could not be deleted`, error);
      return;
    }
    this.drafts.forget(this.id);
    if (!this.life.destroyed) await this.router.navigate(['..'], { relativeTo: this.route });
  }
}
