/*
 * Serves the Telegram page at the root of wherever this module is mounted.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingTelegramComponent } from './landing-telegram.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingTelegramComponent }])] })
export class LandingTelegramModule {}
