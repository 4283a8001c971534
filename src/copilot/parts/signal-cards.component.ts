/*
 * Lays out one card per concern in a grid whose column count follows the width of the component
 * itself, not of the window, because the host is the container that the breakpoints measure. Cards
 * are tracked by position, so a signal that occurs twice causes no clash.
 */
import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import type { CopilotConcern } from '../../records/copilot';
import { getSignalIcon } from '../thoughts';

/** What worries the copilot, one card each. */
@Component({
  selector: 'signal-cards',
  imports: [MatIcon],
  template: `
    <ul class="grid grid-cols-1 gap-3 @md:grid-cols-2 @3xl:grid-cols-3">
      @for (signal of signals(); track $index) {
        <li class="card p-4">
          <p class="flex items-start gap-2 font-medium">
            <mat-icon class="size-5 shrink-0 text-loss" [svgIcon]="getSignalIcon(signal.signal)" />
            {{ signal.title }}
          </p>
          <p class="mt-2 flex items-center gap-1.5 text-xs">
            <span class="dot text-loss"></span><strong class="text-loss">Active</strong>
            <span class="text-loss">Needs attention</span>
          </p>
        </li>
      }
    </ul>
  `,
  host: { class: '@container block' },
})
export class SignalCardsComponent {
  readonly signals = input.required<readonly CopilotConcern[]>();

  /**
   * A template reaches only members of its class, so the imported function has to be held in a
   * field.
   */
  protected readonly getSignalIcon = getSignalIcon;
}
