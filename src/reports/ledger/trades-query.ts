/*
 * Translates the ledger's filters and page into one query for the back end, which then filters,
 * sorts and cuts out the page.
 */
import type { Query } from '../../core/backend/query.service';
import { containing } from '../../core/store/queries';
import { dateRangeOf } from '../filters/date-ranges';

export interface TradeFilters {
  searchQuery: string;
  exchanges: readonly string[];
  /** By the engine's names. */
  strategies: readonly string[];
  dateRange: string;
  /** Whether to show trades with "real" or with "simulated" money only. */
  money: string;
}

export interface TradesPage {
  pageIndex: number;
  pageSize: number;
  sortField: string;
  sortDirection: 1 | -1;
}

export function tradesQuery(
  filters: TradeFilters,
  page: TradesPage,
  timezone: string,
  now = Date.now(),
): Query {
  const { exchanges, strategies, money } = filters;
  const search = filters.searchQuery.trim();
  // The time zone decides where days begin; callers can fix the present moment to get repeatable
  // ranges.
  const range = dateRangeOf(filters.dateRange, timezone, now);
  // Spreading 0, false, undefined or an empty text adds no key, so an unset filter leaves no
  // condition. A range includes its start and excludes its end, and without an end it stays open.
  return {
    $limit: page.pageSize,
    $skip: page.pageIndex * page.pageSize,
    $sort: { [page.sortField]: page.sortDirection },
    ...(exchanges.length && { exchange: { $in: exchanges } }),
    ...(strategies.length && { strategy: { $in: strategies } }),
    ...(search && { pair: containing(search) }),
    ...(range && {
      open_date: {
        $gte: new Date(range.from).toISOString(),
        ...(range.before && { $lt: new Date(range.before).toISOString() }),
      },
    }),
    ...(money === 'real' && { dry_run: { $ne: true } }),
    ...(money === 'simulated' && { dry_run: true }),
  };
}
