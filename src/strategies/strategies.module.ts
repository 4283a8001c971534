import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { StrategyListComponent } from './strategy-list/strategy-list.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: StrategyListComponent }])] })
export class StrategiesModule {}
