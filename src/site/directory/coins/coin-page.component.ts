import { DecimalPipe } from '@angular/common';
import { Component, computed, input, linkedSignal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { CoinIconComponent } from '../../../core/appearance/coin-icon.component';
import { SITE_PARTS } from '../../page/site-parts';
import { StrategyCardsComponent } from '../strategy-cards.component';
import type { CoinSeo } from './coin-seo';

/** What the pages of a coin word differently. */
export interface CoinPageTexts {
  heading: string;
  /** Leaves out the strategies' rules, the pairs and the way back to the list, and leads to other short pages. */
  short?: boolean;
  exchanges: string;
  questions: string;
  closing: { heading: string; text: string };
  links: { title: string; link: string }[];
}

/** A bot for one coin: strategies, exchanges, pairs and questions. */
@Component({
  selector: 'coin-page',
  imports: [CoinIconComponent, DecimalPipe, MatButton, SITE_PARTS, StrategyCardsComponent],
  templateUrl: './coin-page.component.html',
})
export class CoinPageComponent {
  readonly coin = input.required<CoinSeo | undefined>();
  readonly texts = input.required<CoinPageTexts | undefined>();

  /** Each coin is drawn anew: links to terms cut up the texts of the one before. */
  protected readonly pages = computed(() => {
    const coin = this.coin();
    const texts = this.texts();
    return coin && texts ? [{ coin, texts }] : [];
  });
  protected readonly expandedFaq = linkedSignal<unknown, number | null>({
    source: this.coin,
    computation: () => null,
  });
  protected readonly figures = computed(() => [
    { value: String(this.coin()?.exchanges?.length || '10+'), label: 'Supported Exchanges' },
    { value: String(this.coin()?.topPairs?.length || '5+'), label: 'Trading Pairs' },
    { value: '160+', label: 'Technical Indicators' },
  ]);
  protected readonly exchangeLinks = computed(() =>
    (this.coin()?.exchanges ?? []).map(({ slug, name }) => ({ title: name, link: `/marketplaces/${slug}` })),
  );
  protected readonly indicatorLinks = computed(() =>
    (this.coin()?.internalLinks?.indicators ?? [])
      .slice(0, 4)
      .map((slug) => ({ title: slug.toUpperCase(), link: `/indicators/${slug}` })),
  );
}
