import { environment } from '../../core/environment';
import type { CurrencyService } from '../../core/currency/currency.service';
import { formatMoney } from '../../core/currency/format-money';

/** Coins that stand for a dollar. */
const DOLLARS = new Set(['USDT', 'USDC', 'BUSD', 'FDUSD', 'TUSD', 'DAI']);
const MONEY = new Set(environment.fiat_display_currency.map(({ currency }) => currency));

/**
 * The price of a pair in the user's currency. What is paid in coins stays in coins: the price of one coin in
 * another is no amount of money. Small prices have more decimals, so that one sees them move;
 * large ones have those of money, or none.
 */
export function formatPrice(
  price: number,
  pair: string,
  currencies: Pick<CurrencyService, 'convert' | 'currency'>,
  cents = 2,
): string {
  const quote = pair.split('/')[1] ?? 'USD';
  const paidIn = DOLLARS.has(quote) ? 'USD' : quote;
  const amount = MONEY.has(paidIn) ? currencies.convert(price, paidIn) : price;
  const size = amount ? Math.floor(Math.log10(Math.abs(amount))) : 0;
  const decimals = size < 2 ? Math.min(8, 3 - size) : cents;
  // An amount that is not converted is in its own currency, be it that its rate is unknown.
  return formatMoney(amount, amount === price ? paidIn : currencies.currency, decimals);
}
