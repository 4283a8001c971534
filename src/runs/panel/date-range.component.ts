import { Component, input } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatLuxonDateModule } from '@angular/material-luxon-adapter';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatFormFieldModule } from '@angular/material/form-field';
import type { DateTime } from 'luxon';
import { DATE_FORMATS } from '../../kit/date/date-formats';

type DateControl = FormControl<DateTime | null>;

export function rangeControls(): { start: DateControl; end: DateControl } {
  return {
    start: new FormControl<DateTime | null>(null, Validators.required),
    end: new FormControl<DateTime | null>(null, Validators.required),
  };
}

/** First and last day of a run. */
@Component({
  selector: 'run-date-range',
  imports: [MatDatepickerModule, MatFormFieldModule, MatLuxonDateModule, ReactiveFormsModule],
  providers: [DATE_FORMATS],
  template: `
    <mat-form-field class="w-full">
      <mat-label>Time Range</mat-label>
      <mat-date-range-input [rangePicker]="picker" [min]="min()" [max]="max()">
        <input matStartDate [formControl]="start()" placeholder="Start date" aria-label="Start date" />
        <input matEndDate [formControl]="end()" placeholder="End date" aria-label="End date" />
      </mat-date-range-input>
      <mat-datepicker-toggle matIconSuffix [for]="picker" />
      <mat-date-range-picker #picker />
      @if (start().hasError('matStartDateInvalid')) {
        <mat-error>Invalid start date</mat-error>
      }
      @if (end().hasError('matEndDateInvalid')) {
        <mat-error>Invalid end date</mat-error>
      }
    </mat-form-field>
  `,
})
export class DateRangeComponent {
  readonly start = input.required<DateControl>();
  readonly end = input.required<DateControl>();
  /** The first and the last day that can be chosen. */
  readonly min = input<DateTime | null>(null);
  readonly max = input<DateTime | null>(null);
}
