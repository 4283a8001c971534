/*
 * Shows the coin page for the fixed record 'bitcoin' and words it by the address it was opened at.
 * The start of the router's URL picks "Robot" or "Trading Bot", and that choice runs through the
 * texts, the page title and the description. The record goes to the coin page and also into the
 * head, which has the same path at both addresses.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { injectSiteRecord } from '../../data/site-data.service';
import { linksTo } from '../../page/site-links.component';
import { describePage } from '../../seo/describe-page';
import { headOfCoin } from './coin-head';
import { CoinPageComponent, type CoinPageTexts } from './coin-page.component';
import { COINS, type CoinSeo } from './coin-seo';

/** The bot for Bitcoin at two addresses of its own, which call it by different names. */
@Component({
  selector: 'bitcoin-bot',
  imports: [CoinPageComponent],
  template: '<coin-page [coin]="coin()" [texts]="texts" />',
})
export class BitcoinBotComponent {
  /**
   * Read once, when the component is made. Matching the start only lets a query or fragment
   * follow.
   */
  private readonly isRobotVariant = inject(Router).url.startsWith('/bitcoin-robot');
  /**
   * Fields are set from top to bottom, so this must stand above `texts`, which reads it at once.
   */
  private readonly bot = this.isRobotVariant ? 'Robot' : 'Trading Bot';

  protected readonly coin = injectSiteRecord<CoinSeo>(COINS, () => 'bitcoin', { missing: '/coins' });
  protected readonly texts: CoinPageTexts = {
    heading: this.isRobotVariant ? 'Bitcoin Robot — Automated BTC Trading' : 'Bitcoin Trading Bot',
    exchanges: 'Trade Bitcoin on These Exchanges',
    questions: `Bitcoin ${this.bot} FAQ`,
    closing: {
      heading: `Start Your Bitcoin ${this.bot} Today`,
      text: 'Build AI-powered BTC strategies, backtest with HPC, and run 24/7. No credit card required.',
    },
    links: linksTo('Indicators', 'Exchanges', 'Zentaro', 'All Coins', 'Features'),
  };

  constructor() {
    describePage(() => {
      const coin = this.coin();
      if (!coin) return undefined;
      const name = `Bitcoin ${this.bot}`;
      const head = headOfCoin(coin, `${name} — Automated BTC Trading | Zentaro`, name);
      // An empty list of exchanges has length 0 and so reads '10+', as a lacking one does.
      const description = `Discover the best Bitcoin robot for automated BTC trading. ${coin.exchanges?.length || '10+'}  exchanges, 160+ indicators, and AI-powered strategies on Zentaro.`;
      return this.isRobotVariant ? { ...head, description } : head;
    });
  }
}
