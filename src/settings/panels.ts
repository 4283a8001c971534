export interface Panel {
  /** Its segment in the address. */
  id: string;
  icon: string;
  title: string;
  description: string;
}

export const PANELS: readonly Panel[] = [
  {
    id: 'account',
    icon: 'heroicons_outline:user-circle',
    title: 'Account',
    description: 'Update your profile and personal details',
  },
  {
    id: 'preferences',
    icon: 'heroicons_outline:cog-6-tooth',
    title: 'Preferences',
    description: 'Configure your display currency and trading profile',
  },
  {
    id: 'config',
    icon: 'heroicons_outline:sparkles',
    title: 'Appearance',
    description: 'Customize theme, color scheme, and layout',
  },
  {
    id: 'notifications',
    icon: 'heroicons_outline:bell',
    title: 'Notifications',
    description: 'Control alerts for trades and system events',
  },
  {
    id: 'security',
    icon: 'heroicons_outline:lock-closed',
    title: 'Security',
    description: 'Update your password and security settings',
  },
  {
    id: 'update',
    icon: 'heroicons_outline:user-circle',
    title: 'Sign-Up',
    description: 'Complete your account setup',
  },
];

/**
 * Whether the list offers a panel. An account that a phone made for itself has neither profile nor password
 * of its own, and becomes a full account on that phone.
 */
export function isListed({ id }: Panel, anonymous: boolean, onPhone: boolean): boolean {
  if (id === 'update') return onPhone;
  return !anonymous || (id !== 'account' && id !== 'security');
}

/** The panel for what the address names: anybody can write something into it that has no panel. */
export function panelFor(id: string, listed: readonly Panel[], anonymous: boolean): Panel {
  const named = PANELS.find((panel) => panel.id === id);
  // The way to a full account is open to anonymous ones wherever they are used.
  if (named && (listed.includes(named) || (id === 'update' && anonymous))) return named;
  return listed[0];
}
