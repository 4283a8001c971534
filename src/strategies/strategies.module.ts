/*
 * Wires up the routes of the strategies area. The details are a child route of the list, so the
 * list stays in place while strategies are opened and closed beside it. Before the list is
 * activated, a guard is given the query for its rows in the kept sort direction.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { askAhead } from '../core/backend/ask-ahead';
import { DATE_FORMATS } from '../kit/date/date-formats';
import { keptDirection } from '../kit/list-drawer/list-controls';
import { StrategiesRootComponent } from './strategies-root.component';
import { StrategyDetailsDeactivateGuard } from './strategy-details/strategy-details.guard';
import { StrategyFaqsResolver } from './strategy-details/strategy-faqs.resolver';
import { StrategyListComponent } from './strategy-list/strategy-list.component';
import { ORDER, rowsOf } from './strategy-list/strategy-rows';

const routes: Routes = [
  {
    path: '',
    component: StrategiesRootComponent,
    children: [
      {
        path: '',
        component: StrategyListComponent,
        canActivate: [askAhead((queries) => rowsOf(queries, keptDirection(ORDER)))],
        children: [
          {
            path: ':id',
            // Loaded on the first visit to a strategy, which keeps the details out of the bundle
            // that the list needs.
            loadComponent: () =>
              import('./strategy-details/strategy-details.component').then((m) => m.StrategyDetailsComponent),
            resolve: { faqs: StrategyFaqsResolver },
            canDeactivate: [StrategyDetailsDeactivateGuard],
          },
        ],
      },
    ],
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)], providers: [DATE_FORMATS] })
export class StrategiesModule {}
