/*
 * Shows a single guide for reading. It arrives wrapped in its category, which gives the label of
 * the way back, such as Back to Strategies, while the guide inside gives heading, subtitle and
 * text.
 */
import { Component, computed, input } from '@angular/core';
import { MarkupDirective } from '../../kit/markup/markup.directive';
import { ProseComponent } from '../../kit/prose/prose.component';
import type { GuideEntry } from '../help-center.endpoints';
import { HelpHeaderComponent } from '../parts/help-header.component';

/** One guide, to be read. */
@Component({
  selector: 'help-center-guides-guide',
  imports: [HelpHeaderComponent, MarkupDirective, ProseComponent],
  template: `
    @let article = guide();
    <help-header [back]="'Back to ' + category().title" [heading]="article.title" [text]="article.subtitle" />
    <!-- Every article begins with its title, which stands above it already. -->
    <kit-prose class="mt-6 max-w-2xl [&>h2:first-child]:hidden" [markup]="article.content" />
  `,
  host: { class: 'mx-auto block max-w-4xl px-4 pt-4 pb-12 sm:px-6 sm:pt-6' },
})
export class HelpCenterGuidesGuideComponent {
  /** The guide's category, with this one guide. */
  readonly category = input.required<GuideEntry>();

  /**
   * Takes the first guide and ignores others, so the category must come with the wanted guide
   * already picked out. With an empty list this would be undefined, and the template reads its
   * title without a check.
   */
  protected readonly guide = computed(() => this.category().guides[0]);
}
