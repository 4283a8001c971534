import type { BalanceItem, ExchangeLedgerEntry } from '../../../records/exchange';
import { addend } from '../../../core/figures';
import { inWords } from '../../../core/words';

export interface Share {
  label: string;
  value: number;
}

const MOST_COINS = 10;

/** The coins that are worth most, and all others together. */
export function holdingShares(items: BalanceItem[] = []): Share[] {
  const coins = items
    .map(({ symbol, fiat }) => ({ label: symbol?.split('/')[0] || 'Unknown', value: addend(fiat) }))
    .sort((a, b) => b.value - a.value);
  const others = coins.splice(MOST_COINS);
  if (others.length) {
    coins.push({ label: 'Others', value: others.reduce((sum, { value }) => sum + value, 0) });
  }
  return coins.map(({ label, value }) => ({ label, value: Math.round(value * 100) / 100 }));
}

/** How many entries there are of each type, in the order in which the types first occur. */
export function ledgerTypeShares(entries: Pick<ExchangeLedgerEntry, 'type'>[]): Share[] {
  const types = Map.groupBy(entries, ({ type }) => type || 'unknown');
  return Array.from(types, ([type, { length }]) => ({ label: inWords(type), value: length }));
}
