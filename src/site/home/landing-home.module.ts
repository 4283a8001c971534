/*
 * Makes the main home page the empty child path of whichever route loads this module.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingHomeComponent } from './landing-home.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingHomeComponent }])] })
export class LandingHomeModule {}
