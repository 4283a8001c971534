/*
 * Combines the market figures that the shared store holds with two histories that are queried when
 * the panel is created. Both queries come from one helper, which needs an injection context and is
 * therefore called in field initialisers. Tiles depend on the store alone, while the sections join
 * each history with the current market.
 */
import { Component, computed, inject } from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { injectQuery } from '@tanstack/angular-query-experimental';
import type { Page } from '../../core/backend/backend.service';
import { QueryService } from '../../core/backend/query.service';
import { recordsOf } from '../../core/store/queries';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import { CryptoService } from '../crypto.service';
import { DashboardPanels } from './dashboard-panels';
import { DetailPanelComponent } from './detail-panel.component';
import { HistoryChartComponent } from './history-chart.component';
import { marketFigures, type MarketFigure } from '../lists/market-figures';
import { fearGreedSection, stressSection, type FearGreedRecord, type StressRecord } from './market-insights';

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
  private readonly fearGreed = newest<FearGreedRecord>('insights/fear-and-greed');
  private readonly stress = newest<StressRecord>('insights/crypto-stress-index');

  /**
   * Pending means that there is neither data nor an error yet, so a failed query ends the loading
   * state too, and its section is then built from an empty list.
   */
  protected readonly isLoading = computed(() => this.fearGreed.isPending() || this.stress.isPending());
  /**
   * Without a market there are no tiles. A missing or zero volume drops only its own tile, and of
   * the volume's figure just the value is passed on.
   */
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
    return [
      fearGreedSection(this.fearGreed.data() ?? [], market),
      stressSection(this.stress.data() ?? [], market),
    ];
  });
}

/** The newest readings, the oldest of them first; each opening reads them anew. */
function newest<T>(path: string) {
  // Sorting downwards is what makes the limit keep the 30 newest readings; upwards it would return
  // the 30 oldest.
  const find = inject(QueryService).find<Page<T>>(path, () => ({ $limit: 30, $sort: { timestamp: -1 } }));
  return injectQuery(() => ({
    ...find(),
    gcTime: 0,
    // Puts the readings into the order of time for the charts. As toReversed makes a copy, the
    // list in the query's cache keeps its order, and selecting again can't flip it back.
    select: (page: Page<T>) => recordsOf(page).toReversed(),
  }));
}
