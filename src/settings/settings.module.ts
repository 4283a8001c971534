/*
 * Sends the bare settings address to `account` and hands any other single segment to
 * `SettingsComponent` as its `section`.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { SettingsComponent } from './settings.component';

const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'account' },
  { path: ':section', component: SettingsComponent },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class SettingsModule {}
