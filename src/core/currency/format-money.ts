import { environment } from '../environment';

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
  return write(amount, currency, { style: 'currency', decimals });
}

/** The same without the sign, for screens that put the currency's name or picture beside it. */
export function formatAmount(amount: number | null | undefined, currency: string, most?: number): string {
  return write(amount, currency, { style: 'decimal', most });
}

/** The sign of a currency as Americans write it. */
export function symbolOf(currency: string): string {
  const parts = formatOf('currency', currency, 0, 0).formatToParts(0);
  const symbol = parts.find(({ type }) => type === 'currency')!.value;
  return symbol === '¤' ? currency : symbol;
}

export function isNumber(amount: unknown): amount is number {
  return typeof amount === 'number' && !Number.isNaN(amount);
}

type Style = 'currency' | 'decimal';

/** By what they write; making one takes far longer than using it. */
const formats = new Map<string, Intl.NumberFormat>();

function write(
  amount: number | null | undefined,
  currency: string,
  { style, decimals, most = 8 }: { style: Style; decimals?: number; most?: number },
): string {
  if (!isNumber(amount)) return '—';
  const [from, to] = decimals !== undefined ? [decimals, decimals] : [2, isMoney(currency) ? 2 : most];
  const key = `${style} ${currency} ${from} ${to}`;
  let format = formats.get(key);
  if (!format) formats.set(key, (format = formatOf(style, currency, from, to)));
  return format.format(amount).replace('¤', `${currency}\u00a0`);
}

/** Codes of coins may have more than three letters: the formatter then writes "¤", which stands for any currency. */
function formatOf(style: Style, currency: string, least: number, most: number): Intl.NumberFormat {
  return new Intl.NumberFormat('en-US', {
    style,
    currency: /^[a-z]{3}$/i.test(currency) ? currency : 'XXX',
    minimumFractionDigits: least,
    maximumFractionDigits: most,
    signDisplay: 'negative', // no minus before what rounds to nothing
  });
}
