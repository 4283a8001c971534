/*
 * Serves four long-form articles as child routes, each address leading straight to one component.
 * The addresses are relative, so the full one depends on where the parent routes mount this
 * module.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingAmITooLateToInvestInCryptoComponent } from './landing-am-i-too-late-to-invest-in-crypto.component';
import { LandingFutureOfCryptocurrencyInvestingComponent } from './landing-future-of-cryptocurrency-investing.component';
import { LandingHandsOffCryptocurrencyFinancialFreedomComponent } from './landing-hands-off-cryptocurrency-financial-freedom.component';
import { LandingWhyMostInvestorsFailComponent } from './landing-why-most-investors-fail.component';

/**
 * The address of the investor-failure article and that of the too-late article appear again as
 * `path` in their article texts, so a renamed route has to be changed in both places.
 */
@NgModule({
  imports: [
    RouterModule.forChild([
      { path: 'why-most-cryptocurrency-investor-fails', component: LandingWhyMostInvestorsFailComponent },
      {
        path: 'future-of-cryptocurrency-investing',
        component: LandingFutureOfCryptocurrencyInvestingComponent,
      },
      {
        path: 'hands-off-cryptocurrency-financial-freedom',
        component: LandingHandsOffCryptocurrencyFinancialFreedomComponent,
      },
      { path: 'am-i-too-late-to-invest-in-crypto', component: LandingAmITooLateToInvestInCryptoComponent },
    ]),
  ],
})
export class LandingResourcesModule {}
