/** By how much a figure differs from an earlier one, in percent; nothing when the two can't be compared. */
export function changeOf(now?: number, before?: number): string | undefined {
  if (!before || now === undefined || !Number.isFinite(now)) return undefined;
  return ((100 * (now - before)) / Math.abs(before)).toFixed(2);
}
