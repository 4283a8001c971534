/*
 * Maps the last part of a performance address to the component that explains that figure. The
 * routes are relative: the links built by the shared page start with /performance/, so the parent
 * route has to supply that prefix.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingPerformanceCagrComponent } from './landing-performance-cagr.component';
import { LandingPerformanceCalmarRatioComponent } from './landing-performance-calmar-ratio.component';
import { LandingPerformanceExpectancyComponent } from './landing-performance-expectancy.component';
import { LandingPerformanceProfitFactorComponent } from './landing-performance-profit-factor.component';
import { LandingPerformanceSharpeComponent } from './landing-performance-sharpe.component';
import { LandingPerformanceSortinoComponent } from './landing-performance-sortino.component';

/**
 * These strings repeat the paths in SUITE by hand, and the compiler doesn't compare them. A SUITE
 * entry without its route would give the page before it a next button that leads nowhere.
 */
@NgModule({
  imports: [
    RouterModule.forChild([
      { path: 'profit-factor', component: LandingPerformanceProfitFactorComponent },
      { path: 'sharpe', component: LandingPerformanceSharpeComponent },
      { path: 'sortino', component: LandingPerformanceSortinoComponent },
      { path: 'calmar', component: LandingPerformanceCalmarRatioComponent },
      { path: 'expectancy', component: LandingPerformanceExpectancyComponent },
      { path: 'cagr', component: LandingPerformanceCagrComponent },
    ]),
  ],
})
export class LandingPerformanceModule {}
