import { Component } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TipDirective } from './tip.directive';

/** Explains what stands before it, to the pointer as to the keyboard. Not for the inside of buttons. */
@Component({
  selector: 'kit-hint',
  imports: [MatIcon],
  hostDirectives: [{ directive: TipDirective, inputs: ['tip: text'] }],
  template: '<mat-icon class="size-full" svgIcon="heroicons_outline:information-circle" />',
  host: { class: 'inline-flex size-4 shrink-0 rounded-full text-quiet', role: 'img', tabindex: '0' },
})
export class HintComponent {}
