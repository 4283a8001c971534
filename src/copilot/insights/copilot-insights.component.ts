/*
 * Shows four market figures as tiles and, below them, the news in four tabs. Both come from
 * signals of `CryptoService`: `metrics` turns the global insights into tiles, while the template
 * counts the news of each kind for the tab's badge and leaves the list itself to
 * `NewsListComponent`. Placeholder tiles stand in until there are insights.
 */
import { Component, computed, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TABS } from '../../kit/tabs/tabs';
import { CryptoService, NewsListComponent } from '../../dashboard';
import type { NewsType } from '../../records/news';
import { formatNumber, type Metric } from '../metrics';
import { MetricTilesComponent } from '../parts/metric-tiles.component';

/**
 * `kind` does three jobs: it is the key into `news()`, the input of the list and the tracking key
 * of the loop, so it must be unique. The icons lack their set's prefix because the template adds
 * it.
 */
const LISTS: readonly { kind: NewsType; name: string; icon: string; badge: string }[] = [
  { kind: 'trending', name: 'Trending', icon: 'fire', badge: 'bg-loss-soft text-loss' },
  { kind: 'latest', name: 'Latest', icon: 'clock', badge: 'bg-info-soft text-info' },
  { kind: 'bullish', name: 'Bullish', icon: 'arrow-trending-up', badge: 'bg-profit-soft text-profit' },
  { kind: 'bearish', name: 'Bearish', icon: 'arrow-trending-down', badge: 'bg-loss-soft text-loss' },
];

/**
 * Unlike those in `LISTS`, these icon names are complete, as the tiles use them unchanged.
 */
const TRENDS: Readonly<Record<string, { icon: string; ink: string }>> = {
  up: { icon: 'heroicons_outline:arrow-trending-up', ink: 'text-profit' },
  down: { icon: 'heroicons_outline:arrow-trending-down', ink: 'text-loss' },
};
/**
 * Stands in for a trend that is neither `up` nor `down`, so that the tile still gets an icon.
 */
const NO_TREND = { icon: 'heroicons_outline:arrow-long-right', ink: 'text-secondary' };

/** The market as the copilot sees it, and what the papers say. */
@Component({
  selector: 'copilot-insights',
  imports: [MatIcon, TABS, MetricTilesComponent, NewsListComponent],
  template: `
    <section>
      <h2 class="heading">Market Overview</h2>
      <dl metricTiles class="grid-cols-2 @3xl:grid-cols-4" [metrics]="metrics()"></dl>
    </section>
    <section class="card overflow-hidden">
      <mat-tab-group>
        @for (list of lists; track list.kind) {
          <mat-tab>
            <ng-template mat-tab-label>
              <mat-icon class="me-1.5 size-4" [svgIcon]="'heroicons_outline:' + list.icon" />{{ list.name }}
              @if (news()[list.kind].length; as count) {
                <span class="ms-1.5 badge h-4" [class]="list.badge">{{ count }}</span>
              }
            </ng-template>
            <ng-template matTabContent><news-list [kind]="list.kind" [marksAll]="true" /></ng-template>
          </mat-tab>
        }
      </mat-tab-group>
    </section>
  `,
  host: { class: 'flex flex-col gap-8' },
})
export class CopilotInsightsComponent {
  private readonly market = inject(CryptoService);

  protected readonly lists = LISTS;
  protected readonly news = this.market.news;
  /**
   * Both branches use the same four labels in the same order. Tiles are tracked by label, so they
   * are kept and only filled in when the insights arrive.
   */
  protected readonly metrics = computed((): Metric[] => {
    const insights = this.market.globalInsights();
    const hint = 'Market sentiment indicator (0 = Extreme Fear, 100 = Extreme Greed)';
    // Only the first placeholder is `awaited`, so one spinner speaks for all four tiles.
    if (!insights)
      return [
        { label: 'Fear & Greed', value: '--', hint, awaited: true },
        { label: 'Volume (24h)', value: '--' },
        { label: 'Market Cap', value: '--' },
        { label: 'BTC Dominance', value: '--' },
      ];
    // The change has an empty text, so only the arrow shows. Volume and market cap are rounded to
    // whole dollars and marked `long` for smaller type; dominance asks for exactly one decimal.
    return [
      {
        label: 'Fear & Greed',
        value: `${insights.fearGreedIndex}`,
        hint,
        word: { text: insights.fearGreedValue, ink: 'text-secondary' },
        change: { text: '', ...(TRENDS[insights.fearGreedTrending] ?? NO_TREND) },
      },
      { label: 'Volume (24h)', value: `$${formatNumber(insights.volume, 0)}`, long: true },
      { label: 'Market Cap', value: `$${formatNumber(insights.marketCap, 0)}`, long: true },
      { label: 'BTC Dominance', value: `${formatNumber(insights.btcDominance, 1, 1)}%` },
    ];
  });
}
