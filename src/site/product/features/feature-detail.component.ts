/*
 * Shows the feature that the `slug` in the address names, or leads back to the list if there is
 * none.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import type { SiteAction } from '../../page/site-actions.component';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import { FEATURE_DETAILS, type FeatureDetail } from './feature-details';

/** One feature at length. */
@Component({
  selector: 'feature-detail',
  imports: [SITE_PARTS],
  templateUrl: './feature-detail.component.html',
})
export class FeatureDetailComponent {
  /**
   * Stays undefined when the slug is unknown, for the component still exists while the router
   * moves on.
   */
  protected readonly feature: FeatureDetail | undefined;

  constructor() {
    const slug = inject(ActivatedRoute).snapshot.paramMap.get('slug') ?? '';
    // Looks at own keys only, so that a slug such as 'toString' isn't found on the prototype. A
    // missing slug becomes an empty string and is turned away here too. The early return also
    // keeps `describePage` from running for a page that doesn't exist.
    if (!Object.hasOwn(FEATURE_DETAILS, slug)) {
      void inject(Router).navigateByUrl('/features');
      return;
    }
    this.feature = FEATURE_DETAILS[slug];
    const { name, description } = this.feature;
    describePage({
      path: `/features/${slug}`,
      title: `${name} — Zentaro`,
      description,
      keywords: `${name}, crypto trading bot, automated trading, strategy, Zentaro`,
    });
  }

  /**
   * `back` is only the label of the second link; its target is fixed.
   */
  protected actions(back: string): SiteAction[] {
    return [
      { title: 'Start for Free →', link: '/sign-up' },
      { title: back, link: '/features' },
    ];
  }
}
