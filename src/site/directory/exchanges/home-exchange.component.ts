/*
 * Renders the list of exchanges as cards that link to their pages, with a logo and badges for the
 * addresses that an exchange has. The cards come from the marketplaces query, which is taken only
 * in a browser, so the template reads it with optional chains throughout. A placeholder stands
 * there until data or an error arrives; the server's output therefore holds the heading and the
 * placeholder but no exchanges. After an error without data, neither placeholder nor cards remain.
 * The description does not depend on the query.
 */
import { isPlatformBrowser } from '@angular/common';
import { Component, inject, PLATFORM_ID } from '@angular/core';
import { RouterLink } from '@angular/router';
import { ExchangesService } from '../../../core/exchanges/exchanges.service';
import { CLAIMS, KEY_EXCEPTION } from '../../claims';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import { faq } from '../../seo/faq';

/** All exchanges that bots can trade on. */
@Component({
  selector: 'home-exchange',
  imports: [RouterLink, SITE_PARTS],
  template: `
    <site-page>
      <site-section
        hero
        heading="Available Exchanges"
        lead="We support the following exchanges. We are constantly adding new exchanges to our platform."
      />
      @if (!marketplaces?.data() && !marketplaces?.isError()) {
        <site-to-come />
      }
      <ul class="grid gap-4 pb-16 sm:grid-cols-2 sm:pb-24 lg:grid-cols-3">
        @for (market of marketplaces?.data()?.data; track market.alias) {
          <li>
            <a
              class="flex h-full items-center gap-4 card p-5 transition-colors hover:border-accent"
              [routerLink]="'/marketplaces/' + market.alias"
            >
              @if (market.urls?.logo; as logo) {
                <img
                  class="size-12 rounded-md"
                  loading="lazy"
                  width="48"
                  height="48"
                  [src]="logo"
                  [alt]="market.name + ' exchange logo'"
                />
              }
              <span class="min-w-0">
                <span class="flex items-baseline gap-2">
                  <span class="text-base font-semibold">{{ market.name }}</span>
                  <span class="text-xs text-secondary">{{ market.version }}</span>
                </span>
                <span class="mt-2 flex flex-wrap gap-1.5 text-secondary">
                  @if (market.urls?.www) {
                    <span class="badge">Home</span>
                  }
                  @if (market.urls?.doc) {
                    <span class="badge">Documentation</span>
                  }
                  @if (market.urls?.fees) {
                    <span class="badge">Fees</span>
                  }
                </span>
              </span>
            </a>
          </li>
        }
      </ul>
    </site-page>
  `,
})
export class HomeExchangeComponent {
  /** Only a browser asks the back end. */
  protected readonly marketplaces = isPlatformBrowser(inject(PLATFORM_ID))
    ? inject(ExchangesService).marketplacesQuery
    : undefined;

  /**
   * The pages of single exchanges pass a callback, as their texts depend on a record. Here a plain
   * object is enough: the texts are fixed, the same on the server and in a browser, and stay as
   * they are if the query fails.
   */
  constructor() {
    // The trail is one bare string, because this page is itself the step that the pages of
    // exchanges link back to. In the questions, each key is a question and its value the answer.
    // The first answer takes its number of exchanges from CLAIMS, while the description has its
    // own written out, so a change of that number concerns both. The advice on private keys
    // matches what keyFor says for a single exchange, and the two should be changed together.
    describePage({
      path: '/marketplaces',
      title: 'Supported Crypto Exchanges — Marketplaces | Zentaro',
      description:
        'Browse all cryptocurrency exchanges supported by Zentaro. Connect Binance, Bybit, Kraken, and 90+ other exchanges to automate your crypto trading strategies.',
      keywords:
        'supported crypto exchanges, crypto exchange list, binance trading bot, bybit trading bot, kraken trading bot, automated crypto trading exchanges, Zentaro',
      trail: ['Marketplaces'],
      questions: faq({
        'Which cryptocurrency exchanges does Zentaro support?': `More than ${CLAIMS.exchanges} exchanges, among them Binance, Bybit, Kraken, OKX, Bitfinex and Huobi. You can connect several at once, each with its own strategies.`,
        'How do I connect a crypto exchange to Zentaro?':
          'Create an API key with read and trade rights on the exchange, never with withdrawal rights, and paste it into the exchange connection wizard. Keys are stored encrypted. Where an exchange asks for a wallet’s private key instead, never use that of the wallet that holds your savings.',
        'Can I run bots on multiple exchanges at the same time?':
          'Yes. You manage all of them from one dashboard.',
        'Is it safe to connect my exchange API key to Zentaro?': `Yes. Zentaro never holds your funds, keys are stored encrypted, and API keys need no right to withdraw. ${KEY_EXCEPTION}`,
      }),
    });
  }
}
