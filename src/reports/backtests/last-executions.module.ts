/*
 * Shows BacktestLastExecutionsComponent at the empty child path of wherever this module is mounted
 * as routes.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { BacktestLastExecutionsComponent } from './backtest-last-executions.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: BacktestLastExecutionsComponent }])] })
export class LastExecutionsModule {}
