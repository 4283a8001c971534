/*
 * Ties the address of the exchange guide to the shared country guide, which does the lookup and
 * the drawing.
 */
import { Component, input } from '@angular/core';
import { CountryGuideComponent } from './country-guide.component';

@Component({
  selector: 'country-best-exchanges',
  imports: [CountryGuideComponent],
  template: '<country-guide guide="best-crypto-exchanges" [slug]="slug()" />',
})
export class CountryBestExchangesComponent {
  /** From the address. */
  readonly slug = input.required<string>();
}
