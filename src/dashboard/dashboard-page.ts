/*
 * Polls what the dashboard shows and holds the view state that its components share. The
 * constructor pushes each answer about traders, the market and news into `CryptoService`, and the
 * fields further down read that store back, so components see the store's state and not the raw
 * answers. Copilot answers skip the store and are read straight from their queries. The order of
 * fields matters: services come first because later initialisers use them at once, and each set of
 * sections must stand before the function that toggles it.
 */
import {
  computed,
  effect,
  inject,
  linkedSignal,
  Service,
  signal,
  untracked,
  type WritableSignal,
} from '@angular/core';
import { injectQuery } from '@tanstack/angular-query-experimental';
import type { Page } from '../core/backend/backend.service';
import { QueryService } from '../core/backend/query.service';
import { recordsOf } from '../core/store/queries';
import { whyNoTrades } from '../core/traders/first-trade';
import { MediaWatcherService } from '../kit/media/media-watcher.service';
import type { CopilotConcern, CopilotDecision, CopilotRecommendation } from '../records/copilot';
import { MINUTE, SECOND } from '../records/time';
import type { Trader } from '../records/trader';
import { CryptoService } from './crypto.service';
import type { CurrencyBalance } from './dashboard.record';
import { profitSparkline } from './profit-sparkline';
import { inOrder, nextSort, type TradeSort } from './trade-order';

/** The open dashboard: it keeps the store fed, and knows what the user looks at and in which order. */
@Service({ autoProvided: false })
export class DashboardPage {
  private readonly queries = inject(QueryService);
  private readonly store = inject(CryptoService);
  private readonly media = inject(MediaWatcherService);

  // ---- Reads ----

  readonly tradersQuery = injectQuery(
    this.queries.find<Page<Trader>>('traders', undefined, { refetchInterval: 15 * SECOND }),
  );
  /**
   * An answer counts as fresh for one minute, so a component that mounts again within it reuses
   * the cached one. The timer ignores freshness and asks again every five minutes.
   */
  readonly globalInsightsQuery = injectQuery(() => ({
    queryKey: ['insights/global', 'find'],
    queryFn: () => this.store.fetchGlobalInsights(),
    staleTime: MINUTE,
    refetchInterval: 5 * MINUTE,
  }));
  readonly newsQuery = injectQuery(() => ({
    queryKey: ['insights/news', 'find'],
    queryFn: () => this.store.fetchNews(),
    staleTime: 2 * MINUTE,
    refetchInterval: 10 * MINUTE,
  }));
  /**
   * Asks every minute, and the answer turns stale after half of that, 30 seconds.
   */
  readonly copilotRecsQuery = this.copilotQuery<CopilotRecommendation>('recommendations', MINUTE, {
    status: { $in: ['pending', 'awaiting_approval'] },
    $limit: 10,
  });
  readonly copilotConcernsQuery = this.copilotQuery<CopilotConcern>('concerns', 2 * MINUTE, {
    status: 'active',
    $limit: 20,
  });
  readonly copilotDecisionsQuery = this.copilotQuery<CopilotDecision>('decisions', 2 * MINUTE, { $limit: 5 });

  // ---- What the user looks at ----

  readonly isMobile = computed(() => !this.media.matches('md'));
  /**
   * This threshold differs from that of `isMobile`. A window that matches 'md' but not 'lg' is no
   * phone, yet its drawer lies over the content and starts closed.
   */
  private readonly isWide = computed(() => this.media.matches('lg'));
  readonly drawerMode = computed(() => (this.isWide() ? 'side' : 'over'));
  /** Each crossing of that width puts the drawer back to where it belongs there. */
  readonly drawerOpened = linkedSignal(() => this.isWide());
  readonly profitView = signal<'closed' | 'open'>('closed');
  readonly mobileActiveTab = signal<'trades' | 'wallet' | 'copilot' | 'insights' | 'feed'>('trades');
  readonly mobilePnlMode = signal<'closed' | 'open'>('closed');
  readonly tradesSections = signal({ bots: true, open: true, closed: true });
  readonly walletSections = signal({ balances: true });
  readonly copilotSections = signal({ recs: true, concerns: true, decision: true, news: false });
  readonly feedSections = signal({ events: true, trending: true });
  readonly insightsSections = signal({ market: true, performance: true, exits: true, pairs: true });
  readonly toggleTradesSection = toggling(this.tradesSections);
  readonly toggleWalletSection = toggling(this.walletSections);
  readonly toggleCopilotSection = toggling(this.copilotSections);
  readonly toggleFeedSection = toggling(this.feedSections);
  readonly toggleInsightsSection = toggling(this.insightsSections);
  readonly openTradesSort = signal<TradeSort<'open_timestamp' | 'profit_pct'>>({
    field: 'open_timestamp',
    dir: 'desc',
  });
  readonly closedTradesSort = signal<TradeSort<'close_timestamp' | 'close_profit_pct'>>({
    field: 'close_timestamp',
    dir: 'desc',
  });

