/*
 * Assembles the root module for both the server and the browser: router, hydration, query client,
 * look and log level. The in-app endpoints are registered while the module's injector is being set
 * up, thus before `AppComponent` is created. Where the platforms differ, a provider asks for the
 * platform itself, as the one for `KIT_CONFIG` does.
 */
import { isPlatformBrowser } from '@angular/common';
import {
  inject,
  NgModule,
  PLATFORM_ID,
  provideBrowserGlobalErrorListeners,
  provideEnvironmentInitializer,
} from '@angular/core';
import {
  BrowserModule,
  provideClientHydration,
  withEventReplay,
  withNoHttpTransferCache,
} from '@angular/platform-browser';
import {
  provideRouter,
  RouterOutlet,
  withComponentInputBinding,
  withHashLocation,
  withInMemoryScrolling,
  withPreloading,
  type RouterFeatures,
} from '@angular/router';
import { provideTanStackQuery } from '@tanstack/angular-query-experimental';
import { rememberedLook } from '../core/appearance/remembered-look';
import { QUERY_CLIENT } from '../core/backend/query-client';
import { environment } from '../core/environment';
import { isDesktopShell } from '../desktop/desktop-bridge';
import { KIT_CONFIG } from '../kit/config/config.service';
import { LOG_LEVEL } from '../kit/logger/logger.service';
import { VisibleLinkPreloading } from '../kit/preloading/visible-link-preloading';
import { SplashScreenService } from '../kit/splash/splash-screen.service';
import { AppConfig } from './app-config';
import { AppComponent } from './app.component';
import { registerEndpoints } from './app.endpoints';
import { AppRoutes } from './app.routes';
import { CoreModule } from './core.module';
import { ServiceAwayComponent } from './root/service-away.component';
import { provideStartup } from './startup/provide-startup';

/**
 * Built once, when the module is loaded, and spread into `provideRouter`. Component input binding
 * is what fills `section` in the settings and `token` on the confirmation page from the address;
 * without it both would stay undefined.
 */
const RouterOptions: RouterFeatures[] = [
  withInMemoryScrolling({ scrollPositionRestoration: 'enabled', anchorScrolling: 'enabled' }),
  withPreloading(VisibleLinkPreloading),
  withComponentInputBinding(),
  // Pages inside the desktop shell are files, which have no paths of their own.
  ...(isDesktopShell() ? [withHashLocation()] : []),
];

@NgModule({
  declarations: [AppComponent],
  imports: [BrowserModule, CoreModule, RouterOutlet, ServiceAwayComponent],
  providers: [
    provideBrowserGlobalErrorListeners(),
    provideTanStackQuery(QUERY_CLIENT),
    // What a page has read travels by `SiteData`; the cache would put whole files into it a second time.
    provideClientHydration(withEventReplay(), withNoHttpTransferCache()),
    provideRouter(AppRoutes, ...RouterOptions),
    provideEnvironmentInitializer(() => {
      // Runs in an injection context, which `registerEndpoints` needs for its own `inject`.
      registerEndpoints();
      // Asked for just so that it is created.
      inject(SplashScreenService);
    }),
    provideStartup(),
    {
      provide: KIT_CONFIG,
      useFactory: () => {
        // The server's applications have it at the same time, so each gets its own.
        if (!isPlatformBrowser(inject(PLATFORM_ID))) return { ...AppConfig };
        // The defaults step in for undefined values one by one: a remembered theme without a
        // scheme gives that theme with `dark`. The spread below then makes a new object, so
        // `AppConfig` keeps its own scheme and theme.
        const { scheme = AppConfig.scheme, theme = AppConfig.theme } = rememberedLook();
        return { ...AppConfig, scheme, theme };
      },
    },
    { provide: LOG_LEVEL, useValue: environment.production ? 'off' : 'trace' },
  ],
  bootstrap: [AppComponent],
})
export class AppModule {}
