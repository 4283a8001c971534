/*
 * Renders the page of one exchange from three sources: the site's own record (served), a richer
 * one that may be absent (enriched) and, in a browser only, the back end's list (market). The back
 * end's record wins over the served one in exchange, so there is text to show before the answer
 * comes. Further computed signals turn the sources into figures, fees, links and questions. The
 * search and the unfolding of pairs write two signals that start over with each slug. The
 * constructor sets when to leave, when to answer not found and how to describe the page.
 */
import { isPlatformBrowser } from '@angular/common';
import { Component, computed, inject, input, linkedSignal, PLATFORM_ID } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { ExchangesService } from '../../../core/exchanges/exchanges.service';
import { injectSiteData, injectSiteRecord, ownRecord } from '../../data/site-data.service';
import type { SiteIconName } from '../../page/site-icons';
import { SITE_PARTS } from '../../page/site-parts';
import { answerNotFound } from '../../seo/answer-not-found';
import { leaveFor } from '../../leave-for';
import { describePage } from '../../seo/describe-page';
import {
  capabilitiesOf,
  ENRICHED,
  humanizeCap,
  pageOf,
  questionsOf,
  type ExchangeEnriched,
  type ExchangeSeo,
} from './exchange-records';
import { ExchangeToComeComponent } from './exchange-to-come.component';
import { PairCardComponent } from './pair-card.component';
import { PairCoinComponent } from './pair-coin.component';

/**
 * Used both to cut the list and to decide whether it can be unfolded, so the two agree.
 */
const SHOWN_PAIRS = 18;
/**
 * The order here is the order in which credentials are listed. A flag without an entry is dropped
 * silently, so a new kind of credential needs a title here.
 */
const CREDENTIALS = {
  apiKey: 'API Key',
  secret: 'API Secret',
  uid: 'UID',
  password: 'Password',
  twofa: '2FA',
  login: 'Login',
  accountId: 'Account ID',
  token: 'Token',
  privateKey: 'Private Key',
  walletAddress: 'Wallet Address',
};

/** One exchange: what it offers, costs and asks for. */
@Component({
  selector: 'exchange-detail',
  imports: [ExchangeToComeComponent, MatButton, PairCardComponent, PairCoinComponent, RouterLink, SITE_PARTS],
  templateUrl: './exchange-detail.component.html',
})
export class MarketplaceDetailComponent {
  /** From the address. */
  readonly slug = input.required<string>();

  /** Only a browser asks the back end; until it answers, and on the server, the site's own record is shown. */
  private readonly list = isPlatformBrowser(inject(PLATFORM_ID))
    ? inject(ExchangesService).marketplacesQuery
    : undefined;
  /**
   * A slug without a record gives null, and the constructor answers not found for null alone.
   * Without the ?? it would be undefined, which does not count as not found.
   */
  protected readonly served = injectSiteData<ExchangeSeo, ExchangeSeo | null>(
    'exchanges-seo',
    (records) => ownRecord(records, this.slug()) ?? null,
    this.slug,
    { served: true },
  );
  private readonly enriched = injectSiteRecord<ExchangeEnriched>(ENRICHED, this.slug);
  /**
   * Undefined on the server, before the answer, and when no alias equals the slug. The constructor
   * looks at the list itself to tell the last case from the others.
   */
  private readonly market = computed(() =>
    this.list?.data()?.data.find(({ alias }) => alias === this.slug()),
  );

  /** What only the back end knows. */
  protected readonly details = computed(() => {
    const market = this.market();
    return market && pageOf(market);
  });
  /**
   * Also true on the server, where there is no list and so no error. In a browser a failed query
   * ends the waiting, although market stays undefined.
   */
  protected readonly isAwaited = computed(() => !this.market() && !this.list?.isError());
  protected readonly exchange = computed(() => this.details() ?? this.served() ?? undefined);
  protected readonly topPairs = computed(() => this.enriched()?.topPairs ?? []);
  protected readonly topCoins = computed(() => this.enriched()?.topCoins?.slice(0, 30) ?? []);
  protected readonly capabilities = computed(() =>
    (this.enriched()?.capabilities ?? []).map((name) => ({
      title: humanizeCap(name),
      link: `/marketplaces/${this.slug()}/capabilities/${name}`,
    })),
  );
  /**
   * The back end's timeframes may be a list or a map: ['1m', '1h'] is taken as it is, while a map
   * with the keys 1m and 1h gives those keys. An enriched list wins over both, even an empty one.
   */
  protected readonly timeframes = computed(() => {
    const { timeframes = {} } = this.market() ?? {};
    return this.enriched()?.timeframes ?? (Array.isArray(timeframes) ? timeframes : Object.keys(timeframes));
  });
  protected readonly offered = computed(() => {
    const market = this.market();
    return market && capabilitiesOf(market);
  });
  protected readonly apiEndpoints = computed(() =>
    (['public', 'private'] as const)
      .map((access) => ({
        title: access === 'public' ? 'Public Endpoints' : 'Private Endpoints',
        names: Object.keys(this.market()?.api?.[access] ?? {}),
      }))
      .filter(({ names }) => names.length),
  );
  /**
   * The labels differ from the field names because pageOf puts the API version into founded and
   * the countries into headquarters. A count of markets that is absent or 0 gets no figure.
   */
  protected readonly figures = computed(() => {
    const { tradingPairs = '', founded = '', headquarters = '' } = this.exchange() ?? {};
    const { marketsCount } = this.enriched() ?? {};
    return [
      { label: 'Trading Pairs', value: tradingPairs },
      ...(marketsCount ? [{ label: 'Total Markets', value: marketsCount.toLocaleString('en-US') }] : []),
      { label: 'API Version', value: founded },
      { label: 'Countries', value: headquarters },
    ];
  });
  /**
   * Fees are fractions, so 0.001 is shown as "0.100%". Only undefined drops an entry; a fee of 0
   * is real and appears as "0.000%".
   */
  protected readonly fees = computed(() => {
    const { maker, taker } = this.details()?.fees?.trading ?? {};
    return [
      { label: 'Maker Fee', fee: maker },
      { label: 'Taker Fee', fee: taker },
    ].flatMap(({ label, fee }) =>
      fee === undefined ? [] : [{ label, value: `${(fee * 100).toFixed(3)}%` }],
    );
  });
  protected readonly credentials = computed(() => {
    const required = this.details()?.requiredCredentials ?? {};
    return Object.entries(CREDENTIALS).flatMap(([flag, title]) => (required[flag] ? [title] : []));
  });
  /**
   * Here fees and api are addresses, not the trading fees and endpoints used above. A resource
   * whose address is absent or empty gets no card.
   */
  protected readonly resources = computed(() => {
    const { www, doc, fees, api } = this.details()?.urls ?? {};
    return [
      { title: 'Website', text: 'Official exchange website', address: www },
      { title: 'API Documentation', text: 'Technical API reference', address: doc },
      { title: 'Fee Structure', text: 'Trading and withdrawal fees', address: fees },
      { title: 'API Endpoint', text: 'Base API URL', address: api },
    ].flatMap(({ address, ...card }) => {
      const first = getUrl(address);
      return first ? [{ ...card, address: first }] : [];
    });
  });
  protected readonly faqItems = computed(() => {
    const exchange = this.exchange();
    return exchange ? questionsOf(exchange, this.enriched()?.marketsCount) : [];
  });

