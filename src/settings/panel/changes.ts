/** The newest values with the changes that were made to the shown ones: the others may have changed in another window. */
export function withChanges<T extends object>(newest: T, shown: T, wanted: T): T {
  const fields = Object.keys(wanted).map((name) => {
    const key = name as keyof T;
    const [now, before, value] = [newest[key], shown[key], wanted[key]];
    if (typeof value === 'object' && value) return [key, withChanges(now as object, before as object, value)];
    return [key, value === before ? now : value];
  });
  return Object.fromEntries(fields) as T;
}
