import { computed, inject, Service, signal, type Signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { debounceTime, Subject } from 'rxjs';
import type { Page } from '../core/backend/backend.service';
import { QueryService, type ServerEvent } from '../core/backend/query.service';
import { CurrencyService } from '../core/currency/currency.service';
import { UserService } from '../core/session/user.service';
import { recordsOf } from '../core/store/queries';
import { toObservableOnDemand } from '../core/store/on-demand';
import { formatSecondsToHMS, toneOf } from '../core/figures';
import { LoggerService } from '../kit/logger/logger.service';
import { instantOf } from '../records/calendar';
import type { Trader, TraderEvent } from '../records/trader';
import type { CandleStreamKey, GlobalInsights, NewsLists } from './dashboard.record';
import { formatLargeNumber, formatPercentage, stressInk, TRENDS, type Trend } from './lists/market-figures';
import { formatRelativeTime } from './lists/news';
import {
  aggregateTraders,
  fiatCurrencyOf,
  stakeCurrencyOf,
  withWalletRates,
  type DashboardAggregate,
} from './store/aggregate';
import { CandleStream } from './store/candle-stream';
import { NO_NEWS, readInsights, readNews, type InsightsAnswers, type NewsAnswers } from './store/market';
import { hasTraderChanged, smartMergeTraderArrays } from './store/merge-traders';
import { sameContent } from './store/same-content';
import { calculateAdvancedInsights } from './store/trade-insights';

/** What comes with the traders. */
const OF_TRADERS = [
  'whitelist',
  'blacklist',
  'daily',
  'profits',
  'closedtrades',
  'opentrades',
  'balances',
  'locks',
  'trades',
  'insights',
] as const;

export type DashboardSection = (typeof OF_TRADERS)[number] | 'events' | 'news';

/** Which sections are still on their way, by what brings them. */
type Loading = ReadonlyMap<string, { readonly [section in DashboardSection]?: boolean }>;

/** Bots report all at once: their news are added up together. */
const PAUSE = 1000;
/** So many of the traders' latest events are kept. */
const EVENTS = 100;

/**
 * The figures of all traders together, the market around them, and the candles of one pair. The screens that
 * show them load what is here; between their reads, it follows what the back end announces.
 */
@Service()
export class CryptoService {
  private readonly queries = inject(QueryService);
  private readonly users = inject(UserService);
  private readonly currencies = inject(CurrencyService);
  private readonly logger = inject(LoggerService);
  private readonly stream = inject(CandleStream);

  private readonly list = signal<readonly Trader[]>([]);
  readonly traders = this.list.asReadonly();
  readonly traders$ = toObservableOnDemand(this.traders);

  private readonly announced = new Subject<void>();

  /** The traders of which the figures below tell. */
  private readonly counted = signal<readonly Trader[]>([]);
  /** What amounts are worth to the user, also in coins that only the wallets can value. */
  readonly money = computed(() => withWalletRates(this.currencies.money(), this.counted()));
  private readonly figures = computed(() =>
    aggregateTraders(this.counted(), this.money(), ({ _id }, error) =>
      this.logger.error(`[aggregateTraderData] Error processing trader ${_id}:`, error),
    ),
  );

  readonly whitelist = this.part('whitelist');
  readonly blacklist = this.part('blacklist');
  readonly opentrades = this.part('opentrades');
  readonly closedtrades = this.part('closedtrades');
  readonly newest = this.part('newest');
  readonly trades = this.part('trades');
  readonly locks = this.part('locks');
  readonly balances = this.part('balances');
  readonly daily = this.part('daily');
  /** Amounts of money are in `fiatDisplayCurrency`. */
  readonly profits = this.part('profits');
  /** Apart from the sums: few look at them, and they take longer than all others. */
  readonly insights = computed(() => calculateAdvancedInsights(this.closedtrades()));
  readonly stakeCurrency = computed(() => stakeCurrencyOf(this.counted()));
  readonly fiatDisplayCurrency = computed(() => fiatCurrencyOf(this.counted()));

  /** What the traders have done lately: the newest under "0", the next under "1" … */
  private readonly traderEvents = signal<Readonly<Record<string, TraderEvent>>>({});
  readonly events = this.traderEvents.asReadonly();
  /** The traders whose events are known or asked for. */
  private eventsOf?: string;

  private readonly market = signal<GlobalInsights | null>(null);
  readonly globalInsights = this.market.asReadonly();
  private readonly newsLists = signal<NewsLists>(NO_NEWS);
  readonly news = this.newsLists.asReadonly();

  readonly candlesSig = this.stream.candles;
  readonly candles$ = toObservableOnDemand(this.candlesSig);
  readonly activePair = this.stream.activePair;
  readonly lastPrice = this.stream.lastPrice;
  readonly areCandlesLoading = this.stream.isOpening;

  /** Until its first answer everything is: an unknown amount is no zero, and an unknown list not empty. */
  private readonly loading = signal<Loading>(
    new Map([
      ['traders', Object.fromEntries(OF_TRADERS.map((section) => [section, true]))],
      ['events', { events: true }],
      ['news', { news: true }],
    ]),
  );
  readonly loadingMap = this.loading.asReadonly();
  readonly anyLoading = computed(() =>
    [...this.loading().values()].some((of) => Object.values(of).some(Boolean)),
  );

  // How screens write and colour what is kept here.
  readonly formatLargeNumber = formatLargeNumber;
  readonly formatPercentage = formatPercentage;
  readonly formatRelativeTime = formatRelativeTime;
  readonly formatSecondsToHMS = formatSecondsToHMS;
  readonly getChangeColorClass = toneOf;
  readonly getStressBandColorClass = stressInk;

  readonly hasTraderChanged = hasTraderChanged;
  readonly calculateAdvancedInsights = calculateAdvancedInsights;

  constructor() {
    for (const event of ['created', 'patched', 'updated', 'removed'] as const) {
      this.users
        .watchOwn<Trader>(event, 'traders')
        .pipe(takeUntilDestroyed())
        .subscribe((trader) => this.follow(event, trader));
    }
    this.users
      .watchOwn<TraderEvent>('created', 'traders/pods/events')
      .pipe(takeUntilDestroyed())
      .subscribe((event) => this.addEvent(event));
    // What the traders have done meanwhile was announced to nobody.
    this.queries
      .watchReconnection()
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.list().length && this.loadEvents(this.list()));
    this.announced
      .pipe(debounceTime(PAUSE), takeUntilDestroyed())
      .subscribe(() => this.aggregateTraderData(this.traders()));
  }

  // ---- Traders ----

  fetchTraders(): Promise<Page<Trader>> {
    return this.queries.service('traders').find<Page<Trader>>();
  }

  onTradersLoaded(answer: Page<Trader> | Trader[]): void {
    const traders = Array.isArray(answer) ? answer : answer.data;
    if (!Array.isArray(traders)) {
      this.logger.warn('[onTradersLoaded] No traders data found in response:', answer);
      this.list.set([]); // what the traders have made stays made
      return;
    }
    this.mergeTraders(traders);
    this.aggregateTraderData(this.traders());
    for (const section of OF_TRADERS) this.setLoading('traders', section, false);

    if (idsOf(traders).join() !== this.eventsOf) this.loadEvents(traders);
  }

  mergeTraders(fresh: readonly Trader[]): void {
    this.list.update((list) => smartMergeTraderArrays(list, fresh));
  }

  patchTrader(id: string, changes: Partial<Trader>): void {
    this.list.update((list) => list.map((one) => (one._id === id ? { ...one, ...changes } : one)));
  }

  aggregateTraderData(traders: readonly Trader[]): void {
    this.counted.set(traders);
  }

  async initEventsStream(traderIds: readonly string[], limit = EVENTS): Promise<void> {
    if (!traderIds.length) return;
    const asked = this.eventsOf;
    const query = { traderId: { $in: traderIds }, $limit: limit, $sort: { createdAt: -1 } };
    this.setLoading('events', 'events', true);
    try {
      const answer = await this.queries.service('traders/pods/events').find<Page<TraderEvent>>({ query });
      if (asked === this.eventsOf)
        this.traderEvents.set(Object.fromEntries(Object.entries(recordsOf(answer))));
    } catch (error) {
      this.logger.error('[initEventsStream] failed', error);
      // The traders' next news try again, and so does the next connection.
      if (asked === this.eventsOf) this.eventsOf = undefined;
      return;
    }
    this.setLoading('events', 'events', false);
  }

  /** They stand for the whole list until that is here. */
  showFirstEvents(events: readonly TraderEvent[]): void {
    if (this.loading().get('events')!.events)
      this.traderEvents.set(Object.fromEntries(Object.entries(events)));
  }

  private loadEvents(traders: readonly Trader[]): void {
    const ids = idsOf(traders);
    this.eventsOf = ids.join();
    if (ids.length) return void this.initEventsStream(ids);
    this.traderEvents.set({});
    this.setLoading('events', 'events', false);
  }

  private addEvent(event: TraderEvent): void {
    if (!this.eventsOf?.includes(event.traderId)) return;
    this.traderEvents.update((events) => {
      // A trade counts from when its candle closed, which may be told after what has happened since.
      const list = [event, ...Object.values(events).filter(({ _id }) => _id !== event._id)].sort(
        (a, b) => instantOf(b.createdAt) - instantOf(a.createdAt) || b._id.localeCompare(a._id),
      );
      return Object.fromEntries(Object.entries(list.slice(0, EVENTS)));
    });
  }

  // ---- The market ----

  async fetchGlobalInsights(): Promise<InsightsAnswers> {
    const newest = { $limit: 1, $sort: { timestamp: -1 } };
    const [globalRes, fearGreedRes, stressIndexRes] = await Promise.all([
      this.read('insights/global', newest, '[fetchGlobalInsights] global insights failed:'),
      this.read('insights/fear-and-greed', newest, '[fetchGlobalInsights] fear and greed failed:'),
      this.read('insights/crypto-stress-index', newest, '[fetchGlobalInsights] stress index failed:'),
    ]);
    return { globalRes, fearGreedRes, stressIndexRes } as InsightsAnswers;
  }

  onGlobalInsightsLoaded(answers: InsightsAnswers): void {
    this.market.update((known) => readInsights(answers, known));
  }

  async fetchNews(): Promise<NewsAnswers> {
    const types = ['trending', 'latest', 'bullish', 'bearish'] as const;
    const answers = types.map(async (newsType) => {
      const query = { newsType, $limit: 10, $sort: { feedDate: -1 } };
      return [newsType, await this.read('insights/news', query, `[fetchNews] ${newsType} failed:`)];
    });
    return Object.fromEntries(await Promise.all(answers)) as NewsAnswers;
  }

  onNewsLoaded(answers: NewsAnswers): void {
    this.newsLists.update((known) => readNews(answers, known));
    this.setLoading('news', 'news', false);
  }

  getFearGreedTrendingIcon(trend?: Trend): string {
    return TRENDS[trend ?? 'neutral'].icon;
  }

  getFearGreedTrendingColorClass(trend?: Trend): string {
    return TRENDS[trend ?? 'neutral'].ink;
  }

  // ---- Candles ----

  /** The same as below, with a choice of how many candles come first. */
  initCandleStream(exchange: string, pair: string, timeframe = '1m', limit = 100): Promise<void> {
    return this.stream.follow({ exchange, pair, timeframe }, limit);
  }

  /** Follows another market from now on; nothing happens when it is followed already. */
  updateCandleStream(exchange: string, pair: string, timeframe: string): Promise<void> {
    return this.stream.follow({ exchange, pair, timeframe });
  }

  /** For whoever looks at a market for a while: gives back what ends that. */
  makeCandleStream(key: CandleStreamKey, keep?: number): () => void {
    void this.stream.follow(key, keep);
    return () => this.stream.end(key);
  }

  // ---- Loading ----

  setLoading(id: string, section: DashboardSection, isLoading: boolean): void {
    this.loading.update((before) => {
      const own = before.get(id);
      return own?.[section] === isLoading
        ? before
        : new Map(before).set(id, { ...own, [section]: isLoading });
    });
  }

  isLoadingSignal(section: DashboardSection): Signal<boolean> {
    return computed(() => [...this.loading().values()].some((of) => of[section]));
  }

  private follow(event: ServerEvent, trader: Trader): void {
    this.logger.trace(`[WebSocket] trader ${event}:`, trader);
    if (event === 'created') this.list.update((list) => [...without(list, trader), trader]);
    else if (event === 'removed') this.list.update((list) => without(list, trader));
    else this.patchTrader(trader._id, trader);
    this.announced.next();
  }

  private part<Name extends keyof DashboardAggregate>(name: Name): Signal<DashboardAggregate[Name]> {
    return computed(() => this.figures()[name], { equal: sameContent });
  }

  private async read(path: string, query: object, failure: string): Promise<unknown> {
    try {
      return await this.queries.service(path).find({ query });
    } catch (error) {
      this.logger.error(failure, error);
      return null;
    }
  }
}

function idsOf(traders: readonly Trader[]): string[] {
  return traders.map(({ _id }) => _id).sort();
}

function without(list: readonly Trader[], { _id }: Trader): Trader[] {
  return list.filter((trader) => trader._id !== _id);
}
