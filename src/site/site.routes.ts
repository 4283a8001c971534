/*
 * Builds the routes of the public site by pairing each path in PAGES with the loader that MODULES
 * holds for it. A loader runs when the router needs its route, so a visitor fetches the code of
 * the pages they open. For a folder the route also asks for more than one segment: 'x' alone is
 * passed over and matching goes on with later routes, while 'x/y' is accepted. Both sides are
 * keyed by the same path type, so a new page needs an entry in PAGES and a loader here.
 */
import type { Route, Routes } from '@angular/router';
import { PAGES, type PublicPage, type PublicPath } from './pages';

/** A page that is missing here doesn't compile. */
const MODULES: Record<PublicPath, Route['loadChildren']> = {
  // The import path must stay a literal string, as the bundler finds and splits off the page's
  // code by it.
  home: () => import('./home/landing-home.module').then((m) => m.LandingHomeModule),
  // Also receives deeper addresses: the long summary links to /features/ followed by a feature's
  // key.
  features: () => import('./product/features/landing-features.module').then((m) => m.LandingFeaturesModule),
  'revedi-dozodiz': () => import('./product/agents/landing-agents.module').then((m) => m.LandingAgentsModule),
  'ai-optimization': () =>
    import('./product/ai-optimization/landing-ai-optimization.module').then(
      (m) => m.LandingAiOptimizationModule,
    ),
  cloud: () => import('./product/cloud/landing-cloud.module').then((m) => m.LandingCloudModule),
  telegram: () => import('./product/telegram/landing-telegram.module').then((m) => m.LandingTelegramModule),
  affiliates: () =>
    import('./product/affiliates/landing-affiliates.module').then((m) => m.LandingAffiliatesModule),
  'agent-extensions': () =>
    import('./product/extensions/landing-extensions.module').then((m) => m.LandingExtensionsModule),
  'home-alternative': () =>
    import('./home/landing-home-alternative.module').then((m) => m.LandingHomeAlternativeModule),
  // Shares its module with the next key, so both addresses show what that one module defines. The
  // import is cached, and the second address costs no further download.
  app: () => import('./download/app/app-page.module').then((m) => m.LandingAppPageModule),
  'crypto-trading-bot-app': () =>
    import('./download/app/app-page.module').then((m) => m.LandingAppPageModule),
  'app-store': () =>
    import('./download/stores/landing-app-store.module').then((m) => m.LandingAppStoreModule),
  'play-store': () =>
    import('./download/stores/landing-play-store.module').then((m) => m.LandingPlayStoreModule),
  desktop: () => import('./download/desktop/landing-desktop.module').then((m) => m.LandingDesktopModule),
  security: () => import('./trust/security/landing-security.module').then((m) => m.LandingSecurityModule),
  'security-bounty-program': () =>
    import('./trust/security/landing-security-bounty.module').then((m) => m.LandingSecurityBountyModule),
  // Folders group the sources and have no part in the address: this page lies under trust/security
  // but is served at /protections.
  protections: () =>
    import('./trust/security/landing-protections.module').then((m) => m.LandingProtectionsModule),
  kyc: () => import('./trust/security/landing-kyc.module').then((m) => m.LandingKycModule),
  taxes: () => import('./trust/company/landing-taxes.module').then((m) => m.LandingTaxesModule),
  about: () => import('./trust/company/landing-about.module').then((m) => m.LandingAboutModule),
  'contact-us': () => import('./trust/company/contact/contact-us.module').then((m) => m.ContactUsModule),
  privacy: () => import('./trust/legal/landing-privacy.module').then((m) => m.LandingPrivacyModule),
  terms: () => import('./trust/legal/landing-terms.module').then((m) => m.LandingTermsModule),
  // Path and module differ in name here. The path 'exchanges' is among those that robots.txt keeps
  // crawlers from.
  marketplaces: () =>
    import('./directory/exchanges/landing-exchange.module').then((m) => m.LandingExchangeModule),
  // The search action in buildOrganizationJsonLd points to addresses below this path, so a rename
  // has to be made there too.
  indicators: () =>
    import('./directory/indicators/landing-indicators.module').then((m) => m.LandingIndicatorsModule),
  glossary: () => import('./directory/glossary/landing-glossary.module').then((m) => m.LandingGlossaryModule),
  // The two keys after this one share a module of their own, and so do the two for bitcoin. The
  // loader passes no hint of which path was taken.
  coins: () => import('./directory/coins/landing-coins.module').then((m) => m.LandingCoinsModule),
  'trading-bot-for': () =>
    import('./directory/coins/landing-trading-bot-for.module').then((m) => m.LandingTradingBotForModule),
  'best-trading-bot-for': () =>
    import('./directory/coins/landing-trading-bot-for.module').then((m) => m.LandingTradingBotForModule),
  'bitcoin-trading-bot': () =>
    import('./directory/coins/landing-bitcoin-bot.module').then((m) => m.LandingBitcoinBotModule),
  'bitcoin-robot': () =>
    import('./directory/coins/landing-bitcoin-bot.module').then((m) => m.LandingBitcoinBotModule),
  countries: () =>
    import('./directory/countries/landing-countries.module').then((m) => m.LandingCountriesModule),
  // This key and the two below it lead to the same module.
  zentaro: () => import('./directory/keywords/landing-zentaro.module').then((m) => m.LandingZentaroModule),
  'zentaro-ai': () =>
    import('./directory/keywords/landing-zentaro.module').then((m) => m.LandingZentaroModule),
  'what-is-a-zentaro': () =>
    import('./directory/keywords/landing-zentaro.module').then((m) => m.LandingZentaroModule),
  alternative: () =>
    import('./trust/alternative/landing-alternative.module').then((m) => m.LandingAlternativeModule),
  // The summaries link to this path and to comparisons below it.
  compare: () => import('./trust/compare/landing-compare.module').then((m) => m.LandingCompareModule),
  // The blog sitemap's filter and the article data in the SEO service both have '/blog' written
  // into them, so they depend on this key.
  blog: () => import('./editorial/blog/landing-blog.module').then((m) => m.LandingBlogModule),
  insights: () => import('./editorial/insights/landing-insights.module').then((m) => m.LandingInsightsModule),
  resources: () =>
    import('./editorial/resources/landing-resources.module').then((m) => m.LandingResourcesModule),
  // The order of the entries here has no effect on routing, because the routes follow the order of
  // PAGES.
  performance: () =>
    import('./editorial/performance/landing-performance.module').then((m) => m.LandingPerformanceModule),
};

/** Pages for everybody. A folder by itself is no page, though its module would match its bare path. */
export const publicPages: Routes = Object.entries<PublicPage>(PAGES).map(([path, page]) => ({
  path,
  loadChildren: MODULES[path as PublicPath],
  ...(page.folder && { canMatch: [(_, segments) => segments.length > 1] }),
}));
