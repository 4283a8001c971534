/** The colour of a gain, a loss, or neither. */
export function inkOf(amount: number | undefined): string {
  if (!amount) return 'text-secondary';
  return amount > 0 ? 'text-profit' : 'text-loss';
}
