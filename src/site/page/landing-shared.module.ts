/*
 * Passes the landing footer on to modules that import this one.
 */
import { NgModule } from '@angular/core';
import { LandingFooterComponent } from './landing-footer.component';

@NgModule({ imports: [LandingFooterComponent], exports: [LandingFooterComponent] })
export class LandingSharedModule {}
