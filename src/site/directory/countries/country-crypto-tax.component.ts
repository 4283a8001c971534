/*
 * Picks the tax guide of a country; only the slug varies, and the shared guide does the rest.
 */
import { Component, input } from '@angular/core';
import { CountryGuideComponent } from './country-guide.component';

@Component({
  selector: 'country-crypto-tax',
  imports: [CountryGuideComponent],
  template: '<country-guide guide="crypto-tax" [slug]="slug()" />',
})
export class CountryCryptoTaxComponent {
  /** From the address. */
  readonly slug = input.required<string>();
}
