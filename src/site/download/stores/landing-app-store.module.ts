/*
 * Lets the iPhone page be loaded lazily, at the very address its parent route gives.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingAppStoreComponent } from './landing-app-store.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingAppStoreComponent }])] })
export class LandingAppStoreModule {}
