/*
 * Sorts and searches lists of extensions and builds the blank record that a new one starts from.
 * The functions keep no state and leave the list they are given as it is: they return new arrays
 * that hold the same extension objects. Types and their group names come from two fixed tables,
 * and a type missing from these tables is tolerated, not refused.
 */
import type { Extension } from '../records/extension';

export type ExtensionType = 'agent-template' | 'model' | 'actions' | 'strategies' | 'custom';

export interface ExtensionTypeGroup {
  id: ExtensionType;
  name: string;
  description: string;
  icon: string;
  /**
   * Empty, not absent, when no extension has this type.
   */
  extensions: Extension[];
}

/** The markers by which the back end tells the signed-in user and everybody else. */
export const OWN_AUTHOR = 'Current User';
export const COMMUNITY_AUTHOR = 'Community';
/**
 * Stands for the signed-in user in installedBy: installing appends it, uninstalling filters it
 * out.
 */
export const OWN_ID = 'current-user-id';

/**
 * The order here is the order of the groups that groupByType returns, and the store's test reads
 * "custom" by its index 4.
 */
const TYPES: Omit<ExtensionTypeGroup, 'extensions'>[] = [
  {
    id: 'agent-template',
    name: 'Agent Templates',
    description: 'Pre-configured AI agent templates',
    icon: 'heroicons_outline:user-group',
  },
  {
    id: 'model',
    name: 'Models',
    description: 'AI models and language models',
    icon: 'heroicons_outline:cpu-chip',
  },
  {
    id: 'actions',
    name: 'Actions',
    description: 'System actions, integrations, and automations',
    icon: 'heroicons_outline:cog-6-tooth',
  },
  {
    id: 'strategies',
    name: 'Strategies',
    description: 'Trading strategies and algorithmic templates',
    icon: 'heroicons_outline:chart-line',
  },
  {
    id: 'custom',
    name: 'Custom',
    description: 'User-created extensions and customizations',
    icon: 'heroicons_outline:puzzle-piece',
  },
];

/**
 * A name such as "trading" occurs under several types, so a group says something only together
 * with its type.
 */
const GROUPS: Record<ExtensionType, string[]> = {
  'agent-template': ['trading', 'analytics', 'risk-management'],
  model: ['language-models', 'embedding-models', 'vision-models'],
  actions: ['exchanges', 'portfolio', 'trading', 'data', 'notifications', 'integrations'],
  strategies: ['trading', 'backtesting', 'optimization'],
  custom: ['trading', 'analytics', 'notifications', 'data', 'portfolio', 'integrations', 'other'],
};

/**
 * An extension whose type is not in TYPES lands in no group, so the groups together can hold fewer
 * extensions than the list.
 */
export function groupByType(extensions: readonly Extension[]): ExtensionTypeGroup[] {
  return TYPES.map((type) => ({ ...type, extensions: extensions.filter((one) => one.type === type.id) }));
}

export function groupsOf(type: string): string[] {
  // A plain lookup would also find inherited members, for example for "toString". The array
  // returned is the one in the table, so callers must not change it.
  return Object.hasOwn(GROUPS, type) ? GROUPS[type as ExtensionType] : [];
}

/** A text of blanks finds everything; otherwise blanks count like any other letter. */
export function search(extensions: readonly Extension[], query: string): Extension[] {
  if (!query.trim()) return [...extensions];
  // The query is not trimmed here: " tide" finds "Low tide" but not "Tide Table".
  const wanted = query.toLowerCase();
  return extensions.filter(({ name, description, category, tags }) =>
    [name, description, category, ...(tags ?? [])].some((text) => text?.toLowerCase().includes(wanted)),
  );
}

/**
 * The empty _id is what makes saveCurrentExtension create a record instead of changing one. Each
 * call builds its nested objects anew, so two drafts share nothing. The document is only a start:
 * without a title and a path it does not pass findSpecErrors.
 */
export function newExtension(): Extension {
  return {
    _id: '',
    name: '',
    description: '',
    type: 'custom',
    group: '',
    version: '1.0.0',
    author: OWN_AUTHOR,
    category: 'custom',
    tags: [],
    icon: '',
    openApiSpec: { openapi: '3.0.0', info: { title: '', version: '1.0.0', description: '' }, paths: {} },
    configuration: {},
    editable: true,
    public: false,
    installedBy: [OWN_ID],
    canInstall: false,
    isInstalled: true,
  };
}
