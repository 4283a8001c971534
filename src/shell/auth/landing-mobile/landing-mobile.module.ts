/*
 * Puts the first phone screen at the empty path below its parent route.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingMobileComponent } from './landing-mobile.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingMobileComponent }])] })
export class LandingMobileModule {}
