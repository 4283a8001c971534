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

/** With a capital at the beginning: "urgent" is "Urgent". */
export function capitalised(word: string): string {
  return word.charAt(0).toUpperCase() + word.slice(1);
}
