/*
 * Builds the list of public addresses for crawlers from the page table, the code's own tables and
 * data files. PAGES sets the order and says which pages are left out; BELOW adds what lies under a
 * page. Data files are read through the function that the caller passes in, and only once
 * siteAddresses runs. Results are paths that start with a slash, without an origin.
 */
import { PAGES, type PublicPage, type PublicPath } from '../pages';
import { COINS } from '../directory/coins/coin-seo';
import { COUNTRIES } from '../directory/countries/country-seo';
import { ENRICHED, type ExchangeEnriched } from '../directory/exchanges/exchange-records';
import { OTHER_LOCALES } from '../directory/glossary/glossary-locale';
import { BLOG_CATEGORIES, BLOG_POSTS } from '../editorial/blog/blog-tables';
import { INSIGHT_PATHS } from '../editorial/insights/insight-paths';
import { SUITE } from '../editorial/performance/suite';
import { ARTICLE_PATHS } from '../editorial/resources/article-paths';
import type { GlossaryTerm } from '../glossary/glossary.service';
import { FEATURE_CARDS } from '../product/features/feature-details';
import { FREQTRADE_SUBPAGES } from '../trust/alternative/freqtrade-subpages';
import { COMPARISONS, type CompetitorComparison } from '../trust/compare/competitor-comparison';

/** Reads a data file of the site by its name: records by their slug. */
export type DataFiles = (name: string) => Record<string, unknown>;

/** The addresses below a page. They come from its texts or data, which only the site's server holds all at once. */
const BELOW: Partial<Record<PublicPath, (data: DataFiles) => string[]>> = {
  features: () => FEATURE_CARDS.map(({ slug }) => slug),
  // Four kinds of address: the exchange, its best indicators, its capabilities, and its pairs and
  // coins. Pairs and coins share one level, directly below the exchange. The empty defaults let a
  // record omit any of the three lists.
  marketplaces: (data) => [
    ...Object.keys(data('exchanges-seo')),
    ...Object.keys(data('marketplace-indicators')).map((slug) => `${slug}/best-indicators`),
    ...Object.entries(data(ENRICHED) as Record<string, ExchangeEnriched>).flatMap(
      ([slug, { capabilities = [], topPairs = [], topCoins = [] }]) => [
        ...capabilities.map((name) => `${slug}/capabilities/${name}`),
        ...[...topPairs.map(({ urlSymbol }) => urlSymbol), ...topCoins].map((symbol) => `${slug}/${symbol}`),
      ],
    ),
  ],
  // A comparison key turns into a path at its first '-vs-': 'rsi-vs-macd' gives 'rsi/vs/macd'.
  indicators: (data) => [
    ...Object.keys(data('indicators-seo')),
    ...Object.keys(data('indicator-comparisons')).map((key) => key.replace('-vs-', '/vs/')),
  ],
  // The empty folder stands for English, which has no prefix and reads 'glossary/en'. A locale
  // 'de' would give the folder 'de/', read 'glossary/de', and add 'de' itself before terms such as
  // 'de/slug'. English adds no such entry, since its start page is the glossary page itself.
  glossary: (data) =>
    ['', ...OTHER_LOCALES.map((locale) => `${locale}/`)].flatMap((folder) => [
      ...(folder ? [folder.slice(0, -1)] : []),
      ...(Object.values(data(`glossary/${folder.slice(0, -1) || 'en'}`)) as GlossaryTerm[]).map(
        ({ slug }) => folder + slug,
      ),
    ]),
  coins: (data) => Object.keys(data(COINS)).map((slug) => `${slug}/trading-bot`),
  // Three guides for each country, so ten countries would give thirty addresses.
  countries: (data) =>
    Object.keys(data(COUNTRIES)).flatMap((slug) =>
      ['best-crypto-bot', 'best-crypto-exchanges', 'crypto-tax'].map((guide) => `${slug}/${guide}`),
    ),
  // Apart from the subpages, these names are written by hand, so a new page at this level must be
  // added here too.
  alternative: () => [
    'freqtrade',
    ...FREQTRADE_SUBPAGES.map(({ slug }) => `freqtrade/${slug}`),
    'cryptohopper',
    '3commas',
  ],
  // The address comes from the record's competitorSlug, not from its key in the file.
  compare: (data) =>
    Object.values(data(COMPARISONS) as Record<string, CompetitorComparison>).map(
      ({ competitorSlug }) => competitorSlug,
    ),
  blog: () => [
    ...BLOG_POSTS.map(({ slug }) => slug),
    ...BLOG_CATEGORIES.map(({ slug }) => `category/${slug}`),
  ],
  // These paths are used as they stand, copied into a new array so that the shared table is not
  // handed out.
  insights: () => [...INSIGHT_PATHS],
  resources: () => [...ARTICLE_PATHS],
  performance: () => SUITE.map(({ path }) => path),
};

/** All public pages that crawlers are told of. */
export function siteAddresses(data: DataFiles): string[] {
  // Being hidden or a folder drops only the page's own address; whatever BELOW lists under it
  // still appears. A page without an entry there adds just itself. For 'features' the result is
  // '/features', then '/features/' with each slug.
  return Object.entries<PublicPage>(PAGES).flatMap(([path, { hidden, folder }]) => [
    ...(hidden || folder ? [] : [`/${path}`]),
    ...(BELOW[path as PublicPath]?.(data) ?? []).map((rest) => `/${path}/${rest}`),
  ]);
}
