/*
 * Gives each glossary language a list and a page per term. English has the bare addresses and no
 * route data, which injectLocale takes as "en".
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { GlossaryDetailComponent } from './glossary-detail.component';
import { GlossaryListComponent } from './glossary-list.component';
import { OTHER_LOCALES } from './glossary-locale';

/**
 * The locales stand before ':slug'; otherwise "it" would be looked up as a term.
 */
@NgModule({
  imports: [
    RouterModule.forChild([
      { path: '', component: GlossaryListComponent },
      ...OTHER_LOCALES.flatMap((locale) => [
        { path: locale, component: GlossaryListComponent, data: { locale } },
        { path: `${locale}/:slug`, component: GlossaryDetailComponent, data: { locale } },
      ]),
      { path: ':slug', component: GlossaryDetailComponent },
    ]),
  ],
})
export class LandingGlossaryModule {}
