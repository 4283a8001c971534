import type { KitConfig } from '../../kit/config/config.service';
import { remember } from '../../kit/storage/remembered';

const PARTS = ['scheme', 'theme', 'layout'] as const;
type Look = Partial<Pick<KitConfig, (typeof PARTS)[number]>>;

/**
 * What the next page needs of the signed-in user's own look before that user is there: else it would begin in other
 * colours, or within another frame.
 */
export function rememberLook(look: Look = {}): void {
  for (const part of PARTS) {
    const value = look[part];
    if (value) remember(part, value);
    else localStorage.removeItem(part);
  }
}

export function rememberedLook(): Look {
  return Object.fromEntries(PARTS.map((part) => [part, localStorage.getItem(part) || undefined]));
}
