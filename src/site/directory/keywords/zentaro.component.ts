/*
 * Shows a page whose content comes entirely from a record chosen by the current address. The
 * address is read once, when the component is created; the record then feeds the template, the
 * short title, the exchange links and the page description.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Router } from '@angular/router';
import { CoinIconComponent } from '../../../core/appearance/coin-icon.component';
import { injectSiteRecord, ownRecord } from '../../data/site-data.service';
import { linksTo } from '../../page/site-links.component';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import type { FaqItem } from '../../seo/seo.service';
import type { StrategyExample } from '../coins/coin-seo';
import { StrategyCardsComponent } from '../strategy-cards.component';

/**
 * One record for each address, found by the address without its leading slash.
 */
export interface KeywordPage {
  slug: string;
  canonicalPath: string;
  title: string;
  metaDescription: string;
  metaKeywords: string;
  intro: string;
  /**
   * The links are bare paths, which also serve as their own titles.
   */
  sections: { title: string; content: string; links: string[] }[];
  strategyExamples: StrategyExample[];
  topCoins: { slug: string; name: string; symbol: string }[];
  topExchanges: { slug: string; name: string }[];
  faqItems: FaqItem[];
}

/** What the product's name stands for, at three addresses. */
@Component({
  selector: 'zentaro',
  imports: [CoinIconComponent, MatButton, SITE_PARTS, StrategyCardsComponent],
  templateUrl: './zentaro.component.html',
})
export class ZentaroComponent {
  /**
   * Drops query and fragment, then the leading slash: "/zentaro?a=1#top" becomes "zentaro". It
   * doesn't follow later navigation.
   */
  private readonly key = inject(Router).url.split(/[?#]/)[0].slice(1);

  /**
   * An address without a record of its own falls back to the one for "zentaro".
   */
  protected readonly page = injectSiteRecord<KeywordPage>('zentaro-seo', () => this.key, {
    find: (records, key) => ownRecord(records, key) ?? ownRecord(records, 'zentaro'),
  });
  /**
   * The part before the first spaced dash; a title without one stays whole.
   */
  protected readonly shortTitle = computed(() => this.page()?.title.split(' — ')[0] ?? '');
  protected readonly exchanges = computed(() =>
    (this.page()?.topExchanges ?? []).map(({ slug, name }) => ({
      title: name,
      link: `/marketplaces/${slug}`,
    })),
  );
  protected readonly expandedFaq = signal<number | null>(null);
  protected readonly links = linksTo('Coin Bots', 'Indicators', 'Exchanges', 'Features', 'Blog', 'Glossary');

  /**
   * The path comes from the record, not from the current address, so several addresses can name
   * the same canonical one.
   */
  constructor() {
    describePage(() => {
      const page = this.page();
      return (
        page && {
          path: page.canonicalPath,
          title: page.title,
          description: page.metaDescription,
          keywords: page.metaKeywords,
          type: 'article',
          home: '/' as const,
          trail: [this.shortTitle()],
          questions: page.faqItems,
        }
      );
    });
  }

  /**
   * Gives bare links the form of title and link, with the path itself as the visible text.
   */
  protected chips(links: string[]): { title: string; link: string }[] {
    return links.map((link) => ({ title: link, link }));
  }
}
