/*
 * Mirrors one text field in a two-way value: each input event writes the field's text to the
 * model, and a value set by the parent shows in the field. Filtering is left to the parent.
 */
import { Component, input, model } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';

/** The search field above a report's filters. */
@Component({
  selector: 'filter-search',
  imports: [MatIcon, MatInputModule],
  template: `
    <mat-form-field class="w-full" floatLabel="always">
      <mat-label>{{ label() }}</mat-label>
      <mat-icon matPrefix svgIcon="heroicons_outline:magnifying-glass" />
      <input
        #field
        matInput
        autocomplete="off"
        spellcheck="false"
        [placeholder]="placeholder()"
        [value]="value()"
        (input)="value.set(field.value)"
      />
    </mat-form-field>
  `,
  host: { class: 'block' },
})
export class FilterSearchComponent {
  readonly label = input('Search');
  readonly placeholder = input.required<string>();
  /**
   * Required, so a parent has to bind it; it holds the raw text, untrimmed.
   */
  readonly value = model.required<string>();
}
