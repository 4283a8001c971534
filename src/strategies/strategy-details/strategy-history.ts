/*
 * Loads the change history of the open strategy into a signal, anew whenever the active id changes
 * or a view calls `reload`. Both ways share one private loader.
 */
import { effect, inject, Service, signal } from '@angular/core';
import { StrategiesService } from '../../core/strategies/strategies.service';
import type { StrategyChange } from '../../records/strategy';
import { StrategyRoute } from './strategy-route';

/** How the open strategy has changed, newest first. */
@Service({ autoProvided: false })
export class StrategyHistory {
  private readonly store = inject(StrategiesService);
  private readonly activeId = inject(StrategyRoute).activeId;
  private loads = 0;

  readonly strategyHistory = signal<StrategyChange[]>([]);
  readonly isLoadingHistory = signal(false);

  constructor() {
    effect(() => void this.load(this.activeId()));
  }

  reload(): Promise<void> {
    return this.load(this.activeId());
  }

  private async load(id: string): Promise<void> {
    // Numbers each load before the wait. If load 1 answers after load 2 has begun, 1 !== 2 drops
    // its answer and leaves the loading flag to load 2.
    const load = ++this.loads;
    this.isLoadingHistory.set(true);
    this.strategyHistory.set([]);
    const changes = await this.store.findHistory(id);
    if (load !== this.loads) return; // another strategy has been opened meanwhile
    this.strategyHistory.set(changes);
    this.isLoadingHistory.set(false);
  }
}
