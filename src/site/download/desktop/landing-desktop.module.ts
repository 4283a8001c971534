/*
 * Lets the desktop page be loaded lazily, at the very address its parent route gives.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingDesktopComponent } from './landing-desktop.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingDesktopComponent }])] })
export class LandingDesktopModule {}
