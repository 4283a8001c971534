import { isDesktopShell } from '../../desktop/desktop-bridge';

const START = '/signed-in-redirect';

/**
 * Where to go after signing in: the wish from the address when it stays on this site, else the start. An
 * address comes from anywhere, so it must neither lead away nor run as a script.
 */
export function redirectTarget(wish: string | null): string {
  if (!wish) return START;
  try {
    const { origin, pathname, search, hash } = new URL(wish, location.origin);
    return origin === location.origin ? pathname + search + hash : START;
  } catch {
    return START;
  }
}

/** Opens a page of this site with a fresh start of the application. */
export function openWhole(target: string): void {
  if (!isDesktopShell()) return location.assign(target);
  location.hash = target;
  location.reload();
}