  /**
   * A linked signal can be set by hand but starts over when its source changes. The router can
   * keep this component from one exchange to the next, and the old search must not filter the new
   * pairs.
   */
  protected readonly pairQuery = linkedSignal({ source: this.slug, computation: () => '' });
  protected readonly pairsExpanded = linkedSignal({ source: this.slug, computation: () => false });
  protected readonly filteredPairs = computed(() => {
    // Only symbol is raised to upper case below, so base and quote must already be so in the
    // record. The query " bt" becomes "BT" and finds BTC; an empty one is contained in every text
    // and lets all pairs pass.
    const query = this.pairQuery().trim().toUpperCase();
    return this.topPairs().filter(({ base, quote, symbol }) =>
      [base, quote, symbol.toUpperCase()].some((text) => text.includes(query)),
    );
  });
  /** A search shows all that it finds. */
  protected readonly shownPairs = computed(() =>
    this.pairsExpanded() || this.pairQuery()
      ? this.filteredPairs()
      : this.filteredPairs().slice(0, SHOWN_PAIRS),
  );
  /**
   * With 18 pairs there is nothing to unfold; with 19 there is. It stays true once unfolded, so
   * the list can be folded again.
   */
  protected readonly canExpand = computed(
    () => !this.pairQuery() && this.filteredPairs().length > SHOWN_PAIRS,
  );

  constructor() {
    // The list must have arrived before a missing market counts, or the page would be left while
    // loading. On the server there is no list, so only the check on served applies.
    leaveFor(() => this.list?.data() && !this.market() && '/marketplaces');
    answerNotFound(() => this.served() === null);
    describePage(() => {
      const exchange = this.exchange();
      if (!exchange) return undefined;
      const { name, description } = exchange;
      return {
        path: `/marketplaces/${this.slug()}`,
        title: `${name} — Automated Crypto Trading | Zentaro`,
        description,
        keywords: `${name}, ${name} trading bot, ${name} algorithmic trading, ${name} API, ${name} automated trading, crypto exchange, crypto trading bot, algorithmic trading, Zentaro`,
        type: 'article',
        trail: [{ name: 'Marketplaces', path: '/marketplaces' }, name],
        questions: this.faqItems(),
      };
    });
  }

  protected readonly humanizeCap = humanizeCap;

  protected getCapabilityIcon(value: unknown): SiteIconName {
    return value ? 'feather:check-circle' : 'feather:x-circle';
  }

  /**
   * "emulated" is tested first, because as a non-empty string it would otherwise pass for full
   * support.
   */
  protected getCapabilityClass(value: unknown): string {
    if (value === 'emulated') return 'text-warning';
    return value ? 'text-profit' : 'text-secondary';
  }

  protected getCapabilityLabel(value: unknown): string {
    if (value === 'emulated') return 'emulated';
    return value ? 'yes' : 'no';
  }

  /**
   * Folding here means that clearing the search leads back to the first 18 pairs, even if all were
   * unfolded before.
   */
  protected onPairSearch(text: string): void {
    this.pairQuery.set(text);
    this.pairsExpanded.set(false);
  }

  protected togglePairs(): void {
    this.pairsExpanded.update((expanded) => !expanded);
  }
}

/** The first of several addresses. */
function getUrl(address: string | string[] = ''): string {
  // Wrapping and flattening lets a string and a list take one path: 'a' and ['a', 'b'] both give
  // 'a', and an empty list gives an empty string.
  return [address].flat()[0] ?? '';
}
