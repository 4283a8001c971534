import { computed, inject, linkedSignal, Service } from '@angular/core';
import { TradersService } from '../../core/traders/traders.service';
import type { BalancePoint, PerformancePoint } from '../../records/trader';
import { balanceHistory, hourlyPerformance } from './chart-series';
import { TraderRoute } from './trader-route';

/** How the open trader stood over the last day. Another trader begins with nothing. */
@Service({ autoProvided: false })
export class TraderCharts {
  private readonly store = inject(TradersService);
  private readonly activeId = inject(TraderRoute).activeId;

  private readonly performancePoints = linkedSignal<string, PerformancePoint[]>({
    source: this.activeId,
    computation: () => [],
  });
  private readonly balancePoints = linkedSignal<string, BalancePoint[]>({
    source: this.activeId,
    computation: () => [],
  });

  readonly chartTimeseriesPerformance = computed(() => hourlyPerformance(this.performancePoints()));
  readonly chartTimeseriesBalance = computed(() => balanceHistory(this.balancePoints()));
  readonly hasPerformanceData = computed(() => this.performancePoints().length > 0);
  readonly hasBalanceData = computed(() => this.balancePoints().length > 0);

  async loadTimeseriesPerformance(traderId: string): Promise<void> {
    const points = await this.store.findTimeseriesPerformance(traderId);
    if (traderId === this.activeId()) this.performancePoints.set(points);
  }

  async loadTimeseriesBalance(traderId: string): Promise<void> {
    const points = await this.store.findTimeseriesBalance(traderId);
    if (traderId === this.activeId()) this.balancePoints.set(points);
  }
}
