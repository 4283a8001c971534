import { Component, input } from '@angular/core';

/** Puts cards of different heights close together, column by column. */
@Component({
  selector: 'kit-masonry',
  host: { class: 'block gap-6 *:mb-6 *:break-inside-avoid', '[style.column-count]': 'columns()' },
  template: '<ng-content />',
})
export class MasonryComponent {
  readonly columns = input(3);
}
