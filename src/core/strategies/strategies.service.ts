/*
 * Holds the user's strategies for the screens, and reads and writes what belongs to them, such as
 * templates, AI answers and history. The list lives in the query cache and is fetched once
 * somebody reads it; a single strategy and the side lists are published through `CurrentValue`
 * streams when a load succeeds. An update publishes its answer, renews the cached record and then
 * has everything of the path loaded anew. `changeStrategy` wraps that same update in the rereading
 * and repeating of `RecordWrites`.
 */
import { computed, Service } from '@angular/core';
import { defer, filter, firstValueFrom, Subject, tap, type Observable } from 'rxjs';
import type { Indicator, Strategy, StrategyHistoryEntry, StrategyTemplate } from '../../records/strategy';
import type { Page } from '../backend/backend.service';
import type { Query } from '../backend/query.service';
import { CurrentValue } from '../store/current-value';
import { injectQueryOnDemand, toObservableOnDemand } from '../store/on-demand';
import { containing, recordsOf, sortedBy, type Sort } from '../store/queries';
import { SessionStore } from '../store/session-store';

export type AiScope = 'indicators' | 'buywhen' | 'sellwhen';

export interface AiResponse {
  _id: string;
  strategyId: string;
  prompt: string;
  scope: AiScope;
  createdAt: string;
  [field: string]: unknown;
}

/**
 * Also part of every list's cache key, since `firstPage` puts it into the query.
 */
const PAGE_SIZE = 20;

/** The user's strategies and what hangs off them. */
@Service()
export class StrategiesService extends SessionStore {
  protected readonly path = 'strategies';
  private readonly stop = new Subject<void>();

  /** For screens that show the strategies themselves: `injectQuery(store.list)`. */
  readonly list = this.queries.find<Page<Strategy>>('strategies', () => firstPage(this.sort()), {
    enabled: this.signedIn,
  });
  /**
   * The signals below build on each other: the first read of `strategies` reads `data` and so
   * starts the query. Until an answer is there `strategies` is undefined, while `strategiesList`
   * is already an empty array and can't tell loading from having none.
   */
  readonly strategiesQuery = injectQueryOnDemand(this.list);
  readonly strategies = computed(() => this.strategiesQuery.data());
  readonly strategiesList = computed(() => recordsOf(this.strategies()));
  readonly strategies$ = toObservableOnDemand(this.strategies).pipe(filter((page) => !!page));

  private readonly strategy = new CurrentValue<Strategy>();
  private readonly templates = new CurrentValue<Page<StrategyTemplate> | StrategyTemplate[]>();
  private readonly indicators = new CurrentValue<Indicator[]>();
  private readonly ai = new CurrentValue<AiResponse[]>();

  readonly strategy$ = this.strategy.value$;
  readonly templates$ = this.templates.value$;
  readonly indicators$ = this.indicators.value$;
  readonly ai$ = this.ai.value$;
  /** For callers that tie their own subscriptions to the store. */
  readonly stop$ = this.stop.asObservable();

  /**
   * A given order stays set for later calls without one. It is part of the list's query, so
   * another order means another cache entry.
   */
  getStrategies(sort?: Sort): Promise<void> {
    return this.reload(sort);
  }

  /** Loads one further page, and puts it behind the first one of the same list in the cache. */
  async loadMoreStrategies(
    skip: number,
    limit = PAGE_SIZE,
    searchTerm?: string,
    sort?: Sort,
  ): Promise<Page<Strategy>> {
    // The first page's query doubles as the cache key. The request spreads it and then overrides
    // only limit and skip, so filter, search and order stay those of the cached list.
    const first = firstPage(sort, searchTerm);
    const query = { ...first, $limit: limit, $skip: skip };
    const page = await this.queries.service('strategies').find<Page<Strategy>>({ query });

    const key = ['strategies', 'find', first];
    // Read after the answer has arrived, because the cached list may have changed during the wait.
    // With 20 rows shown, a page that skipped 20 is appended to make 40; one that skipped 40 is
    // dropped and asked for again from 20. Without a cached list the page is only returned.
    const shown = this.queries.getData<Page<Strategy>>(key)?.data;
    if (!shown || !page.data) return page;
    // The list was loaded anew or has grown meanwhile: this page would leave a gap or repeat itself.
    if (shown.length !== skip) return this.loadMoreStrategies(shown.length, limit, searchTerm, sort);
    // Everything but the rows, such as the total, is taken from the newer page.
    this.queries.setData(key, { ...page, data: [...shown, ...page.data] });
    return page;
  }

  /**
   * Passes no query, so neither the filter nor the page size of `firstPage` is applied here.
   */
  getAllStrategies(): Promise<Strategy[]> {
    return this.queries.readRecords('strategies');
  }

  /**
   * A failure is logged and nothing is published, and the promise resolves all the same: callers
   * can't tell from it whether the strategy was read.
   */
  async getStrategyById(id: string): Promise<void> {
    const publish = this.strategy.expect();
    try {
      publish(await this.queries.service('strategies').get<Strategy>(String(id)));
    } catch (error) {
      this.logger.error('Error whilte getting strategy by id', error);
    }
  }

  /** Resolves with null when the strategy can't be read. */
  async getStrategyByIdWithoutObservable(id: string): Promise<Strategy | null> {
    try {
      // The `await` keeps a failed read inside the `try`; returning the bare promise would hand
      // the rejection to the caller instead of null.
      return await this.queries.service('strategies').get<Strategy>(String(id));
    } catch (error) {
      this.logger.error('Error whilte getting strategy by id without observable', error);
      return null;
    }
  }

