import { queryOptions } from '@tanstack/angular-query-experimental';
import type { Page } from '../../core/backend/backend.service';
import type { QueryService } from '../../core/backend/query.service';
import { firstPage } from '../../core/strategies/strategies.service';
import type { ListOrder, SortDirection } from '../../kit/list-drawer/list-controls';
import type { Strategy } from '../../records/strategy';

export const ORDER: ListOrder = {
  storageKey: 'strategies-sort-direction',
  initial: -1,
  labels: { [-1]: 'Newest first', 1: 'Oldest first' },
};

export const PAGE_SIZE = 20;
/** What a row shows; whole records of thousands of strategies would take seconds. */
const ROW_FIELDS: (keyof Strategy)[] = ['name', 'last', 'updatedAt'];

/** Options of a cached find that keeps as many rows as are shown: a change must not send a long list back to its first page. */
export function rowsOf(queries: QueryService, direction: SortDirection, name = '') {
  const first = firstPage({ updatedAt: direction }, name);
  const queryKey = ['strategies', 'find', first];
  const shown = () => queries.getData<Page<Strategy>>(queryKey)?.data.length ?? 0;
  const load = async (): Promise<Page<Strategy>> => {
    const query = { ...first, $limit: Math.max(PAGE_SIZE, shown()), $select: ROW_FIELDS };
    const page = await queries.service('strategies').find<Page<Strategy>>({ query });
    // A further page may have arrived meanwhile.
    return shown() > query.$limit ? load() : page;
  };
  return queryOptions({ queryKey, queryFn: load });
}
