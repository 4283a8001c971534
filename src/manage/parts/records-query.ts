import { computed, inject, type Signal } from '@angular/core';
import { injectQuery } from '@tanstack/angular-query-experimental';
import type { Page } from '../../core/backend/backend.service';
import { QueryService, type Query } from '../../core/backend/query.service';
import { recordsOf } from '../../core/store/queries';
import type { Reading } from './failure.component';

/** The key of lists over all users' records: the signed-in user's own lists of the same paths stay apart from them. */
export const ALL_USERS = { admin: true };

interface Request {
  query: Query;
  /** What the answer is kept under, where it isn't the query. */
  key?: object;
  enabled?: boolean;
}

/** A cached find of a console; signals that the request reads move it to another answer. */
export function injectRecords<T>(
  path: string,
  request: () => Request,
): Reading & { records: Signal<T[]>; total: Signal<number>; loading: Signal<boolean> } {
  const queries = inject(QueryService);
  const answer = injectQuery(() => {
    const { query, key = query, enabled = true } = request();
    return {
      queryKey: [path, 'find', key],
      queryFn: () => queries.service(path).find<Page<T> | T[]>({ query }),
      enabled,
    };
  });
  const records = computed(() => recordsOf(answer.data()));
  const total = computed(() => {
    const data = answer.data();
    return data && 'total' in data ? data.total : records().length;
  });
  return {
    records,
    total,
    loading: computed(() => answer.isPending()),
    failed: computed(() => answer.isLoadingError()),
    load: () => answer.refetch(),
  };
}
