/*
 * Shows two date controls as one Material range field, with limits and one message for each faulty
 * control. The controls belong to the caller: rangeControls makes an empty pair, and the component
 * gets them as inputs and writes to them directly. An input event on one day has the other
 * validated again.
 */
import { Component, input } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatFormFieldModule } from '@angular/material/form-field';
import type { DateTime } from 'luxon';
import { TYPED_DATES } from '../../core/timezone/typed-dates';
import { HOW_TO_WRITE } from '../../kit/date/date-formats';

type DateControl = FormControl<DateTime | null>;

/**
 * Both controls begin as null and are required, so the pair is invalid until each has a date.
 */
export function rangeControls(): { start: DateControl; end: DateControl } {
  return {
    start: new FormControl<DateTime | null>(null, Validators.required),
    end: new FormControl<DateTime | null>(null, Validators.required),
  };
}

/** First and last day of a run. */
@Component({
  selector: 'run-date-range',
  imports: [MatDatepickerModule, MatFormFieldModule, ReactiveFormsModule],
  providers: [TYPED_DATES],
  template: `
    <mat-form-field class="w-full">
      <mat-label>Time Range</mat-label>
      <mat-date-range-input [rangePicker]="picker" [min]="min()" [max]="max()">
        <!-- Whether one day fits depends on the other, too. -->
        <input
          matStartDate
          [formControl]="start()"
          placeholder="Start date"
          aria-label="Start date"
          (dateInput)="end().updateValueAndValidity()"
        />
        <input
          matEndDate
          [formControl]="end()"
          placeholder="End date"
          aria-label="End date"
          (dateInput)="takeWholeDay()"
        />
      </mat-date-range-input>
      <mat-datepicker-toggle matIconSuffix [for]="picker" />
      <mat-date-range-picker #picker />
      @for (error of errors(); track error) {
        <mat-error>{{ error }}</mat-error>
      }
    </mat-form-field>
  `,
})
export class DateRangeComponent {
  readonly start = input.required<DateControl>();
  readonly end = input.required<DateControl>();
  /** The first and the last day that can be chosen. */
  readonly min = input<DateTime | null>(null);
  /**
   * Null leaves that side open.
   */
  readonly max = input<DateTime | null>(null);

  /** The last day belongs to the range: it lasts until its end. */
  protected takeWholeDay(): void {
    const end = this.end();
    // A day picked as 5 March 00:00 becomes 5 March 23:59:59.999 in its own zone. The input isn't
    // redrawn, so text that is still being typed stays as it is. An empty or unreadable date is
    // null and is left alone.
    if (end.value) end.setValue(end.value.endOf('day'), { emitModelToViewChange: false });
    this.start().updateValueAndValidity();
  }

  /** Not a signal, since controls aren't. */
  protected errors(): string[] {
    const days = [
      { name: 'start', control: this.start() },
      { name: 'end', control: this.end() },
    ];
    // A control without errors gives an empty array, which flatMap drops, and a faulty one gives a
    // single text. So there are at most two messages, that of the start first.
    return days.flatMap(({ name, control: { errors } }) => {
      if (!errors) return [];
      // Unreadable text leaves the control null, so the required error is there as well. Testing
      // for the parse error first gives the more precise message.
      if (errors['matDatepickerParse']) return `Invalid ${name} date: ${HOW_TO_WRITE}`;
      if (errors['matDatepickerMin'])
        return `The ${name} date can't be before ${this.min()?.toFormat('DDD')}`;
      if (errors['matDatepickerMax']) return `The ${name} date can't be after ${this.max()?.toFormat('DDD')}`;
      // Any other error, such as a start after the end, gets the general text.
      return errors['required'] ? `Choose the ${name} date` : `Invalid ${name} date`;
    });
  }
}
