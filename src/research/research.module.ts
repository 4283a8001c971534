/*
 * Serves the research page at the empty path below whatever route loads this module.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { ResearchComponent } from './research.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: ResearchComponent }])] })
export class ResearchModule {}
