/*
 * Shows the builder component at its own empty path, beneath whichever route loads this module.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { AgentBuilderComponent } from './agent-builder.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: AgentBuilderComponent }])] })
export class AgentBuilderModule {}
