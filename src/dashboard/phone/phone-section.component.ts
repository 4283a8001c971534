/*
 * Draws a heading button and, while `open` is true, the template found between its tags. It keeps
 * no state: a click only emits `toggled`, and nothing moves until the parent changes `open`.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, input, output, TemplateRef } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/** A part of a tab that folds away. Its content is a template, and is drawn only while it is open. */
@Component({
  selector: 'phone-section',
  imports: [MatIcon, NgTemplateOutlet],
  template: `
    <h2>
      <button
        class="flex h-10 w-full items-center gap-2 border-b bg-raised px-4 text-xs font-semibold tracking-wide text-secondary"
        [attr.aria-expanded]="open()"
        (click)="toggled.emit()"
      >
        <span class="grow text-start">{{ heading() }}</span>
        <span [class]="countInk()">{{ count() }}</span>
        <mat-icon class="size-4" [class.rotate-180]="open()" svgIcon="heroicons_outline:chevron-down" />
      </button>
    </h2>
    @if (open()) {
      <ng-container [ngTemplateOutlet]="content()" />
    }
  `,
  host: { class: 'block' },
})
export class PhoneSectionComponent {
  readonly heading = input.required<string>();
  readonly open = input.required<boolean>();
  /**
   * A count of 0 is shown as 0; only the default leaves the place blank.
   */
  readonly count = input<number | string>('');
  readonly countInk = input('');

  readonly toggled = output();

  /**
   * The parent must supply an `<ng-template>`. Plain content would not show up, as there is no
   * slot to project it into.
   */
  protected readonly content = contentChild.required(TemplateRef);
}
