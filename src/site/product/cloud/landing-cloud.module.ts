/*
 * Routes the empty path below its parent to the cloud page.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingCloudComponent } from './landing-cloud.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingCloudComponent }])] })
export class LandingCloudModule {}
