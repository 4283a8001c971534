/*
 * Builds one comparison page from the slug in the address. The slug is looked up in
 * FREQTRADE_SUBPAGES, and the record found feeds both the texts for the comparison page and the
 * description handed to describePage. With no such record there are no texts and no description,
 * and leaveFor is given the hub's address instead. The chain runs on signals, so a new slug on the
 * same instance recomputes all of it.
 */
import { Component, computed, input } from '@angular/core';
import { leaveFor } from '../../leave-for';
import { describePage } from '../../seo/describe-page';
import { ComparisonPageComponent, type ComparisonTexts } from '../comparison-page.component';
import { FREQTRADE_SUBPAGES, PAIN_ICONS, type FreqtradeSubpage } from './freqtrade-subpages';

/**
 * Breadcrumb, second action, sibling links, page path and the way out for unknown slugs all build
 * on this address. It has to agree with the 'freqtrade' routes of the module and with the links
 * that the hub page writes out itself.
 */
const HUB = '/alternative/freqtrade';

/** One topic of a self-hosted bot, beside ours. */
@Component({
  selector: 'landing-alternative-freqtrade-subpage',
  imports: [ComparisonPageComponent],
  template: '<comparison-page [comparison]="comparison()" />',
})
export class LandingAlternativeFreqtradeSubpageComponent {
  /** From the address. */
  readonly slug = input.required<string>();

  /**
   * Undefined when no record has exactly this slug; the comparison is case-sensitive. Everything
   * below has to allow for that.
   */
  private readonly page = computed(() => FREQTRADE_SUBPAGES.find(({ slug }) => slug === this.slug()));
  /**
   * Passes undefined on for an unknown slug, so textsOf can count on a real record.
   */
  protected readonly comparison = computed(() => {
    const page = this.page();
    return page && textsOf(page);
  });

  /**
   * Both helpers get functions and not values, because slug is a required input and reading it
   * while the constructor runs would throw. The first function gives false for a known slug and
   * the hub's address for an unknown one. The second turns a slug 'docker' into the path
   * '/alternative/freqtrade/docker', which serves as both the page's path and its og:url.
   */
  constructor() {
    leaveFor(() => !this.page() && HUB);
    describePage(() => {
      const page = this.page();
      if (!page) return undefined;
      const { slug, title, metaDescription: description, metaKeywords: keywords } = page;
      const path = `${HUB}/${slug}`;
      const tags = { 'og:title': title, 'og:description': description, 'og:url': path };
      return { path, title, description, keywords, tags };
    });
  }
}

/**
 * Maps the record's own field names to those of the comparison page, for example freqtrade to
 * theirs and zentaro to ours in each row. The last breadcrumb has no link, as it stands for the
 * page itself. The siblings leave out the current page by object identity, so the argument has to
 * be the very object from FREQTRADE_SUBPAGES: a copy would pass the filter and the page would link
 * to itself.
 */
function textsOf(page: FreqtradeSubpage): ComparisonTexts {
  return {
    trail: [
      { title: 'Home', link: '/' },
      { title: 'Freqtrade Alternative', link: HUB },
      { title: page.heroTag },
    ],
    eyebrow: page.heroTag,
    heading: page.heroTitle,
    lead: page.heroDescription,
    actions: [
      { title: 'Try It Free →', link: '/sign-up' },
      { title: 'Full Comparison', link: HUB },
    ],
    pains: {
      heading: 'What You Deal With Today',
      cards: page.painPoints.map(({ icon, title, description }) => ({
        icon: PAIN_ICONS[icon],
        title,
        text: description,
      })),
    },
    other: 'Freqtrade',
    own: 'zentaro',
    rows: page.comparisonRows.map(({ capability, freqtrade, zentaro }) => ({
      capability,
      theirs: freqtrade,
      ours: zentaro,
    })),
    questions: page.faqItems,
    siblings: {
      heading: 'Other Freqtrade Comparisons',
      links: FREQTRADE_SUBPAGES.filter((other) => other !== page).map(({ slug, heroTag }) => ({
        title: heroTag,
        link: `${HUB}/${slug}`,
      })),
    },
    closing: { heading: page.ctaTitle, lead: page.ctaDescription },
  };
}
