/*
 * Puts the page that requests a reset link at the empty path below its parent route.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { AuthForgotPasswordComponent } from './forgot-password.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: AuthForgotPasswordComponent }])] })
export class AuthForgotPasswordModule {}
