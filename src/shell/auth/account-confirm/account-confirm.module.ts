/*
 * Puts the account confirmation page at the empty path, so the loading route decides its address.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { AuthAccountConfirmComponent } from './account-confirm.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: AuthAccountConfirmComponent }])] })
export class AuthAccountConfirmModule {}
