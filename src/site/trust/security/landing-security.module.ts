/*
 * Serves the security page at the empty child path, relative to its parent route.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingSecurityComponent } from './landing-security.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingSecurityComponent }])] })
export class LandingSecurityModule {}
