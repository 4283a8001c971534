/** A fraction in percent, such as 5.00% for 0.05. */
export function formatPercentage(fraction: number): string {
  return `${(fraction * 100).toFixed(2)}%`;
}

export function toneOf(value: number): string {
  return value > 0 ? 'text-profit' : value < 0 ? 'text-loss' : 'text-secondary';
}
