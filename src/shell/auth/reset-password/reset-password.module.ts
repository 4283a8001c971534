/*
 * Gives the empty child path to the password reset page, so the parent route sets its address.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { AuthResetPasswordComponent } from './reset-password.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: AuthResetPasswordComponent }])] })
export class AuthResetPasswordModule {}
