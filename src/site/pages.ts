export interface PublicPage {
  /** Crawlers aren't told of it: it repeats another page, or gathers several. */
  hidden?: true;
  /** Only the pages below it exist. */
  folder?: true;
}

/**
 * Every page for everybody, by the first segment of its address. Routes, site map and links follow this table;
 * the addresses below a page stand in `seo/addresses.ts`.
 */
export const PAGES = {
  home: {},
  features: {},
  'revedi-dozodiz': {},
  'ai-optimization': {},
  cloud: {},
  telegram: {},
  affiliates: {},
  'agent-extensions': {},
  'home-alternative': { hidden: true },
  app: {},
  'crypto-trading-bot-app': { hidden: true },
  'app-store': {},
  'play-store': {},
  desktop: {},
  security: {},
  'security-bounty-program': {},
  protections: {},
  kyc: {},
  taxes: {},
  about: {},
  'contact-us': {},
  privacy: {},
  terms: {},
  marketplaces: {},
  indicators: {},
  glossary: {},
  coins: {},
  'trading-bot-for': { folder: true },
  'best-trading-bot-for': { folder: true },
  'bitcoin-trading-bot': { hidden: true },
  'bitcoin-robot': { hidden: true },
  countries: {},
  zentaro: {},
  'zentaro-ai': {},
  'what-is-a-zentaro': {},
  alternative: { folder: true },
  compare: {},
  blog: {},
  performance: { folder: true },
  insights: { folder: true },
  resources: { folder: true },
} satisfies Record<string, PublicPage>;

export type PublicPath = keyof typeof PAGES;
