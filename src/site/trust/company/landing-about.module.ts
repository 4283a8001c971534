/*
 * Shows the about page at the empty path, relative to the route that loads this module.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { HomeAboutComponent } from './home-about.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: HomeAboutComponent }])] })
export class LandingAboutModule {}
