/*
 * Shows the one keyword page at whatever address this module is mounted.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { ZentaroComponent } from './zentaro.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: ZentaroComponent }])] })
export class LandingZentaroModule {}