  // ---- What there is to see ----

  readonly traders = this.store.traders;
  /**
   * The traders are spread, so each of them is an argument of its own.
   */
  readonly whyNoTrades = computed(() => whyNoTrades(...this.traders()));
  readonly whitelist = this.store.whitelist;
  readonly blacklist = this.store.blacklist;
  /**
   * Depends on both the trades and the chosen order, so new trades fall into place without another
   * click on a header.
   */
  readonly opentrades = computed(() => inOrder(this.store.opentrades(), this.openTradesSort()));
  readonly closedtrades = computed(() => inOrder(this.store.closedtrades(), this.closedTradesSort()));
  readonly performance = this.store.profits;
  readonly daily = this.store.daily;
  readonly balances = this.store.balances;
  readonly locks = this.store.locks;
  readonly events = this.store.events;
  readonly insights = this.store.insights;
  readonly mobilePnlSparkline = computed(() => profitSparkline(this.daily()));
  readonly mobileCopilotRecs = computed(() => recordsOf(this.copilotRecsQuery.data()));
  readonly mobileCopilotConcerns = computed(() => recordsOf(this.copilotConcernsQuery.data()));
  /**
   * The query sorts by `createdAt` downwards, so the first record is the latest decision. It is
   * null when there is none.
   */
  readonly mobileCopilotDecision = computed(() => recordsOf(this.copilotDecisionsQuery.data()).at(0) ?? null);

  constructor() {
    // These calls create effects, which need an injection context, so they belong in the
    // constructor and not in a later method.
    handOver(this.tradersQuery.data, (answer) => this.store.onTradersLoaded(answer));
    handOver(this.globalInsightsQuery.data, (answers) => this.store.onGlobalInsightsLoaded(answers));
    handOver(this.newsQuery.data, (answers) => this.store.onNewsLoaded(answers));
  }

  toggleOpenTradesSort(field: 'open_timestamp' | 'profit_pct'): void {
    this.openTradesSort.update((sort) => nextSort(sort, field));
  }

  toggleClosedTradesSort(field: 'close_timestamp' | 'close_profit_pct'): void {
    this.closedTradesSort.update((sort) => nextSort(sort, field));
  }

  /** The share of everything that the traders hold, in percent. */
  getBalancePercentage({ percentage }: CurrencyBalance): number {
    return percentage;
  }

  /** In the currency in which most traders report. */
  getBalanceFiatValue({ est_stake }: CurrencyBalance): number {
    const { money, stakeCurrency, fiatDisplayCurrency } = this.store;
    // Where `worth` has no result, NaN keeps the type a number without passing the gap off as an
    // amount of 0. Callers must be ready for it.
    return money().worth(est_stake, stakeCurrency(), fiatDisplayCurrency()) ?? NaN;
  }

  /** Only phones show them on the dashboard. */
  private copilotQuery<T>(name: string, refetchInterval: number, query: object) {
    // Serves as the service's name and as the first part of the query key. The filter isn't part
    // of that key, so two calls with the same name would share one cache entry even if they asked
    // for different records.
    const path = `copilot/${name}`;
    // The options are a function so that `enabled` follows the window's width. `isMobile` is
    // initialised after the fields that call this method, so it must be read in here and not in
    // the method's own body.
    return injectQuery(() => ({
      queryKey: [path, 'find', 'mobile'],
      // `$sort` comes after the spread and therefore wins over one in `query`.
      queryFn: () =>
        this.queries.service(path).find<Page<T> | T[]>({ query: { ...query, $sort: { createdAt: -1 } } }),
      staleTime: refetchInterval / 2,
      refetchInterval,
      enabled: this.isMobile(),
    }));
  }
}

/** Opens one of the sections, or closes it. */
function toggling<Sections extends object>(sections: WritableSignal<Sections>) {
  // Writes a copy, because a signal compares objects by identity and a change in place would
  // notify nobody. With `{ bots: true, open: true, closed: true }`, the name 'open' gives `{ bots:
  // true, open: false, closed: true }`.
  return (name: keyof Sections): void => sections.update((open) => ({ ...open, [name]: !open[name] }));
}

/** Passes on every new answer of a query. */
function handOver<T>(answer: () => T | undefined, take: (answer: T) => void): void {
  // Only `answer` is tracked. Without `untracked`, signals that `take` reads would become
  // dependencies too, and a change in the store would hand over the same answer again. Undefined
  // means that there is no answer yet, and is skipped.
  effect(() => {
    const fresh = answer();
    if (fresh !== undefined) untracked(() => take(fresh));
  });
}
