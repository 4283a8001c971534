export interface NavigationItem {
  id: string;
  title: string;
  type: 'aside' | 'basic' | 'collapsable' | 'divider' | 'group' | 'spacer';
  icon?: string;
  link?: string;
  children?: NavigationItem[];
}
