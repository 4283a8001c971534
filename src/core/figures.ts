/**
 * How figures are written and coloured on all screens. What is missing, or couldn't be formed, is a dash: who wants
 * it to read as nothing says so (`percent(profit ?? 0)`). Amounts of money are written in `core/currency`.
 */

/** By their least and their most decimals; making one takes far longer than using it. */
const formats = new Map<string, Intl.NumberFormat>();

/** A number of a record, also where the service has written it as a text; nothing where it can't be read. */
export function numberOf(value: unknown): number | undefined {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof number === 'number' && !Number.isNaN(number) ? number : undefined;
}

/** The same for a sum, with which a text would be strung together; what can't be read adds nothing. */
export function addend(value: unknown): number {
  return numberOf(value) ?? 0;
}

/** With commas, and exactly that many decimals, or up to `most`. */
export function digits(value: number | null | undefined, decimals = 2, most = decimals): string {
  const number = numberOf(value);
  if (number === undefined) return '—';
  const key = `${decimals} ${most}`;
  let format = formats.get(key);
  if (!format) {
    format = new Intl.NumberFormat('en-US', {
      minimumFractionDigits: decimals,
      maximumFractionDigits: most,
      signDisplay: 'negative', // no minus before what rounds to nothing
    });
    formats.set(key, format);
  }
  return format.format(number);
}

/** Of a number that is in percent already. */
export function percent(value: number | null | undefined, decimals = 2, most = decimals): string {
  const text = digits(value, decimals, most);
  return text === '—' ? text : `${text}%`;
}

/** The same, but what isn't nothing never reads as nothing: two digits of it are shown. */
export function smallPercent(value: number | null | undefined, decimals = 2, most = decimals): string {
  const size = Math.abs(value ?? 0);
  const isHidden = size > 0 && size < 0.5 * 10 ** -most;
  return percent(value, decimals, isHidden ? 1 - Math.floor(Math.log10(size)) : most);
}

/** Of a fraction: 0.05 is 5 %. */
export function share(value: number | null | undefined, decimals = 2): string {
  return percent(value && value * 100, decimals);
}

/** Green for a gain, red for a loss, and for nothing what the screen wants it to count as. */
export function toneOf(amount: number | null | undefined, nothing = 'text-secondary'): string {
  const number = numberOf(amount);
  if (!number) return nothing;
  return number > 0 ? 'text-profit' : 'text-loss';
}

/** The same of a percentage with two decimals: a loss that reads as nothing is neither, and nor is a dash. */
export function percentTone(value: number | undefined, nothing?: string): string {
  return value! >= 0 || value! <= -0.005 ? toneOf(value, nothing) : 'text-secondary';
}

/** Of a trader's pod; unknown as long as it hasn't answered. */
export function healthInk(healthy: boolean | undefined): string {
  if (healthy === undefined) return 'text-secondary';
  return healthy ? 'text-profit' : 'text-loss';
}

const SECONDS = { d: 86_400, h: 3600, m: 60, s: 1 };

/** A span of seconds in some of the units "dhms", from the first that counts on: "2d 5h", "1h 25m", "45s". */
export function duration(seconds: number, units = 'hms', most = 2): string {
  let rest = Math.max(0, seconds);
  const parts = Array.from(units, (unit) => {
    const length = SECONDS[unit as keyof typeof SECONDS];
    const count = Math.floor(rest / length);
    rest -= count * length;
    return { count, text: `${count}${unit}` };
  });
  const first = parts.findIndex(({ count }) => count); // -1 for none: then the last one says 0
  return parts
    .slice(first)
    .slice(0, most)
    .map(({ text }) => text)
    .join(' ');
}

/** Hours, minutes and seconds, each with two digits at least: a trade of days has more than 24 hours. */
export function formatSecondsToHMS(seconds: number | undefined): string {
  const whole = Math.floor(Math.max(0, seconds || 0));
  return [Math.floor(whole / 3600), Math.floor(whole / 60) % 60, whole % 60]
    .map((part) => String(part).padStart(2, '0'))
    .join(':');
}
