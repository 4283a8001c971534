/*
 * Routes the empty path below its parent to the affiliate page, which needs no declaration here.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingAffiliatesComponent } from './landing-affiliates.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingAffiliatesComponent }])] })
export class LandingAffiliatesModule {}
