import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import type { FetchQueryOptions, QueryKey } from '@tanstack/angular-query-experimental';
import { QueryService } from './query.service';

/** Asks for what a page shows first, while the frame around it is still being drawn. */
export function askAhead<T, Key extends QueryKey>(
  options: (queries: QueryService) => FetchQueryOptions<T, Error, T, Key>,
): CanActivateFn {
  return () => {
    const queries = inject(QueryService);
    void queries.queryClient.prefetchQuery(options(queries));
    return true;
  };
}
