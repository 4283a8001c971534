/*
 * Renders one full comparison page from a single AlternativeTexts object and gives search engines
 * a description of the same page. The template passes the object's parts to the shared section,
 * table, card and panel components in a fixed order, while headings such as "Feature Comparison"
 * and the button links are the same for each comparison. A caller can project extra content, which
 * lands just above the closing section. The constructor registers a callback that turns the same
 * object into head data and structured data, so both views draw on one source.
 */
import { Component, input } from '@angular/core';
import type { SiteCard } from '../../page/site-cards.component';
import type { PanelTexts } from '../../page/site-panels.component';
import type { SiteTableRow } from '../../page/site-table.component';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage, headOfTexts, type PageTexts } from '../../seo/describe-page';
import type { BreadcrumbItem, FaqItem } from '../../seo/seo.service';

interface Part {
  eyebrow: string;
  heading: string;
  lead: string;
}

export interface AlternativeTexts extends PageTexts {
  /**
   * Crumbs that follow the home entry. The page puts Home in front itself, so one item here gives
   * a trail of two, and listing Home again would double it.
   */
  trail: BreadcrumbItem[];
  /** Only search engines get these. */
  questions: FaqItem[];
  hero: Part & { second: string };
  /** The other product, as the table's head names it. */
  other: string;
  rows: SiteTableRow[];
  limits: Part & { cards: SiteCard[] };
  offer: Part & { panels: PanelTexts[] };
  readers: SiteCard[];
  closing: { heading: string; lead: string };
}

/** Another way to trade with bots, beside ours: for visitors who look for an alternative to it. */
@Component({
  selector: 'alternative-page',
  imports: [SITE_PARTS],
  template: `
    @let page = alternative();
    <site-page glossaryLinks>
      <site-section
        hero
        [eyebrow]="page.hero.eyebrow"
        [heading]="page.hero.heading"
        [second]="page.hero.second"
        [lead]="page.hero.lead"
        [actions]="[
          { title: 'Try It Free →', link: '/sign-up' },
          { title: 'See Our Cloud Platform', link: '/cloud' },
        ]"
      />
      <site-section eyebrow="Side-by-Side" heading="Feature Comparison">
        <site-table [other]="page.other" [rows]="page.rows" />
      </site-section>
      <site-section [eyebrow]="page.limits.eyebrow" [heading]="page.limits.heading" [lead]="page.limits.lead">
        <site-cards filled [columns]="6" [cards]="page.limits.cards" />
      </site-section>
      <site-section [eyebrow]="page.offer.eyebrow" [heading]="page.offer.heading" [lead]="page.offer.lead">
        <site-panels [panels]="page.offer.panels" />
      </site-section>
      <site-section eyebrow="Made For" heading="Who Switches to zentaro">
        <site-cards centered filled [cards]="page.readers" />
      </site-section>
      <ng-content />
      <site-section
        class="border-t"
        [heading]="page.closing.heading"
        [lead]="page.closing.lead"
        [actions]="[{ title: 'Get Started Free →', link: '/sign-up' }]"
      />
    </site-page>
  `,
})
export class AlternativePageComponent {
  readonly alternative = input.required<AlternativeTexts>();

  constructor() {
    // The input is read inside the callback because a required input has no value yet while the
    // constructor runs; reading it directly in the constructor body would throw.
    describePage(() => {
      const page = this.alternative();
      return {
        ...headOfTexts(page, page.path),
        blocks: (seo) => [
          ...seo.buildOrganizationJsonLd(),
          seo.buildBreadcrumbJsonLd([{ name: 'Home', path: '/home' }, ...page.trail]),
          seo.buildFaqJsonLd(page.questions),
        ],
      };
    });
  }
}
