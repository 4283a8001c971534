import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import type { Guide } from '../content/records';

/** Guides as a list of links to their pages. */
@Component({
  selector: 'guide-links',
  imports: [MatIcon, RouterLink],
  template: `
    <ul class="ruled">
      @for (guide of guides(); track guide.id) {
        <li>
          <a
            class="flex min-h-12 items-center gap-3 px-4 py-2.5 -outline-offset-2 hover:bg-raised"
            [routerLink]="category() ? [category(), guide.slug] : guide.slug"
          >
            <span class="grow">{{ guide.title }}</span>
            <mat-icon class="size-4 text-quiet" svgIcon="heroicons_outline:chevron-right" />
          </a>
        </li>
      }
    </ul>
  `,
  host: { class: 'block' },
})
export class GuideLinksComponent {
  readonly guides = input.required<Guide[]>();
  /** The category's part of the address, where the page itself isn't the category's. */
  readonly category = input('');
}
