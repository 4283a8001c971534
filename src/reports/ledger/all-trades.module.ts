/*
 * Shows the trades at the very address under which this module is loaded.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { AllTradesComponent } from './all-trades.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: AllTradesComponent }])] })
export class AllTradesModule {}
