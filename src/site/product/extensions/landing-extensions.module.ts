/*
 * Routes the empty path below its parent to the list of extensions.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingExtensionsComponent } from './landing-extensions.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingExtensionsComponent }])] })
export class LandingExtensionsModule {}
