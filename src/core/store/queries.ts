import type { Page } from '../backend/backend.service';
import type { Query } from '../backend/query.service';

/** Field names with 1 for ascending and -1 for descending. */
export type Sort = Record<string, 1 | -1>;

/** The records of an answer, which is a page or the bare list. */
export function recordsOf<T>(answer: Page<T> | T[] | null | undefined): T[] {
  if (Array.isArray(answer)) return answer;
  return Array.isArray(answer?.data) ? answer.data : [];
}

/** An empty order is left out, so that it makes no difference to the cache. */
export function sortedBy(sort: Sort = {}): Query {
  return Object.keys(sort).length ? { $sort: sort } : {};
}

/** Matches a field that holds the text as it stands, brackets and dots included, in any case. */
export function containing(text: string): { $regex: string; $options: 'i' } {
  return { $regex: text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&'), $options: 'i' };
}
