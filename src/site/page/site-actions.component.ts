import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { SiteLinkDirective } from './site-link.directive';
import { SitePages } from './site-pages';

export interface SiteAction {
  title: string;
  link: string;
}

/** The main action of a section, and the second one beside it. */
@Component({
  selector: 'site-actions',
  imports: [MatButton, SiteLinkDirective],
  host: { class: 'large mt-8 flex flex-wrap justify-center gap-3' },
  template: `
    @for (action of shown(); track action.title; let first = $first) {
      <a [matButton]="first ? 'filled' : 'outlined'" [class.bg-surface]="!first" [siteLink]="action.link">
        {{ action.title }}
      </a>
    }
  `,
})
export class SiteActionsComponent {
  private readonly pages = inject(SitePages);

  readonly actions = input.required<SiteAction[]>();

  protected readonly shown = computed(() => this.actions().filter(({ link }) => this.pages.has(link)));
}
