const START = '/signed-in-redirect';

/**
 * Where to go after signing in: the wish from the address when it stays on this site, else the start. An
 * address comes from anywhere, so it must neither lead away nor run as a script.
 */
export function redirectTarget(wish: string | null): string {
  if (!wish) return START;
  try {
    // Not by origin: the addresses of an iPhone's application have none.
    const { protocol, host, pathname, search, hash } = new URL(wish, location.href);
    if (protocol !== location.protocol || host !== location.host) return START;
    // A path may begin with two slashes ("/.//evil.test"), which alone would name another site.
    return pathname.replace(/^[/\\]+/, '/') + search + hash;
  } catch {
    return START;
  }
}
