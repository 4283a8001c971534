/*
 * Puts the notice about the confirmation mail at the empty path, adding no segment of its own.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { AuthConfirmationRequiredComponent } from './confirmation-required.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: AuthConfirmationRequiredComponent }])] })
export class AuthConfirmationRequiredModule {}
