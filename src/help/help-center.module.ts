/*
 * Maps the addresses of the help centre to its pages. The pages with content each have a resolver,
 * so their data is requested before they open, and a page finds it under the key named in
 * `resolve`. Guides are nested by category and then by guide, as in
 * `guides/strategies/what-is-zentaro`.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { HelpCenterGuidesCategoryComponent } from './guides/help-center-guides-category.component';
import { HelpCenterGuidesGuideComponent } from './guides/help-center-guides-guide.component';
import { HelpCenterGuidesComponent } from './guides/help-center-guides.component';
import { HelpCenterFaqsComponent } from './help-center-faqs.component';
import { HelpCenterComponent } from './help-center.component';
import {
  AllFaqsResolver,
  AllGuidesResolver,
  GuidesCategoryResolver,
  HelpCenterGuideResolver,
  MostAskedResolver,
} from './help-center.resolvers';

/**
 * The resolver of a single guide reads `categorySlug` from its parent route, so `:guideSlug` must
 * stay a child of `:categorySlug`. An empty path is a prefix of every address; `full` confines it
 * to the bare one.
 */
const routes: Routes = [
  { path: '', pathMatch: 'full', component: HelpCenterComponent, resolve: { faqs: MostAskedResolver } },
  { path: 'faqs', component: HelpCenterFaqsComponent, resolve: { faqs: AllFaqsResolver } },
  {
    path: 'guides',
    children: [
      {
        path: '',
        pathMatch: 'full',
        component: HelpCenterGuidesComponent,
        resolve: { guides: AllGuidesResolver },
      },
      {
        path: ':categorySlug',
        children: [
          {
            path: '',
            pathMatch: 'full',
            component: HelpCenterGuidesCategoryComponent,
            resolve: { guides: GuidesCategoryResolver },
          },
          {
            path: ':guideSlug',
            component: HelpCenterGuidesGuideComponent,
            resolve: { category: HelpCenterGuideResolver },
          },
        ],
      },
    ],
  },
  {
    path: 'support',
    // Fetched when the route is first visited, unlike the pages above, which come with this
    // module.
    loadComponent: () =>
      import('./support/help-center-support.component').then((m) => m.HelpCenterSupportComponent),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class HelpCenterModule {}
