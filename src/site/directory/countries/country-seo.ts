/*
 * Gives the shape of a country's record, the name its data is read by, and a service that reads
 * all records as an observable.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { SiteData, type SiteRecords } from '../../data/site-data.service';
import type { FaqItem } from '../../seo/seo.service';

interface GuideText {
  title: string;
  metaDescription: string;
  intro: string;
  faqItems: FaqItem[];
}

/**
 * One record feeds all three guides; the country guide picks `bestBot`, `bestExchanges` or
 * `cryptoTax` by name.
 */
export interface CountrySeo {
  slug: string;
  name: string;
  availableExchanges: { slug: string; name: string }[];
  bestBot: GuideText & { features: string[] };
  bestExchanges: GuideText & { features: string[] };
  cryptoTax: GuideText & { highlights: string[] };
}

export const COUNTRIES = 'countries-seo';

/** All countries at once. */
@Service()
export class CountriesSeoService {
  private readonly data = inject(SiteData);

  /**
   * For callers that want a stream; the country pages here read the same data through signals.
   */
  getAll(): Observable<SiteRecords<CountrySeo>> {
    return this.data.read(COUNTRIES);
  }
}
