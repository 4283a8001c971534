/*
 * Takes the one part of the address as `coin`, the name of the component's required input.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { TradingBotForComponent } from './trading-bot-for.component';

@NgModule({ imports: [RouterModule.forChild([{ path: ':coin', component: TradingBotForComponent }])] })
export class LandingTradingBotForModule {}
