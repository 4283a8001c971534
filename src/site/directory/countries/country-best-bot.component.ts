/*
 * Fixes the guide to 'best-crypto-bot' and hands the slug on, so the route needs no data.
 */
import { Component, input } from '@angular/core';
import { CountryGuideComponent } from './country-guide.component';

@Component({
  selector: 'country-best-bot',
  imports: [CountryGuideComponent],
  template: '<country-guide guide="best-crypto-bot" [slug]="slug()" />',
})
export class CountryBestBotComponent {
  /** From the address. */
  readonly slug = input.required<string>();
}
