/*
 * Makes the not-found page the empty child path of whichever route loads this module.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingNotFoundComponent } from './landing-not-found.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingNotFoundComponent }])] })
export class LandingNotFoundModule {}
