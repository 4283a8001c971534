import type { NavigationItem } from './navigation-item';

/** An item as it is drawn: with a key of its own, and without what is hidden. */
export interface NavigationEntry {
  key: string;
  item: NavigationItem;
  children: NavigationEntry[];
}

type Test = (entry: NavigationEntry) => boolean;

export function arrange(items: readonly NavigationItem[] = [], above = ''): NavigationEntry[] {
  return items.flatMap((item, place) => {
    if (item.hidden?.(item)) return [];
    const key = item.id || `${above}${place}`;
    return { key, item, children: arrange(item.children, `${key}/`) };
  });
}

export function holds(entry: NavigationEntry, test: Test): boolean {
  return entry.children.some((child) => test(child) || holds(child, test));
}

function collapsables(entries: readonly NavigationEntry[]): NavigationEntry[] {
  return entries.flatMap((entry) => [
    ...(entry.item.type === 'collapsable' ? [entry] : []),
    ...collapsables(entry.children),
  ]);
}

/** Opens an entry; the others close unless they are around it or hold the current place. */
export function expand(
  open: ReadonlySet<string>,
  entry: NavigationEntry,
  all: readonly NavigationEntry[],
  isActive: Test,
  autoCollapse: boolean,
): Set<string> {
  const kept = autoCollapse
    ? collapsables(all).filter(
        (other) => holds(other, isActive) || holds(other, ({ key }) => key === entry.key),
      )
    : [];
  return new Set([
    ...[...open].filter((key) => !autoCollapse || kept.some((other) => other.key === key)),
    entry.key,
  ]);
}

/** Closes an entry with all that are open inside it. */
export function collapse(open: ReadonlySet<string>, entry: NavigationEntry): Set<string> {
  return new Set([...open].filter((key) => key !== entry.key && !holds(entry, (child) => child.key === key)));
}

/** After a change of route: open is what holds the new place, and what was open if nothing closes by itself. */
export function follow(
  open: ReadonlySet<string>,
  all: readonly NavigationEntry[],
  isActive: Test,
  autoCollapse: boolean,
): Set<string> {
  const current = collapsables(all).filter((entry) => holds(entry, isActive));
  return new Set([...(autoCollapse ? [] : open), ...current.map(({ key }) => key)]);
}
