import { Component, inject, input } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { StakeEstimate } from './stake-estimate';

/** The estimate of the open trader's stake, with what stands around it; nothing as long as there is none. */
@Component({
  selector: 'stake-worth',
  imports: [MatProgressSpinner],
  template: `
    @if (estimate.stakeFiatLoading()) {
      <mat-spinner diameter="12" aria-hidden="true" />
    } @else if (estimate.stakeFiatValue()) {
      {{ before() }}≈ {{ estimate.stakeFiatValue() }}{{ after() }}
    }
  `,
})
export class StakeWorthComponent {
  protected readonly estimate = inject(StakeEstimate);

  readonly before = input('');
  readonly after = input('');
}
