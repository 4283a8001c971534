/*
 * Draws a row of link buttons, the first filled and the rest outlined. An action whose link the
 * sitePage pipe turns into nothing is left out, and the others keep the style of their place in
 * the list.
 */
import { Component, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { SitePagePipe } from './site-pages';

export interface SiteAction {
  /**
   * Also the key by which the template tracks buttons, so it should be unique within a list.
   */
  title: string;
  link: string;
  fragment?: string;
}

/** The main action of a section, and the second one beside it. */
@Component({
  selector: 'site-actions',
  imports: [MatButton, RouterLink, SitePagePipe],
  host: { class: 'large mt-8 flex flex-wrap justify-center gap-3' },
  template: `
    @for (action of actions(); track action.title; let first = $first) {
      @if (action.link | sitePage; as link) {
        <a
          [matButton]="first ? 'filled' : 'outlined'"
          [class.bg-surface]="!first"
          [routerLink]="link"
          [fragment]="action.fragment"
        >
          {{ action.title }}
        </a>
      }
    }
  `,
})
export class SiteActionsComponent {
  readonly actions = input.required<SiteAction[]>();
}
