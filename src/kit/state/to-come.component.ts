import { Component } from '@angular/core';

/** Stands where a page, a table or a list will be, as long as its program is on the way. */
@Component({
  selector: 'kit-to-come',
  template: `
    <span class="h-7 w-60 max-w-full skeleton"></span>
    @for (row of [1, 2, 3, 4, 5, 6, 7, 8]; track row) {
      <span class="h-9 skeleton"></span>
    }
  `,
  host: { class: 'flex flex-col gap-4 p-4 sm:p-6', 'aria-busy': 'true' },
})
export class ToComeComponent {}
