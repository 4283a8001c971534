/*
 * Routes the empty path below its parent to the agents page.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingAgentsComponent } from './landing-agents.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingAgentsComponent }])] })
export class LandingAgentsModule {}
