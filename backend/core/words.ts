/** Of a number that is in percent: a gain with a plus, a loss with a minus, and what rounds to nothing without either. */
export function signed(percent = 0, decimals = 2): string {
  const size = `${Math.abs(percent).toFixed(decimals)}%`;
  if (!Number.parseFloat(size)) return size;
  return `${percent < 0 ? '-' : '+'}${size}`;
}

export function counted(count: number, one: string, many = `${one}s`): string {
  return `${count} ${count === 1 ? one : many}`;
}
