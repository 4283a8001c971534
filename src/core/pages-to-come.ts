/**
 * Areas whose pages don't stand yet. What leads there is hidden, and comes back with the pages; a test compares
 * the list with the routes.
 */
export const PAGES_TO_COME: readonly string[] = [];

export function hasPage(address: string): boolean {
  return !PAGES_TO_COME.includes(address.split(/[/?#]/)[1]);
}
