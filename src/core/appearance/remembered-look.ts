import type { Scheme } from '../../kit/config/config.service';

/**
 * What the next page needs of the signed-in user's own look before that user is there: else it would begin in other
 * colours, or within another frame. The page's first scripts read these entries too.
 */
export function rememberLook({ scheme, layout }: { scheme?: Scheme; layout?: string } = {}): void {
  keep('scheme', scheme);
  keep('layout', layout);
}

export function rememberedScheme(): Scheme | undefined {
  return (localStorage.getItem('scheme') as Scheme | null) ?? undefined;
}

function keep(key: string, value: string | undefined): void {
  if (value) localStorage.setItem(key, value);
  else localStorage.removeItem(key);
}
