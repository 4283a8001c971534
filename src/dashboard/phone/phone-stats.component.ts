/*
 * Prepares the rows that the template shows, as labels with values and inks. The market rows come
 * from the store; performance, exit reasons and pairs come from the insights of the page. All of
 * them are computed signals, so they follow their source without being told and are worked out
 * again only when it changes.
 */
import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';
import { Component, computed, inject } from '@angular/core';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { duration, percent } from '../../core/figures';
import { exitShares } from '../lists/analytics';
import { LoadingRowsComponent } from '../lists/loading-rows.component';
import { marketFigures } from '../lists/market-figures';
import { decimals } from '../panels/tile';
import { PhoneSectionComponent } from './phone-section.component';

/** The market, and what the closed trades of all traders teach. */
@Component({
  selector: 'phone-stats',
  imports: [CoinIconComponent, LoadingRowsComponent, PhoneSectionComponent],
  templateUrl: './phone-stats.component.html',
  host: { class: 'block' },
})
export class PhoneStatsComponent {
  protected readonly page = inject(DashboardPage);
  protected readonly store = inject(CryptoService);

  protected readonly isLoading = this.store.isLoadingSignal('insights');
  protected readonly market = computed(() => {
    const market = this.store.globalInsights();
    // Until the store has market data there are no rows at all, rather than rows without values.
    if (!market) return [];
    const { mood, stress, marketCap, dominance } = marketFigures(market);
    // `ink` stands after the spread of `mood`, so it wins over an ink that the figures may bring
    // along. The stress row is left out when there is no such figure, and the list is then one
    // shorter.
    return [
      { label: 'FEAR & GREED', ...mood, ink: 'text-warning' },
      ...(stress ? [{ label: 'STRESS INDEX', ...stress }] : []),
      { label: 'MARKET CAP', ...marketCap },
      { label: 'BTC DOM', ...dominance },
    ];
  });

  protected readonly performance = computed(() => {
    const figures = this.page.insights();
    // A win rate of exactly 50 already has the ink of a profit; 49.9 has that of a loss, and so
    // has a missing one, which counts as 0 here. Missing streaks and a missing duration become 0
    // too.
    return [
      {
        label: 'WIN RATE',
        value: `${decimals(figures.winRate, 1)}%`,
        ink: (figures.winRate ?? 0) >= 50 ? 'text-profit' : 'text-loss',
      },
      { label: 'RISK/REWARD', value: decimals(figures.riskRewardRatio, 2), ink: '' },
      { label: 'AVG WIN', value: `${decimals(figures.avgWinAmount, 2)}%`, ink: 'text-profit' },
      { label: 'AVG LOSS', value: `${decimals(figures.avgLossAmount, 2)}%`, ink: 'text-loss' },
      { label: 'WIN STREAK', value: figures.consecutiveWinStreak ?? 0, ink: 'text-profit' },
      { label: 'LOSS STREAK', value: figures.consecutiveLossStreak ?? 0, ink: 'text-loss' },
      { label: 'AVG DURATION', value: duration(figures.averageDuration ?? 0), ink: '' },
      { label: 'CLOSED', value: figures.totalClosedTrades, ink: '' },
    ];
  });

  protected readonly exits = computed(() => exitShares(this.page.insights()));
  protected readonly percent = percent;
  /**
   * The first ten in the order in which the insights list them; nothing is sorted here.
   */
  protected readonly pairs = computed(() => (this.page.insights().pairPerformance ?? []).slice(0, 10));
}
