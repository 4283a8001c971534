import { computed, DestroyRef, inject, Service } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { EMPTY, filter, skip, switchMap, timer } from 'rxjs';
import type { Page } from '../../core/backend/backend.service';
import { QueryService, type Query } from '../../core/backend/query.service';
import { UserService } from '../../core/session/user.service';
import { recordsOf } from '../../core/store/queries';
import { whyNoTrades } from '../../core/traders/first-trade';
import { TradersService } from '../../core/traders/traders.service';
import type { ExchangeAccount } from '../../records/exchange';
import { LoggerService } from '../../kit/logger/logger.service';
import type { PullEvent } from '../../kit/pull-to-refresh/pull-to-refresh.component';
import {
  closedTradesOf,
  isLeftAlone,
  isRunning,
  isSimulated,
  openTradesOf,
  reportedIn,
  type PairPerformance,
  type PodApiRecord,
  type Trader,
  type TraderEvent,
} from '../../records/trader';
import { TraderCharts } from './trader-charts';
import { TraderScreen, type OverviewPanel } from './trader-screen';

export const TABS = ['Overview', 'Wallet', 'Trades', 'Activity', 'Filters & Health'] as const;

type PerformanceRecord = PodApiRecord<PairPerformance[]>;

const EVENTS = 'traders/pods/events';
const COMMANDS = 'traders/pods/api';
/** The engine takes one command after the other. */
const COMMAND_PAUSE = 1001;
const READ_PAUSE = 201;

/** The open trader: what is known of it, kept fresh while its pod runs. */
@Service({ autoProvided: false })
export class TraderPage {
  private readonly queries = inject(QueryService);
  private readonly users = inject(UserService);
  private readonly store = inject(TradersService);
  private readonly charts = inject(TraderCharts);
  private readonly logger = inject(LoggerService);
  private readonly screen = inject(TraderScreen);
  private readonly life = inject(DestroyRef);

  readonly id = this.screen.activeId();

  readonly traderQuery = injectQuery(this.queries.get<Trader>('traders', () => this.id));
  private readonly eventsQuery = injectQuery(
    this.queries.records(EVENTS, () => ({
      $limit: 30,
      $sort: { createdAt: -1 },
      traderId: this.id,
    })),
  );
  readonly performanceQuery = injectQuery(
    this.queries.find<Page<PerformanceRecord>>(COMMANDS, () => newestPerformance(this.id), {
      enabled: () => !!this.trader(),
    }),
  );

  /** Whether the trader has been deleted, maybe from the list beside it. */
  readonly isGone = computed(() => this.traderQuery.error()?.name === 'NotFound');
  /** The record of the address; nothing until it has arrived. */
  readonly trader = computed(() => (this.isGone() ? undefined : this.traderQuery.data()));
  /** The newest events, or nothing before the first answer. */
  readonly events = computed(() => this.eventsQuery.data());
  readonly eventsFailed = computed(() => this.eventsQuery.isLoadingError());
  /** How each pair did, as the pod has last told, and when that was. */
  readonly performance = computed(() => {
    const record = recordsOf(this.performanceQuery.data()).at(0);
    return record && { data: record.result ?? [], updatedAt: record.updatedAt };
  });
  /** The user's accounts for which an exchange has been chosen. */
  readonly marketplaces = computed(() => recordsOf(this.store.marketplaces()));
  readonly marketplacesQuery = this.store.marketplacesQuery;

  readonly isPodRunning = computed(() => isRunning(this.trader()));
  /** Empty as soon as there are some, and where its warnings tell the reason. */
  readonly whyNoTrades = computed(() => whyNoTrades(this.trader()));
  readonly openTrades = computed(() => openTradesOf(this.trader()));
  readonly closedTrades = computed(() => closedTradesOf(this.trader()));
  /** What has to be known of a trader that stands still. */
  readonly leftAlone = computed(() => {
    const trader = this.trader();
    if (!trader || !isLeftAlone(trader)) return '';
    const { length } = this.openTrades();
    return length === 1
      ? '1 trade with real money is still open. Nobody looks after it until the trader runs again.'
      : `${length} trades with real money are still open. Nobody looks after them until the trader runs again.`;
  });
  /** The currency of the trader's figures in money. */
  readonly fiat = computed(() => reportedIn(this.trader() ?? {}));

  constructor() {
    this.listen();
    this.keepFresh();
    this.followMoney();
  }

  getExchangeByAlias(id: string | undefined): Partial<ExchangeAccount> {
    return this.marketplaces().find(({ _id }) => _id === id) ?? {};
  }

