/*
 * Shows the first few entries of a fixed list as badges that lead to pages within the site. The
 * caller chooses only how many, not which, so the order of the list decides what a shorter row
 * contains.
 */
import { Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { MarkComponent, type MarkName } from './mark.component';

interface Store {
  mark: MarkName;
  above: string;
  name: string;
  link: string;
}

/**
 * The phone stores come first, so a count of 2 leaves out the desktop. Links must differ, as the
 * loop tracks badges by them.
 */
const STORES: Store[] = [
  { mark: 'google-play', above: 'GET IT ON', name: 'Google Play', link: '/play-store' },
  { mark: 'apple', above: 'Download on the', name: 'App Store', link: '/app-store' },
  { mark: 'monitor', above: 'Download for', name: 'Desktop', link: '/desktop' },
];

/** The ways to the product's apps. */
@Component({
  selector: 'store-badges',
  imports: [MarkComponent, RouterLink],
  host: { class: 'flex flex-wrap justify-center gap-3' },
  template: `
    @for (store of stores.slice(0, count()); track store.link) {
      <a
        class="flex h-14 items-center gap-3 rounded-md border bg-card px-4 text-start transition-colors hover:bg-raised"
        [routerLink]="store.link"
      >
        <site-mark class="size-6" [name]="store.mark" />
        <span>
          <span class="block text-xs text-secondary">{{ store.above }}</span>
          <span class="block text-base leading-5 font-semibold">{{ store.name }}</span>
        </span>
      </a>
    }
  `,
})
export class StoreBadgesComponent {
  /**
   * All badges by default; a count beyond the length of the list shows them all as well.
   */
  readonly count = input(STORES.length);

  protected readonly stores = STORES;
}
