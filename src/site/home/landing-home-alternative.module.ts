/*
 * Makes the alternative home page the empty child path of whichever route loads this module.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingHomeAlternativeComponent } from './landing-home-alternative.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingHomeAlternativeComponent }])] })
export class LandingHomeAlternativeModule {}
