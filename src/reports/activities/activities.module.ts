/*
 * Shows SystemActivitiesComponent at the empty child path of wherever this module is mounted as
 * routes.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { SystemActivitiesComponent } from './system-activities.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: SystemActivitiesComponent }])] })
export class ActivitiesModule {}
