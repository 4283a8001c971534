import { inject, Service } from '@angular/core';
import type { FetchQueryOptions } from '@tanstack/angular-query-experimental';
import { defer, map, type Observable } from 'rxjs';
import type { Page } from '../../../core/backend/backend.service';
import { QueryService, type Query } from '../../../core/backend/query.service';
import { ExchangesService } from '../../../core/exchanges/exchanges.service';
import { recordsOf } from '../../../core/store/queries';
import { StrategiesService } from '../../../core/strategies/strategies.service';
import { TradersService } from '../../../core/traders/traders.service';
import { MINUTE } from '../../../records/time';
import { findMatches, type SearchLists, type SearchResultGroup } from './search-results';

/** How long the lists are searched before they are loaded anew. */
const FRESH = 5 * MINUTE;

/** Finds the user's traders, strategies and exchange accounts by name, among what the stores have loaded. */
@Service()
export class SearchService {
  private readonly queries = inject(QueryService);
  private readonly traders = inject(TradersService);
  private readonly strategies = inject(StrategiesService);
  private readonly exchanges = inject(ExchangesService);

  private cache?: { lists: Promise<SearchLists>; time: number };
  /** Why a list is missing. */
  private failure: unknown;

  /** Fails when nothing is found, but not all could be searched. */
  search(term: string): Observable<SearchResultGroup[]> {
    return defer(() => this.lists()).pipe(
      map((lists) => {
        const groups = findMatches(lists, term);
        if (!groups.length && this.failure) throw this.failure;
        return groups;
      }),
    );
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

  private async load(): Promise<SearchLists> {
    this.failure = undefined;
    const [traders, strategies, exchanges] = await Promise.all([
      this.recordsIn(this.traders.list()),
      this.recordsIn(this.strategies.list()),
      this.recordsIn(this.exchanges.list()),
    ]);
    return { traders, strategies, exchanges };
  }

  /** A list that fails to load is searched as it was, and the next search tries again. */
  private async recordsIn<T>(
    list: FetchQueryOptions<Page<T>, Error, Page<T>, (string | Query)[]>,
  ): Promise<T[]> {
    try {
      return recordsOf(await this.queries.queryClient.fetchQuery({ ...list, staleTime: 0 }));
    } catch (error) {
      this.invalidateCache();
      const known = this.queries.getData<Page<T>>(list.queryKey);
      if (!known) this.failure = error;
      return recordsOf(known);
    }
  }
}
