/*
 * Shows a heading with a text, and below it a card with one titled paragraph and a row with an
 * icon for each further point, all of it worded by the parent through four required inputs.
 */
import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/** What a run of this kind is good for. */
@Component({
  selector: 'run-benefits',
  imports: [MatIcon],
  template: `
    <h2 class="text-base font-semibold">{{ heading() }}</h2>
    <p class="mb-3 text-secondary">{{ text() }}</p>
    <div class="card divide-y">
      <div class="p-4">
        <h3 class="font-semibold">{{ card()[0] }}</h3>
        <p class="mt-1 text-secondary">{{ card()[1] }}</p>
      </div>
      @for (row of rows(); track row.title) {
        <div class="flex items-center gap-3 px-4 py-3">
          <mat-icon class="size-5 shrink-0 text-secondary" [svgIcon]="'heroicons_outline:' + row.icon" />
          <p>
            <span class="block font-medium">{{ row.title }}</span>
            <span class="block text-xs text-secondary">{{ row.text }}</span>
          </p>
        </div>
      }
    </div>
  `,
  host: { class: 'block' },
})
export class BenefitsComponent {
  readonly heading = input.required<string>();
  readonly text = input.required<string>();
  /**
   * Read by position: the first string is the title, the second the paragraph below it. An object
   * with title and text, as in LAUNCH_WORDS, doesn't fit.
   */
  readonly card = input.required<[title: string, text: string]>();
  /**
   * Titles serve as track keys and should differ.
   */
  readonly rows = input.required<{ icon: string; title: string; text: string }[]>();
}
