import type { FaqItem } from '../../seo/seo.service';

interface GuideText {
  title: string;
  metaDescription: string;
  intro: string;
  faqItems: FaqItem[];
}

export interface CountrySeo {
  slug: string;
  name: string;
  availableExchanges: { slug: string; name: string }[];
  bestBot: GuideText & { features: string[] };
  bestExchanges: GuideText & { features: string[] };
  cryptoTax: GuideText & { highlights: string[] };
}

export const COUNTRIES = 'countries-seo';
