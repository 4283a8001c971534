import { Component, input } from '@angular/core';

/** Keeps the room of what only the back end knows of an exchange: facts, fees and credentials. */
@Component({
  selector: 'exchange-to-come',
  template: `
    <div class="grid grid-cols-2 gap-4 md:grid-cols-4">
      @for (fact of [1, 2, 3, 4]; track fact) {
        <div class="card p-4"><span class="block h-12 skeleton"></span></div>
      }
    </div>
    @if (fees()) {
      <div>
        <span class="block h-8 w-40 skeleton"></span>
        <div class="mt-4 grid gap-4 sm:grid-cols-2">
          @for (fee of [1, 2]; track fee) {
            <div class="card p-5"><span class="block h-16 skeleton"></span></div>
          }
        </div>
      </div>
    }
    <div>
      <span class="block h-8 w-72 skeleton"></span>
      <span class="mt-2 block h-12 max-w-xl skeleton sm:h-6"></span>
      <span class="mt-4 block h-8.5 w-48 skeleton"></span>
    </div>
  `,
  host: { class: 'flex flex-col gap-12', 'aria-busy': 'true' },
})
export class ExchangeToComeComponent {
  /** Whether its fees are known. */
  readonly fees = input.required<boolean>();
}
