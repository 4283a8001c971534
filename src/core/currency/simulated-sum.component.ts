import { Component, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';

/**
 * How much of a sum was made with simulated money: "$617.00 simulated", "All simulated", or nothing. `write` is how
 * the screen writes the sum itself.
 */
export function simulatedNote(sum: number, simulated: number, write: (amount: number) => string): string {
  if (!simulated) return '';
  const part = write(simulated);
  return part === write(sum) ? 'All simulated' : `${part} simulated`;
}

/** Around a sum that may hold simulated money: it is marked then, and the note tells more. */
@Component({
  selector: 'simulated-sum',
  imports: [MatTooltip],
  template: `
    <span
      matTooltipPosition="above"
      [matTooltip]="note()"
      [class]="note() ? 'underline decoration-quiet decoration-dotted underline-offset-4' : ''"
      ><ng-content
    /></span>
  `,
})
export class SimulatedSumComponent {
  /** Made by `simulatedNote`; empty for a sum of real money. */
  readonly note = input.required<string>();
}
