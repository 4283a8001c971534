/*
 * Lists the coins as tiles that link to their bots, with a search box above them. The records are
 * cut down to tiles once read, and the typed query filters those in memory, with no further
 * request. While there is neither data nor a failure, placeholders stand in for the lead and the
 * tiles. The page's head is fixed text and doesn't wait for the data.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { CoinIconComponent } from '../../../core/appearance/coin-icon.component';
import { injectSiteData, SiteData } from '../../data/site-data.service';
import { linksTo } from '../../page/site-links.component';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import { COINS, type CoinSeo } from './coin-seo';

/**
 * What a tile shows of a coin. Here `exchanges` is a count, not the list that the record holds
 * under that name.
 */
type Tile = Pick<CoinSeo, 'slug' | 'symbol' | 'name'> & { exchanges: number };

/** All coins that there is a bot for. */
@Component({
  selector: 'coin-list',
  imports: [CoinIconComponent, MatButton, RouterLink, SITE_PARTS],
  template: `
    <site-page>
      <header class="mx-auto max-w-4xl pt-12 pb-10 text-center sm:pt-20">
        <h1 class="text-4xl font-semibold tracking-tight text-balance sm:text-6xl">
          Crypto Trading Bots for 200+ Coins
        </h1>
        @if (data() || failed()) {
          <p class="mx-auto mt-5 max-w-2xl text-base text-secondary sm:text-xl" glossaryLinks>
            Automate your cryptocurrency trading with AI-powered bots. Choose from {{ coins().length }}+ coins
            and deploy strategies using 160+ technical indicators on any supported exchange.
          </p>
        } @else {
          <span class="mx-auto mt-5 block h-16 max-w-2xl skeleton"></span>
        }
      </header>
      <site-search placeholder="Search coins (e.g. Bitcoin, ETH, Solana...)" [(query)]="query" />
      @if (!data() && !failed()) {
        <site-to-come class="mt-6" />
      }
      <ul class="mt-6 grid grid-cols-2 gap-4 sm:grid-cols-3 lg:grid-cols-6">
        @for (coin of filteredCoins(); track coin.slug) {
          <li>
            <a
              class="flex h-full flex-col items-center card p-5 text-center transition-colors hover:border-accent"
              [routerLink]="'/coins/' + coin.slug + '/trading-bot'"
            >
              <coin-icon class="size-10" [currency]="coin.symbol" [label]="coin.name" />
              <span class="mt-3 text-base font-semibold">{{ coin.name }}</span>
              <span class="text-secondary">{{ coin.symbol }}</span>
              @if (coin.exchanges) {
                <span class="mt-2 text-xs text-secondary">
                  {{ coin.exchanges }} exchange{{ coin.exchanges > 1 ? 's' : '' }}
                </span>
              }
            </a>
          </li>
        }
      </ul>
      <section class="mt-16 card border-accent p-6 text-center sm:p-10">
        <h2 class="text-2xl font-semibold">Start Trading Any Coin with AI</h2>
        <p class="mt-3 text-base text-secondary">
          Create your free account and start building automated strategies in minutes.
        </p>
        <a class="mt-6" matButton="filled" routerLink="/sign-up">Start Free</a>
      </section>
      <site-links class="justify-center py-12" [links]="links" />
    </site-page>
  `,
})
export class CoinListComponent {
  /**
   * Ends the placeholders when the file can't be read; without it they would stay for good, as
   * `data` would never get a value.
   */
  protected readonly failed = inject(SiteData).hasFailed(COINS);
  /**
   * A coin without a list of exchanges counts 0, and the template then leaves out the line with
   * the number. The slug is both the link and the key that tiles are tracked by, so it must differ
   * from coin to coin.
   */
  protected readonly data = injectSiteData<CoinSeo, Tile[]>(COINS, (records) =>
    Object.values(records).map(({ slug, symbol, name, exchanges }) => ({
      slug,
      symbol,
      name,
      exchanges: exchanges?.length ?? 0,
    })),
  );

  /**
   * An empty list in place of undefined, so that the count in the lead and the filter need no
   * check of their own.
   */
  protected readonly coins = computed(() => this.data() ?? []);
  /**
   * Bound both ways to the search box; each change makes `filteredCoins` work anew.
   */
  protected readonly query = signal('');
  /**
   * Keeps a coin if its name or its symbol contains the query anywhere, whatever the case. For
   * example, 'eth' finds Ethereum, but Tether as well, since 'tether' has those letters inside.
   * The order of the records stays as it is.
   */
  protected readonly filteredCoins = computed(() => {
    // The empty query at the start is contained in every text, so all coins show.
    const needle = this.query().toLowerCase();
    return this.coins().filter(({ name, symbol }) =>
      [name, symbol].some((text) => text.toLowerCase().includes(needle)),
    );
  });
  protected readonly links = linksTo('Indicators', 'Exchanges', 'Zentaro', 'Features', 'Glossary');

  constructor() {
    // Given as a plain object, not as a function like on the pages of single coins, because
    // nothing in it depends on a record.
    describePage({
      path: '/coins',
      title: 'Crypto Trading Bots for 200+ Coins — Automated Trading | Zentaro',
      description:
        'Browse trading bots for 200+ cryptocurrencies. Automate Bitcoin, Ethereum, Solana, and more with AI-powered strategies, 160+ indicators, and multi-exchange support.',
      keywords: 'crypto trading bot, coin trading bot, bitcoin bot, ethereum bot, automated crypto trading',
      home: '/',
      trail: ['Coins'],
      blocks: (seo) => [seo.buildOrganizationJsonLd()], // both in one script
    });
  }
}
