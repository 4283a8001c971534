/*
 * Shows a notice above a run that hasn't succeeded, and nothing for one that has. The template
 * first asks whether the run is under way and only then looks at its status, so the warning takes
 * whatever is neither under way nor SUCCEEDED. Progress is shown for hyperopts alone; a backtest
 * gets its plain status instead.
 */
import { Component, computed, input } from '@angular/core';
import { MatProgressBar } from '@angular/material/progress-bar';
import { AlertComponent } from '../../kit/alert/alert.component';
import { isUnderWay, type BacktestRun, type HyperoptRun } from '../../records/run';

/** Tells why a run has no report: it is still going on, or it has failed. */
@Component({
  selector: 'run-banner',
  imports: [AlertComponent, MatProgressBar],
  template: `
    @let run = this.run();
    @let hyperopt = kind() === 'hyperopt';
    @if (underWay()) {
      <kit-alert icon="heroicons_outline:clock">
        <p class="flex justify-between gap-4 font-semibold">
          {{ hyperopt ? 'Hyperopt' : 'Backtest' }} Execution In Progress
          @if (hyperopt) {
            <span>{{ progress() }}%</span>
          }
        </p>
        <p>
          The {{ hyperopt ? 'hyperoptimization' : 'backtest' }} is currently {{ run.status.toLowerCase() }}.
          Results will update automatically once available.
        </p>
        @if (hyperopt) {
          <mat-progress-bar
            class="mt-3"
            aria-label="Progress"
            [mode]="run.progress ? 'determinate' : 'indeterminate'"
            [value]="run.progress ?? 0"
          />
        } @else {
          <p class="mt-1 text-secondary">Status: {{ run.status }}</p>
        }
      </kit-alert>
    } @else if (run.status !== 'SUCCEEDED') {
      <kit-alert type="warning">
        <p class="font-semibold">Execution {{ run.status }}</p>
        <p>
          This {{ kind() }} execution has failed or been stopped.
          {{ hasReport() ? 'The best result until then is shown below.' : 'Default values are shown below.' }}
        </p>
        @if (run.results?.error; as reason) {
          <p class="mt-1">{{ reason }}</p>
        }
        <p class="mt-1 text-secondary">Status: {{ run.status }}</p>
      </kit-alert>
    }
  `,
  host: { class: 'block empty:hidden' },
})
export class RunBannerComponent {
  readonly run = input.required<BacktestRun | HyperoptRun>();
  readonly kind = input.required<'backtest' | 'hyperopt'>();
  /**
   * Only picks the closing sentence of the warning. The parent has to judge it, as the banner
   * doesn't look for a report in the run.
   */
  readonly hasReport = input.required<boolean>();

  protected readonly underWay = computed(() => isUnderWay(this.run()));
  /**
   * Rounded to one decimal, and turned back into a number so that a trailing zero goes: 42.25
   * gives 42.3, while 50 gives 50 and not "50.0". Missing progress reads 0 here, though the bar
   * then runs without a value, as it does for a progress of 0.
   */
  protected readonly progress = computed(() => Number((this.run().progress ?? 0).toFixed(1)));
}
