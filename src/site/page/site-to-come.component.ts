import { Component, computed, inject, input } from '@angular/core';
import { SiteData } from '../data/site-data.service';

/** Stands where the cards of a list will be, until they are there or can't be read. */
@Component({
  selector: 'site-to-come',
  template: `
    @if (!failed()) {
      @for (card of [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12]; track card) {
        <span class="h-24 skeleton"></span>
      }
    }
  `,
  host: { class: 'grid gap-4 pb-16 sm:grid-cols-2 sm:pb-24 lg:grid-cols-3', '[attr.aria-busy]': '!failed()' },
})
export class SiteToComeComponent {
  private readonly data = inject(SiteData);

  /** The data file of the list, if it comes from one. */
  readonly file = input<string>();

  protected readonly failed = computed(() => {
    const file = this.file();
    return !!file && this.data.hasFailed(file);
  });
}
