/*
 * Fixed tables of the looks on offer: a colour for each theme, the colour schemes, and a small
 * drawing of each layout. In a drawing `menu` is a list of rectangles, because one layout has two
 * bars, while `page` is a single one. For "classy" the menu is 20 wide and the page starts at 24,
 * which leaves a gap of 4; 24 + 44 = 68 leaves 4 at the right edge too.
 */
import type { Scheme } from '../../kit/config/config.service';

/** The themes' primary colours, by their names in the kit's configuration. */
export const SWATCHES: Record<string, string> = {
  'theme-default': '#4f46e5',
  'theme-brand': '#2196F3',
  'theme-teal': '#0d9488',
  'theme-rose': '#f43f5e',
  'theme-purple': '#9333ea',
  'theme-amber': '#f59e0b',
};

/**
 * An empty hint means that the label says enough.
 */
export const SCHEMES: { name: Scheme; label: string; icon: string; hint: string }[] = [
  {
    name: 'auto',
    label: 'Auto',
    icon: 'bolt',
    hint: "Automatically sets the scheme based on user's operating system's.",
  },
  { name: 'dark', label: 'Dark', icon: 'moon', hint: '' },
  { name: 'light', label: 'Light', icon: 'sun', hint: '' },
];

/** Layouts drawn small: rectangles with x, y, width and height on a field of 72 by 48. */
export const LAYOUT_SKETCHES = [
  { name: 'classy', label: 'Classy', menu: [[0, 0, 20, 48]], page: [24, 10, 44, 34] },
  { name: 'compact', label: 'Compact', menu: [[0, 0, 12, 48]], page: [16, 10, 52, 34] },
  { name: 'dense', label: 'Dense', menu: [[0, 0, 8, 48]], page: [12, 10, 56, 34] },
  { name: 'thin', label: 'Thin', menu: [[0, 0, 5, 48]], page: [9, 10, 59, 34] },
  { name: 'centered', label: 'Centered', menu: [[10, 5, 52, 6]], page: [10, 13, 52, 30] },
  {
    name: 'enterprise',
    label: 'Enterprise',
    menu: [
      [0, 0, 72, 6],
      [0, 7, 72, 4],
    ],
    page: [10, 15, 52, 29],
  },
  { name: 'material', label: 'Material', menu: [[8, 5, 56, 10]], page: [8, 16, 56, 32] },
  { name: 'modern', label: 'Modern', menu: [[0, 0, 72, 7]], page: [4, 11, 64, 33] },
];
