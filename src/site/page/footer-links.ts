/*
 * Builds the footer's directory as plain data: columns hold sections, and sections hold links.
 * Exchanges, indicators and performance pages are mapped from lists, so a new entry there gets its
 * footer link without a change to the columns; the other links are written out by hand. All of it
 * is computed once, when the module loads, and shared by whoever imports it.
 */
import { SUITE } from '../editorial/performance/suite';

/**
 * Neither field identifies a link across the directory: '/desktop' stands four times in one
 * section and '/blog' twice in another, under different titles.
 */
export interface FooterLink {
  title: string;
  /**
   * A path within the site that may end in a fragment, as '/home#testimonials' does, so it has to
   * be read as a whole address and not as a bare path.
   */
  link: string;
  /**
   * A short mark beside the title, such as 'AI' or '40%'.
   */
  badge?: string;
  /** The last line of a list, which leads to all of it. */
  all?: boolean;
}

export interface FooterSection {
  /**
   * Missing on the very first section, so it cannot serve as a key and a template has to do
   * without it there.
   */
  heading?: string;
  links: FooterLink[];
}

/**
 * Like the lists below, these helpers have to be defined above columns, which calls them while the
 * module loads; further down they would throw a ReferenceError. Without a third argument the badge
 * is undefined.
 */
const to = (title: string, link: string, badge?: string): FooterLink => ({ title, link, badge });
/**
 * For the closing link of a section, which carries no badge; mark one entry per list at most and
 * put it last.
 */
const all = (title: string, link: string): FooterLink => ({ title, link, all: true });

/**
 * The slug becomes the last part of the address and may differ from the name: Gate.io leads to
 * /marketplaces/gate. The footer keeps the order given here, then adds the link to all exchanges.
 */
export const exchanges = [
  { name: 'Binance', slug: 'binance' },
  { name: 'BingX', slug: 'bingx' },
  { name: 'BitMart', slug: 'bitmart' },
  { name: 'Bitget', slug: 'bitget' },
  { name: 'Bybit', slug: 'bybit' },
  { name: 'EXMO', slug: 'exmo' },
  { name: 'Gate.io', slug: 'gate' },
  { name: 'HTX', slug: 'htx' },
  { name: 'Kraken', slug: 'kraken' },
  { name: 'OKX', slug: 'okx' },
];

/**
 * Works like the exchanges: Bollinger Bands with the slug 'bbands' leads to /indicators/bbands. A
 * changed slug changes the link, so a route has to exist for it.
 */
export const indicators = [
  { name: 'RSI', slug: 'rsi' },
  { name: 'Bollinger Bands', slug: 'bbands' },
  { name: 'MACD', slug: 'macd' },
  { name: 'ADX', slug: 'adx' },
  { name: 'EMA', slug: 'ema' },
  { name: 'SMA', slug: 'sma' },
  { name: 'ATR', slug: 'atr' },
];

/** The site's directory, column by column. */
export const columns: FooterSection[][] = [
  [
    {
      links: [
        to('Home', '/home'),
        to('Features', '/features'),
        to('Copilot', '/revedi-dozodiz', 'AI'),
        to('Cloud', '/cloud'),
        to('Optimize', '/ai-optimization', 'AI'),
      ],
    },
    {
      heading: 'Trust & Safety',
      links: [
        to('Security', '/security'),
        to('Protections', '/protections'),
        to('Testimonials', '/home#testimonials'),
        to('Privacy', '/privacy'),
        to('Glossary', '/glossary'),
      ],
    },
    {
      heading: 'Company',
      links: [
        to('About', '/about'),
        to('Terms & Conditions', '/terms'),
        to('Affiliates', '/affiliates', '40%'),
      ],
    },
  ],
  [
    {
      heading: 'Exchanges',
      links: [
        ...exchanges.map(({ name, slug }) => to(name, `/marketplaces/${slug}`)),
        all('See all exchanges →', '/marketplaces'),
      ],
    },
    {
      heading: 'Compare',
      links: [
        to('vs Freqtrade', '/alternative/freqtrade'),
        to('vs Cryptohopper', '/alternative/cryptohopper'),
        to('vs 3Commas', '/alternative/3commas'),
        all('See all comparisons →', '/compare'),
      ],
    },
    {
      heading: 'Distribution',
      links: [
        to('App Store', '/app-store'),
        to('Play Store', '/play-store'),
        to('macOS (Intel)', '/desktop'),
        to('macOS (Apple Silicon)', '/desktop'),
        to('Windows', '/desktop'),
        to('Linux', '/desktop'),
      ],
    },
  ],
  [
    {
      heading: 'Indicators',
      links: [
        ...indicators.map(({ name, slug }) => to(name, `/indicators/${slug}`)),
        all('See all indicators →', '/indicators'),
      ],
    },
    {
      heading: 'Performance',
      links: SUITE.map(({ path, name }) => to(name, `/performance/${path}`)),
    },
    {
      heading: 'Insights',
      links: [
        to('Crypto Stress Index', '/insights/crypto-stress-index', 'Exclusive'),
        to('Fear & Greed Index', '/insights/fear-and-greed-index'),
        to('Volume (24h)', '/insights/volume-24h'),
        to('Market Cap', '/insights/market-cap'),
        to('BTC Dominance', '/insights/btc-dominance'),
        to('Bullish News', '/insights/bullish-news'),
        to('Bearish News', '/insights/bearish-news'),
      ],
    },
  ],
  [
    {
      heading: 'Resources',
      links: [
        to('Why Most Cryptocurrency Investors Fail', '/resources/why-most-cryptocurrency-investor-fails'),
        to('The Future of Cryptocurrency Investing', '/resources/future-of-cryptocurrency-investing'),
        to(
          'Hands-Off Cryptocurrency Financial Freedom',
          '/resources/hands-off-cryptocurrency-financial-freedom',
        ),
        to('Am I Too Late to Invest in Crypto?', '/resources/am-i-too-late-to-invest-in-crypto'),
      ],
    },
    {
      heading: 'Blog',
      links: [
        to('All Articles', '/blog'),
        to('Build Your First Bot Strategy', '/blog/how-to-build-automated-crypto-trading-strategy'),
        to('Risk Management for Bots', '/blog/risk-management-crypto-trading-bots'),
        to('DCA vs Grid Trading', '/blog/dca-vs-grid-trading-bots-comparison'),
        all('See all articles →', '/blog'),
      ],
    },
  ],
];
