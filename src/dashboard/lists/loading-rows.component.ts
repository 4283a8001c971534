import { Component } from '@angular/core';

/**
 * Stands for the rows of a list until they are there, however high the place is. One element draws them all, since
 * they are part of the first view: its colour shows only where a row has its picture, its name and its figure.
 */
@Component({
  selector: 'loading-rows',
  template: '',
  styles: `
    :host {
      --bar: linear-gradient(#0000 1rem, #000 1rem 2rem, #0000 2rem);
      mask:
        radial-gradient(circle, #000 0.75rem, #0000 0.8rem) 1rem 0 / 1.6rem 3rem repeat-y,
        var(--bar) 3.25rem 0 / 7rem 3rem repeat-y,
        var(--bar) right 1rem top 0 / 4rem 3rem repeat-y,
        linear-gradient(#0000 calc(3rem - 1px), #0008 0) 0 0 / 100% 3rem;
    }
  `,
  host: {
    class: 'block skeleton h-full min-h-48 rounded-none',
    'aria-busy': 'true',
    'aria-label': 'Loading',
    role: 'status',
  },
})
export class LoadingRowsComponent {}
