/** Of a number that is in percent: a gain with a plus, a loss with a minus, and what rounds to nothing without either. */
export function signed(percent = 0, decimals = 2): string {
  const size = `${Math.abs(percent).toFixed(decimals)}%`;
  if (!Number.parseFloat(size)) return size;
  return `${percent < 0 ? '-' : '+'}${size}`;
}

/** Nobody reads longer lists in an answer, and each answer is kept. */
const MOST_ROWS = 20;

/** The first rows of a list that may be long, and how many more there are. */
export function firstOf(rows: readonly string[], most = MOST_ROWS): string[] {
  const more = rows.length - most;
  return [...rows.slice(0, most), ...(more > 0 ? [`and ${more} more`] : [])];
}

/** The same as points below each other; Markdown needs "-" as their mark. */
export function listed(rows: readonly string[], { most = MOST_ROWS, mark = '•' } = {}): string {
  return firstOf(rows, most)
    .map((row) => `${mark} ${row}`)
    .join('\n');
}

export function counted(count: number, one: string, many = `${one}s`): string {
  return `${count} ${count === 1 ? one : many}`;
}

/** "This, that and the other". */
export const LIST = new Intl.ListFormat('en-GB');
