/*
 * Draws a heading over a radio group whose first button means no choice, followed by one button
 * per option. It filters nothing itself: a pick is written to `value`, which the parent binds both
 * ways and reads.
 */
import { Component, input, model } from '@angular/core';
import { MatRadioModule } from '@angular/material/radio';
import type { FilterOption } from './filter-options';

/** One of several values to narrow a report by, or all of them. */
@Component({
  selector: 'filter-choice',
  imports: [MatRadioModule],
  template: `
    <h3 class="font-medium" [id]="id">{{ heading() }}</h3>
    <mat-radio-group
      class="dense -ms-1.5 mt-1 flex flex-col"
      [attr.aria-labelledby]="id"
      [value]="value()"
      (change)="value.set($event.value)"
    >
      <mat-radio-button [value]="all()">{{ allLabel() }}</mat-radio-button>
      @for (option of options(); track option.value) {
        <mat-radio-button [value]="option.value">{{ option.label }}</mat-radio-button>
      }
    </mat-radio-group>
  `,
  host: { class: 'block' },
})
export class FilterChoiceComponent {
  /**
   * Shared by all instances, to give each its own number.
   */
  private static made = 0;

  readonly heading = input.required<string>();
  readonly options = input.required<readonly FilterOption[]>();
  /** The value that stands for no choice. */
  readonly all = input('');
  readonly allLabel = input('All');
  readonly value = model.required<string>();

  /**
   * The heading carries this id and the group refers to it as its label, so it must be unique on
   * the page: filter-choice-0, then filter-choice-1.
   */
  protected readonly id = `filter-choice-${FilterChoiceComponent.made++}`;
}
