/*
 * Routes the empty path, relative to wherever this module is loaded, to the notifications page.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { NotificationsPageComponent } from './notifications-page.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: NotificationsPageComponent }])] })
export class NotificationsPageModule {}
