/*
 * Maps the addresses of the alternative pages to their components. The paths are relative to
 * wherever the module is mounted, and the components are imported statically, so they load
 * together with it.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingAlternativeCryptohopperComponent } from './landing-alternative-cryptohopper.component';
import { LandingAlternativeFreqtradeSubpageComponent } from './landing-alternative-freqtrade-subpage.component';
import { LandingAlternativeFreqtradeComponent } from './landing-alternative-freqtrade.component';
import { LandingAlternativeThreecommasComponent } from './landing-alternative-threecommas.component';

/**
 * The plain 'freqtrade' route doesn't swallow the topic addresses: it has no children, so the
 * router only accepts it when no segment is left over, and 'freqtrade/docker' goes on to the
 * second route. The parameter shares its name with the subpage's slug input, which the router's
 * input binding depends on. Any slug matches here; the subpage itself turns unknown ones away.
 */
@NgModule({
  imports: [
    RouterModule.forChild([
      { path: 'freqtrade', component: LandingAlternativeFreqtradeComponent },
      { path: 'freqtrade/:slug', component: LandingAlternativeFreqtradeSubpageComponent },
      { path: 'cryptohopper', component: LandingAlternativeCryptohopperComponent },
      { path: '3commas', component: LandingAlternativeThreecommasComponent },
    ]),
  ],
})
export class LandingAlternativeModule {}
