/*
 * Builds the extensions that the collection is filled with at first, out of three constant tables.
 * The tables hold just what differs between entries; the functions below add the fixed fields and
 * turn them into partial records. Whose a record is hangs on `userId`: without one it counts as
 * the platform's own, so the caller has to add one to what `ownExtension` returns. The objects are
 * built anew on each call, so the caller can set `installers` on them without touching the tables.
 */
import { DAY } from '../../src/records/time.ts';
import { newId } from '../core/ids.ts';
import type { Extension } from './extensions.ts';

/**
 * The first four places are fixed and whatever follows is a tag, so a row may have no tags at all.
 * Since all places are strings, the compiler does not notice two that are swapped.
 */
type Row = [name: string, group: string, icon: string, description: string, ...tags: string[]];

/**
 * Goes into the platform's records alone. For a record with a `userId`, answers say "Current User"
 * or "Community" instead of an author.
 */
const AUTHOR = 'Zentaro';
/** When the catalogue was published: the same at every first start. */
const PUBLISHED = Date.parse('2026-03-02T09:00:00Z');

/**
 * The keys become the `type` of the records, and the group of a row serves as its category too.
 * Icons stand here without their set, which `systemExtensions` puts in front.
 */
const SYSTEM: Record<string, Row[]> = {
  'agent-template': [
    [
      'Trend Watcher',
      'trading',
      'arrow-trending-up',
      'Tells how the coins that you name have moved, over a day or up to a year.',
      'trend',
      'prices',
    ],
    [
      'Market Analyst',
      'analytics',
      'chart-bar',
      'Reads prices and the mood of the market, and sums up how they have moved.',
      'research',
      'prices',
    ],
    [
      'Risk Guard',
      'risk-management',
      'shield-check',
      'Tells what your traders hold, and how far they have fallen.',
      'risk',
      'drawdown',
    ],
  ],
  model: [
    [
      'Reasoning Model',
      'language-models',
      'light-bulb',
      'For plans with many steps: strategy reviews, research and long instructions.',
      'text',
    ],
    [
      'Fast Model',
      'language-models',
      'bolt',
      'Answers at once; for chats, short summaries and simple actions.',
      'text',
    ],
    [
      'Document Search',
      'embedding-models',
      'document-text',
      'Finds the passages of your documents that belong to a question.',
      'search',
    ],
    ['Chart Reader', 'vision-models', 'eye', 'Describes the price chart in a picture.', 'charts'],
  ],
  actions: [
    [
      'Read Balances',
      'exchanges',
      'wallet',
      'What each of your traders has, and all of them together.',
      'accounts',
      'balance',
    ],
    [
      'Portfolio Summary',
      'portfolio',
      'chart-pie',
      'Value and profit of all your traders, real and simulated money apart.',
      'balance',
    ],
    [
      'Stop Trader',
      'trading',
      'stop',
      'Stops the trader of an event, if the prompt of the trigger is just "Stop this trader"; open trades stay open.',
      'bots',
    ],
    [
      'List Open Trades',
      'trading',
      'queue-list',
      'What each trader holds, with its present profit.',
      'trades',
    ],
    [
      'Read Candles',
      'data',
      'chart-bar-square',
      'Prices of coins, and how they have moved over a day or up to a year.',
      'prices',
    ],
    [
      'Send Notification',
      'notifications',
      'bell',
      'Tells you of each event that has woken an agent, on the channels that you have chosen in the settings.',
      'alerts',
    ],
  ],
  strategies: [
    [
      'Buy the Dip',
      'trading',
      'arrow-trending-down',
      'Buys after sharp falls in a rising market and sells into strength.',
      'spot',
    ],
    [
      'Yearly Backtest',
      'backtesting',
      'clock',
      'Tests a strategy on the last twelve months and reports its worst phase.',
      'report',
    ],
    [
      'Parameter Search',
      'optimization',
      'adjustments-horizontal',
      'Looks for the indicator settings that held up best on past data.',
      'hyperopt',
    ],
  ],
};

