/*
 * Derives all that a card tells from its single input, the course. The computed signals only call
 * the functions of course-rules, so percentage and wording are worked out again when the parent
 * passes another course object.
 */
import { Component, computed, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressBar } from '@angular/material/progress-bar';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';
import { CategoryChipComponent } from '../category-chip.component';
import type { Course } from '../content/records';
import { completionText, openingText, progressOf } from '../course-rules';

/** A course in the list, with how far the user has come. */
@Component({
  selector: 'course-card',
  imports: [CategoryChipComponent, MatButton, MatIcon, MatProgressBar, MatTooltip, RouterLink],
  templateUrl: './course-card.component.html',
  host: { class: 'flex flex-col overflow-hidden card' },
})
export class CourseCardComponent {
  readonly course = input.required<Course>();

  protected readonly progress = computed(() => progressOf(this.course()));
  /**
   * Rounded for the text alone: step 1 of 8 is 12.5 and reads 13%, while progress keeps its
   * fraction.
   */
  protected readonly progressText = computed(() => `${Math.round(this.progress())}%`);
  protected readonly completion = computed(() => completionText(this.course()));
  protected readonly opening = computed(() => openingText(this.course()));
}
