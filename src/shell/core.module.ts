/*
 * Gathers the modules for requests, icons and translations, and refuses to be created a second
 * time below an injector that already has it.
 */
import { inject, NgModule } from '@angular/core';
import { IconsModule } from '../core/appearance/icons.module';
import { AuthModule } from './auth.module';
import { TranslationRootModule } from './translation/translation-root.module';

/** What exists once: the way of requests, icons and translations. */
@NgModule({ imports: [AuthModule, IconsModule, TranslationRootModule] })
export class CoreModule {
  constructor() {
    // skipSelf begins the search at the parent injector; without it the module would ask for
    // itself while being built. optional turns the normal case, where nothing is found, into null
    // instead of an error.
    if (inject(CoreModule, { optional: true, skipSelf: true })) {
      throw new Error('CoreModule has already been loaded. Import this module in the AppModule only.');
    }
  }
}
