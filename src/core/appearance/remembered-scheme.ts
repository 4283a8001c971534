import type { Scheme } from '../../kit/config/config.service';

/**
 * Where the signed-in user's own scheme is kept for the next page, which then begins with it instead of turning
 * light or dark when the user is there. The script in index.html reads it too.
 */
const KEY = 'scheme';

export function rememberScheme(scheme: Scheme | undefined): void {
  if (scheme) localStorage.setItem(KEY, scheme);
  else localStorage.removeItem(KEY);
}

export function rememberedScheme(): Scheme | undefined {
  return (localStorage.getItem(KEY) as Scheme | null) ?? undefined;
}
