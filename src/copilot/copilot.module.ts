/*
 * Sends three paths, one with a snapshot id, one without and the empty one, to the same component,
 * as child routes.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { CopilotComponent } from './copilot.component';

const routes: Routes = [
  { path: 'snapshot/:snapshotId', component: CopilotComponent },
  { path: 'snapshot', component: CopilotComponent },
  { path: '', component: CopilotComponent },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CopilotModule {}
