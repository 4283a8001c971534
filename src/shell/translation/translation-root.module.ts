/*
 * Sets up Transloco with English and holds back the start of the application until that language
 * is loaded. The initializer makes the default language active and asks the service for it, which
 * leads to the loader here.
 */
import { isPlatformBrowser } from '@angular/common';
import { HttpClient } from '@angular/common/http';
import { inject, NgModule, PLATFORM_ID, provideAppInitializer, Service } from '@angular/core';
import {
  provideTransloco,
  TranslocoService,
  type Translation,
  type TranslocoLoader,
} from '@jsverse/transloco';
import { of, type Observable } from 'rxjs';
import { environment } from '../../core/environment';

@Service()
class TranslationLoader implements TranslocoLoader {
  private readonly http = inject(HttpClient);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  /**
   * On the server an empty translation completes at once, so rendering makes no request for the
   * texts.
   */
  getTranslation(language: string): Observable<Translation> {
    // No page that the server renders has translated texts.
    return this.isBrowser ? this.http.get<Translation>(`./assets/i18n/${language}.json`) : of({});
  }
}

/** One language so far; its texts are there before the application starts. */
@NgModule({
  providers: [
    provideTransloco({
      config: {
        availableLangs: [{ id: 'en', label: 'English' }],
        defaultLang: 'en',
        fallbackLang: 'en',
        reRenderOnLangChange: true,
        prodMode: environment.production,
      },
      loader: TranslationLoader,
    }),
    provideAppInitializer(() => {
      const translations = inject(TranslocoService);
      const language = translations.getDefaultLang();
      translations.setActiveLang(language);
      // Angular waits for a returned observable to complete; without the return, the first page
      // could be drawn before its texts arrive.
      return translations.load(language);
    }),
  ],
})
export class TranslationRootModule {}
