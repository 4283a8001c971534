/*
 * Shows the guide's fixed markup under a heading, in a centred column. It has no inputs and no
 * state; the text itself is kept apart in GUIDE, and the markup directive on the prose element
 * receives it.
 */
import { Component } from '@angular/core';
import { MarkupDirective } from '../../kit/markup/markup.directive';
import { ProseComponent } from '../../kit/prose/prose.component';
import { GUIDE } from './guide';

/** How to describe a custom extension, to be read beside the editor. */
@Component({
  selector: 'extension-guide',
  imports: [MarkupDirective, ProseComponent],
  template: `
    <h1 class="text-2xl">Custom Extension Development Guide</h1>
    <p class="mt-1 text-base text-secondary">How to describe a service of yours so that agents can use it.</p>
    <kit-prose class="mt-6" [markup]="guide" />
  `,
  host: { class: 'mx-auto block max-w-3xl px-4 pt-4 pb-12 sm:px-6 sm:pt-6' },
})
export class ExtensionGuideComponent {
  /**
   * Protected is enough for the template to read it.
   */
  protected readonly guide = GUIDE;
}
