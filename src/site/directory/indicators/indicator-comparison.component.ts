/*
 * Compares two indicators on a page that has one proper address, with the smaller slug first. Both
 * slugs together name the record to load. If they come the other way round, nothing is drawn or
 * described and the router goes to the proper address instead. A missing record is handled by the
 * lookup, which is given the indicator list as the place to go.
 */
import { Component, computed, effect, inject, input } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { injectSiteRecord } from '../../data/site-data.service';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import { comparisonPath, type IndicatorComparison } from './indicator-records';

/** Two indicators side by side. */
@Component({
  selector: 'indicator-comparison',
  imports: [RouterLink, SITE_PARTS],
  templateUrl: './indicator-comparison.component.html',
})
export class IndicatorComparisonComponent {
  /** Both from the address. */
  readonly slug = input.required<string>();
  readonly other = input.required<string>();

  /**
   * Compares by character code like the sort in comparisonPath, so the two agree on the order.
   * Equal slugs count as ordered; otherwise the effect would lead to the very same address.
   */
  private readonly ordered = computed(() => this.slug() <= this.other());
  private readonly comparison = injectSiteRecord<IndicatorComparison>(
    'indicator-comparisons',
    () => [this.slug(), this.other()].sort().join('-vs-'),
    { missing: '/indicators' },
  );
  /** Each is drawn anew: links to terms cut up the texts of the one before. */
  protected readonly pages = computed(() =>
    [this.ordered() ? this.comparison() : undefined].filter((page) => !!page),
  );

  /**
   * For "rsi" and "ema" the effect goes to /indicators/ema/vs/rsi. It replaces the history entry,
   * as the back button would otherwise return to the swapped address and be sent on again.
   */
  constructor() {
    const router = inject(Router);
    effect(() => {
      if (this.ordered()) return;
      void router.navigateByUrl(comparisonPath(this.slug(), this.other()), { replaceUrl: true });
    });
    describePage(() => {
      const [page] = this.pages();
      if (!page) return undefined;
      const { title, metaDescription, nameA, nameB, shortA, shortB, slugA, slugB, faqItems } = page;
      return {
        path: `/indicators/${slugA}/vs/${slugB}`,
        title,
        description: metaDescription,
        keywords: `${nameA} vs ${nameB}, ${shortA} vs ${shortB}, indicator comparison, crypto trading`,
        trail: [{ name: 'Indicators', path: '/indicators' }, `${shortA} vs ${shortB}`],
        questions: faqItems,
      };
    });
  }
}
