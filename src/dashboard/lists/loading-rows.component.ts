import { Component } from '@angular/core';

/** Stands for the rows of a list until they are there. */
@Component({
  selector: 'loading-rows',
  template: `
    @for (row of [1, 2, 3, 4]; track row) {
      <div class="flex h-12 items-center gap-3 border-b px-4">
        <span class="size-6 skeleton rounded-full"></span>
        <span class="h-4 w-28 skeleton"></span>
        <span class="ms-auto h-4 w-16 skeleton"></span>
      </div>
    }
  `,
  host: { class: 'block', 'aria-busy': 'true', 'aria-label': 'Loading', role: 'status' },
})
export class LoadingRowsComponent {}
