/*
 * Sends the bare path on to 'summary' and gives a single segment to TaxPageComponent as its
 * section.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { TaxPageComponent } from './tax-page.component';

/**
 * An empty path is a prefix of every address, so the redirect has to match in full.
 */
const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'summary' },
  { path: ':section', component: TaxPageComponent },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class TaxModule {}
