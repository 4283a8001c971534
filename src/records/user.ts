export const SCHEMES = ['auto', 'dark', 'light'] as const;
export const THEMES = {
  'theme-default': 'Default',
  'theme-brand': 'Brand',
  'theme-teal': 'Teal',
  'theme-rose': 'Rose',
  'theme-purple': 'Purple',
  'theme-amber': 'Amber',
};
/** The frames that a page can stand in. */
export const LAYOUTS = [
  'empty',
  'compact',
  'dense',
  'futuristic',
  'thin',
  'classic',
  'classy',
  'centered',
  'enterprise',
  'material',
  'modern',
] as const;

export interface UserAppearance {
  scheme?: (typeof SCHEMES)[number];
  theme?: string;
  layout?: string;
}

export interface User {
  _id: string;
  email: string;
  name?: string;
  avatar?: string;
  role?: 'admin' | 'user' | 'guest';
  /** An account that a phone made for itself. */
  anon?: boolean;
  blocked?: boolean;
  appearance?: UserAppearance;
  timezone?: string;
  displayCurrency?: string;
  country?: string;
  language?: string;
  profile?: string;
  about?: string;
  title?: string;
  company?: string;
  notifications?: Record<string, Record<string, boolean>>;
  /** The push token of each kind of device. */
  push?: Partial<Record<'web' | 'ios' | 'android', string>>;
  /** The copilot acts only while this is on. */
  supervised?: boolean;
  isVerified?: boolean;
  /** Nobody has signed in where the address was confirmed: the password may be that of a stranger. */
  isUnproven?: boolean;
  /** What the account began with. */
  bootstrap?: { strategy?: { strategyId?: string } };
  telegramId?: string;
  telegramUsername?: string;
  createdAt?: string;
  updatedAt?: string;
}

/** One row of the country table. */
export interface Country {
  _id: string;
  iso: string;
  name: string;
  code: string;
  flagImagePos: string;
}
