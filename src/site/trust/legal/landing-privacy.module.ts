/*
 * Shows the privacy policy at the empty path, relative to the route that loads this module.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { HomePrivacyComponent } from './home-privacy.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: HomePrivacyComponent }])] })
export class LandingPrivacyModule {}
