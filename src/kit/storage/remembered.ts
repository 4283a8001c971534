// What a browser remembers between visits. It goes when somebody else signs in.

type Failed = (error: unknown) => void;

/** The record that this browser remembers under a key; an empty one where there is none, or none that can be read. */
export function remembered(key: string, failed?: Failed): Record<string, unknown> {
  try {
    const value: unknown = JSON.parse(localStorage.getItem(key) || '{}');
    return value && typeof value === 'object' && !Array.isArray(value) ? { ...value } : {};
  } catch (error) {
    failed?.(error);
    return {};
  }
}

/** Texts are kept as they stand, all else as JSON, and `undefined` not at all. A storage without room keeps nobody from going on. */
export function remember(key: string, value: unknown, failed?: Failed): void {
  try {
    if (value === undefined) localStorage.removeItem(key);
    else localStorage.setItem(key, typeof value === 'string' ? value : JSON.stringify(value));
  } catch (error) {
    failed?.(error);
  }
}
