import { inject, Service, signal } from '@angular/core';
import { StrategiesService } from '../../core/strategies/strategies.service';
import type { StrategyChange } from '../../records/strategy';
import { StrategyScreen } from './strategy-screen';

/** How the open strategy has changed, newest first. */
@Service({ autoProvided: false })
export class StrategyHistory {
  private readonly store = inject(StrategiesService);
  private readonly id = inject(StrategyScreen).activeId();

  readonly strategyHistory = signal<StrategyChange[]>([]);
  readonly isLoadingHistory = signal(false);

  constructor() {
    void this.reload();
  }

  async reload(): Promise<void> {
    this.isLoadingHistory.set(true);
    this.strategyHistory.set([]);
    this.strategyHistory.set(await this.store.findHistory(this.id));
    this.isLoadingHistory.set(false);
  }
}
