import { afterRenderEffect, Component, ElementRef, inject, input } from '@angular/core';
import { AlertComponent } from './alert.component';

export interface Outcome {
  type: 'success' | 'error';
  message: string;
}

/**
 * Tells above a form what has come of sending it, and comes into sight with it. It stands there from the start, empty:
 * screen readers often miss a region that comes together with its text. `e2e/by-ear.test.ts` tests what is read out.
 */
@Component({
  selector: 'kit-outcome',
  imports: [AlertComponent],
  template: `
    @if (outcome(); as shown) {
      <kit-alert class="whitespace-pre-wrap" appearance="outlined" [icon]="null" [type]="shown.type">{{
        shown.message
      }}</kit-alert>
    }
  `,
  host: { class: 'block scroll-my-6', 'aria-live': 'polite' },
})
export class OutcomeComponent {
  readonly outcome = input.required<Outcome | null>();

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    afterRenderEffect(() => {
      if (this.outcome()) host.scrollIntoView({ block: 'nearest' });
    });
  }
}
