import { computed, inject, Service, signal, type WritableSignal } from '@angular/core';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { TradersService } from '../../core/traders/traders.service';
import { LoggerService } from '../../kit/logger/logger.service';
import type { BalancePoint, PerformancePoint } from '../../records/trader';
import { balanceHistory, hourlyPerformance } from './chart-series';
import { TraderScreen } from './trader-screen';

/** How the open trader stood over the last day. */
@Service({ autoProvided: false })
export class TraderCharts {
  private readonly store = inject(TradersService);
  private readonly logger = inject(LoggerService);
  private readonly zone = inject(TimezoneService);
  private readonly id = inject(TraderScreen).activeId();

  private readonly performancePoints = signal<PerformancePoint[] | undefined>(undefined);
  private readonly balancePoints = signal<BalancePoint[] | undefined>(undefined);

  readonly chartTimeseriesPerformance = computed(() =>
    hourlyPerformance(this.performancePoints() ?? [], this.zone.timezone),
  );
  readonly chartTimeseriesBalance = computed(() =>
    balanceHistory(this.balancePoints() ?? [], this.zone.timezone),
  );
  readonly hasBalanceData = computed(() => !!this.balancePoints()?.length);
  /** Whether there has been an answer, be it an empty one. */
  readonly isPerformanceKnown = computed(() => !!this.performancePoints());
  readonly isBalanceKnown = computed(() => !!this.balancePoints());

  constructor() {
    this.load();
  }

  load(): void {
    void this.loadTimeseriesPerformance(this.id);
    void this.loadTimeseriesBalance(this.id);
  }

  /** Others than the open trader are asked for as well, when their pods have news; they are not drawn. */
  async loadTimeseriesPerformance(traderId: string): Promise<void> {
    const points = await this.store.findTimeseriesPerformance(traderId);
    if (traderId === this.id) this.draw(this.performancePoints, points, 'performance');
  }

  async loadTimeseriesBalance(traderId: string): Promise<void> {
    const points = await this.store.findTimeseriesBalance(traderId);
    if (traderId === this.id) this.draw(this.balancePoints, points, 'balance');
  }

  /** An answer of another kind leaves the chart as it is. */
  private draw<T>(chart: WritableSignal<T[] | undefined>, points: T[], name: string): void {
    if (Array.isArray(points)) chart.set(points);
    else this.logger.error(`Failed to load timeseries ${name} data`, points);
  }
}
