import { inject, Service } from '@angular/core';
import { defer, map, type Observable } from 'rxjs';
import type { Page } from '../../../core/backend/backend.service';
import { QueryService, type Query } from '../../../core/backend/query.service';
import { recordsOf } from '../../../core/store/queries';
import type { Paths } from '../../../records/paths';
import { MINUTE } from '../../../records/time';
import { findMatches, type SearchLists, type SearchResultGroup } from './search-results';

/** How long the lists are searched before they are loaded anew. */
const FRESH = 5 * MINUTE;

/** Finds the user's traders, strategies and exchange accounts by name: all of them, not only those in lists. */
@Service()
export class SearchService {
  private readonly queries = inject(QueryService);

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
      this.recordsIn('traders', { $select: ['name', 'which', 'exchange', 'running'] }),
      this.recordsIn('strategies', { configured: true, $select: ['name'] }),
      this.recordsIn('exchanges', { $select: ['name'] }),
    ]);
    return { traders, strategies, exchanges };
  }

  /** A list that fails to load is searched as it was, and the next search tries again. */
  private async recordsIn<P extends keyof SearchLists>(path: P, query: Query): Promise<Paths[P][]> {
    const list = this.queries.find<Page<Paths[P]>>(path, () => query)();
    try {
      return recordsOf(await this.queries.queryClient.fetchQuery({ ...list, staleTime: 0 }));
    } catch (error) {
      this.invalidateCache();
      const known = this.queries.getData<Page<Paths[P]>>(list.queryKey);
      if (!known) this.failure = error;
      return recordsOf(known);
    }
  }
}
