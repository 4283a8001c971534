/*
 * Puts the Bitcoin bot at the empty path below wherever this module is mounted.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { BitcoinBotComponent } from './bitcoin-bot.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: BitcoinBotComponent }])] })
export class LandingBitcoinBotModule {}
