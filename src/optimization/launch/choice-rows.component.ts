/*
 * Offers records as a scrolling list of radio buttons and reports the id that was picked. The
 * choice isn't kept here: the parent passes it in as chosen, and has to answer choose by updating
 * it.
 */
import { Component, input, output } from '@angular/core';
import { MatRadioModule } from '@angular/material/radio';

export interface ChoiceRow {
  /**
   * Both the value of the radio button and the track key, so it must be unique within the list.
   */
  id: string;
  title: string;
  text: string;
}

/** One of several records, each with a line that tells more about it. */
@Component({
  selector: 'choice-rows',
  imports: [MatRadioModule],
  template: `
    <mat-radio-group
      class="block card max-h-72 divide-y overflow-y-auto"
      [aria-label]="label()"
      [value]="chosen()"
      (change)="choose.emit($event.value)"
    >
      @for (row of rows(); track row.id) {
        <mat-radio-button class="block px-2 py-1.5" [value]="row.id">
          <span class="line-clamp-2 font-medium [overflow-wrap:anywhere]">{{ row.title }}</span>
          <span class="block text-xs text-secondary">{{ row.text }}</span>
        </mat-radio-button>
      }
    </mat-radio-group>
  `,
  host: { class: 'block' },
})
export class ChoiceRowsComponent {
  readonly label = input.required<string>();
  readonly rows = input.required<ChoiceRow[]>();
  readonly chosen = input<string>();

  /**
   * Emits when the user picks a row, not when chosen is set from outside.
   */
  readonly choose = output<string>();
}
