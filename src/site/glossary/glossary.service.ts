import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { shareReplay, type Observable } from 'rxjs';

export interface GlossaryTerm {
  slug: string;
  title: string;
  excerpt: string;
  difficulty: 'Easy' | 'Moderate' | 'Hard';
}

/** The site's terms, one file for each language, loaded when first asked for. */
@Service()
export class GlossaryService {
  readonly SUPPORTED_LOCALES = ['en', 'pt', 'es', 'fr', 'it'] as const;
  private readonly http = inject(HttpClient);
  private readonly languages = new Map<string, Observable<GlossaryTerm[]>>();

  getTerms(language = 'en'): Observable<GlossaryTerm[]> {
    let terms = this.languages.get(language);
    if (!terms) {
      const file = `/assets/glossary/${encodeURIComponent(language)}.json`;
      terms = this.http.get<GlossaryTerm[]>(file).pipe(shareReplay(1)); // which forgets a failure
      this.languages.set(language, terms);
    }
    return terms;
  }
}
