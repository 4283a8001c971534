import { Component, input } from '@angular/core';

/** A figure that is made of what was read: a placeholder until that is there, and a dash where it couldn't be read. */
@Component({
  selector: 'kit-figure',
  template: `
    @if (pending()) {
      <span class="block h-8 w-24 max-w-full skeleton" aria-busy="true"></span>
    } @else if (failed()) {
      <span class="text-secondary">—</span>
    } @else {
      <ng-content />
    }
  `,
})
export class FigureComponent {
  readonly pending = input(false);
  readonly failed = input(false);
}
