/*
 * Maps the addresses below the reports page to their modules, each loaded when its route is first
 * opened. The child paths have to agree with the routes of the tabs, or a tab would lead nowhere.
 * The redirect needs its full match: an empty path is a prefix of all addresses and would catch
 * the other children too.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { ReportsHomeComponent } from './reports-home.component';

const routes: Routes = [
  {
    path: '',
    component: ReportsHomeComponent,
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'ledger/all-trades' },
      {
        path: 'ledger/all-trades',
        loadChildren: () => import('../ledger/all-trades.module').then((m) => m.AllTradesModule),
      },
      {
        path: 'hyperopts/last-executions',
        // Shares its class name with the backtests module; the import path tells them apart.
        loadChildren: () => import('../hyperopts/last-executions.module').then((m) => m.LastExecutionsModule),
      },
      {
        path: 'backtests/last-executions',
        loadChildren: () => import('../backtests/last-executions.module').then((m) => m.LastExecutionsModule),
      },
      {
        path: 'system/activities',
        loadChildren: () => import('../activities/activities.module').then((m) => m.ActivitiesModule),
      },
      {
        path: 'system/storage',
        loadChildren: () => import('../storage/storage.module').then((m) => m.StorageModule),
      },
    ],
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ReportsHomeModule {}
