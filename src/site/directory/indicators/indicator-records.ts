/*
 * Holds the shapes of the indicator records, the slugs that are compared with each other and the
 * rule for a comparison's address.
 */
import type { FaqItem } from '../../seo/seo.service';

export interface IndicatorSeo {
  name: string;
  fullName: string;
  group: string;
  /**
   * Serves as the page's meta description and as the answer to the first question.
   */
  description: string;
  howItWorks: string;
  usage: string;
  /**
   * Joined with spaces into one answer, so each should be a full sentence.
   */
  keyPoints: string[];
}

export interface IndicatorComparison {
  title: string;
  metaDescription: string;
  nameA: string;
  nameB: string;
  shortA: string;
  shortB: string;
  slugA: string;
  slugB: string;
  comparisonRows: { category: string; valueA: string; valueB: string }[];
  useCases: string[];
  faqItems: FaqItem[];
}

/** Indicators that are compared with each other. */
export const TOP_SLUGS = [
  ...['rsi', 'macd', 'ema', 'sma', 'bbands', 'stoch', 'atr', 'adx', 'cci', 'obv'],
  ...['willr', 'sar', 'roc', 'mfi', 'dema', 'tema', 'kama', 'mom', 'aroon', 'dx'],
];

/** Two indicators have one page: the smaller slug comes first. */
export function comparisonPath(slug: string, other: string): string {
  // Either order of "rsi" and "ema" gives /indicators/ema/vs/rsi.
  return `/indicators/${[slug, other].sort().join('/vs/')}`;
}
