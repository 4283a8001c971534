/**
 * The user's own edits of a form, and for all else what is stored by now: somebody may have saved the same record
 * from another window since the form was filled. Groups of fields are merged field by field, lists are not.
 */
export function mergeEdits<T extends object>(edited: T, before: T, stored: T): T {
  const fields = Object.keys(edited) as (keyof T)[];
  const merged = fields.map((field) => {
    const [now, was, is] = [edited[field], before[field], stored[field]];
    if (isGroup(now) && isGroup(was) && isGroup(is)) return [field, mergeEdits(now, was, is)];
    return [field, isSame(now, was) ? is : now];
  });
  return Object.fromEntries(merged) as T;
}

/** Just the fields that the user has changed: a patch of them leaves what others have saved of the rest. */
export function editsOf<T extends object>(edited: T, before: T): Partial<T> {
  const fields = Object.keys(edited) as (keyof T)[];
  const changed = fields.filter((field) => !isSame(edited[field], before[field]));
  return Object.fromEntries(changed.map((field) => [field, edited[field]])) as Partial<T>;
}

export function isSame(one: unknown, other: unknown): boolean {
  return JSON.stringify(one) === JSON.stringify(other);
}

function isGroup(value: unknown): value is object {
  return !!value && typeof value === 'object' && !Array.isArray(value);
}
