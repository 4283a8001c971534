/*
 * Shows a fixed row of market indicators, each with a link that explains it. The store's insights
 * go through `indicatorsOf`, which pairs each label with its figure, and the template draws the
 * result. The row has the same entries before and after the insights arrive, so only the figures
 * are filled in.
 */
import { Component, computed, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { SITE_ORIGIN } from '../../core/site-origin';
import { CryptoService } from '../crypto.service';
import type { GlobalInsights } from '../dashboard.record';
import { marketFigures, TRENDS } from '../lists/market-figures';

/** How the market stands, in one line. */
@Component({
  selector: 'indicator-bar',
  imports: [MatIcon, MatProgressSpinner],
  template: `
    @for (indicator of indicators(); track indicator.label) {
      <li class="flex shrink-0 items-center gap-1 @max-[55.5rem]:gap-0.5">
        <a
          class="flex text-quiet hover:text-strong"
          target="_blank"
          rel="noopener"
          [href]="origin + indicator.path"
          [title]="indicator.title"
          [attr.aria-label]="indicator.title"
          ><mat-icon class="size-4 @max-[62rem]:size-3" svgIcon="heroicons_outline:information-circle"
        /></a>
        <span class="text-secondary">{{ indicator.label }}</span>
        @if (isLoading()) {
          <mat-spinner diameter="12" aria-label="Loading" />
        }
        @if (indicator.figure; as figure) {
          <span class="font-semibold">{{ figure.value }}</span>
          <span [class]="figure.ink">{{ figure.note }}</span>
          @if (indicator.trend; as trend) {
            <mat-icon class="size-4 @max-[62rem]:size-3" [class]="trend.ink" [svgIcon]="trend.icon" />
          }
        } @else {
          <span class="font-semibold text-secondary">--</span>
        }
      </li>
    }
  `,
  host: {
    class:
      'scroll-shade flex h-10 items-center justify-between gap-3 overflow-x-auto px-4 text-xs whitespace-nowrap ' +
      '@max-[62rem]:gap-2 @max-[62rem]:px-2 @max-[62rem]:tracking-tight @max-[55.5rem]:gap-1.5 @max-[55.5rem]:text-[0.6875rem]',
    role: 'list',
    'aria-label': 'Market indicators',
  },
})
export class IndicatorBarComponent {
  /**
   * Joined directly with paths that begin with a slash, so it must not end with one.
   */
  protected readonly origin = inject(SITE_ORIGIN);
  private readonly market = inject(CryptoService).globalInsights;

  /**
   * Nothing but a null market counts as loading. Until it is there, an entry shows the spinner and
   * the dashes together.
   */
  protected readonly isLoading = computed(() => !this.market());
  protected readonly indicators = computed(() => indicatorsOf(this.market()));
}

/** Each with the page of the public site that explains it. */
function indicatorsOf(market: GlobalInsights | null) {
  // Null passes through, so each figure below is then null or undefined and the template writes
  // '--'. An entry can also lack its figure on its own, without affecting the others.
  const figures = market && marketFigures(market);
  // The template tracks entries by `label`, so labels must be unique. For the mood, `ink` comes
  // after the spread and overrides a colour from `marketFigures`. That entry alone has a trend,
  // and its arrow appears only beside a figure.
  return [
    {
      label: 'Stress Index:',
      path: '/insights/crypto-stress-index',
      title: 'Learn about the Crypto Stress Index',
      figure: figures?.stress,
    },
    {
      label: 'Fear & Greed:',
      path: '/insights/fear-and-greed-index',
      title: 'Learn about the Fear & Greed Index',
      figure: figures && { ...figures.mood, ink: 'text-warning' },
      trend: market && TRENDS[market.fearGreedTrending],
    },
    {
      label: 'Volume (24h):',
      path: '/insights/volume-24h',
      title: 'Learn about 24h Trading Volume',
      figure: figures?.volume,
    },
    {
      label: 'Market Cap:',
      path: '/insights/market-cap',
      title: 'Learn about Crypto Market Cap',
      figure: figures?.marketCap,
    },
    {
      label: 'BTC Dom:',
      path: '/insights/btc-dominance',
      title: 'Learn about BTC Dominance',
      figure: figures?.dominance,
    },
  ];
}
