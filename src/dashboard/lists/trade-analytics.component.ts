import { Component, computed, inject } from '@angular/core';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { digits, duration, percent } from '../../core/figures';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import { StateComponent } from '../../kit/state/state.component';
import { CryptoService } from '../crypto.service';
import { LoadingRowsComponent } from './loading-rows.component';
import { bestPairs, exitShares, worstPairs } from './analytics';

/** What the closed trades of all traders teach. */
@Component({
  selector: 'trade-analytics',
  imports: [CoinIconComponent, LoadingRowsComponent, StateComponent, StatTileComponent],
  templateUrl: './trade-analytics.component.html',
  host: { class: 'block h-full overflow-y-auto' },
})
export class TradeAnalyticsComponent {
  protected readonly store = inject(CryptoService);

  protected readonly isLoading = this.store.isLoadingSignal('insights');
  protected readonly insights = this.store.insights;

  protected readonly exits = computed(() => exitShares(this.insights()));
  protected readonly rankings = computed(() => {
    const { pairPerformance } = this.insights();
    if (!pairPerformance.length) return [];
    return [
      { title: 'Top Performing Pairs', pairs: bestPairs(pairPerformance), ink: 'text-profit' },
      { title: 'Top Underperforming Pairs', pairs: worstPairs(pairPerformance), ink: 'text-loss' },
    ];
  });
  protected readonly digits = digits;
  protected readonly duration = duration;
  protected readonly percent = percent;
}
