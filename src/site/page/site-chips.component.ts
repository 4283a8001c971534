/*
 * Shows short links as bordered chips, centred unless told otherwise. Each chip hands its address
 * to the link directive, which either routes within the application or leaves the click to the
 * browser.
 */
import { Component, input } from '@angular/core';
import { SiteLinkDirective } from './site-link.directive';

/** Short links that wrap: siblings, exchanges, indicators. */
@Component({
  selector: 'site-chips',
  imports: [SiteLinkDirective],
  host: { class: 'block' },
  template: `
    <ul class="flex flex-wrap gap-2" [class.justify-center]="align() === 'center'">
      @for (chip of links(); track chip.link + chip.title) {
        <li>
          <a
            class="block rounded-md border px-4 py-2 font-medium transition-colors hover:border-accent hover:bg-accent hover:text-on-accent"
            [siteLink]="chip.link"
          >
            {{ chip.title }}
          </a>
        </li>
      }
    </ul>
  `,
})
export class SiteChipsComponent {
  /**
   * Link and title together are the track key, so two chips may share an address if their titles
   * differ.
   */
  readonly links = input.required<{ title: string; link: string }[]>();
  readonly align = input<'start' | 'center'>('center');
}
