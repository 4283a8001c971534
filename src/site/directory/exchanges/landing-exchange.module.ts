/*
 * Maps the addresses of the exchange directory to their pages, as child routes relative to the
 * path where this module is mounted.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { ExchangeBestIndicatorsComponent } from './exchange-best-indicators.component';
import { ExchangeCapabilityComponent } from './exchange-capability.component';
import { MarketplaceDetailComponent } from './exchange-detail.component';
import { ExchangeSymbolComponent } from './exchange-symbol.component';
import { HomeExchangeComponent } from './home-exchange.component';

/**
 * The router takes the first match, so both routes with a fixed word stand before ':slug/:symbol'.
 * Placed after it, "x/best-indicators" would open the symbol page with "best-indicators" as its
 * symbol.
 */
@NgModule({
  imports: [
    RouterModule.forChild([
      { path: '', component: HomeExchangeComponent },
      { path: ':slug/best-indicators', component: ExchangeBestIndicatorsComponent },
      { path: ':slug/capabilities/:cap', component: ExchangeCapabilityComponent },
      { path: ':slug/:symbol', component: ExchangeSymbolComponent },
      { path: ':slug', component: MarketplaceDetailComponent },
    ]),
  ],
})
export class LandingExchangeModule {}
