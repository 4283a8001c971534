/*
 * Routes the empty path below its parent to the page on AI optimisation.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingAiOptimizationComponent } from './landing-ai-optimization.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: LandingAiOptimizationComponent }])] })
export class LandingAiOptimizationModule {}
