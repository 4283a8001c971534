/*
 * Lets the app page be loaded lazily, at the very address its parent route gives.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { AppPageComponent } from './app-page.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: AppPageComponent }])] })
export class LandingAppPageModule {}
