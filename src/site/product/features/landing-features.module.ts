/*
 * Routes the feature list and the page of a single feature, relative to wherever this module is
 * mounted.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { FeatureDetailComponent } from './feature-detail.component';
import { LandingFeaturesComponent } from './landing-features.component';

/**
 * The empty path matches only the bare address; with one more segment, such as 'backtest', the
 * router moves on to ':slug'.
 */
@NgModule({
  imports: [
    RouterModule.forChild([
      { path: '', component: LandingFeaturesComponent },
      { path: ':slug', component: FeatureDetailComponent },
    ]),
  ],
})
export class LandingFeaturesModule {}
