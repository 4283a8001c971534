import { Component, input } from '@angular/core';
import type { Country } from '../../records/user';

/** A country's flag out of the picture that holds them all, and its name. */
@Component({
  selector: 'country-flag',
  template: `
    <span
      class="me-3 h-4 w-6 shrink-0 overflow-hidden bg-[url(/assets/images/flags/flags.png)] bg-size-[24px_3876px] bg-no-repeat"
      [style.background-position]="country().flagImagePos"
    ></span>
    <span class="truncate">{{ country().name }}</span>
  `,
  host: { class: 'flex items-center' },
})
export class CountryFlagComponent {
  readonly country = input.required<Country>();
}
