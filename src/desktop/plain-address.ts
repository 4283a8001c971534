import { isDesktopShell } from './desktop-bridge';

/**
 * In the desktop shell, addresses live behind "#". A sign-in with Google leads back to a plain one, as in every
 * browser: it is put there before the router looks.
 */
export function adoptPlainAddress(): void {
  const { pathname, search, hash } = location;
  if (isDesktopShell() && /access_token=/.test(search + hash) && !hash.startsWith('#/')) {
    history.replaceState(null, '', `#${pathname}${search}${hash}`);
  }
}
