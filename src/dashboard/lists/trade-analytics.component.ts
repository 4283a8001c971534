/*
 * Turns the insights in the shared store into groups of labelled tiles, shares of exit reasons and
 * two rankings of pairs. Each group is computed from the same insights signal, so they change
 * together when a new record arrives. Choosing and ordering the pairs is left to the helper
 * functions; what is decided here is the labels, the formats and the colours.
 */
import { Component, computed, inject } from '@angular/core';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { digits, duration, percent } from '../../core/figures';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import { StatTilesComponent } from '../../kit/stat-tile/stat-tiles.component';
import { StateComponent } from '../../kit/state/state.component';
import { CryptoService } from '../crypto.service';
import { LoadingRowsComponent } from './loading-rows.component';
import { bestPairs, exitShares, worstPairs } from './analytics';

/** What the closed trades of all traders teach. */
@Component({
  selector: 'trade-analytics',
  imports: [CoinIconComponent, LoadingRowsComponent, StateComponent, StatTileComponent, StatTilesComponent],
  templateUrl: './trade-analytics.component.html',
  host: { class: 'block h-full overflow-y-auto' },
})
export class TradeAnalyticsComponent {
  protected readonly store = inject(CryptoService);

  protected readonly isLoading = this.store.isLoadingSignal('insights');
  protected readonly insights = this.store.insights;

  /**
   * The tone comes from the raw win rate, before it is formatted: exactly 50 counts as a profit,
   * 49.9 as a loss. Risk/Reward has no tone at all, so the template has to cope with a tile that
   * lacks one.
   */
  protected readonly overview = computed(() => {
    const { winRate, riskRewardRatio, avgWinAmount, avgLossAmount } = this.insights();
    return [
      { label: 'Win Rate', value: percent(winRate, 1), tone: winRate >= 50 ? 'text-profit' : 'text-loss' },
      { label: 'Risk/Reward', value: digits(riskRewardRatio) },
      { label: 'Avg Win', value: percent(avgWinAmount), tone: 'text-profit' },
      { label: 'Avg Loss', value: percent(avgLossAmount), tone: 'text-loss' },
    ];
  });
  /**
   * The total stays a plain number while the other values are finished strings, so whatever shows
   * these tiles must take both.
   */
  protected readonly streaks = computed(() => {
    const { consecutiveWinStreak, consecutiveLossStreak, averageDuration, totalClosedTrades } =
      this.insights();
    return [
      { label: 'Best Win Streak', value: `${consecutiveWinStreak} trades`, tone: 'text-profit' },
      { label: 'Worst Loss Streak', value: `${consecutiveLossStreak} trades`, tone: 'text-loss' },
      { label: 'Average Duration', value: duration(averageDuration) },
      { label: 'Total Closed Trades', value: totalClosedTrades },
    ];
  });
  protected readonly exits = computed(() => exitShares(this.insights()));
  /**
   * The ink belongs to the ranking and not to a pair: it stays the same whatever the figures of
   * the pairs in it are.
   */
  protected readonly rankings = computed(() => {
    const { pairPerformance } = this.insights();
    return [
      { title: 'Top Performing Pairs', pairs: bestPairs(pairPerformance), ink: 'text-profit' },
      { title: 'Top Underperforming Pairs', pairs: worstPairs(pairPerformance), ink: 'text-loss' },
    ];
  });
  protected readonly percent = percent;
}
