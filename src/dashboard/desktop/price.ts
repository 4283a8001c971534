import { environment } from '../../core/environment';
import type { CurrencyService } from '../../core/currency/currency.service';
import { formatMoney } from '../../core/currency/format-money';

/** Coins that stand for a dollar. */
const DOLLARS = new Set(['USDT', 'USDC', 'BUSD', 'FDUSD', 'TUSD', 'DAI']);
const MONEY = new Set(environment.fiat_display_currency.map(({ currency }) => currency));

/**
 * In which currency the prices of a pair are shown, and by what they are multiplied for that: the user's own.
 * What is paid in coins stays in coins, since the price of one coin in another is no amount of money.
 */
export function priceScale(
  pair: string,
  currencies: Pick<CurrencyService, 'convert' | 'currency'>,
): { currency: string; rate: number } {
  const quote = pair.split('/')[1] ?? 'USD';
  const currency = DOLLARS.has(quote) ? 'USD' : quote;
  const rate = MONEY.has(currency) ? currencies.convert(1, currency) : 1;
  // An amount that doesn't change is in its own currency, be it that its rate is unknown.
  return { currency: rate === 1 ? currency : currencies.currency, rate };
}

/** Small prices have more decimals, so that one sees them move; large ones have those of money, or none. */
export function formatPrice(price: number, currency: string, cents = 2): string {
  const size = price ? Math.floor(Math.log10(Math.abs(price))) : 0;
  return formatMoney(price, currency, size < 2 ? Math.min(8, 3 - size) : cents);
}
