/*
 * Shows one hyperopt run as a page: a header, then a spinner, an error panel or three tabs. The
 * template tests in that order, so loading hides an earlier error, and the tabs are built only
 * once a run is at hand. The run, its loading and error state, the chosen tab and the actions of
 * the buttons come from the base class RunPage; this class adds the service, the id, the kind and
 * the wording.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TABS } from '../../kit/tabs/tabs';
import { StateComponent } from '../../kit/state/state.component';
import { HyperoptService } from '../../runs';
import { isUnderWay, type HyperoptRun } from '../../records/run';
import { RunHeaderComponent } from '../result/run-header.component';
import { RunPage } from '../result/run-page';
import { HyperoptOverviewComponent } from './hyperopt-overview.component';
import { HyperoptParametersComponent } from './hyperopt-parameters.component';
import { HyperoptRequestComponent } from './hyperopt-request.component';

/** The result of one search for better parameters. */
@Component({
  selector: 'app-optimization-hyperopt-details',
  imports: [
    HyperoptOverviewComponent,
    HyperoptParametersComponent,
    HyperoptRequestComponent,
    MatButton,
    MatProgressSpinner,
    TABS,
    RunHeaderComponent,
    StateComponent,
  ],
  template: `
    @let run = this.run();
    <run-header
      kind="Hyperopt"
      [heading]="run?.strategy?.name || run?.strategyName || 'Hyperopt Execution'"
      [run]="run"
      [statusClass]="statusClass()"
      [busy]="loading()"
      (delete)="deleteRun()"
      (back)="goBack()"
    />
    @if (loading()) {
      <mat-spinner class="m-auto" diameter="40" aria-label="Loading the hyperopt" />
    } @else if (error() || !run) {
      <kit-state
        class="m-auto"
        icon="heroicons_outline:exclamation-triangle"
        role="alert"
        [heading]="error() || 'Hyperopt execution not found'"
        [text]="error() ? '' : missing"
      >
        <button matButton="filled" (click)="goBack()">Go back</button>
      </kit-state>
    } @else {
      <mat-tab-group [(selectedIndex)]="selectedTabIndex">
        <mat-tab label="Overview">
          <hyperopt-overview *matTabContent [run]="run" [charted]="charted()" />
        </mat-tab>
        <mat-tab label="Parameters"><hyperopt-parameters *matTabContent [run]="run" /></mat-tab>
        <mat-tab label="Request">
          <hyperopt-request *matTabContent [run]="run" [statusClass]="statusClass()" />
        </mat-tab>
      </mat-tab-group>
    }
  `,
  host: { class: 'flex min-h-full flex-col' },
})
export class OptimizationHyperoptDetailsComponent extends RunPage<HyperoptRun> {
  readonly hyperoptId = input<string | null>(null);

  /**
   * Shown only when there is no error text; with an error, the error itself is the heading and
   * this sentence is left out.
   */
  protected readonly missing = "The hyperopt execution you're looking for doesn't exist.";
  protected readonly kind = 'hyperopt';
  /**
   * Holds the input signal itself and not its value, so readers see a later change of the id. It
   * has to stand below hyperoptId, because fields are initialised in the order they are written.
   */
  protected readonly id = this.hyperoptId;
  protected readonly statusClass = computed(() => this.getStatusClass(this.run()?.status));

  constructor() {
    super(inject(HyperoptService));
  }

  /**
   * Compares in capitals, so 'failed' and 'FAILED' get the same colours. The two outcomes are
   * settled first, then whatever isUnderWay accepts gets the info colours, and any other word ends
   * as muted text. The default covers a run that has not arrived yet, whose status is undefined.
   */
  protected getStatusClass(status = ''): string {
    const word = status.toUpperCase();
    if (word === 'SUCCEEDED') return 'bg-profit-soft text-profit';
    if (word === 'FAILED') return 'bg-loss-soft text-loss';
    return isUnderWay({ status: word }) ? 'bg-info-soft text-info' : 'text-secondary';
  }

  protected words() {
    return {
      invalid: 'Invalid hyperopt ID format. This appears to be mock data.',
      missing: 'Hyperopt not found',
      failed: 'Failed to load hyperopt data',
    };
  }
}
