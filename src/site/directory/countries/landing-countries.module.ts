/*
 * Routes the empty path to the list and three fixed endings under a country's slug to its guides.
 * The list and the guides build their links with the same endings, so a change to one must be made
 * in all.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { CountryBestBotComponent } from './country-best-bot.component';
import { CountryBestExchangesComponent } from './country-best-exchanges.component';
import { CountryCryptoTaxComponent } from './country-crypto-tax.component';
import { CountryListComponent } from './country-list.component';

@NgModule({
  imports: [
    RouterModule.forChild([
      { path: '', component: CountryListComponent },
      { path: ':slug/best-crypto-bot', component: CountryBestBotComponent },
      { path: ':slug/best-crypto-exchanges', component: CountryBestExchangesComponent },
      { path: ':slug/crypto-tax', component: CountryCryptoTaxComponent },
    ]),
  ],
})
export class LandingCountriesModule {}
