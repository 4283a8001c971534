import { DestroyRef, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { SeoService } from '../../seo/seo.service';

export const OTHER_LOCALES = ['pt', 'es', 'fr', 'it'];
const LOCALES = ['en', ...OTHER_LOCALES];

export const basePath = (locale: string) => (locale === 'en' ? '/glossary' : `/glossary/${locale}`);

/** The language of a glossary page, which its route names, and the links to the same page in all others. */
export function injectLocale(): { locale: string; file: string; linkLanguages: (rest?: string) => void } {
  const seo = inject(SeoService);
  const locale: string = inject(ActivatedRoute).snapshot.data['locale'] ?? 'en';
  inject(DestroyRef).onDestroy(() => seo.removeHreflang());
  return {
    locale,
    file: `glossary/${locale}`,
    linkLanguages: (rest = '') =>
      seo.setHreflang(LOCALES.map((lang) => ({ lang, path: basePath(lang) + rest }))),
  };
}
