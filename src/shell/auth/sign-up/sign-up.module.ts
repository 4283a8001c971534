/*
 * Gives the empty child path to the sign-up page, below the parent's address.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { AuthSignUpComponent } from './sign-up.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: AuthSignUpComponent }])] })
export class AuthSignUpModule {}
