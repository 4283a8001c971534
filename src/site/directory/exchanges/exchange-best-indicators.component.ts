/*
 * Renders the page that recommends indicators for one exchange, with a link to each indicator,
 * questions and calls to sign up. The slug picks a record from 'marketplace-indicators'; data
 * holds it, pages wraps it in a list of none or one for the outer loop of the template, and the
 * constructor hands the same record to describePage. While there is no record, the loop draws
 * nothing, the footer input is false and the description is undefined.
 */
import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { injectSiteRecord } from '../../data/site-data.service';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import type { FaqItem } from '../../seo/seo.service';

/**
 * The template reads these fields with no fallback. The title serves twice, as the heading and in
 * the description, while intro is only shown and metaDescription only described.
 */
export interface MarketplaceIndicators {
  /**
   * Completes the link to the exchange and keys the outer loop, so another slug makes Angular draw
   * the whole page again.
   */
  slug: string;
  exchangeName: string;
  title: string;
  metaDescription: string;
  intro: string;
  /**
   * Here slug keys the list and completes the link to the indicator, so it has to be unique within
   * a record. A fullName "Relative Strength Index" and a name "RSI" are shown as "Relative
   * Strength Index (RSI)".
   */
  indicators: { slug: string; name: string; fullName: string; group: string; description: string }[];
  faqItems: FaqItem[];
}

/** Which indicators suit an exchange. */
@Component({
  selector: 'exchange-best-indicators',
  imports: [RouterLink, SITE_PARTS],
  template: `
    <site-page [footer]="!!data()">
      @for (page of pages(); track page.slug) {
        @let exchange = '/marketplaces/' + page.slug;
        <div glossaryLinks>
          <site-trail
            [steps]="[
              { title: 'Home', link: '/' },
              { title: 'Marketplace', link: '/marketplaces' },
              { title: page.exchangeName, link: exchange },
              { title: 'Best Indicators' },
            ]"
          />
          <site-section
            hero
            [eyebrow]="page.exchangeName"
            [heading]="page.title"
            [lead]="page.intro"
            [actions]="[
              { title: 'Start Trading Free →', link: '/sign-up' },
              { title: page.exchangeName + ' Overview', link: exchange },
            ]"
          />
          <site-section eyebrow="Top Picks" [heading]="'Best Indicators for ' + page.exchangeName">
            <ul class="mt-10 grid gap-4 md:grid-cols-2">
              @for (indicator of page.indicators; track indicator.slug) {
                <li class="card p-6">
                  <span class="badge text-secondary">{{ indicator.group }}</span>
                  <h4 class="mt-3 text-base font-semibold">
                    <a class="text-primary hover:underline" [routerLink]="'/indicators/' + indicator.slug">
                      {{ indicator.fullName }} ({{ indicator.name }})
                    </a>
                  </h4>
                  <p class="mt-2 text-secondary">{{ indicator.description }}</p>
                </li>
              }
            </ul>
          </site-section>
          <site-section eyebrow="FAQ" heading="Frequently Asked Questions">
            <site-questions [items]="page.faqItems" />
          </site-section>
          <site-section
            boxed
            [heading]="'Trade ' + page.exchangeName + ' with Powerful Indicators'"
            [lead]="'Connect ' + page.exchangeName + ' and use these indicators in your automated strategy.'"
            [actions]="[{ title: 'Get Started Free →', link: '/sign-up' }]"
          />
        </div>
      }
    </site-page>
  `,
})
export class ExchangeBestIndicatorsComponent {
  /** From the address. */
  readonly slug = input.required<string>();

  /**
   * The slug goes in as a signal, not as a value: Angular sets a required input after this field
   * is initialised, and reading it here would throw.
   */
  protected readonly data = injectSiteRecord<MarketplaceIndicators>('marketplace-indicators', this.slug, {
    missing: '/marketplaces',
  });
  /** Each is drawn anew: links to terms cut up the texts of the one before. */
  protected readonly pages = computed(() => [this.data()].filter((page) => !!page));

  constructor() {
    describePage(() => {
      // Read once into a constant, so that the check below narrows its type for the rest of the
      // callback.
      const data = this.data();
      if (!data) return undefined;
      const { exchangeName, title, metaDescription, faqItems } = data;
      const exchange = `/marketplaces/${this.slug()}`;
      // The last step of the trail is a bare string, because it is this page itself; the trail in
      // the template leaves out its last link in the same way.
      return {
        path: `${exchange}/best-indicators`,
        title,
        description: metaDescription,
        keywords: `best indicators ${exchangeName}, ${exchangeName} trading indicators, crypto indicators`,
        trail: [
          { name: 'Marketplace', path: '/marketplaces' },
          { name: exchangeName, path: exchange },
          'Best Indicators',
        ],
        questions: faqItems,
      };
    });
  }
}