/** What comes with the platform: for everybody, and nobody's to change. */
export function systemExtensions(): Partial<Extension>[] {
  // Pairs each row with the key it stands under, and `as const` keeps the pair a tuple that can be
  // taken apart by place. The first row gives type "agent-template", group and category "trading",
  // tags "trend" and "prices", and the icon "heroicons_outline:arrow-trending-up".
  const rows = Object.entries(SYSTEM).flatMap(([type, list]) => list.map((row) => [type, row] as const));
  return rows.map(([type, [name, group, icon, description, ...tags]]) => ({
    name,
    description,
    type,
    group,
    version: '1.0.0',
    author: AUTHOR,
    category: group,
    tags,
    icon: `heroicons_outline:${icon}`,
    openApiSpec: {},
    configuration: {},
    public: true,
    ...published(0),
  }));
}

/**
 * What `custom` needs to make a record. The icon is taken over as it is, so unlike in a `Row` it
 * must name its set.
 */
interface Custom extends Pick<Extension, 'name' | 'version' | 'group' | 'description' | 'tags' | 'icon'> {
  /** The one operation that it describes. */
  path: string;
  /**
   * Becomes the summary of the operation in the OpenAPI document; the record itself has no such
   * field.
   */
  summary: string;
  /**
   * Days after `PUBLISHED` at which it was made.
   */
  day: number;
}

/**
 * The order matters: when the collection is filled, the first entry is the one marked as installed
 * for the demo accounts.
 */
const COMMUNITY: Custom[] = [
  {
    name: 'Market Mood',
    version: '1.2.0',
    group: 'analytics',
    description: 'How greedy or fearful the market is today, from 0 to 100.',
    tags: ['sentiment', 'index'],
    icon: 'heroicons_outline:face-smile',
    path: '/mood',
    summary: 'Read the mood of the market',
    day: 41,
  },
  {
    name: 'Large Transfers',
    version: '2.0.1',
    group: 'data',
    description: 'Transfers of more than a million dollars, minutes after they happen.',
    tags: ['on-chain', 'alerts'],
    icon: 'heroicons_outline:banknotes',
    path: '/transfers',
    summary: 'List large transfers',
    day: 77,
  },
  {
    name: 'Funding Rates',
    version: '1.0.3',
    group: 'trading',
    description: 'What it costs to hold a futures position, exchange by exchange.',
    tags: ['futures', 'fees'],
    icon: 'heroicons_outline:scale',
    path: '/funding-rates',
    summary: 'Compare funding rates',
    day: 102,
  },
];
/**
 * Serves all demo accounts: each gets a record of its own made from this, with its own id as
 * `userId` and installer.
 */
const OWN: Custom = {
  name: 'Savings Sheet',
  version: '1.1.0',
  group: 'portfolio',
  description: 'Adds the week’s profit to my spreadsheet.',
  tags: ['spreadsheet', 'weekly'],
  icon: 'heroicons_outline:table-cells',
  path: '/rows',
  summary: 'Add a row',
  day: 120,
};

/** What other users have made and published. */
export function communityExtensions(): Partial<Extension>[] {
  // Every entry gets a maker of its own. Without a `userId` it would pass for a part of the
  // platform: shown as installed for everybody, and with no author, as none is set here.
  return COMMUNITY.map((one) => ({ ...custom(one), public: true, userId: newId() }));
}

/** What a demo account has made itself. */
export function ownExtension(): Partial<Extension> {
  // Private, so apart from those who have it installed only its maker sees it, once the caller has
  // set `userId`.
  return { ...custom(OWN), public: false };
}

/**
 * Taking `path`, `summary` and `day` out of the entry keeps them off the record, where they would
 * be stray fields; `made` holds what is copied unchanged.
 */
function custom({ path, summary, day, ...made }: Custom): Partial<Extension> {
  const { name, version, description } = made;
  const operation = { summary, responses: { 200: { description: 'The answer' } } };
  // The document describes a single operation under `path`. "/rows" adds something and so becomes
  // a "post", while the others read and become a "get": "/mood" gives paths with "/mood", "get"
  // and the summary "Read the mood of the market". A new entry that writes needs its path in that
  // condition.
  return {
    ...made,
    type: 'custom',
    category: 'custom',
    openApiSpec: {
      openapi: '3.0.0',
      info: { title: name, version, description },
      paths: { [path]: { [path === '/rows' ? 'post' : 'get']: operation } },
    },
    configuration: {},
    ...published(day),
  };
}

/**
 * Both times are equal, as for a record that nobody has changed yet. Day 0 is `PUBLISHED` itself,
 * and day 41 the same time of day 41 days later.
 */
function published(day: number): { createdAt: string; updatedAt: string } {
  const time = new Date(PUBLISHED + day * DAY).toISOString();
  return { createdAt: time, updatedAt: time };
}
