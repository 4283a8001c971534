/*
 * Shows the list of hyperopt runs at the very address under which this module is loaded.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { HyperoptLastExecutionsComponent } from './hyperopt-last-executions.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: HyperoptLastExecutionsComponent }])] })
export class LastExecutionsModule {}
