/*
 * Lays out a market insight page from one object of texts, so that the pages differ in data and
 * not in markup. The insight input feeds both the template and the callback that describes the
 * page's head. Sections appear in array order between the hero and the optional closing block.
 * Content marked with the attribute first lands right below the hero, other projected content
 * after the sections.
 */
import { Component, input } from '@angular/core';
import type { SiteCard } from '../../page/site-cards.component';
import type { PanelTexts } from '../../page/site-panels.component';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage, headOfTexts, type PageTexts } from '../../seo/describe-page';
import type { InsightPath } from './insight-paths';

export interface InsightTexts extends PageTexts {
  /**
   * Becomes the last part of the page's address; a value outside the union fails to compile.
   */
  path: InsightPath;
  /** The signal's short name. */
  name: string;
  heading: string;
  lead: string;
  /**
   * Replaces the label of the hero's first button only; the link stays /sign-up.
   */
  start?: string;
  /** Colours the page's first line; amber when left out. */
  accent?: InsightAccent;
  sections: InsightSection[];
  /**
   * Leaving this out drops the whole block, with both of its buttons.
   */
  closing?: { heading: string; lead: string };
}

export type InsightAccent = 'profit' | 'loss';

interface InsightSection {
  eyebrow: string;
  /**
   * Also the key by which the template tracks sections, so it must be unique within a page.
   */
  heading: string;
  lead?: string;
  /** Colours the cards. */
  accent?: InsightAccent;
  panels?: PanelTexts[];
  /**
   * Exactly six cards get six columns; with another count there are three.
   */
  cards?: SiteCard[];
}

/** What a signal of the market tells, how it is read, and how traders use it. */
@Component({
  selector: 'insight-page',
  imports: [SITE_PARTS],
  template: `
    @let page = insight();
    <site-page glossaryLinks>
      <site-section
        hero
        eyebrow="Market Insight"
        [heading]="page.heading"
        [lead]="page.lead"
        [style]="tinted(page.accent)"
        [actions]="[
          { title: page.start ?? 'Start for Free →', link: '/sign-up' },
          { title: 'More Insights', link: '/blog' },
        ]"
      />
      <ng-content select="[first]" />
      @for (section of page.sections; track section.heading) {
        <site-section [eyebrow]="section.eyebrow" [heading]="section.heading" [lead]="section.lead ?? ''">
          @if (section.panels) {
            <site-panels [panels]="section.panels" />
          }
          @if (section.cards) {
            <site-cards
              [cards]="section.cards"
              [columns]="section.cards.length === 6 ? 6 : 3"
              [style]="tinted(section.accent)"
            />
          }
        </site-section>
      }
      <ng-content />
      @if (page.closing; as closing) {
        <site-section
          boxed
          [level]="2"
          [heading]="closing.heading"
          [lead]="closing.lead"
          [actions]="[
            { title: 'Get Started Free →', link: '/sign-up' },
            { title: 'See All Features', link: '/features' },
          ]"
        />
      }
    </site-page>
  `,
})
export class InsightPageComponent {
  readonly insight = input.required<InsightTexts>();

  constructor() {
    // A required input throws when it is read before it is set, so the read sits in the callback
    // and not in the constructor's body.
    describePage(() => {
      const page = this.insight();
      const path = `/insights/${page.path}`;
      return { ...headOfTexts(page, path, { 'og:url': path }), trail: ['Insights', page.name] };
    });
  }

  /** Lines, icons and frames take another colour; buttons keep theirs. */
  protected tinted(accent?: InsightAccent): Record<string, string> {
    // An empty style leaves the theme's colours in force.
    if (!accent) return {};
    const color = { profit: 'var(--profit)', loss: 'var(--mat-sys-error)' }[accent];
    return { '--mat-sys-primary': color, '--mat-sys-primary-fixed': color };
  }
}
