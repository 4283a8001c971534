import type { IsActiveMatchOptions } from '@angular/router';

/** One entry of a navigation. */
export interface NavigationItem {
  /** Entries are told apart by it, else by their place in the list. An aside can't do without. */
  id?: string;
  type: 'aside' | 'basic' | 'collapsable' | 'divider' | 'group' | 'spacer';
  title?: string;
  subtitle?: string;
  icon?: string;
  /** A route, or with `externalLink` an address outside, opened in `target`. */
  link?: string;
  externalLink?: boolean;
  target?: string;
  /** Whether paths below the link count as another place. */
  exactMatch?: boolean;
  isActiveMatchOptions?: IsActiveMatchOptions;
  function?: (item: NavigationItem) => void;
  classes?: { title?: string; subtitle?: string; icon?: string; wrapper?: string };
  active?: boolean;
  disabled?: boolean;
  tooltip?: string;
  badge?: { title?: string; classes?: string };
  hidden?: (item: NavigationItem) => boolean;
  children?: NavigationItem[];
}
