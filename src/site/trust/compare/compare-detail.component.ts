import { Component, computed, effect, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { injectSiteData, ownRecord } from '../../data/site-data.service';
import { describePage } from '../../seo/describe-page';
import { ComparisonPageComponent, type ComparisonTexts } from '../comparison-page.component';
import { COMPARISONS, type CompetitorComparison } from './competitor-comparison';

/** One competitor beside us. */
@Component({
  selector: 'compare-detail',
  imports: [ComparisonPageComponent],
  template: '<comparison-page [comparison]="texts()" />',
})
export class CompareDetailComponent {
  /** The competitor, from the address. */
  readonly slug = input.required<string>();

  private readonly found = injectSiteData<
    CompetitorComparison,
    { page?: CompetitorComparison; siblings: Sibling[] }
  >(
    COMPARISONS,
    (records) => ({
      page: ownRecord(records, `zentaro-vs-${this.slug()}`),
      siblings: Object.values(records)
        .filter(({ competitorSlug }) => competitorSlug !== this.slug())
        .map(({ competitorSlug, competitorName }) => ({ competitorSlug, competitorName })),
    }),
    () => this.slug(),
  );
  protected readonly texts = computed(() => {
    const { page, siblings } = this.found() ?? {};
    return page && textsOf(page, siblings ?? []);
  });

  constructor() {
    const router = inject(Router);
    effect(() => {
      const found = this.found();
      if (found && !found.page) void router.navigateByUrl('/compare');
    });
    describePage(
      computed(() => {
        const page = this.found()?.page;
        return (
          page && {
            path: `/compare/${page.competitorSlug}`,
            title: page.title,
            description: page.metaDescription,
            keywords: page.metaKeywords,
            trail: [{ name: 'Compare', path: '/compare' }, `vs ${page.competitorName}`],
            questions: page.faqItems,
          }
        );
      }),
    );
  }
}

type Sibling = Pick<CompetitorComparison, 'competitorSlug' | 'competitorName'>;

function textsOf(page: CompetitorComparison, siblings: Sibling[]): ComparisonTexts {
  return {
    trail: [
      { title: 'Home', link: '/' },
      { title: 'Compare', link: '/compare' },
      { title: `vs ${page.competitorName}` },
    ],
    eyebrow: 'Comparison',
    heading: page.title,
    lead: page.intro,
    actions: [{ title: 'Try Zentaro Free →', link: '/sign-up' }],
    pains: { heading: `Common ${page.competitorName} Pain Points`, points: page.painPoints },
    other: page.competitorName,
    own: 'Zentaro',
    rows: page.comparisonRows.map(({ capability, competitor, zentaro }) => ({
      capability,
      theirs: competitor,
      ours: zentaro,
    })),
    questions: page.faqItems,
    siblings: {
      heading: 'Other Comparisons',
      links: siblings.map(({ competitorSlug, competitorName }) => ({
        title: `vs ${competitorName}`,
        link: `/compare/${competitorSlug}`,
      })),
    },
    closing: { heading: page.ctaTitle, lead: page.ctaDescription },
  };
}
