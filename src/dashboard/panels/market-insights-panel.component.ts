import { Component, computed, inject, signal } from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { BackendService } from '../../core/backend/backend.service';
import { recordsOf } from '../../core/store/queries';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import { CryptoService } from '../crypto.service';
import { DashboardPanels } from './dashboard-panels';
import { DetailPanelComponent } from './detail-panel.component';
import { HistoryChartComponent } from './history-chart.component';
import { marketFigures, type MarketFigure } from '../lists/market-figures';
import { fearGreedSection, stressSection, type FearGreedRecord, type StressRecord } from './market-insights';

const READINGS = 30;

/** The market as a whole, and how its mood and its stress went over the last weeks. */
@Component({
  selector: 'market-insights-panel',
  imports: [
    DetailPanelComponent,
    HistoryChartComponent,
    MatExpansionModule,
    MatIcon,
    MatProgressSpinner,
    StatTileComponent,
  ],
  templateUrl: './market-insights-panel.component.html',
})
export class MarketInsightsPanelComponent {
  protected readonly panels = inject(DashboardPanels);
  protected readonly market = inject(CryptoService).globalInsights;
  private readonly backend = inject(BackendService);

  /** The oldest first; null while they load. */
  protected readonly history = signal<{ fearGreed: FearGreedRecord[]; stress: StressRecord[] } | null>(null);

  protected readonly tiles = computed<({ label: string; value: string } & Partial<MarketFigure>)[]>(() => {
    const market = this.market();
    if (!market) return [];
    const { marketCap, dominance, volume } = marketFigures(market);
    return [
      { label: 'Market Cap', ...marketCap },
      { label: 'BTC Dominance', ...dominance },
      ...(market.volume ? [{ label: '24h Volume', value: volume.value }] : []),
    ];
  });
  protected readonly sections = computed(() => {
    const market = this.market();
    const { fearGreed = [], stress = [] } = this.history() ?? {};
    return [fearGreedSection(fearGreed, market), stressSection(stress, market)];
  });

  constructor() {
    void this.load();
  }

  private async load(): Promise<void> {
    const newest = async <T>(path: string): Promise<T[]> => {
      const query = { $limit: READINGS, $sort: { timestamp: -1 } };
      const answer = await this.backend
        .wrapService<T>(path)
        .find({ query })
        .catch(() => []); // the other history is still worth seeing
      return recordsOf(answer).toReversed();
    };
    const [fearGreed, stress] = await Promise.all([
      newest<FearGreedRecord>('insights/fear-and-greed'),
      newest<StressRecord>('insights/crypto-stress-index'),
    ]);
    this.history.set({ fearGreed, stress });
  }
}
