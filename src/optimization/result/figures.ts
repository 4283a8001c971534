import { formatCurrency, formatNumber, getCurrencySymbol } from '@angular/common';

/** With commas, and exactly that many decimals; nothing for a missing number. */
export function digits(value: number | null | undefined, decimals = 2): string {
  return value === null || value === undefined
    ? ''
    : formatNumber(value, 'en-US', `1.${decimals}-${decimals}`);
}

/** Of a number that is in percent already. */
export function percent(value: number | null | undefined, decimals = 2): string {
  return `${digits(value ?? 0, decimals)}%`;
}

/** Of a fraction: 0.05 is 5 %. */
export function share(value: number | null | undefined, decimals = 2): string {
  return percent((value ?? 0) * 100, decimals);
}

export function money(value: number | null | undefined, currency: string): string {
  return formatCurrency(value ?? 0, 'en-US', getCurrencySymbol(currency, 'narrow'), currency, '1.2-2');
}

/** Green for a gain, red for a loss. */
export function toneOf(value: number | null | undefined): string {
  if (!value) return 'text-secondary';
  return value > 0 ? 'text-profit' : 'text-loss';
}

/** In minutes, hours and days. */
export function formatMinutes(minutes: number): string {
  if (minutes < 60) return `${minutes}m`;
  const hours = Math.floor(minutes / 60);
  const rest = `${minutes % 60}m`;
  return hours < 24 ? `${hours}h ${rest}` : `${Math.floor(hours / 24)}d ${hours % 24}h ${rest}`;
}
