import { inject, Service, signal } from '@angular/core';
import { map } from 'rxjs';
import type { Page } from '../core/backend/backend.service';
import { CurrentValue } from '../core/store/current-value';
import { recordsOf } from '../core/store/queries';
import { StrategiesService } from '../core/strategies/strategies.service';
import { LoggerService } from '../kit/logger/logger.service';
import { BacktestService, HyperoptService } from '../runs';
import type { BacktestRun, HyperoptRun } from '../records/run';
import {
  groupByStrategy,
  type OptimizationExecution,
  type RunKind,
  type StrategyOptimizations,
} from './execution.record';
import { ServiceEventsService } from './service-events.service';

/** What a list of runs shows: reports would make megabytes of it. */
const LIGHT = {
  $sort: { createdAt: -1 },
  $limit: 1000,
  $select: [
    '_id',
    'traderId',
    'strategyId',
    'exchangeId',
    'jobId',
    'status',
    'overrides',
    'options',
    'start',
    'end',
    'createdAt',
    'updatedAt',
    'startedAt',
    'stoppedAt',
    'took',
    'attempts',
  ],
};

/** The run that was opened last: as the list had it, or its record. */
export type CurrentOptimization = OptimizationExecution | (BacktestRun & { type: 'backtest' });

/** All backtests and hyperopts of the user, by strategy. */
@Service()
export class OptimizationService {
  private readonly events = inject(ServiceEventsService);
  private readonly strategies = inject(StrategiesService);
  private readonly backtests = inject(BacktestService);
  private readonly hyperopts = inject(HyperoptService);
  private readonly logger = inject(LoggerService);

  private readonly groups = new CurrentValue<StrategyOptimizations[]>();
  private readonly current = new CurrentValue<CurrentOptimization>();

  readonly strategyOptimizations$ = this.groups.value$.pipe(map((groups) => groups ?? []));
  readonly currentOptimization$ = this.current.value$;
  /** Whether the last load has got nothing: an empty list doesn't mean then that there are no runs. */
  readonly failed = signal(false);

  async loadOptimizations(): Promise<void> {
    const publish = this.groups.expect();
    const [backtests, hyperopts] = await Promise.all([
      this.read<BacktestRun>('backtest'),
      this.read<HyperoptRun>('hyperopt'),
    ]);
    this.failed.set(!backtests && !hyperopts);
    if (this.failed()) return publish([]);
    try {
      const strategies = await this.strategies.getAllStrategies();
      publish(groupByStrategy(backtests ?? [], hyperopts ?? [], strategies));
    } catch (error) {
      this.logger.error('Error loading optimizations:', error);
      publish([]);
      this.failed.set(true);
    }
  }

  async deleteExecution({ _id, type }: Pick<OptimizationExecution, '_id' | 'type'>): Promise<void> {
    try {
      await (type === 'backtest' ? this.backtests : this.hyperopts).delete(String(_id));
    } catch (error) {
      this.logger.error('Error deleting execution:', error);
      throw error;
    }
    await this.loadOptimizations();
  }

  /** Takes over how far a run has come that is open beside the list. */
  follow({ _id, status, updatedAt }: BacktestRun | HyperoptRun): void {
    this.groups.change((groups) =>
      groups.map((group) => ({
        ...group,
        executions: group.executions.map((run) => (run._id === _id ? { ...run, status, updatedAt } : run)),
      })),
    );
  }

  setCurrentOptimization(item: CurrentOptimization): void {
    this.current.expect()(item);
  }

  /** Without one kind, the other is still worth showing. */
  private async read<R>(kind: RunKind): Promise<R[] | undefined> {
    try {
      const service = this.events.service(`strategies/${kind}`);
      return recordsOf(await service.find<Page<R> | R[]>({ query: LIGHT }));
    } catch (error) {
      this.logger.error(`Error getting all ${kind}s:`, error);
      return undefined;
    }
  }
}
