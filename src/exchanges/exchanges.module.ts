/*
 * Sets up the routes of the exchanges area: the root holds the list, and the list holds the opened
 * account as its child. The list therefore stays in place while accounts are opened beside it.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { DATE_FORMATS } from '../kit/date/date-formats';
import { ExchangeDetailsDeactivateGuard } from './exchange-details/exchange-details.guard';
import { ExchangesListComponent } from './exchange-list/exchanges-list.component';
import { ExchangesRootComponent } from './exchanges-root.component';

const routes: Routes = [
  {
    path: '',
    component: ExchangesRootComponent,
    children: [
      {
        path: '',
        component: ExchangesListComponent,
        children: [
          {
            path: ':id',
            // The details are loaded on the first visit to an account, which keeps them out of
            // this module's own bundle.
            loadComponent: () =>
              import('./exchange-details/exchange-details.component').then((m) => m.ExchangeDetailsComponent),
            canDeactivate: [ExchangeDetailsDeactivateGuard],
          },
        ],
      },
    ],
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)], providers: [DATE_FORMATS] })
export class ExchangesModule {}
