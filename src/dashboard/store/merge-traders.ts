import type { Trader } from '../../records/trader';

/** The back end touches `updatedAt` with every change; the others tell of what it only announces. */
const CHANGING = ['healthy', 'ping', 'status', 'running', 'profit', 'openTrades', 'updatedAt'];

export function hasTraderChanged(before: Trader, after: Trader): boolean {
  const [old, fresh] = [before, after] as unknown as Record<string, unknown>[];
  return CHANGING.some((field) => JSON.stringify(old[field]) !== JSON.stringify(fresh[field]));
}

/**
 * Takes over a fresh list. Traders without news stay the same objects, and so does a list without any: what
 * shows them has nothing to draw then. What was announced since the list was made holds.
 */
export function smartMergeTraderArrays(
  current: readonly Trader[],
  fresh: readonly Trader[],
): readonly Trader[] {
  const known = new Map(current.map((trader) => [trader._id, trader]));
  const merged = fresh.map((trader) => {
    const before = known.get(trader._id);
    const isKnown = before && (before.updatedAt! > trader.updatedAt! || !hasTraderChanged(before, trader));
    return isKnown ? before : trader;
  });
  const isSame =
    merged.length === current.length && merged.every((trader) => known.get(trader._id) === trader);
  return isSame ? current : merged;
}
