/*
 * Draws a fixed row of five stars that assistive technology meets as one labelled image; the label
 * and the number of stars have to change together.
 */
import { Component } from '@angular/core';

@Component({
  selector: 'site-stars',
  host: { class: 'flex justify-center gap-1 text-primary', role: 'img', 'aria-label': 'Five stars' },
  template: `
    @for (star of [1, 2, 3, 4, 5]; track star) {
      <svg class="size-5" viewBox="0 0 24 24" fill="currentColor">
        <path d="m12 2 3.1 6.3 6.9 1-5 4.9 1.2 6.9L12 17.8l-6.2 3.3L7 14.2l-5-4.9 6.9-1z" />
      </svg>
    }
  `,
})
export class StarsComponent {}
