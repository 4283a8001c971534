/*
 * Shows the categories of guides side by side, each with the links that came along with it. Which
 * guides these are is settled before the data gets here; the page shows all it is given and cuts
 * nothing off. Where a category has more than that, a further link leads to its own page.
 */
import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import type { GuideEntry } from '../help-center.endpoints';
import { HelpHeaderComponent } from '../parts/help-header.component';
import { GuideLinksComponent } from './guide-links.component';

/** The categories of guides, each with its first few. */
@Component({
  selector: 'help-center-guides',
  imports: [GuideLinksComponent, HelpHeaderComponent, MatIcon, RouterLink],
  template: `
    <help-header back="Back to Help Center" heading="Guides & Resources" />
    <div class="grid items-start gap-x-6 gap-y-8 sm:grid-cols-2">
      @for (category of guides(); track category.id) {
        <section>
          <h2 class="heading">
            <a class="hover:text-primary" [routerLink]="category.slug">{{ category.title }}</a>
          </h2>
          <guide-links [guides]="category.guides" [category]="category.slug" />
          @if (hasMore(category)) {
            <a
              class="mt-3 inline-flex h-8 items-center gap-1.5 rounded-full bg-raised px-4 font-medium hover:bg-muted"
              [routerLink]="category.slug"
              [attr.aria-label]="'View All: ' + category.title"
            >
              View All<mat-icon class="size-4" svgIcon="heroicons_outline:arrow-right" />
            </a>
          }
        </section>
      }
    </div>
  `,
  host: { class: 'mx-auto flex max-w-4xl flex-col gap-8 p-4 sm:p-6' },
})
export class HelpCenterGuidesComponent {
  /**
   * An empty list leaves just the header. The slug of each entry is handed on to the links,
   * because this page lies one level above the category: strategies and creating-a-strategy make
   * up one address.
   */
  readonly guides = input.required<GuideEntry[]>();

  /**
   * Both counts may be absent and then become 0, so an entry without them gets no further link.
   */
  protected hasMore({ totalGuides = 0, visibleGuides = 0 }: GuideEntry): boolean {
    // Strictly greater: 6 in total with 4 visible gives true, 4 with 4 gives false, because the
    // category's page would show nothing new.
    return totalGuides > visibleGuides;
  }
}
