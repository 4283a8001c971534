/*
 * Shows one category as a page: its title in the header and below it the links to its guides. The
 * category arrives as the first entry of a list, and both parts of the template read it from
 * there.
 */
import { Component, computed, input } from '@angular/core';
import type { GuideEntry } from '../help-center.endpoints';
import { HelpHeaderComponent } from '../parts/help-header.component';
import { GuideLinksComponent } from './guide-links.component';

/** All guides of one category. */
@Component({
  selector: 'help-center-guides-category',
  imports: [GuideLinksComponent, HelpHeaderComponent],
  template: `
    <help-header back="Back to Guides & Resources" [heading]="category().title" />
    <guide-links [guides]="category().guides" />
  `,
  host: { class: 'mx-auto flex max-w-4xl flex-col gap-6 p-4 sm:p-6' },
})
export class HelpCenterGuidesCategoryComponent {
  /**
   * A list although one category is shown; entries after the first are ignored.
   */
  readonly guides = input.required<GuideEntry[]>();

  /**
   * The list must not be empty, since the template reads title and guides from this entry without
   * a check. The links get no category, so each consists of the guide's slug alone, relative to
   * this page.
   */
  protected readonly category = computed(() => this.guides()[0]);
}
