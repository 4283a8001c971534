/*
 * Loads the reports' home module when its route is first visited and provides one ReportsService
 * for the routes beneath.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { ReportsService } from './reports.service';

const routes: Routes = [
  {
    path: '',
    loadChildren: () => import('./home/reports-home.module').then((m) => m.ReportsHomeModule),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)], providers: [ReportsService] })
export class ReportsModule {}
