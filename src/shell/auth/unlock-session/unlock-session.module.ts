/*
 * Gives the empty child path to the unlock page, so the parent route sets its address.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { AuthUnlockSessionComponent } from './unlock-session.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: AuthUnlockSessionComponent }])] })
export class AuthUnlockSessionModule {}
