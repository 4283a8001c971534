/*
 * Receives the course and the index of the current step from its parent and reports a chosen step
 * as a number; it keeps no state, so the parent decides whether the step changes.
 */
import { Component, input, output } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import { CategoryChipComponent } from '../category-chip.component';
import type { Course } from '../content/records';

/** What a course is about, and its steps: done, current and ahead. */
@Component({
  selector: 'course-outline',
  imports: [CategoryChipComponent, MatIcon, RouterLink],
  templateUrl: './course-outline.component.html',
  host: { class: 'block p-4 sm:p-6' },
})
export class CourseOutlineComponent {
  readonly course = input.required<Course>();
  readonly currentStep = input.required<number>();

  readonly chosen = output<number>();
}
