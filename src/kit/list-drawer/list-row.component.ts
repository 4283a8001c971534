import { NgTemplateOutlet } from '@angular/common';
import { Component, input } from '@angular/core';
import { MatPseudoCheckbox } from '@angular/material/core';
import { RouterLink, RouterLinkActive } from '@angular/router';
import type { ListControls } from './list-controls';

/** The height of a row with no more than two lines, in pixels: what a list of thousands needs to know. */
export function listRowHeight(): number {
  return 4.5 * parseFloat(getComputedStyle(document.documentElement).fontSize) + 1;
}

/** One record in a list: a link to its page or, while rows are being picked, something to tick. */
@Component({
  selector: 'li[kitListRow]',
  imports: [MatPseudoCheckbox, NgTemplateOutlet, RouterLink, RouterLinkActive],
  template: `
    @if (controls().isSelectionMode()) {
      <button
        type="button"
        role="checkbox"
        class="flex min-h-18 w-full items-center gap-4 px-4 py-2 text-start -outline-offset-2 hover:bg-raised sm:px-6"
        [class.bg-info-soft]="controls().isSelected(id())"
        [attr.aria-checked]="controls().isSelected(id())"
        (click)="controls().toggleSelection(id())"
      >
        <mat-pseudo-checkbox [state]="controls().isSelected(id()) ? 'checked' : 'unchecked'" />
        <ng-container [ngTemplateOutlet]="content" />
      </button>
    } @else {
      <a
        class="flex min-h-18 items-center gap-4 px-4 py-2 -outline-offset-2 hover:bg-raised sm:px-6"
        routerLinkActive="bg-raised inset-shadow-mark"
        ariaCurrentWhenActive="page"
        [routerLink]="id()"
      >
        <ng-container [ngTemplateOutlet]="content" />
      </a>
    }
    <ng-template #content><ng-content /></ng-template>
  `,
  host: { class: 'block border-b' },
})
export class ListRowComponent {
  readonly id = input.required<string>();
  readonly controls = input.required<ListControls>();
}
