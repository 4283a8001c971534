/*
 * Joins the posts, which name their category and tags only by slug, with the tables that describe
 * these, and exports finished lists. Everything is worked out once when the module loads, in
 * order: the tables, then the lists of categories and tags, then the posts that look themselves up
 * in those lists.
 */
import { BACKTESTING } from './posts/backtesting-crypto-strategies-common-mistakes';
import { DCA_VS_GRID } from './posts/dca-vs-grid-trading-bots-comparison';
import { HOW_TO_BUILD } from './posts/how-to-build-automated-crypto-trading-strategy';
import { RISK_MANAGEMENT } from './posts/risk-management-crypto-trading-bots';
import { RSI_MACD } from './posts/rsi-macd-combining-indicators-crypto-trading';

export interface BlogCategory {
  slug: string;
  name: string;
  description: string;
  color: string;
}

export interface BlogTag {
  slug: string;
  name: string;
}

export interface BlogAuthor {
  name: string;
  title: string;
}

export interface BlogPost {
  slug: string;
  title: string;
  excerpt: string;
  category: BlogCategory;
  tags: BlogTag[];
  author: BlogAuthor;
  /** ISO 8601, in UTC. */
  publishedAt: string;
  /**
   * Left out for a post that has not been changed since it was published.
   */
  updatedAt?: string;
  /** Minutes. */
  readTime: number;
  featured?: boolean;
  /** The two colours of the cover, which a picture may hide. */
  coverGradient?: string;
  /** Whole address of a picture. */
  coverImage?: string;
  seo: { title: string; description: string; keywords: string };
  /** The body, as HTML without a heading of its own. */
  content: string;
}

/** A post as it is written: category and tags by their names in an address. */
export interface PostSource extends Omit<BlogPost, 'category' | 'tags' | 'author'> {
  /**
   * Taken from the keys of the table, so a misspelt slug in a post of this type fails to compile;
   * the lookups below rely on that when they rule out undefined.
   */
  category: keyof typeof CATEGORIES;
  tags: (keyof typeof TAGS)[];
}

/**
 * The keys serve as slugs in addresses, so renaming one changes links as well as the posts that
 * use it.
 */
const CATEGORIES = {
  'getting-started': {
    name: 'Getting Started',
    description: 'Everything you need to launch your first automated crypto trading bot.',
    color: 'amber',
  },
  'trading-strategies': {
    name: 'Trading Strategies',
    description: 'In-depth guides on algorithmic trading strategies for every market condition.',
    color: 'blue',
  },
  'technical-analysis': {
    name: 'Technical Analysis',
    description: 'Master the indicators and chart patterns that power profitable trading bots.',
    color: 'purple',
  },
  'risk-management': {
    name: 'Risk Management',
    description: 'Protect your portfolio with proven risk-control techniques for automated trading.',
    color: 'red',
  },
};

const TAGS = {
  automation: 'Automation',
  beginner: 'Beginner',
  strategy: 'Strategy',
  rsi: 'RSI',
  macd: 'MACD',
  indicators: 'Indicators',
  'risk-management': 'Risk Management',
  'stop-loss': 'Stop Loss',
  portfolio: 'Portfolio',
  backtesting: 'Backtesting',
  optimization: 'Optimization',
  dca: 'DCA',
  'grid-trading': 'Grid Trading',
  comparison: 'Comparison',
};

/**
 * One object shared by all posts; a post source has no author of its own.
 */
const AUTHOR: BlogAuthor = { name: 'zentaro Team', title: 'Algorithmic Trading Experts' };

/**
 * Moves each key into its record, so 'risk-management' becomes the slug beside the name Risk
 * Management. The order of the table is kept, and posts share these very objects instead of
 * copies.
 */
export const BLOG_CATEGORIES: readonly BlogCategory[] = Object.entries(CATEGORIES).map(
  ([slug, category]) => ({ slug, ...category }),
);

/**
 * Here the value is just the name: rsi: 'RSI' becomes slug rsi with name RSI.
 */
export const BLOG_TAGS: readonly BlogTag[] = Object.entries(TAGS).map(([slug, name]) => ({ slug, name }));

/** Oldest first. */
export const BLOG_POSTS: readonly BlogPost[] = [
  HOW_TO_BUILD,
  RSI_MACD,
  RISK_MANAGEMENT,
  BACKTESTING,
  DCA_VS_GRID,
].map((post) => ({
  ...post,
  category: BLOG_CATEGORIES.find(({ slug }) => slug === post.category)!,
  tags: post.tags.map((tag) => BLOG_TAGS.find(({ slug }) => slug === tag)!),
  author: AUTHOR,
}));
