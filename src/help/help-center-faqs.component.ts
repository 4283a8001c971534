/*
 * Lists the questions of all categories on one page, a heading and a list for each, in the order
 * in which they arrive. Nothing is filtered or loaded here.
 */
import { Component, input } from '@angular/core';
import type { FaqEntry } from './help-center.endpoints';
import { FaqListComponent } from './parts/faq-list.component';
import { HelpHeaderComponent } from './parts/help-header.component';

/** All questions, by category. */
@Component({
  selector: 'help-center-faqs',
  imports: [FaqListComponent, HelpHeaderComponent],
  template: `
    <help-header back="Back to Help Center" heading="Frequently Asked Questions" />
    @for (category of faqs(); track category.id) {
      <section>
        <h2 class="heading">{{ category.title }}</h2>
        <faq-list [faqs]="category.faqs" />
      </section>
    }
  `,
  host: { class: 'mx-auto flex max-w-4xl flex-col gap-8 p-4 sm:p-6' },
})
export class HelpCenterFaqsComponent {
  /**
   * An empty list leaves just the header. The ids of the entries should be unique, since the
   * sections are tracked by them when the list changes.
   */
  readonly faqs = input.required<FaqEntry[]>();
}
