/** Of a number that is in percent: a gain with a plus, a loss with a minus, and what rounds to nothing without either. */
export function signed(percent = 0, decimals = 2): string {
  const size = `${Math.abs(percent).toFixed(decimals)}%`;
  if (!Number.parseFloat(size)) return size;
  return `${percent < 0 ? '-' : '+'}${size}`;
}

/** The first rows of a list that may be long, and how many more there are. */
export function firstOf(rows: readonly string[], most: number): string[] {
  const more = rows.length - most;
  return [...rows.slice(0, most), ...(more > 0 ? [`and ${more} more`] : [])];
}

export function counted(count: number, one: string, many = `${one}s`): string {
  return `${count} ${count === 1 ? one : many}`;
}
