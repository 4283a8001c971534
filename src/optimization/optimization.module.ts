/*
 * Maps five addresses to one component and tells it through the route's data which view to show.
 * Since each address is a route of its own, moving between them builds the component anew, while
 * another id keeps it.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Route, type Routes } from '@angular/router';
import { DATE_FORMATS } from '../kit/date/date-formats';
import { OptimizationMainComponent, type OptimizationView } from './optimization-main.component';

const show = (path: string, view: OptimizationView): Route => ({
  path,
  component: OptimizationMainComponent,
  data: { view },
});

const routes: Routes = [
  show('', 'home'),
  show('create/hyperopt', 'create-hyperopt'),
  show('create/backtest', 'create-backtest'),
  show('hyperopt/:id', 'detail-hyperopt'),
  show('backtest/:id', 'detail-backtest'),
];

@NgModule({ imports: [RouterModule.forChild(routes)], providers: [DATE_FORMATS] })
export class OptimizationModule {}
