/*
 * Routes the empty path to the list of coins, and three addresses under a coin's slug to one
 * component. Each passes its last part on as `variant`, which the component reads for its title.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { CoinDetailComponent } from './coin-detail.component';
import { CoinListComponent } from './coin-list.component';

@NgModule({
  imports: [
    RouterModule.forChild([
      { path: '', component: CoinListComponent },
      ...['best-trading-bot', 'trading-robot', 'trading-bot'].map((variant) => ({
        path: `:slug/${variant}`,
        component: CoinDetailComponent,
        data: { variant },
      })),
    ]),
  ],
})
export class LandingCoinsModule {}
