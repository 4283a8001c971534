/**
 * The user's own edits of a form, and for all else what is stored by now: somebody may have saved the same record
 * from another window since the form was filled. Groups of fields are merged field by field, lists of texts and of
 * records entry by entry; other lists are one thing.
 */
export function mergeEdits<T extends object>(edited: T, before: T, stored: T): T {
  const fields = Object.keys(edited) as (keyof T)[];
  return Object.fromEntries(
    fields.map((field) => [field, merged(edited[field], before[field], stored[field])]),
  ) as T;
}

/** What was added, taken out or changed, applied to a list as it is stored by now. */
export function mergeLists<T>(
  edited: readonly T[],
  before: readonly T[],
  stored: readonly T[],
  keyOf: (entry: T) => unknown = (entry) => entry,
): T[] {
  const find = (list: readonly T[], entry: T) => list.find((one) => keyOf(one) === keyOf(entry));
  const kept = stored
    .filter((entry) => find(edited, entry) !== undefined || find(before, entry) === undefined)
    .map((entry) => {
      const [own, was] = [find(edited, entry), find(before, entry) ?? entry];
      return isGroup(own) ? { ...entry, ...mergeEdits<object>(own, was as object, entry as object) } : entry;
    });
  const added = edited.filter(
    (entry) => find(before, entry) === undefined && find(stored, entry) === undefined,
  );
  return [...kept, ...added];
}

export function isSame(one: unknown, other: unknown): boolean {
  return JSON.stringify(one) === JSON.stringify(other);
}

function merged(now: unknown, was: unknown, is: unknown): unknown {
  if (isGroup(now) && isGroup(was) && isGroup(is)) {
    const added = Object.entries(is).filter(([field]) => !(field in was) && !(field in now));
    return { ...Object.fromEntries(added), ...mergeEdits(now, was, is) };
  }
  if (isSame(now, was)) return is;
  const lists = [now, was, is];
  const hasKeys = (list: unknown) => Array.isArray(list) && list.every((entry) => idOf(entry) !== undefined);
  if (isSame(was, is) || !lists.every(hasKeys)) return now;
  return mergeLists(now as unknown[], was as unknown[], is as unknown[], idOf);
}

function idOf(entry: unknown): unknown {
  return isGroup(entry) ? (entry as { _id?: unknown })._id : entry;
}

function isGroup(value: unknown): value is object {
  return !!value && typeof value === 'object' && !Array.isArray(value);
}
