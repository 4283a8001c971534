/*
 * Holds the search text as a two-way model and leaves the filtering to the parent. Each input
 * event writes the field's value to the model.
 */
import { Component, input, model } from '@angular/core';
import { SiteIconComponent } from './site-icon.component';

/** A field that filters a list while one types. */
@Component({
  selector: 'site-search',
  imports: [SiteIconComponent],
  host: { class: 'relative block' },
  template: `
    <site-icon class="absolute inset-y-0 start-4 my-auto text-secondary" name="feather:search" />
    <input
      #field
      class="h-12 w-full rounded-md border bg-card ps-12 pe-4 text-base"
      type="search"
      [placeholder]="placeholder()"
      [attr.aria-label]="placeholder()"
      [value]="query()"
      (input)="query.set(field.value)"
    />
  `,
})
export class SiteSearchComponent {
  /**
   * Doubles as the accessible name, since the field has no visible label.
   */
  readonly placeholder = input.required<string>();
  readonly query = model('');
}
