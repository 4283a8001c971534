import { environment } from '../environment';
import { digits, numberOf } from '../figures';

/** Coins that stand for a dollar. */
const DOLLARS = new Set(['USDT', 'USDC', 'BUSD', 'FDUSD', 'TUSD', 'DAI']);
const STATES = new Set(environment.fiat_display_currency.map(({ currency }) => currency));

/** The currency whose worth one of this has. */
export function standsFor(currency: string): string {
  return DOLLARS.has(currency) ? 'USD' : currency;
}

/** Whether it is money of a state, or stands for it: what somebody thinks in, and counts in hundredths. */
export function isMoney(currency: string): boolean {
  return STATES.has(standsFor(currency));
}

/** An amount with the sign of its currency, "—" for a missing one. Coins have the decimals that they need. */
export function formatMoney(amount: number | null | undefined, currency: string, decimals?: number): string {
  const number = numberOf(amount);
  if (number === undefined) return '—';
  const [least, most] = [decimals ?? 2, decimals ?? mostDecimals(currency)];
  const key = `${currency} ${least} ${most}`;
  let format = formats.get(key);
  if (!format) formats.set(key, (format = formatOf(currency, least, most)));
  return format.format(number).replace(ANY, currency);
}

/** The same without the sign, for screens that put the currency's name or picture beside it. */
export function formatAmount(
  amount: number | null | undefined,
  currency: string,
  most = mostDecimals(currency),
): string {
  // The dust of a coin isn't nothing.
  const isDust = most > 2 && Math.abs(amount ?? 0) < 0.5 * 10 ** -most;
  return digits(amount, 2, isDust ? 8 : most);
}

/** The sign of a currency as Americans write it. */
export function symbolOf(currency: string): string {
  const parts = formatOf(currency, 0, 0).formatToParts(0);
  const symbol = parts.find(({ type }) => type === 'currency')!.value;
  return symbol === ANY ? currency : symbol;
}

function mostDecimals(currency: string): number {
  return isMoney(currency) ? 2 : 8;
}

/** By currency and decimals; making one takes far longer than using it. */
const formats = new Map<string, Intl.NumberFormat>();

/** Stands for codes of coins, which may have more than three letters. Its sign differs from browser to browser. */
const ANY = 'XXX';

function formatOf(currency: string, least: number, most: number): Intl.NumberFormat {
  return new Intl.NumberFormat('en-US', {
    style: 'currency',
    ...(/^[a-z]{3}$/i.test(currency) ? { currency } : { currency: ANY, currencyDisplay: 'code' }),
    minimumFractionDigits: least,
    maximumFractionDigits: most,
    signDisplay: 'negative', // no minus before what rounds to nothing
  });
}
