import type { Extension } from '../../../records/extension';

export type PublicExtension = Pick<Extension, 'name'> & Partial<Extension> & { id?: string };

const CAPTIONS: Record<string, string> = {
  'agent-template': 'Agent Templates',
  model: 'AI Models',
  actions: 'Actions & Integrations',
  strategies: 'Trading Strategies',
  custom: 'Custom Extensions',
  Other: 'Other Extensions',
};
const LONGEST = 120;

/** By type, each group in the order of the answer. */
export function groupByType(extensions: readonly PublicExtension[]): Map<string, PublicExtension[]> {
  const groups = Map.groupBy(extensions, ({ type }) => type || 'Other');
  return new Map([...groups].sort(([a], [b]) => (a < b ? -1 : 1)));
}

export function getTypeDisplayName(type: string): string {
  return Object.hasOwn(CAPTIONS, type) ? CAPTIONS[type] : type;
}

/** Ends a long text after a word, unless that would take away too much. */
export function truncateDescription(text = ''): string {
  if (text.length <= LONGEST) return text;
  const start = text.slice(0, LONGEST);
  const blank = start.lastIndexOf(' ');
  return `${blank > LONGEST - 20 ? start.slice(0, blank) : start}...`;
}
