import { Component, inject } from '@angular/core';
import { MatProgressBar } from '@angular/material/progress-bar';
import { LoadingBarService } from './loading-bar.service';

/** A thin line across the top of the window while any HTTP request runs. */
@Component({
  selector: 'kit-loading-bar',
  imports: [MatProgressBar],
  host: { class: 'pointer-events-none fixed inset-x-0 top-0 z-50 print:hidden' },
  template: `
    @if (bar.visible()) {
      <mat-progress-bar mode="indeterminate" aria-label="Loading" />
    }
  `,
})
export class LoadingBarComponent {
  protected readonly bar = inject(LoadingBarService);
}
