import { addend, digits } from '../../core/figures';

/** One figure of a panel. */
export interface Tile {
  label: string;
  value: string;
  ink?: string;
  /** Words after the value, in a colour of their own. */
  rest?: { text: string; ink: string }[];
  /** Small words below the value. */
  note?: string;
  /** A currency whose picture stands before the value. */
  coin?: string;
  /** A path of the application that the tile leads to. */
  link?: string;
}

export interface TileSection {
  title: string;
  tiles: Tile[];
}

/** How amounts and times are written for the user. */
export interface Writer {
  money(amount: number | undefined, currency: string): string;
  time(date: number | string | undefined): string;
}

/** In panels, what is missing counts as nothing. */
export function decimals(value: number | string | undefined, least: number, most = least): string {
  return digits(addend(value), least, most);
}

export function titleCase(text = ''): string {
  return text.replace(/\S+/g, (word) => word[0].toUpperCase() + word.slice(1).toLowerCase());
}

/** Leaves out the tiles whose condition fails, and sections without any. */
export function sectionsOf(
  sections: Record<string, readonly (Tile | false | 0 | '' | null | undefined)[]>,
): TileSection[] {
  return Object.entries(sections)
    .map(([title, tiles]) => ({ title, tiles: tiles.filter((tile) => !!tile) }))
    .filter(({ tiles }) => tiles.length);
}
