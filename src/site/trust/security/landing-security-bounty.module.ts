/*
 * Binds the bounty page to the empty child path, beneath whatever URL its parent route has.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingSecurityBountyComponent } from './landing-security-bounty.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingSecurityBountyComponent }])] })
export class LandingSecurityBountyModule {}