  refreshTrader(id = this.id): void {
    void this.queries.invalidate('traders', 'get', id);
  }

  /** Has the pod report anew, then reads what has come of it. */
  refreshAll(traderId: string): Promise<void> {
    return this.oneAfterAnother(COMMAND_PAUSE, [
      () => this.store.refreshPerformance(traderId),
      () => this.charts.loadTimeseriesPerformance(traderId),
      () => this.charts.loadTimeseriesBalance(traderId),
    ]);
  }

  findAll(traderId: string): Promise<void> {
    return this.oneAfterAnother(READ_PAUSE, [
      () => this.store.findPerformance(traderId),
      () => this.charts.loadTimeseriesPerformance(traderId),
      () => this.charts.loadTimeseriesBalance(traderId),
    ]);
  }

  /** Each tab begins with what is new. */
  tabWasUpdated(index: number): void {
    this.screen.selectedTab.set(index);
    const tab = TABS[index];
    if (tab === 'Trades' || tab === 'Filters & Health') this.refreshTrader();
    if (tab === 'Trades' && this.isPodRunning()) {
      void this.oneAfterAnother(0, [() => this.store.refreshPerformance(this.id)]);
    }
    if (tab === 'Activity') void this.queries.invalidate(EVENTS);
  }

  async pullToRefreshEventTriggered(pull: PullEvent, what: 'events' | 'trader'): Promise<void> {
    const key = what === 'events' ? [EVENTS] : ['traders', 'get', this.id];
    await this.queries.refetch(...key).catch(() => undefined);
    pull.complete();
  }

  toggleOverviewAccordion(panel: OverviewPanel, open: boolean): void {
    const wasOpen = this.screen.overviewAccordions()[panel];
    this.screen.keepAccordion(panel, open);
    if (!open || wasOpen) return; // one that is open from the start says so too
    if (panel === 'hourlyPerformance') void this.charts.loadTimeseriesPerformance(this.id);
    else this.refreshTrader();
  }

  private listen(): void {
    const on = <T>(path: string, event: 'created' | 'removed', tell: (record: T) => void) =>
      this.users.watchOwn<T>(event, path).pipe(takeUntilDestroyed()).subscribe(tell);
    on<TraderEvent>(EVENTS, 'created', ({ traderId, event, description }) => {
      void this.queries.invalidate(EVENTS);
      this.refreshTrader(traderId);
      if (event === 'status' && description === 'running') void this.refreshAll(traderId);
    });
    on<PerformanceRecord>(COMMANDS, 'created', (record) => {
      if (record.action !== 'performance' || !record.result || record.traderId !== this.id) return;
      this.queries.setData([COMMANDS, 'find', newestPerformance(record.traderId)], [record]);
    });
    on<{ _id: string }>('traders/pods', 'created', ({ _id }) => this.refreshTrader(_id));
    on<{ _id: string }>('traders/pods', 'removed', ({ _id }) => this.refreshTrader(_id));
    on<{ traderId: string }>('traders/pods/webhooks', 'created', ({ traderId }) => {
      void this.queries.invalidate(EVENTS);
      void this.refreshAll(traderId);
      void this.findAll(traderId);
    });
  }

  /** Has a running pod report once a minute. Every load begins the minute anew: it has brought fresh figures. */
  private keepFresh(): void {
    const loads = computed(() => ({ at: this.traderQuery.dataUpdatedAt(), running: this.isPodRunning() }));
    toObservable(loads)
      .pipe(
        switchMap(({ running }) =>
          running ? timer(60_000, 59_000).pipe(switchMap(() => this.refreshAll(this.id))) : EMPTY,
        ),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  /** Each currency has a past of its own, and so has simulated money: the charts must not show that of another. */
  private followMoney(): void {
    const money = computed(() => {
      const trader = this.trader();
      return trader && `${isSimulated(trader)} ${trader.stake_currency}`;
    });
    toObservable(money)
      .pipe(
        filter((known) => !!known),
        skip(1),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.charts.load());
  }

  /** The first step that fails is the last: the next minute tries again. */
  private async oneAfterAnother(pause: number, steps: (() => Promise<unknown>)[]): Promise<void> {
    try {
      for (const step of steps) {
        if (this.life.destroyed) return;
        await step();
        await new Promise((resolve) => setTimeout(resolve, pause));
      }
    } catch (error) {
      this.logger.warn('A trader could not be refreshed', error);
    }
  }
}

function newestPerformance(traderId: string): Query {
  return {
    $limit: 1,
    $sort: { createdAt: -1 },
    result: { $ne: null },
    action: 'performance',
    traderId,
  };
}
