import { DestroyRef, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { LOCALES, termsFile } from '../../glossary/glossary.service';
import { SeoService } from '../../seo/seo.service';

export const OTHER_LOCALES = LOCALES.filter((locale) => locale !== 'en');

export const basePath = (locale: string) => (locale === 'en' ? '/glossary' : `/glossary/${locale}`);

/** The language of a glossary page, which its route names, and the links to the same page in all others. */
export function injectLocale(): {
  locale: string;
  /** What the terms are written in: the Italian ones are English. */
  written: string;
  file: string;
  linkLanguages: (rest?: string) => void;
} {
  const seo = inject(SeoService);
  const locale: string = inject(ActivatedRoute).snapshot.data['locale'] ?? 'en';
  inject(DestroyRef).onDestroy(() => seo.removeHreflang());
  return {
    locale,
    written: locale === 'it' ? 'en' : locale,
    file: termsFile(locale),
    linkLanguages: (rest = '') =>
      seo.setHreflang(LOCALES.map((lang) => ({ lang, path: basePath(lang) + rest }))),
  };
}
