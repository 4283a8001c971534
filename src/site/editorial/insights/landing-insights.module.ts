/*
 * Maps seven URL segments to the insight landing components, so that a matching address shows the
 * page for that topic. The segments are relative to wherever the module is mounted, because
 * forChild adds routes without setting up a second router. The components are imported statically
 * and therefore load together with this module.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingBearishNewsComponent } from './landing-bearish-news.component';
import { LandingBtcDominanceComponent } from './landing-btc-dominance.component';
import { LandingBullishNewsComponent } from './landing-bullish-news.component';
import { LandingCryptoStressIndexComponent } from './landing-crypto-stress-index.component';
import { LandingFearAndGreedIndexComponent } from './landing-fear-and-greed-index.component';
import { LandingMarketCapComponent } from './landing-market-cap.component';
import { LandingVolume24hComponent } from './landing-volume-24h.component';

/**
 * The page components are standalone and need no declarations entry; naming them in the routes is
 * enough. No segment repeats, so the order of the entries doesn't affect matching. A renamed
 * segment should be renamed in the path of that page's texts too, as with market-cap.
 */
@NgModule({
  imports: [
    RouterModule.forChild([
      { path: 'fear-and-greed-index', component: LandingFearAndGreedIndexComponent },
      { path: 'crypto-stress-index', component: LandingCryptoStressIndexComponent },
      { path: 'volume-24h', component: LandingVolume24hComponent },
      { path: 'market-cap', component: LandingMarketCapComponent },
      { path: 'btc-dominance', component: LandingBtcDominanceComponent },
      { path: 'bullish-news', component: LandingBullishNewsComponent },
      { path: 'bearish-news', component: LandingBearishNewsComponent },
    ]),
  ],
})
export class LandingInsightsModule {}
