/*
 * Shows one coin on the short form of the shared coin page, under a heading of the kind 'Trading
 * Bot for Bitcoin'. The coin from the address is looked up first; texts and head both follow from
 * the record found and are undefined without it. The same heading opens the page and its title, so
 * the two can't drift apart.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { injectSiteRecord } from '../../data/site-data.service';
import { describePage } from '../../seo/describe-page';
import { headOfCoin } from './coin-head';
import { CoinPageComponent, type CoinPageTexts } from './coin-page.component';
import { COINS, findCoin, type CoinSeo } from './coin-seo';

/** The bot for one coin, for people who search the other way round. */
@Component({
  selector: 'trading-bot-for',
  imports: [CoinPageComponent],
  template: '<coin-page [coin]="record()" [texts]="texts()" />',
})
export class TradingBotForComponent {
  /**
   * Fixed when the component is made, from the start of the address; any other address gets the
   * plain heading.
   */
  private readonly isBestVariant = inject(Router).url.startsWith('/best-trading-bot-for');

  /** From the address: the coin by any of its names. */
  readonly coin = input.required<string>();

  /**
   * `coin` is the word from the address, `record` what it leads to: 'btc' may find the record with
   * the slug 'bitcoin'.
   */
  protected readonly record = injectSiteRecord<CoinSeo>(COINS, this.coin, {
    find: findCoin,
    missing: '/coins',
  });
  protected readonly texts = computed(() => {
    const coin = this.record();
    return coin && textsOf(coin, this.heading(coin));
  });

  constructor() {
    describePage(() => {
      const coin = this.record();
      return coin && headOfCoin(coin, `${this.heading(coin)} — Automate ${coin.symbol} Trades | Zentaro`);
    });
  }

  /**
   * For Bitcoin this gives 'Best Trading Bot for Bitcoin' or 'Trading Bot for Bitcoin'.
   */
  private heading({ name }: CoinSeo): string {
    return `${this.isBestVariant ? 'Best ' : ''}Trading Bot for ${name}`;
  }
}

/**
 * The links make up for what the short page leaves out: they lead to the list and to the coin's
 * main page, built from the record's slug and not from the word in the address.
 */
function textsOf({ slug, name, symbol }: CoinSeo, heading: string): CoinPageTexts {
  return {
    heading,
    short: true,
    exchanges: `Trade ${symbol} on These Exchanges`,
    questions: `${name} Trading Bot FAQ`,
    closing: {
      heading: `Start Trading ${name} Today`,
      text: `Deploy AI-powered ${symbol} strategies with HPC backtesting. No credit card required.`,
    },
    links: [
      { title: 'All Coins', link: '/coins' },
      { title: `${name} Bot`, link: `/coins/${slug}/trading-bot` },
      { title: 'Zentaro', link: '/zentaro' },
      { title: 'Indicators', link: '/indicators' },
      { title: 'Exchanges', link: '/marketplaces' },
    ],
  };
}
