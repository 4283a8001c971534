/*
 * Shows the tax page at the empty path, relative to the route that loads this module.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingTaxesComponent } from './landing-taxes.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingTaxesComponent }])] })
export class LandingTaxesModule {}
