/*
 * Redirects the feature's bare path to `dashboard` and gives one component the single-segment
 * paths, with the segment as its `section` parameter.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { AffiliatesDashboardComponent } from './affiliates-dashboard.component';

const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'dashboard' },
  { path: ':section', component: AffiliatesDashboardComponent },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class AffiliatesModule {}
