/*
 * Maps the empty child path to the page, so the parent route decides its URL.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingKycComponent } from './landing-kyc.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingKycComponent }])] })
export class LandingKycModule {}
