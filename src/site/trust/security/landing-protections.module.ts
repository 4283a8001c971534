/*
 * The empty path leaves the page's URL to the route that loads this module.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingProtectionsComponent } from './landing-protections.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingProtectionsComponent }])] })
export class LandingProtectionsModule {}
