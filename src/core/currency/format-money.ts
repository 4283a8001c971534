/** By currency and decimals; making one takes far longer than using it. */
const formats = new Map<string, Intl.NumberFormat>();

/** Small amounts show six decimals, so that they don't read as nothing. */
export function formatMoney(
  amount: number,
  currency: string,
  decimals = amount && Math.abs(amount) < 0.01 ? 6 : 2,
): string {
  const key = `${currency} ${decimals}`;
  let format = formats.get(key);
  if (!format) formats.set(key, (format = formatOf(currency, decimals)));
  return format.format(amount).replace('¤', `${currency}\u00a0`);
}

/** The sign of a currency as Americans write it. */
export function symbolOf(currency: string): string {
  const parts = formatOf(currency, 0).formatToParts(0);
  const symbol = parts.find(({ type }) => type === 'currency')!.value;
  return symbol === '¤' ? currency : symbol;
}

/** Codes of coins may have more than three letters: the formatter then writes "¤", which stands for any currency. */
function formatOf(currency: string, decimals: number): Intl.NumberFormat {
  return new Intl.NumberFormat('en-US', {
    style: 'currency',
    currency: /^[a-z]{3}$/i.test(currency) ? currency : 'XXX',
    minimumFractionDigits: decimals,
    maximumFractionDigits: decimals,
    signDisplay: 'negative', // no minus before what rounds to nothing
  });
}
