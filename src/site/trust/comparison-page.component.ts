/*
 * Lays out a comparison as a fixed series of sections: trail, introduction, problems, feature
 * table, questions, related links and a closing call to sign up. The texts come in through one
 * input, so the page knows nothing of where the records are from. That input becomes a list of no
 * or one page, and the template loops over it to rebuild the sections whenever the heading
 * changes.
 */
import { Component, computed, input } from '@angular/core';
import type { SiteAction } from '../page/site-actions.component';
import type { SiteCard } from '../page/site-cards.component';
import type { SiteTableRow } from '../page/site-table.component';
import type { TrailStep } from '../page/site-trail.component';
import { SITE_PARTS } from '../page/site-parts';
import type { FaqItem } from '../seo/seo.service';

/**
 * Callers fill in every field; only the headings and the closing action that are written in the
 * template are the same for all comparisons.
 */
export interface ComparisonTexts {
  /** The way here; the last step is the page itself. */
  trail: TrailStep[];
  eyebrow: string;
  /** A line feed breaks it. */
  heading: string;
  lead: string;
  /**
   * Shown in the introduction only. The closing section has its own fixed link to the sign-up
   * page.
   */
  actions: SiteAction[];
  pains: { heading: string; cards: SiteCard[] };
  /**
   * Names the other side for the table, next to our own name below.
   */
  other: string;
  own: string;
  /**
   * Each row holds a capability with their value and ours.
   */
  rows: SiteTableRow[];
  questions: FaqItem[];
  /**
   * The links should leave out the page itself; the caller sees to that, as nothing is filtered
   * here.
   */
  siblings: { heading: string; links: SiteAction[] };
  closing: { heading: string; lead: string };
}

/** One record of a family of comparisons, with links to the others. Without a record there is only the header. */
@Component({
  selector: 'comparison-page',
  imports: [SITE_PARTS],
  template: `
    <site-page [footer]="!!comparison()">
      <!-- Drawn anew for each record: links to terms cut up the texts of the one before. -->
      @for (page of pages(); track page.heading) {
        <div glossaryLinks>
          <site-trail [steps]="page.trail" />
          <site-section
            hero
            class="[&_h1]:whitespace-pre-line"
            [eyebrow]="page.eyebrow"
            [heading]="page.heading"
            [lead]="page.lead"
            [actions]="page.actions"
          />
          <site-section eyebrow="The Problem" [heading]="page.pains.heading">
            <site-cards filled [columns]="6" [cards]="page.pains.cards" />
          </site-section>
          <site-section eyebrow="Side-by-Side" heading="Feature Comparison">
            <site-table [other]="page.other" [own]="page.own" [rows]="page.rows" />
          </site-section>
          <site-section eyebrow="FAQ" heading="Frequently Asked Questions">
            <site-questions [items]="page.questions" />
          </site-section>
          <site-section eyebrow="Explore More" [heading]="page.siblings.heading">
            <site-chips class="mt-8" [links]="page.siblings.links" />
          </site-section>
          <site-section
            class="border-t"
            [heading]="page.closing.heading"
            [lead]="page.closing.lead"
            [actions]="[{ title: 'Get Started Free →', link: '/sign-up' }]"
          />
        </div>
      }
    </site-page>
  `,
})
export class ComparisonPageComponent {
  /**
   * Required, yet it may be undefined: the caller has to bind it, even while there is no record.
   */
  readonly comparison = input.required<ComparisonTexts | undefined>();

  /**
   * Undefined gives an empty list, and a record gives a list of one. The template tracks by
   * heading, so going from heading A to heading B removes the old elements and creates new ones.
   * Two records with the same heading would share their elements, so headings must differ within a
   * family.
   */
  protected readonly pages = computed(() => [this.comparison()].filter((page) => !!page));
}
