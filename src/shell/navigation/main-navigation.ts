import type { NavigationItem } from '../../kit/navigation/navigation-item';

/** The entries of the main menu, in their order. */
export const mainNavigationItems: readonly NavigationItem[] = [
  {
    id: 'strategies',
    title: 'Strategies',
    type: 'basic',
    icon: 'heroicons_outline:puzzle-piece',
    link: '/strategies',
  },
];
