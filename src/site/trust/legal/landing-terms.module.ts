/*
 * Shows the terms at the empty path, relative to the route that loads this module.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { HomeTermsComponent } from './home-terms.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: HomeTermsComponent }])] })
export class LandingTermsModule {}
