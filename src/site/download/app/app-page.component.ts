/*
 * Hands the constant content to the template and describes the page once, on construction. The
 * address that opened the page decides only the variant flag and the promise in the title; the
 * described path is /app in both cases. The sole state that changes later is which question stands
 * open.
 */
import { Component, inject, signal } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { linksTo } from '../../page/site-links.component';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import { COINS, EXCHANGES, FEATURES, QUESTIONS, STRATEGY_EXAMPLES } from './app-content';

/** The product as an app for making and running trading bots, under two addresses. */
@Component({
  selector: 'app-page',
  imports: [RouterLink, SITE_PARTS],
  templateUrl: './app-page.component.html',
})
export class AppPageComponent {
  private readonly router = inject(Router);

  protected isAppVariant = true;
  /**
   * Position of the open question, or null when all are closed; zero is a valid position, so test
   * against null and not for truthiness.
   */
  protected readonly expandedFaq = signal<number | null>(null);
  protected readonly features = FEATURES;
  protected readonly strategyExamples = STRATEGY_EXAMPLES;
  protected readonly exchanges = EXCHANGES;
  protected readonly coins = COINS;
  protected readonly faqItems = QUESTIONS;
  protected readonly readMore = linksTo(
    'Features',
    'Indicators',
    'Exchanges',
    'All Coins',
    'Zentaro',
    'Blog',
  );

  constructor() {
    // Compares only the beginning, so a query or fragment doesn't matter:
    // /crypto-trading-bot-app?a=1 yields false and the title "Automate Your Crypto".
    this.isAppVariant = !this.router.url.startsWith('/crypto-trading-bot-app');
    const promise = this.isAppVariant ? 'Build & Deploy Bots' : 'Automate Your Crypto';
    describePage({
      path: '/app',
      trail: ['App'],
      home: '/',
      questions: this.faqItems,
      title: `Crypto Trading Bot App — ${promise} | Zentaro`,
      description:
        'The Zentaro app lets you design automated trading bots with 160+ indicators, backtest on HPC, and deploy 24/7 — no coding required.',
      keywords:
        'crypto trading bot app, cryptocurrency bot app, bitcoin bot app, automated trading app, best crypto bot',
    });
  }

  /**
   * With 0 open, a call with 2 closes 0 and opens 2; a second call with 2 leaves null.
   */
  toggleFaq(position: number): void {
    this.expandedFaq.update((open) => (open === position ? null : position));
  }
}
