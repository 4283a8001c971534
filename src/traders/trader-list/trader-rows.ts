import type { Page } from '../../core/backend/backend.service';
import type { QueryService } from '../../core/backend/query.service';
import { containing } from '../../core/store/queries';
import type { ListOrder, SortDirection } from '../../kit/list-drawer/list-controls';
import type { Trader } from '../../records/trader';

export const ORDER: ListOrder = {
  storageKey: 'traders-sort-direction',
  initial: -1,
  labels: { [-1]: 'Newest first', 1: 'Oldest first' },
};

/** What a row shows; a whole trader comes with all its trades. */
const ROW_FIELDS: (keyof Trader)[] = [
  'name',
  'stake_currency',
  'dry_run',
  'running',
  'status',
  'healthy',
  'ping',
  'performance',
];

/** Options of the list's cached find. */
export function rowsOf(queries: QueryService, direction: SortDirection, name = '') {
  return queries.find<Page<Trader>>('traders', () => ({
    $sort: { updatedAt: direction },
    $select: ROW_FIELDS,
    ...(name && { name: containing(name) }),
  }))();
}
