/*
 * Gives the list's query one definition, used by the route before the page opens and by the page
 * itself.
 */
import type { Page } from '../../core/backend/backend.service';
import type { QueryService } from '../../core/backend/query.service';
import { traderRows } from '../../core/session/first-queries';
import { containing } from '../../core/store/queries';
import type { ListOrder, SortDirection } from '../../kit/list-drawer/list-controls';
import type { Trader } from '../../records/trader';

/**
 * The route and the list's controls both read this, so they start from the same direction.
 */
export const ORDER: ListOrder = {
  storageKey: 'traders-sort-direction',
  initial: -1,
  labels: { [-1]: 'Newest first', 1: 'Oldest first' },
};

/** Options of the list's cached find. */
export function rowsOf(queries: QueryService, direction: SortDirection, name = '') {
  // An empty name spreads to nothing, which leaves the filter out.
  return queries.find<Page<Trader>>('traders', () => ({
    ...traderRows(direction),
    ...(name && { name: containing(name) }),
  }))();
}
