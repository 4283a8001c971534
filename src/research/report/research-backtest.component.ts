import { TitleCasePipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { StateComponent } from '../../kit/state/state.component';
import { ResearchReport } from '../research-report';

/** The full report of the chosen run. */
@Component({
  selector: 'research-backtest',
  imports: [MatProgressSpinner, StateComponent, TitleCasePipe],
  template: `
    @let strategy = report.strategy();
    @if (!strategy) {
      <kit-state
        class="pt-12"
        heading="No strategy selected"
        icon="heroicons_outline:chart-bar"
        text="Open a strategy from the list to see backtest results."
      />
    } @else if (strategy.status === 'failed') {
      <kit-state
        class="pt-12 text-loss"
        heading="Backtest failed"
        icon="heroicons_outline:exclamation-triangle"
        text="Check strategy parameters or try narrowing the date range."
      />
    } @else if (strategy.status !== 'completed') {
      <div class="flex flex-col items-center gap-2 pt-16 text-center">
        <mat-spinner diameter="40" aria-hidden="true" />
        <p class="mt-2 font-semibold">{{ strategy.status | titlecase }}…</p>
        <p class="text-secondary">Backtest results will be available once the backtest finishes.</p>
      </div>
    }
  `,
  host: { class: 'block' },
})
export class ResearchBacktestComponent {
  protected readonly report = inject(ResearchReport);
}
