import { Component } from '@angular/core';

/** Stands where the cards of a list will be, until they are there or can't be read. */
@Component({
  selector: 'site-to-come',
  template: `
    @for (card of [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12]; track card) {
      <span class="h-24 skeleton"></span>
    }
  `,
  host: { class: 'grid gap-4 pb-16 sm:grid-cols-2 sm:pb-24 lg:grid-cols-3', 'aria-busy': 'true' },
})
export class SiteToComeComponent {}
