import { Component, computed, input, type Signal } from '@angular/core';
import { LoadFailureComponent } from '../../kit/alert/load-failure.component';

/** Something that a console reads. */
export interface Reading {
  failed: Signal<boolean>;
  load(): unknown;
}

/** What could not be read looks as if there were none: above the console it says so. */
@Component({
  selector: 'manage-failure',
  imports: [LoadFailureComponent],
  template: `
    @if (failed().length) {
      <kit-load-failure (again)="load()">
        Not everything could be loaded, so something may be missing here.
      </kit-load-failure>
    }
  `,
  host: { class: 'contents' },
})
export class FailureComponent {
  readonly of = input.required<readonly Reading[]>();

  protected readonly failed = computed(() => this.of().filter(({ failed }) => failed()));

  protected load(): void {
    for (const reading of this.failed()) void reading.load();
  }
}
