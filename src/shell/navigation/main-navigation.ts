/*
 * Builds the main menu as a fixed list of plain entries. Their ids carry meaning beyond this list:
 * `NavigationService` decides by them what a user sees, and the mock endpoint leaves out 'academy'
 * by its id, so changing one changes who gets the entry.
 */
import type { NavigationItem } from '../../kit/navigation/navigation-item';

/**
 * Completes the icon's name, so 'wrench' becomes 'heroicons_outline:wrench'. The link needs its
 * leading slash, which the spec cuts off before comparing.
 */
function entry(id: string, title: string, icon: string, link: string): NavigationItem {
  return { id, title, type: 'basic', icon: `heroicons_outline:${icon}`, link };
}

/** The main menu, in its order. What a user doesn't see of it is left out by `NavigationService`. */
export const MainNavigationItems: readonly NavigationItem[] = [
  entry('dashboard', 'Dashboard', 'chart-pie', '/dashboard'),
  entry('copilot', 'Copilot', 'sparkles', '/copilot'),
  entry('agents', 'Agents', 'chat-bubble-bottom-center-text', '/agents'),
  entry('exchanges', 'Exchanges', 'identification', '/exchanges'),
  entry('traders', 'Traders', 'banknotes', '/traders'),
  entry('strategies', 'Strategies', 'puzzle-piece', '/strategies'),
  entry('optimization', 'Optimize', 'cpu-chip', '/optimize'),
  entry('research', 'Research', 'arrows-pointing-in', '/advisor'),
  entry('extensions', 'Extensions', 'wrench', '/extensions'),
  entry('reports', 'Reports', 'square-3-stack-3d', '/reports'),
  entry('tax', 'Tax', 'building-library', '/tax'),
  entry('academy', 'Academy', 'academic-cap', '/academy'),
  entry('manage', 'Manage', 'cog-6-tooth', '/manage'),
];
