/*
 * Shows the list at the empty path and one comparison below it. The parameter is called slug to
 * match the required input of the detail page.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { CompareDetailComponent } from './compare-detail.component';
import { CompareListComponent } from './compare-list.component';

@NgModule({
  imports: [
    RouterModule.forChild([
      { path: '', component: CompareListComponent },
      { path: ':slug', component: CompareDetailComponent },
    ]),
  ],
})
export class LandingCompareModule {}
