import { Directive, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';

/** Names a button that shows an icon alone: on hover, and to whom the page is read out. */
@Directive({
  selector: '[tip]',
  hostDirectives: [{ directive: MatTooltip, inputs: ['matTooltip: tip'] }],
  host: { '[attr.aria-label]': 'tip()' },
})
export class TipDirective {
  readonly tip = input.required<string>();
}
