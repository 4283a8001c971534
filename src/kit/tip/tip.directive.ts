import { computed, Directive, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';

/** Names a button that shows an icon alone: on hover, and to whom the page is read out. */
@Directive({
  selector: '[tip]',
  hostDirectives: [{ directive: MatTooltip, inputs: ['matTooltip: tip'] }],
  host: { '[attr.aria-label]': 'label()' },
})
export class TipDirective {
  readonly tip = input.required<string>();
  /** What the button acts on, where other rows have the same one. */
  readonly tipOf = input('');

  protected readonly label = computed(() => [this.tip(), this.tipOf()].filter(Boolean).join(': '));
}
