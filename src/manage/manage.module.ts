/*
 * Leads the bare address to `users`; another single segment becomes the `section` that
 * ManageComponent shows.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { ManageComponent } from './manage.component';

const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'users' },
  { path: ':section', component: ManageComponent },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ManageModule {}
