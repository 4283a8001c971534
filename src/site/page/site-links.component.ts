/*
 * Turns page titles into links through a fixed table and shows them in a row with dots between.
 */
import { Component, input } from '@angular/core';
import { SiteLinkDirective } from './site-link.directive';

/**
 * 'All Coins' and 'Coin Bots' share an address, and the row tracks by address, so these two should
 * not stand in the same row.
 */
const PLACES = {
  'All Coins': '/coins',
  Blog: '/blog',
  'Coin Bots': '/coins',
  Exchanges: '/marketplaces',
  Features: '/features',
  Glossary: '/glossary',
  Indicators: '/indicators',
  Zentaro: '/zentaro',
};

/**
 * Keeps the order of its arguments. A title that is no key of the table fails to compile.
 */
export function linksTo(...titles: (keyof typeof PLACES)[]): { title: string; link: string }[] {
  return titles.map((title) => ({ title, link: PLACES[title] }));
}

/** A row of links to other parts of the site. */
@Component({
  selector: 'site-links',
  imports: [SiteLinkDirective],
  host: { class: 'flex flex-wrap gap-x-2 text-base text-secondary' },
  template: `
    @for (link of links(); track link.link) {
      @if (!$first) {
        <span aria-hidden="true">·</span>
      }
      <a class="hover:underline" [siteLink]="link.link">{{ link.title }}</a>
    }
  `,
})
export class SiteLinksComponent {
  readonly links = input.required<{ title: string; link: string }[]>();
}
