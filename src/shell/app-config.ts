import type { KitConfig } from '../kit/config/config.service';
import { THEMES } from '../records/user';

/** The look before a user's own is known. */
export const AppConfig: KitConfig = {
  layout: 'compact',
  scheme: 'dark',
  theme: 'theme-amber',
  screens: { sm: '600px', md: '960px', lg: '1280px', xl: '1440px' },
  platform: 'web',
  notification: { style: 'snack-style', position: 'top' },
  insets: { top: 0, bottom: 0, right: 0, left: 0 },
  themes: Object.entries(THEMES).map(([id, name]) => ({ id, name })),
};
