/*
 * Shows one coin, looked up by the slug from the address, on the shared coin page. The record is
 * the source of both outputs: the texts on the page and the head for search engines. Until there
 * is a record, both are undefined, and the coin page draws nothing.
 */
import { Component, computed, inject, input } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { injectSiteRecord } from '../../data/site-data.service';
import { linksTo } from '../../page/site-links.component';
import { describePage } from '../../seo/describe-page';
import { headOfCoin } from './coin-head';
import { CoinPageComponent, type CoinPageTexts } from './coin-page.component';
import { COINS, findCoin, type CoinSeo } from './coin-seo';

/** The bot for one coin, at three addresses that differ in their titles only. */
@Component({
  selector: 'coin-detail',
  imports: [CoinPageComponent],
  template: '<coin-page [coin]="coin()" [texts]="texts()" />',
})
export class CoinDetailComponent {
  /** From the address: the coin by any of its names. */
  readonly slug = input.required<string>();
  /**
   * Set by the route; 'trading-bot' stands in where a route gives none.
   */
  private readonly variant: string = inject(ActivatedRoute).snapshot.data['variant'] ?? 'trading-bot';

  /**
   * The slug is handed over as a signal, not read here: a required input has no value yet while
   * fields are set, and reading it would throw.
   */
  protected readonly coin = injectSiteRecord<CoinSeo>(COINS, this.slug, {
    find: findCoin,
    missing: '/coins',
  });
  protected readonly texts = computed(() => {
    const coin = this.coin();
    return coin && textsOf(coin);
  });

  constructor() {
    describePage(() => {
      const coin = this.coin();
      // Only 'best-trading-bot' changes the title; 'trading-robot' and 'trading-bot' both give
      // 'Trading Bot'.
      const bot = this.variant === 'best-trading-bot' ? 'Best Trading Bot' : 'Trading Bot';
      return coin && headOfCoin(coin, `${coin.name} ${bot} — Automated ${coin.symbol} Trading | Zentaro`);
    });
  }
}

function textsOf({ name, symbol }: CoinSeo): CoinPageTexts {
  return {
    heading: `${name} Trading Bot`,
    exchanges: `Trade ${symbol} on These Exchanges`,
    questions: `${name} Trading Bot FAQ`,
    closing: {
      heading: `Start Trading ${name} Today`,
      text: `Create AI-powered ${symbol} strategies, backtest with HPC, and deploy 24/7. No credit card required.`,
    },
    links: linksTo('Indicators', 'Exchanges', 'Zentaro', 'Features', 'Blog'),
  };
}
