/*
 * Draws a row of links styled as buttons from a list of titles and addresses. The first is filled
 * and the rest are outlined, so the order of the list decides which one stands out.
 */
import { Component, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { SiteLinkDirective } from './site-link.directive';

export interface SiteAction {
  /**
   * Also the track key of the loop, so the titles in one list need to differ.
   */
  title: string;
  link: string;
}

/** The main action of a section, and the second one beside it. */
@Component({
  selector: 'site-actions',
  imports: [MatButton, SiteLinkDirective],
  host: { class: 'large mt-8 flex flex-wrap justify-center gap-3' },
  template: `
    @for (action of actions(); track action.title; let first = $first) {
      <a [matButton]="first ? 'filled' : 'outlined'" [class.bg-surface]="!first" [siteLink]="action.link">
        {{ action.title }}
      </a>
    }
  `,
})
export class SiteActionsComponent {
  readonly actions = input.required<SiteAction[]>();
}
