import { Component, input, model } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/**
 * A field that filters a list while one types. It looks like Material's fields, which make the browser load all
 * its languages for their calendars: too much before a first view.
 */
@Component({
  selector: 'kit-search-field',
  imports: [MatIcon],
  host: { class: 'block' },
  template: `
    <label
      class="flex h-10 cursor-text items-center gap-4 rounded-md border border-quiet px-3 -outline-offset-2 outline-primary focus-within:outline-2 hover:border-strong"
    >
      <mat-icon class="size-5 text-secondary" svgIcon="heroicons_outline:magnifying-glass" />
      <input
        #field
        class="min-w-0 grow bg-transparent pointer-coarse:text-base outline-none placeholder:text-secondary [&::-webkit-search-cancel-button]:appearance-none"
        type="search"
        autocomplete="off"
        [placeholder]="label()"
        [attr.aria-label]="label()"
        [value]="text()"
        (input)="text.set(field.value)"
      />
    </label>
  `,
})
export class SearchFieldComponent {
  readonly label = input.required<string>();
  readonly text = model('');
}
