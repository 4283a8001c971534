/*
 * Frames an article with a hero, a closing call to action and a page description, while the caller
 * projects its own sections in between through ng-content. One ArticleTexts object feeds all
 * three, so an article component only has to bind it and write its sections.
 */
import { Component, computed, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import type { SiteAction } from '../../page/site-actions.component';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage, headOfTexts, type PageTexts } from '../../seo/describe-page';
import type { ArticlePath } from './article-paths';

export interface ArticleTexts extends PageTexts {
  path: ArticlePath;
  /** The article's short name. */
  name: string;
  eyebrow: string;
  heading: string;
  /** Goes on the heading, on a line of its own where there is room. */
  second?: string;
  lead: string;
  smallPrint?: string;
  action: SiteAction;
  /**
   * The template tracks the actions by title, so titles must be unique within this list. The
   * points are plain strings, which checks() converts.
   */
  closing: { eyebrow: string; heading: string; text: string; points: string[]; actions: SiteAction[] };
}

/** An article for readers who haven't signed up yet: how it opens and ends; its sections stand between. */
@Component({
  selector: 'article-page',
  imports: [MatButton, SITE_PARTS],
  template: `
    @let page = article();
    @let closing = page.closing;
    <site-page glossaryLinks>
      <site-section
        hero
        [eyebrow]="page.eyebrow"
        [heading]="page.heading"
        [second]="page.second ?? ''"
        [lead]="page.lead"
      >
        @if (page.smallPrint) {
          <p class="mx-auto mt-5 max-w-2xl text-center text-sm text-secondary">{{ page.smallPrint }}</p>
        }
        <site-actions [actions]="[START, page.action]" />
      </site-section>
      <ng-content />
      <section
        class="mb-16 grid items-center gap-8 card p-6 transition-colors hover:border-accent sm:mb-24 sm:p-10 md:grid-cols-3"
      >
        <div class="md:col-span-2">
          <p class="text-xs font-semibold tracking-widest text-primary uppercase">{{ closing.eyebrow }}</p>
          <h2 class="mt-3 text-3xl font-semibold tracking-tight text-balance">{{ closing.heading }}</h2>
          <p class="mt-4 text-base text-secondary">{{ closing.text }}</p>
          <site-points class="mt-4" [points]="checks()" />
        </div>
        <div class="large grid gap-3">
          <a matButton="filled" [siteLink]="START.link">{{ START.title }}</a>
          @for (action of closing.actions; track action.title) {
            <a matButton="outlined" [siteLink]="action.link">{{ action.title }}</a>
          }
        </div>
      </section>
    </site-page>
  `,
})
export class ArticlePageComponent {
  readonly article = input.required<ArticleTexts>();

  /**
   * Used twice, as the first button of the hero and as the filled button at the end, so both keep
   * the same wording and target.
   */
  protected readonly START = { title: 'Start for Free →', link: '/sign-up' };
  /**
   * Wraps each string in the shape that site-points takes: 'No code' becomes { yes: 'No code' }.
   */
  protected readonly checks = computed(() => this.article().closing.points.map((yes) => ({ yes })));

  constructor() {
    // Passed as a function because a required input can't be read while the constructor runs;
    // reading article() directly here would throw.
    describePage(() => {
      const page = this.article();
      return { ...headOfTexts(page, `/resources/${page.path}`), trail: ['Resources', page.name] };
    });
  }
}
