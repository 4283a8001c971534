import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';

/** Explains what stands before it, to the pointer as to the keyboard. Not for the inside of buttons. */
@Component({
  selector: 'kit-hint',
  imports: [MatIcon],
  hostDirectives: [{ directive: MatTooltip, inputs: ['matTooltip: text'] }],
  template: '<mat-icon class="size-full" svgIcon="heroicons_outline:information-circle" />',
  host: {
    class: 'inline-flex size-4 shrink-0 rounded-full text-quiet',
    role: 'img',
    tabindex: '0',
    '[attr.aria-label]': 'text()',
  },
})
export class HintComponent {
  readonly text = input.required<string>();
}
