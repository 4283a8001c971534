import type { TaggedTrade } from './dashboard.record';

export interface TradeSort<Field extends keyof TaggedTrade = keyof TaggedTrade> {
  field: Field;
  dir: 'asc' | 'desc';
}

/** The order after a click on a column: the other way round, or that column from its largest value down. */
export function nextSort<Field extends keyof TaggedTrade>(
  { field, dir }: TradeSort<Field>,
  chosen: Field,
): TradeSort<Field> {
  return { field: chosen, dir: field === chosen && dir !== 'asc' ? 'asc' : 'desc' };
}

/** A trade without the value counts as 0. */
export function inOrder(trades: readonly TaggedTrade[], { field, dir }: TradeSort): TaggedTrade[] {
  const sign = dir === 'asc' ? 1 : -1;
  const valueOf = (trade: TaggedTrade) => Number(trade[field]) || 0;
  return trades.toSorted((a, b) => sign * (valueOf(a) - valueOf(b)));
}
