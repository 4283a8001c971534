/*
 * Turns the slug in the address into a full comparison page. The slug selects a record from the
 * shared comparisons, textsOf reshapes that record for the general comparison page, and the same
 * record supplies the description for search engines. An unknown slug leads back to the list,
 * while the last record found stays on show.
 */
import { Component, computed, input, linkedSignal } from '@angular/core';
import { ownRecord } from '../../data/site-data.service';
import { leaveFor } from '../../leave-for';
import { describePage } from '../../seo/describe-page';
import { ComparisonPageComponent, type ComparisonTexts } from '../comparison-page.component';
import type { CompetitorComparison } from './competitor-comparison';
import { injectComparisons } from './competitor-comparisons.service';

/** One competitor beside us. */
@Component({
  selector: 'compare-detail',
  imports: [ComparisonPageComponent],
  template: '<comparison-page [comparison]="texts()" />',
})
export class CompareDetailComponent {
  /** The competitor, from the address. */
  readonly slug = input.required<string>();

  /**
   * Passing the slug lets a failed read be tried again when the visitor moves on to another
   * competitor.
   */
  private readonly comparisons = injectComparisons(this.slug);
  /**
   * Has three outcomes: undefined while the comparisons are not there, null when they are there
   * without this slug, and otherwise the record. For the slug "pionex" the key is
   * "zentaro-vs-pionex".
   */
  private readonly found = computed(() => {
    const all = this.comparisons();
    return all && (ownRecord(all, `zentaro-vs-${this.slug()}`) ?? null);
  });
  /** Stays while the page is left for the list. */
  private readonly page = linkedSignal<
    CompetitorComparison | null | undefined,
    CompetitorComparison | undefined
  >({ source: this.found, computation: (found, previous) => found ?? previous?.value });
  /**
   * Undefined until a first record is found, which the comparison page draws as a header alone.
   */
  protected readonly texts = computed(() => {
    const page = this.page();
    return page && textsOf(page, Object.values(this.comparisons() ?? {}));
  });

  constructor() {
    // Only null leads away. Testing for any falsy value would also send visitors off while the
    // comparisons are still being read.
    leaveFor(() => this.found() === null && '/compare');
    // Given as a function because the record may arrive later and changes with the slug. It reads
    // the kept page, so the description goes on matching what is shown.
    describePage(() => {
      const page = this.page();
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
    });
  }
}

/**
 * Maps the record's names to the general ones, for instance competitor to theirs and zentaro to
 * ours. The sibling links leave out the page's own slug and keep the order of the data file.
 */
function textsOf(page: CompetitorComparison, all: CompetitorComparison[]): ComparisonTexts {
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
    pains: {
      heading: `Common ${page.competitorName} Pain Points`,
      cards: page.painPoints.map(({ title, description: text }) => ({ icon: 'feather:clock', title, text })),
    },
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
      links: all
        .filter(({ competitorSlug }) => competitorSlug !== page.competitorSlug)
        .map(({ competitorSlug, competitorName }) => ({
          title: `vs ${competitorName}`,
          link: `/compare/${competitorSlug}`,
        })),
    },
    closing: { heading: page.ctaTitle, lead: page.ctaDescription },
  };
}
