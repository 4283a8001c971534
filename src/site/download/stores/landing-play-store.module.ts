/*
 * Lets the Android page be loaded lazily, at the very address its parent route gives.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingPlayStoreComponent } from './landing-play-store.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingPlayStoreComponent }])] })
export class LandingPlayStoreModule {}
