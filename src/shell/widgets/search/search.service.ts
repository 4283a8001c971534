import { computed, inject, Injector, Service } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { defer, filter, firstValueFrom, map, type Observable } from 'rxjs';
import { ExchangesService } from '../../../core/exchanges/exchanges.service';
import { SessionEnd } from '../../../core/session/session-end';
import { StrategiesService } from '../../../core/strategies/strategies.service';
import { TradersService } from '../../../core/traders/traders.service';
import { findMatches, type SearchLists, type SearchResultGroup } from './search-results';

/** How long the lists are searched before they are loaded anew. */
const FRESH = 300_000;

/** Finds the user's traders, strategies and exchange accounts by name, among what the stores have loaded. */
@Service()
export class SearchService {
  private readonly injector = inject(Injector);
  private readonly traders = inject(TradersService);
  private readonly strategies = inject(StrategiesService);
  private readonly exchanges = inject(ExchangesService);

  private readonly loading = computed(
    () =>
      this.traders.tradersQuery.isFetching() ||
      this.strategies.strategiesQuery.isFetching() ||
      this.exchanges.exchangesQuery.isFetching(),
  );
  private cache?: { lists: Promise<SearchLists>; time: number };

  constructor() {
    inject(SessionEnd).ended$.subscribe(() => this.invalidateCache());
  }

  search(term: string): Observable<SearchResultGroup[]> {
    return defer(() => this.lists()).pipe(map((lists) => findMatches(lists, term)));
  }

  invalidateCache(): void {
    this.cache = undefined;
  }

  private lists(): Promise<SearchLists> {
    if (!this.cache || Date.now() - this.cache.time >= FRESH) {
      this.cache = { lists: this.load(), time: Date.now() };
    }
    return this.cache.lists;
  }

  /** A store that fails to load is searched as it is. */
  private async load(): Promise<SearchLists> {
    await Promise.allSettled([
      this.traders.getTraders(),
      this.strategies.getStrategies(),
      this.exchanges.getExchanges(),
    ]);
    // The stores show an answer a moment after it has come, and may only now begin with their first.
    await firstValueFrom(
      toObservable(this.loading, { injector: this.injector }).pipe(filter((busy) => !busy)),
    );
    const queries = [
      this.traders.tradersQuery,
      this.strategies.strategiesQuery,
      this.exchanges.exchangesQuery,
    ];
    if (queries.some((query) => query.status() === 'error')) this.invalidateCache(); // the next search tries again
    return {
      traders: this.traders.tradersList(),
      strategies: this.strategies.strategiesList(),
      exchanges: this.exchanges.exchangesList(),
    };
  }
}
