const TONES: Record<string, string> = {
  urgent: 'bg-loss-soft text-loss',
  high: 'bg-orange-soft text-orange',
  medium: 'bg-warning-soft text-warning',
  low: 'bg-profit-soft text-profit',
};

/** The colours of a chip with that priority. */
export function toneOfPriority(priority: string | null | undefined): string {
  return TONES[priority ?? ''] ?? 'bg-muted text-secondary';
}
