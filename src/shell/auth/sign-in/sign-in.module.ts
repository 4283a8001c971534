/*
 * Gives the empty child path to the sign-in page, below the parent's address.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { AuthSignInComponent } from './sign-in.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: AuthSignInComponent }])] })
export class AuthSignInModule {}
