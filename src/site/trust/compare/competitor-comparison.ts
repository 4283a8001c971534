import type { FaqItem } from '../../seo/seo.service';

/** The data file: a record for each competitor, by "zentaro-vs-" and its slug; links between them keep its order. */
export const COMPARISONS = 'competitor-comparisons';

export interface CompetitorComparison {
  competitorSlug: string;
  competitorName: string;
  title: string;
  metaDescription: string;
  metaKeywords: string;
  intro: string;
  painPoints: { title: string; description: string }[];
  comparisonRows: { capability: string; competitor: string; zentaro: string }[];
  faqItems: FaqItem[];
  ctaTitle: string;
  ctaDescription: string;
}
