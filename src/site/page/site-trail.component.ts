import { Component, input } from '@angular/core';
import { SiteLinkDirective } from './site-link.directive';

export interface TrailStep {
  title: string;
  /** Missing for the page itself. */
  link?: string;
}

/** The way to a page from the start, above its heading. */
@Component({
  selector: 'site-trail',
  imports: [SiteLinkDirective],
  template: `
    <nav class="flex flex-wrap gap-x-2 pt-6 text-sm text-secondary" aria-label="breadcrumb">
      @for (step of steps(); track step.title) {
        @if (step.link) {
          <a class="hover:underline" [siteLink]="step.link">{{ step.title }}</a>
          <span aria-hidden="true">/</span>
        } @else {
          <span class="text-strong">{{ step.title }}</span>
        }
      }
    </nav>
  `,
})
export class SiteTrailComponent {
  readonly steps = input.required<TrailStep[]>();
}
