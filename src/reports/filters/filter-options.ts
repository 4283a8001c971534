export interface FilterOption {
  value: string;
  label: string;
}

/** Each value once, in the order in which they come first; empty ones are left out. */
export function optionsOf(values: string[], labelOf = (value: string) => value): FilterOption[] {
  return [...new Set(values)].filter(Boolean).map((value) => ({ value, label: labelOf(value) }));
}

export function isChosen(value: string, choice: string): boolean {
  return choice === 'all' || value === choice;
}
