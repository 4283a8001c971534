import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { SiteData } from '../data/site-data.service';

export interface GlossaryTerm {
  slug: string;
  title: string;
  excerpt: string;
  difficulty: 'Easy' | 'Moderate' | 'Hard';
}

export const LOCALES = ['en', 'pt', 'es', 'fr', 'it'] as const;

/** The data file with the terms of a language. */
export const termsFile = (language: string) => `glossary/${encodeURIComponent(language)}`;

/** The site's terms, one file for each language, loaded when first asked for. */
@Service()
export class GlossaryService {
  readonly SUPPORTED_LOCALES = LOCALES;
  private readonly data = inject(SiteData);

  getTerms(language = 'en'): Observable<GlossaryTerm[]> {
    return this.data.read(termsFile(language));
  }
}