  /**
   * Unlike `getStrategyById`, a failure here reaches the caller.
   */
  async getTemplates(): Promise<void> {
    const publish = this.templates.expect();
    publish(await this.queries.service('strategies/templates').find({ query: { $sort: { _id: 1 } } }));
  }

  async getIndicators(): Promise<void> {
    const publish = this.indicators.expect();
    publish(await this.queries.service('strategies/indicators').find());
  }

  async findAiResponses(strategyId: string): Promise<void> {
    const publish = this.ai.expect();
    const query = { strategyId, $sort: { createdAt: -1 } };
    try {
      const answer = await this.queries.service('strategies/ai').find<Page<AiResponse>>({ query });
      this.logger.trace('strategies/ai', strategyId, answer);
      publish(recordsOf(answer));
    } catch (error) {
      this.logger.error('strategies/ai', strategyId, error);
    }
  }

  /** The answer's text arrives in pieces, as created events of `strategies/ai/stream`. */
  askAi(strategyId: string, prompt: string, scope: AiScope): Promise<AiResponse> {
    return this.queries.service('strategies/ai').create({ strategyId, prompt, scope });
  }

  /** Resolves with the newest record, or null. */
  async getGenerationByStrategyId(strategyId: string): Promise<unknown> {
    const query = { strategyId, $limit: 1, $sort: { createdAt: -1 } };
    const generations = this.queries.service('strategies/generate');
    const answer = await generations.find<Page<unknown> | unknown[]>({ query });
    // The answer may be a list, a page or a single record. An empty list or page gives null, a
    // filled one its first entry, and anything else is returned as it came.
    const isList = Array.isArray(answer) || Array.isArray(answer?.data);
    return isList ? (recordsOf(answer)[0] ?? null) : answer;
  }

  async findHistory(strategyId: string, limit = 50): Promise<StrategyHistoryEntry[]> {
    const query = { strategyId, $sort: { createdAt: -1 }, $limit: limit };
    try {
      return await this.queries.readRecords('strategies/history', query);
    } catch (error) {
      this.logger.error('Error fetching strategy history', error);
      return [];
    }
  }

  /**
   * Sent on subscription, so subscribing twice makes two strategies.
   */
  createStrategy(): Observable<Strategy> {
    return this.add<Strategy>({ name: 'New Strategy' }, 'strategy').pipe(
      tap((strategy) => this.logger.debug('New strategy', strategy)),
    );
  }

  updateStrategy(id: string, changes: Partial<Strategy>): Observable<Strategy> {
    // Conversion, logging and `expect()` wait for the subscription, so each subscription sends a
    // request with a publisher of its own.
    return defer(() => {
      const sent = withNumbers(changes);
      this.logger.info('Updating strategy', id, sent);
      return this.write<Strategy>('PATCH', id, sent, this.strategy.expect());
    });
  }

  /** For changes that are made from the record itself, such as one more entry in a list. */
  changeStrategy(id: string, changesOf: (strategy: Strategy) => Partial<Strategy>): Promise<Strategy> {
    return this.records.change('strategies', id, changesOf, {
      // What arrives here holds the changed fields and also `was`, the values they were made from.
      // `withNumbers` passes `was` on untouched, so the back end can compare it with what is
      // stored.
      send: (changes) => firstValueFrom(this.updateStrategy(id, changes)),
    });
  }

  deleteStrategy(id: string): Observable<Strategy> {
    return this.write<Strategy>('DELETE', id).pipe(tap((strategy) => this.logger.debug('deleted', strategy)));
  }

  /**
   * Goes through `send` and not `write`, so no list is loaded anew afterwards.
   */
  deployStrategy(id: string, traderId: string): Observable<unknown> {
    return this.send('POST', `${id}/deploy`, { traderId });
  }

  runHyperopt(id: string): Observable<unknown> {
    return this.send('POST', `${id}/hyperopt`, {});
  }

  unsubscribeAll(): void {
    this.stop.next();
    this.stop.complete();
  }
}

/** The query of a list's first page, under which all its pages are cached. */
export function firstPage(sort?: Sort, searchTerm?: string): Query {
  // Equal arguments must give equal queries, or a further page would miss its list in the cache.
  // An empty order and an empty search text are left out, so `firstPage({}, '')` equals
  // `firstPage()`.
  return {
    configured: true,
    $limit: PAGE_SIZE,
    $skip: 0,
    ...sortedBy(sort),
    ...(searchTerm && { name: containing(searchTerm) }),
  };
}

/** Forms hold these as texts. */
function withNumbers(changes: Partial<Strategy>): Partial<Strategy> {
  // Converts only what is present, in a copy: '-0.12' becomes -0.12 and '0' becomes 0, while an
  // empty text or a missing field stays as it is. The conversions must follow `...changes` to win
  // over the texts.
  const { exit_profit_offset: offset, stoploss, protections } = changes;
  return {
    ...changes,
    ...(offset && { exit_profit_offset: Number(offset) }),
    ...(stoploss && { stoploss: Number(stoploss) }),
    ...(protections && {
      protections: protections.map((protection) => ({
        ...protection,
        stop_duration_candles: Number(protection.stop_duration_candles),
      })),
    }),
  };
}
