import { Component, computed, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { SITE_ORIGIN } from '../../core/site-origin';
import { toneOf } from '../../core/figures';
import { CryptoService } from '../crypto.service';
import type { GlobalInsights } from '../dashboard.record';
import { formatLargeNumber, formatPercentage, stressInk } from '../panels/market-insights';
import { titleCase } from '../panels/tile';

interface Indicator {
  label: string;
  /** Where the public site explains it. */
  path: string;
  title: string;
  value?: string;
  note?: { text: string; ink: string };
}

/** How the market stands, in one line. */
@Component({
  selector: 'indicator-bar',
  imports: [MatIcon, MatProgressSpinner],
  template: `
    @for (indicator of indicators(); track indicator.label) {
      <li class="flex shrink-0 items-center gap-1">
        <a
          class="flex text-quiet hover:text-strong"
          target="_blank"
          rel="noopener"
          [href]="origin + indicator.path"
          [title]="indicator.title"
          [attr.aria-label]="indicator.title"
          ><mat-icon class="size-4" svgIcon="heroicons_outline:information-circle"
        /></a>
        <span class="text-secondary">{{ indicator.label }}</span>
        @if (isLoading()) {
          <mat-spinner diameter="10" aria-label="Loading" />
        }
        <span class="font-semibold" [class.text-secondary]="!indicator.value">{{
          indicator.value ?? '--'
        }}</span>
        @if (indicator.note; as note) {
          <span [class]="note.ink">{{ note.text }}</span>
        }
      </li>
    }
  `,
  host: {
    class: 'flex h-10 items-center justify-between gap-3 overflow-x-auto px-4 text-xs whitespace-nowrap',
    role: 'list',
    'aria-label': 'Market indicators',
  },
})
export class IndicatorBarComponent {
  protected readonly origin = inject(SITE_ORIGIN);
  private readonly market = inject(CryptoService).globalInsights;

  protected readonly isLoading = computed(() => !this.market());
  protected readonly indicators = computed(() => indicatorsOf(this.market()));
}

const TRENDS = { up: ['↗', 'text-profit'], down: ['↘', 'text-loss'], neutral: ['→', 'text-secondary'] };

function indicatorsOf(market: GlobalInsights | null): Indicator[] {
  const change = (value: number) => ({ text: formatPercentage(value), ink: toneOf(value) });
  const mood = market && TRENDS[market.fearGreedTrending];
  return [
    {
      label: 'Stress Index:',
      path: '/insights/crypto-stress-index',
      title: 'Learn about the Crypto Stress Index',
      ...(market?.stressIndex !== undefined && {
        value: String(market.stressIndex),
        note: { text: titleCase(market.stressBand), ink: stressInk(market.stressBand) },
      }),
    },
    {
      label: 'Fear & Greed:',
      path: '/insights/fear-and-greed-index',
      title: 'Learn about the Fear & Greed Index',
      ...(market && {
        value: String(market.fearGreedIndex),
        note: { text: `${market.fearGreedValue} ${mood![0]}`, ink: mood![1] },
      }),
    },
    {
      label: 'Volume (24h):',
      path: '/insights/volume-24h',
      title: 'Learn about 24h Trading Volume',
      ...(market && { value: formatLargeNumber(market.volume), note: change(market.volumeChange) }),
    },
    {
      label: 'Market Cap:',
      path: '/insights/market-cap',
      title: 'Learn about Crypto Market Cap',
      ...(market && { value: formatLargeNumber(market.marketCap), note: change(market.marketCapChange) }),
    },
    {
      label: 'BTC Dom:',
      path: '/insights/btc-dominance',
      title: 'Learn about BTC Dominance',
      ...(market && {
        value: `${market.btcDominance.toFixed(1)}%`,
        note: change(market.btcDominanceChange),
      }),
    },
  ];
}
