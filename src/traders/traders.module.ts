/*
 * Sets up the routes: the list as the page, and the open trader as its child, so the list stays in
 * place while traders are switched.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { askAhead } from '../core/backend/ask-ahead';
import { DATE_FORMATS } from '../kit/date/date-formats';
import { keptDirection } from '../kit/list-drawer/list-controls';
import { TraderDetailsDeactivateGuard } from './trader-details/trader-details.guard';
import { ORDER, rowsOf } from './trader-list/trader-rows';
import { TradersListComponent } from './trader-list/traders-list.component';
import { TradersRootComponent } from './traders-root.component';

/**
 * The guard asks with the kept direction and no name, the same options the list starts with.
 */
const routes: Routes = [
  {
    path: '',
    component: TradersRootComponent,
    children: [
      {
        path: '',
        component: TradersListComponent,
        canActivate: [askAhead((queries) => rowsOf(queries, keptDirection(ORDER)))],
        children: [
          {
            path: ':id',
            // Loaded when a trader is first opened. Moving from one id to another reuses the
            // component but still runs the deactivate guard, as does a change of query parameters.
            loadComponent: () =>
              import('./trader-details/trader-details.component').then((m) => m.TraderDetailsComponent),
            runGuardsAndResolvers: 'paramsOrQueryParamsChange',
            canDeactivate: [TraderDetailsDeactivateGuard],
          },
        ],
      },
    ],
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)], providers: [DATE_FORMATS] })
export class TradersModule {}
