import { formatMoney, isMoney, standsFor } from '../../core/currency/format-money';
import type { Money } from '../../core/currency/money';

/**
 * In which currency the prices of a pair are shown, and by what they are multiplied for that: the user's own.
 * What is paid in coins stays in coins, since the price of one coin in another is no amount of money.
 */
export function priceScale(pair: string, money: Money): { currency: string; rate: number } {
  const quote = pair.split('/')[1] ?? 'USD';
  const rate = isMoney(quote) ? money.worth(1, quote) : undefined;
  return rate === undefined ? { currency: standsFor(quote), rate: 1 } : { currency: money.currency, rate };
}

/** Small prices have more decimals, so that one sees them move; large ones have those of money. */
export function formatPrice(price: number, currency: string): string {
  const size = price ? Math.floor(Math.log10(Math.abs(price))) : 0;
  return formatMoney(price, currency, size < 2 ? Math.min(8, 3 - size) : 2);
}
