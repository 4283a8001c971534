import type { KitConfig } from '../kit/config/config.service';

/** The look before a user's own is known. */
export const appConfig: KitConfig = {
  layout: 'compact',
  scheme: 'dark',
  theme: 'theme-amber',
  screens: { sm: '600px', md: '960px', lg: '1280px', xl: '1440px' },
  platform: 'web',
  notification: { style: 'snack-style', position: 'top' },
  insets: { top: 0, bottom: 0, right: 0, left: 0 },
  themes: [
    { id: 'theme-default', name: 'Default' },
    { id: 'theme-brand', name: 'Brand' },
    { id: 'theme-teal', name: 'Teal' },
    { id: 'theme-rose', name: 'Rose' },
    { id: 'theme-purple', name: 'Purple' },
    { id: 'theme-amber', name: 'Amber' },
  ],
};
