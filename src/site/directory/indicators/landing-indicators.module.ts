/*
 * Maps the indicator addresses to the list, a comparison of two and the page of one.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { HomeIndicatorsComponent } from './home-indicators.component';
import { IndicatorComparisonComponent } from './indicator-comparison.component';
import { IndicatorDetailComponent } from './indicator-detail.component';

/**
 * The parameters are named like the inputs of the components that take them, so rename both
 * together.
 */
@NgModule({
  imports: [
    RouterModule.forChild([
      { path: '', component: HomeIndicatorsComponent },
      { path: ':slug/vs/:other', component: IndicatorComparisonComponent },
      { path: ':slug', component: IndicatorDetailComponent },
    ]),
  ],
})
export class LandingIndicatorsModule {}
