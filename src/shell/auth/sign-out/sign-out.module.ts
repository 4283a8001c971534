/*
 * Gives the empty child path to the sign-out page, below the parent's address.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { AuthSignOutComponent } from './sign-out.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: AuthSignOutComponent }])] })
export class AuthSignOutModule {}
